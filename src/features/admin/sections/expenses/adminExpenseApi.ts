/*
 * Talks to the back end about expense requests for the admin console: lists them, changes a
 * status, saves corrections, deletes, files a request anew and opens attachments. Rows of the list
 * pass through one reader that makes them AdminExpense while keeping unknown fields. The writing
 * calls resolve to nothing, so a caller who wants the new state has to load the list again.
 * Failures carry Russian texts meant for the screen, with the back end's own words worked in where
 * its answer has them.
 */
import { base64ToBytes } from '@/lib/download/saveFile';
import type { StoredFile } from '@/lib/download/storedFile';
import {
  type ExpenseAttachment,
  type ExpenseRequest,
  type ExpenseStatus,
  expenseFileName,
  readExpenseRequest,
} from '@/lib/expenses/expenseRequest';
import { EXPENSE_REQUESTS_WEBHOOK_PATH } from '@/lib/http/endpoints';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { requestFile } from '@/lib/http/request';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

const PATH = '/api/admin-expense-requests';

/** A request of any employee. Its status may be newer than this console. */
export interface AdminExpense extends Omit<ExpenseRequest, 'status'> {
  status: string;
}

/** Further fields stay: a request that the back end has lost is filed again as it was. */
function readAdminExpense(row: WireRecord): AdminExpense {
  // The order of the spreads matters: parsed fields replace the raw ones, and the raw status goes
  // last, so a code outside ExpenseStatus such as "on_hold" reaches the console unchanged.
  return { ...row, ...readExpenseRequest(row), status: asText(row.status) };
}

/** The reason of a refusal, with what the back end adds to it. */
function refusalText(body: unknown, fallback: string): string {
  const details = isRecord(body) ? asText(body.details) : '';
  // With empty details the && yields '', so no colon is left hanging after the text.
  return errorTextFromBody(body, fallback) + (details && `: ${details}`);
}

export async function fetchAdminExpenseRequests(
  token: string,
  failure = 'Ошибка загрузки заявок на расходы',
): Promise<AdminExpense[]> {
  const answer = await adminRequest(token, PATH, { failure });
  return rowsOf(answer).map(readAdminExpense);
}

export interface ExpenseStatusChange {
  /**
   * The `id` of the AdminExpense; the back end takes it under this name.
   */
  uid: string;
  status: ExpenseStatus;
  /** Of a refusal. */
  rejection_reason?: string;
}

export async function patchExpenseRequestStatus(token: string, change: ExpenseStatusChange): Promise<void> {
  await adminRequest(token, PATH, {
    method: 'PATCH',
    json: change,
    // The HTTP status is shown just in the fallback, when the body offers no text of its own.
    failure: (body, { status }) => refusalText(body, `Ошибка обновления статуса (${status})`),
  });
}

export async function saveAdminExpenseRequest(token: string, body: object): Promise<void> {
  await adminRequest(token, PATH, {
    method: 'PUT',
    json: body,
    failure: (answer) => refusalText(answer, 'Ошибка сохранения заявки'),
  });
}

export async function deleteAdminExpenseRequest(token: string, uid: string): Promise<void> {
  await adminRequest(token, PATH, { method: 'DELETE', query: { uid }, failure: 'Ошибка удаления заявки' });
}

/** Files a request where those of the staff arrive. */
export async function postExpenseWebhook(token: string, request: AdminExpense): Promise<void> {
  // The whole request is sent, including the fields that the reader kept without knowing them.
  await adminRequest(token, EXPENSE_REQUESTS_WEBHOOK_PATH, {
    json: request,
    failure: (body, { status }) => errorTextFromBody(body, `Ошибка вебхука (${status})`),
  });
}

/** From the back end, or out of the request itself. */
export async function fetchExpenseAttachment(
  token: string,
  requestUid: string,
  attachment: ExpenseAttachment,
): Promise<StoredFile> {
  // An inline attachment carries its content, so neither the token nor the request's uid is used
  // for it.
  if ('dataUrl' in attachment) return readInlineFile(attachment);
  const { file, headers } = await requestFile('/api/admin-expense-attachment', {
    token,
    query: { requestUid, attachmentId: attachment.id },
    failure: 'Не удалось открыть файл',
  });
  return {
    bytes: await file.arrayBuffer(),
    mimeType: headers.get('content-type') ?? '',
    name: attachmentLabel(attachment),
  };
}

function readInlineFile({ name, dataUrl }: Extract<ExpenseAttachment, { dataUrl: string }>): StoredFile {
  // "data:application/pdf;base64,AAAA" gives the head "data:application/pdf;base64" and the
  // content "AAAA". Without a comma the content is ''.
  const [head = '', content = ''] = dataUrl.split(',', 2);
  return { bytes: base64ToBytes(content), mimeType: head.replace(/^data:/, ''), name: name || 'file' };
}

export function attachmentLabel(attachment: ExpenseAttachment): string {
  return expenseFileName(attachment) || 'файл';
}
