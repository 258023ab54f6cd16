/*
 * Drives the hook through a price, a failure and a retry, with no typing pause, to check what it
 * shows while the retry is still running.
 */
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { later } from '@/testing/later';
import { type CalcQuote, readCalcQuote } from './records';
import { useSettledQuote } from './useSettledQuote';

const priceOf = (totalRub: number) => readCalcQuote({ totalRub });

test('after a failure, the price before it does not come back while the next one is under way', async () => {
  const ask = vi.fn<(form: { kg: number }) => Promise<CalcQuote | null>>();
  ask.mockResolvedValueOnce(priceOf(100)).mockRejectedValueOnce(new Error(''));
  const { result, rerender, act } = await renderHook(({ kg = 1 }: { kg?: number } = {}) =>
    useSettledQuote({ kg }, ask, 0, []),
  );
  await expect.poll(() => result.current.quote?.totalRub).toBe(100);
  // Another weight changes the serialized form, which sets off the second request, the one that
  // rejects.
  await rerender({ kg: 2 });
  await expect.poll(() => result.current.quoteError).toBe('Ошибка расчёта');

  // This answer stays open until `arrive`, so the state in between can be examined; the 100 must
  // not reappear there.
  const next = later<CalcQuote | null>();
  ask.mockReturnValueOnce(next.answer);
  await act(() => result.current.retryQuote());
  expect(result.current).toMatchObject({ quote: null, quoteError: null, quoteAsked: true });
  next.arrive(priceOf(300));
  await expect.poll(() => result.current.quote?.totalRub).toBe(300);
});
