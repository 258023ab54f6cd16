import { CALC_REQUEST_STATUSES, type CalcDraft, type CalcRequestStatus } from '@/lib/calculator/records';
import { asText } from '@/lib/wire/record';
import { ApiError } from '../request';

/** Saved calculations and requests of all logins, in memory. */
export interface DraftStore {
  /** Changes the draft with the given id, or makes a new one without it. */
  save: (fields: Partial<CalcDraft> & { loginKey: string }) => CalcDraft;
  /** The draft of this login, or of any when the login is null. Refuses an unknown one. */
  find: (id: unknown, loginKey: string | null) => CalcDraft;
  remove: (draft: CalcDraft) => void;
  newestFirst: () => CalcDraft[];
}

export function createDraftStore(): DraftStore {
  const drafts = new Map<string, CalcDraft>();
  let lastId = 0;
  return {
    save(fields) {
      const now = new Date().toISOString();
      const saved = fields.id === undefined ? undefined : drafts.get(fields.id);
      const draft: CalcDraft = {
        id: saved ? saved.id : String(++lastId),
        title: 'Расчёт доставки',
        status: 'draft',
        nomerZayavki: '',
        formState: {},
        quoteResult: null,
        recipientEmail: '',
        createdAt: now,
        documentsOrderJournal: null,
        ...saved,
        ...fields,
        updatedAt: now,
      };
      // The latest change goes to the end.
      drafts.delete(draft.id);
      drafts.set(draft.id, draft);
      return draft;
    },
    find(id, loginKey) {
      const draft = drafts.get(asText(id));
      if (!draft || (loginKey !== null && draft.loginKey !== loginKey)) throw new ApiError(404, 'Черновик не найден');
      return draft;
    },
    remove: (draft) => void drafts.delete(draft.id),
    newestFirst: () => [...drafts.values()].reverse(),
  };
}

export function readDraftStatus(value: unknown): CalcRequestStatus {
  const status = CALC_REQUEST_STATUSES.find((known) => known === value);
  if (!status) throw new ApiError(400, 'Неизвестный статус');
  return status;
}
