import { formatCalcFetchError } from '@/lib/calculator/client';
import { NoAnswerError } from '@/lib/http/errorTexts';
import { isLostAnswer, lostAnswerText } from '@/lib/http/lostAnswer';

/**
 * Waits for a request of the calculator; its failure carries a text for the customer, "" when there is nothing to say.
 * What does harm when it is done twice gives a text of its own for an answer that got lost: that is no refusal.
 */
export async function worded<T>(request: Promise<T>, fallback = '', lostText?: string): Promise<T> {
  try {
    return await request;
  } catch (failure) {
    if (lostText !== undefined && isLostAnswer(failure)) {
      throw new NoAnswerError(lostAnswerText(failure, lostText), { cause: failure });
    }
    throw new Error(formatCalcFetchError(failure, fallback));
  }
}
