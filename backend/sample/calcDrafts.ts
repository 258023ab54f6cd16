import { CALC_REQUEST_STATUSES, type CalcDraft, type CalcRequestStatus, isLiveRequest } from '@/lib/calculator/records';
import { asText, isRecord } from '@/lib/wire/record';
import { ApiError } from '../request';
import { SAMPLE_LOGINS } from './logins';
import type { OrderRow } from './orders';
import type { Store } from './store';

/** One that has become an order with a workbook, as the parcel partner places them. */
export function buildCalcDrafts(orders: readonly OrderRow[], now: Date): CalcDraft[] {
  // The first one: by the time that somebody looks, further ones may have been placed.
  const placed = orders.filter(({ row }) => row._fivepostRows !== undefined).slice(0, 1);
  return placed.map(({ row }) => ({
    id: '1',
    loginKey: SAMPLE_LOGINS.partner.login,
    title: 'Посылки в Калининград',
    status: 'new',
    nomerZayavki: asText(row.НомерЗаявки),
    formState: {},
    quoteResult: null,
    recipientEmail: '',
    createdAt: now.toISOString(),
    updatedAt: now.toISOString(),
    documentsOrderJournal: row,
  }));
}

/** Changes the draft with the given id, or makes a new one without it. The latest change comes first. */
export function saveDraft(drafts: Store<CalcDraft>, fields: Partial<CalcDraft> & { loginKey: string }): CalcDraft {
  const now = new Date().toISOString();
  const draft: CalcDraft = {
    id: fields.id ?? String(drafts.nextId()),
    title: 'Расчёт доставки',
    status: 'draft',
    nomerZayavki: '',
    formState: {},
    quoteResult: null,
    recipientEmail: '',
    createdAt: now,
    documentsOrderJournal: null,
    ...drafts.find(fields.id),
    ...fields,
    updatedAt: now,
  };
  drafts.remove(draft.id);
  return drafts.save(draft);
}

/** The draft of this login, or of any when the login is null. Refuses an unknown one. */
export function findDraft(drafts: Store<CalcDraft>, id: unknown, loginKey: string | null): CalcDraft {
  const draft = drafts.find(id);
  if (!draft || (loginKey !== null && draft.loginKey !== loginKey)) throw new ApiError(404, 'Эту запись уже удалили');
  return draft;
}

export function removeDraft(drafts: Store<CalcDraft>, { id, status }: CalcDraft): void {
  if (isLiveRequest(status)) throw new ApiError(409, 'Заявка в работе, удалить её нельзя');
  drafts.remove(id);
}

const ORDER_STATUSES: Partial<Record<CalcRequestStatus, string>> = { submitted: 'Принята', rejected: 'Отклонена' };

/** What becomes of a request, its customer reads of the order. */
export function setRequestStatus(drafts: Store<CalcDraft>, request: CalcDraft, status: CalcRequestStatus): CalcDraft {
  const order = request.documentsOrderJournal;
  if (isRecord(order)) {
    Object.assign(order, { Статус: ORDER_STATUSES[status] ?? '', _pendingOrder: status !== 'submitted' });
  }
  // In its place: another one would come under the pointer that is about to send it.
  return drafts.save({ ...request, status, updatedAt: new Date().toISOString() });
}

export function readDraftStatus(value: unknown): CalcRequestStatus {
  const status = CALC_REQUEST_STATUSES.find((known) => known === value);
  if (!status) throw new ApiError(400, 'Неизвестный статус');
  return status;
}
