/*
 * Checks when ticks survive a change of the typed number. Without credentials nothing is loaded,
 * so the hook runs on its own state alone.
 */
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { emptyClaimForm } from './claimForm';
import { useCargoGoods } from './useCargoGoods';

const START = emptyClaimForm('', '');

test('ticked places go with the first letter of another cargo number', async () => {
  const { result, rerender, act } = await renderHook(
    ({ number }: { number: string } = { number: '000117001' }) => useCargoGoods(null, number, [], START),
    { initialProps: { number: '000117001' } },
  );
  await act(() => result.current.toggle('row:0'));
  await rerender({ number: 'Груз 117001' });
  expect([...result.current.tickedKeys]).toEqual(['row:0']);
  // The ticks carry their number and are compared with the typed text on each render, so they
  // vanish before the typing pause ends.
  await rerender({ number: '117002' });
  expect(result.current.tickedKeys.size).toBe(0);
});
