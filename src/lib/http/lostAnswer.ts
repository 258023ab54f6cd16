import { failureText, isCancellation, NoAnswerError, toNetworkError } from './errorTexts';
import { ApiError } from './request';

/** Statuses of a gateway that got no answer of the back end itself. */
const GATEWAY_STATUSES = [502, 503, 504];

/** Said of what does harm when it is done twice. */
export const LOST_ANSWER_TEXT = 'Ответ не получен. Проверьте, выполнено ли действие.';

/** Whether a request ended without an answer of the back end: it may have been carried out all the same. */
export function isLostAnswer(failure: unknown): boolean {
  if (failure instanceof ApiError) {
    const { status, isWebPage } = failure;
    const isRefused = status >= 400 && status <= 499;
    return GATEWAY_STATUSES.includes(status) || (isWebPage && !isRefused);
  }
  return isCancellation(failure) || toNetworkError(failure) instanceof NoAnswerError;
}

/** With the reason of a back end that got no answer itself, from the accounting system for example. */
export function lostAnswerText(failure: unknown, text = LOST_ANSWER_TEXT): string {
  const refusal = failure instanceof NoAnswerError ? failure.cause : failure;
  return refusal instanceof ApiError && refusal.reason ? `${text} Причина: ${refusal.reason}` : text;
}

/** `failureText` for a change that does harm when it is done twice. */
export function changeFailureText(failure: unknown, fallback?: string): string {
  return isLostAnswer(failure) ? lostAnswerText(failure) : failureText(failure, fallback);
}
