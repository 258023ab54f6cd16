import type { DependencyList } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { failureText } from '@/lib/http/errorTexts';
import type { CalcQuote } from './records';

/**
 * The price of a form, asked for anew when nobody has typed for a while. Null stands for a form that has no price yet;
 * the prices belong to the `subject`, an account for example.
 */
export function useSettledQuote<Request extends object>(
  request: Request | null,
  ask: (request: Request) => Promise<CalcQuote | null>,
  pauseMs: number,
  subject: DependencyList,
) {
  const wanted = JSON.stringify(request);
  const settled = useDebouncedValue(wanted, pauseMs);
  const { data, loading, reload } = useLatestLoad(
    // Also a failure, and what has no price, is an answer: the price before it must not come back.
    async () => {
      try {
        return { wanted, quote: request && (await ask(request)), error: null };
      } catch (failure) {
        return { wanted, quote: null, error: failureText(failure, 'Ошибка расчёта') };
      }
    },
    [...subject, settled, request === null],
    subject,
  );
  const upToDate = settled === wanted && !loading && data?.wanted === wanted;
  return {
    /** The last price stays while the next one is under way. */
    quote: request && data ? data.quote : null,
    quoteError: request && data && !loading ? data.error : null,
    /** The price on the screen is not that of the form, or not yet. */
    quoting: request !== null && !upToDate,
    /** The back end is reckoning. */
    quoteAsked: request !== null && loading,
    retryQuote: reload,
  };
}
