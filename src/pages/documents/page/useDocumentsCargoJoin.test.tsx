/*
 * Runs the join in a real browser page and watches two things: when the papers have to wait for
 * shipments, and what is known of payments while shipments are still fetched by number. The
 * shipments of the period come in as props, so a test decides when they change, while the requests
 * by number go to the test backend.
 */
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { useLayoutEffect } from 'react';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { holdAnswers, useBackend } from '@/testing/backend';
import { sampleAuth } from '@/testing/render';
import { useDocumentsCargoJoin } from './useDocumentsCargoJoin';
import type { ListedDocuments } from './useNamedCargo';

const MARCH = { dateFrom: '2026-03-01', dateTo: '2026-03-31' };
const APRIL = { dateFrom: '2026-04-01', dateTo: '2026-04-30' };
const NO_DOCUMENTS: ListedDocuments = { papers: [], sendings: [] };

interface Props {
  rows: Perevozka[];
  loading?: boolean;
  range?: typeof MARCH;
  listed?: ListedDocuments;
}

/**
 * The default is needed because `renderHook` may call this without props. One range serves as both
 * periods, and the section is fixed, so in these tests only `range` can change the subject.
 */
const useJoin = ({ rows, loading = false, range = MARCH, listed = NO_DOCUMENTS }: Props = { rows: [] }) =>
  useDocumentsCargoJoin({
    auth: sampleAuth('staff'),
    effectiveActiveInn: '',
    effectiveServiceMode: true,
    transportFilter: '',
    apiDateRange: range,
    perevozkiDateRange: range,
    cargoList: { items: rows, loading, error: null, stale: false, mutate: async () => undefined },
    sendingsItems: NO_DOCUMENTS.sendings,
    listed,
    docSection: 'Счета',
  });

test('the papers wait for the shipments of a period, but not for a refresh of them', async () => {
  const waits: boolean[] = [];
  const shipment = (State: string): Perevozka[] => [{ Number: '117001', State }];
  const { result, rerender } = await renderHook(
    (props?: Props) => {
      // The effect has no dependency list, so it notes the flag after each commit. A short wait
      // that polling would miss is still caught.
      const cargo = useJoin(props);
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
    // `splice(0)` also empties the record, so each call tells only of the renders since the one
    // before.
    return waits.splice(0).includes(true);
  };

  await rerender({ rows: shipment('В пути') });
  expect(await waitedFor('В пути')).toBe(true);
  await rerender({ rows: shipment('Доставлена') });
  // Same period, other rows: the former ones serve until the new ones are joined, and the flag
  // never rises.
  expect(await waitedFor('Доставлена')).toBe(false);
  // A period that was shown before is there at once; its papers must not be judged by the shipments of another one.
  await rerender({ rows: shipment('Готов к выдаче'), range: APRIL });
  expect(await waitedFor('Готов к выдаче')).toBe(true);
});

test('shipments that the papers name and the period lacks come by their numbers; until then nobody knows what is paid', async () => {
  const rows = [{ Number: '117001' }];
  const numbers = ['117001', SPECIAL_CARGO.oneBillFirst, '99887766'];
  const bill = { List: numbers.map((number) => ({ Operation: `Перевозка ${number}` })) };
  const truck = { Посылки: [{ Перевозка: SPECIAL_CARGO.sharedTruckEarly }] };
  const listed = { papers: [bill], sendings: [truck] };
  // The period's rows are given by hand, so this failure hits the shipments asked for by number.
  useBackend({ failing: ['/api/perevozki'] });
  const { result, rerender } = await renderHook(useJoin, { initialProps: { rows, listed } });
  const paid = () =>
    ['117001', '117023', '117009', '99887766'].map((number) => result.current.cargoPayments.get(number)?.stateBill);
  await expect.poll(() => result.current.perevozkiError).toMatch(/^Загружены не все перевозки/);
  // '' means that the shipment is known but no bill state is; undefined means that nothing is
  // known yet. Only 117001 is among the loaded rows.
  expect([paid(), result.current.perevozkiKnown]).toEqual([['', undefined, undefined, undefined], false]);

  // The list of the period has no error, so `onRetryPerevozki` is the retry of the load by number.
  useBackend({});
  result.current.onRetryPerevozki();
  // A number that no shipment has is not waited for.
  await expect.poll(paid).toEqual(['', 'Оплачен', 'Не оплачен', '']);
  expect([result.current.perevozkiKnown, result.current.cargoSumByNumber.get('117009')]).toEqual([
    true,
    expect.any(Number),
  ]);

  // A paper that is new in the list keeps the others waiting for nothing.
  const arrive = holdAnswers('/api/perevozki');
  // The answer is held back here, so the next check sees the state while the new number is still
  // on its way.
  await rerender({ rows, listed: { ...listed, papers: [bill, { CargoNumber: SPECIAL_CARGO.late }] } });
  expect([paid(), result.current.perevozkiLoading]).toEqual([['', 'Оплачен', 'Не оплачен', ''], false]);
  arrive();
  await expect.poll(() => result.current.cargoPayments.get('117014')?.stateBill).toBe('Не оплачен');
});
