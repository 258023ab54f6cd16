import { unexplainedText } from '@/lib/http/errorTexts';
import { isRecord } from '@/lib/wire/record';

type Answer = Pick<Response, 'status'>;

/** How the server names a workbook that was saved by somebody else meanwhile. */
const CONFLICT_MARKS = ['workbook_version_conflict', 'quarn_returns_workbooks_job_version', 'параллельных сохранений'];
const CRASHED_FUNCTION_MARK = 'FUNCTION_INVOCATION_FAILED';

/** What a failed answer says: with the time that was waited for, where the server names it. A body that is no JSON may come as text. */
export function returnsErrorText(answer: Answer, body: unknown): string {
  const text = errorField(body);
  const waitedMs = isRecord(body) ? body.timeout_ms : undefined;
  if (text) return typeof waitedMs === 'number' ? `${text} (${Math.round(waitedMs / 1000)}s)` : text;
  return typeof body === 'string' && body.includes(CRASHED_FUNCTION_MARK)
    ? 'сервер перевода не запустился (нужен деплой API или проверка логов Vercel)'
    : unexplainedText(answer.status);
}

export const returnsPlainErrorText = ({ status }: Answer, body: unknown): string =>
  errorField(body) || unexplainedText(status);

/** The server holds a newer version of the workbook, or is saving one right now. */
export function isReturnsWorkbookConflict(answer: Answer, body: unknown): boolean {
  return answer.status === 409 || isWorkbookConflictText(returnsErrorText(answer, body));
}

const isWorkbookConflictText = (text: string): boolean => CONFLICT_MARKS.some((mark) => text.includes(mark));

const errorField = (body: unknown): string => (isRecord(body) && typeof body.error === 'string' ? body.error : '');
