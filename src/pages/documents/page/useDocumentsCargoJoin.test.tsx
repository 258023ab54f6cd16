import { useLayoutEffect } from 'react';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useDocumentsCargoJoin } from './useDocumentsCargoJoin';

const MARCH = { dateFrom: '2026-03-01', dateTo: '2026-03-31' };
const APRIL = { dateFrom: '2026-04-01', dateTo: '2026-04-30' };

interface Props {
  rows: Perevozka[];
  loading?: boolean;
  range?: typeof MARCH;
}

test('the papers wait for the shipments of a period, but not for a refresh of them', async () => {
  const waits: boolean[] = [];
  const shipment = (State: string): Perevozka[] => [{ Number: '117001', State }];
  const { result, rerender } = await renderHook(
    ({ rows, loading = false, range = MARCH }: Props = { rows: [] }) => {
      const cargo = useDocumentsCargoJoin({
        auth: null,
        effectiveActiveInn: '',
        effectiveServiceMode: true,
        transportFilter: '',
        apiDateRange: range,
        perevozkiDateRange: range,
        perevozkiItemsBase: rows,
        perevozkiLoading: loading,
        perevozkiError: null,
        sendingsItems: NO_SENDINGS,
      });
      useLayoutEffect(() => void waits.push(cargo.perevozkiLoading));
      return cargo;
    },
    { initialProps: { rows: [], loading: true } },
  );
  /** Whether the papers had to wait on the way to this state. */
  const waitedFor = async (state: string): Promise<boolean> => {
    await expect
      .poll(() => [result.current.perevozkiLoading, result.current.cargoStateByNumber.get('117001')])
      .toEqual([false, state]);
    return waits.splice(0).includes(true);
  };

  await rerender({ rows: shipment('В пути') });
  expect(await waitedFor('В пути')).toBe(true);
  await rerender({ rows: shipment('Доставлена') });
  expect(await waitedFor('Доставлена')).toBe(false);
  // A period that was shown before is there at once; its papers must not be judged by the shipments of another one.
  await rerender({ rows: shipment('Готов к выдаче'), range: APRIL });
  expect(await waitedFor('Готов к выдаче')).toBe(true);
});

const NO_SENDINGS: never[] = [];
