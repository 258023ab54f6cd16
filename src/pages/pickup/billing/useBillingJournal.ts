/*
 * Loads the pickups to be billed for a city and a range of days, and carries out what is pressed
 * in their rows. Loading, quoting, issuing and repeating go through one wrapper, which shares a
 * busy key and an error and reads the journal again unless the job gave false. Typed amounts live
 * in the drafts that the caller hands in, while the rows, quotes and notice are kept here.
 * Versions tie the parts together: they go out with the commands, and a quoted price by transports
 * counts only for the version it was asked for.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { failureText } from '@/lib/http/errorTexts';
import { asText, type WireRecord } from '@/lib/wire/record';
import type { PickupCall } from '../pickupClient';
import { readBillingRows, readBillingShares } from './billingAnswers';
import {
  amountToBill,
  type BillingJournalRow,
  type BillingShare,
  isBillingDraftStale,
  setBillingDraft,
  withoutDraft,
  withoutStoredDrafts,
} from './billingRows';
import type { KeptBillingDrafts } from './useBillingDrafts';

export interface BillingRequest extends KeptBillingDrafts {
  city: string;
  date: string;
  dateTo: string;
  call: PickupCall;
  onCount: (count: number) => void;
}

/** What a press in the journal does. Unless it gives false the journal is asked for anew afterwards. */
export type BillingAct = (job: () => Promise<unknown>, doneWith?: BillingJournalRow) => Promise<boolean>;

/** Prices as the calculator gave them, for the version of the job that it was asked about. */
type Quotes = ReadonlyMap<string, { version: number; shares: readonly BillingShare[] }>;

/** The pickups to be billed, the amounts that are being worked on, and what can be done with them, one thing at a time. */
export function useBillingJournal({ city, date, dateTo, call, onCount, drafts, changeDrafts }: BillingRequest) {
  const [rows, setRows] = useState<readonly BillingJournalRow[] | null>(null);
  // Kept apart from the rows, so a reload does not wipe them; sharesOf passes over those of
  // another version.
  const [quotes, setQuotes] = useState<Quotes>(new Map());
  /** The job whose amount is being typed. */
  const [editedJob, editAmount] = useState<string | null>(null);
  const [notice, setNotice] = useState('');
  const { busyKey, error, clearError, run } = useAction();
  const begin = useLatest();

  // The notice is emptied before the job and not after it, so what the job reports is still there
  // once the journal has been reloaded. A job that throws leaves before the reload, with rows and
  // drafts as they were.
  const act: BillingAct = (job, doneWith) =>
    run('journal', async () => {
      const isOpen = begin();
      setNotice('');
      // Only a strict false ends here; a job that returns nothing goes on to the reload.
      if ((await job()) === false) return;
      const found = isOpen() ? readBillingRows(await call({ action: 'billing_journal', city, date, dateTo })) : null;
      // This comes before the check below: the amount has been dealt with even if a later request
      // has made this answer outdated.
      if (doneWith) changeDrafts((old) => withoutDraft(old, doneWith.jobId));
      if (!found || !isOpen()) return;
      // Drafts are compared with the fresh rows, not with those on the screen, which are replaced
      // in the next step.
      changeDrafts((old) => withoutStoredDrafts(old, found));
      setRows(found);
      onCount(found.length);
    });

  const refresh = () => act(async () => true);
  const open = useEffectEvent(refresh);
  // The effect has no dependencies, so it asks once on mounting. Another city or range needs a new
  // mount or a call of refresh.
  useEffect(() => void open(), []);

  const typeAmount = (row: BillingJournalRow, value: string) => {
    changeDrafts((old) => setBillingDraft(old, row, value));
    // The error is recognised by its text. Typing in one row clears the complaint about that row's
    // missing amount and leaves other errors standing.
    if (error === missingAmountText(row)) clearError();
  };

  const quote = (row: BillingJournalRow) => {
    // Remembered before the call, to be compared by identity when the answer comes. A row without
    // a draft gives undefined on both sides and takes the quoted sum too.
    const draft = drafts.get(row.jobId);
    return act(async () => {
      const { amount, breakdown } = await call({ action: 'billing_quote', id: row.jobId, version: row.version });
      // Zero is a valid price; a missing, negative or non-finite one stops here, before a draft or
      // quote is touched.
      if (typeof amount !== 'number' || !Number.isFinite(amount) || amount < 0) {
        throw new Error('Калькулятор вернул некорректную сумму');
      }
      // What is typed while the calculator works goes on, here and in other rows.
      changeDrafts((old) =>
        old.get(row.jobId) === draft ? setBillingDraft(old, row, String(Math.round(amount))) : old,
      );
      // Opens this row's field only if no other is being edited, so the cursor is not taken away
      // from someone who types elsewhere.
      editAmount((edited) => edited ?? row.jobId);
      if (breakdown) {
        const shares = readBillingShares(breakdown);
        setQuotes((old) => new Map(old).set(row.jobId, { version: row.version, shares }));
      }
      // A quote changes nothing in the rows, so the journal is not asked for again.
      return false;
    });
  };

  // Works in two requests: the amount is saved first, then the invoice is asked for with the
  // version that the save gave back. A failure up to the save throws and keeps the draft; after it
  // the job ends normally, so the journal is reloaded and the draft goes.
  const issue = (row: BillingJournalRow) =>
    act(async () => {
      const name = `Забор ${row.jobNumber}`;
      if (isBillingDraftStale(drafts, row)) throw new Error(`${name}: данные изменились. Сначала сравните суммы.`);
      const amount = amountToBill(drafts, row);
      if (amount === null) throw new Error(missingAmountText(row));
      const saved = await call({ action: 'billing_save', id: row.jobId, version: row.version, amount });
      // Without a whole-number version there is nothing to send the invoice command with, so it
      // stops before that command.
      if (!saved.ok || !Number.isInteger(saved.version)) {
        throw new Error('Сумма не передана: обновите API и откройте журнал заново.');
      }
      setNotice('Создаём счёт в 1С…');
      try {
        const answer = await call(invoiceCommand(row, saved.version));
        setNotice(createdText(row, answer) ?? `${row.jobNumber}: ${missedText(answer)}`);
      } catch (failure) {
        // Caught and not thrown on: the amount is already saved, and the request may have got
        // through although its answer did not. The reload must still follow.
        const reason = failureText(failure);
        setNotice(`${row.jobNumber}: передача не подтверждена — сверьте данные в 1С. ${reason}`);
      }
    }, row);

  // Sends the invoice command again without saving an amount, hence with the row's own version. A
  // draft of the row is left alone.
  const repeat = (row: BillingJournalRow) =>
    act(async () => {
      const question = `Предыдущая передача по забору ${row.jobNumber} могла выполниться. Проверьте наличие счёта в 1С. Повторить запрос создания счёта?`;
      // Declining gives false, so neither the command nor a reload follows.
      if (row.status === 'uncertain' && !askUser(question)) return false;
      const answer = await call({ ...invoiceCommand(row, row.version), retry: true });
      const reason = asText(answer.error) || 'Передача не подтверждена — сверьте данные в 1С.';
      setNotice(createdText(row, answer) ?? `${row.jobNumber}: ${reason}`);
    });

  return {
    rows,
    drafts,
    editedJob,
    notice,
    setNotice,
    error,
    busy: busyKey !== null,
    act,
    refresh,
    typeAmount,
    editAmount,
    quote,
    issue,
    repeat,
    /** The price by transports that belongs to the row as it is now. */
    sharesOf: ({ jobId, version, breakdown }: BillingJournalRow) => {
      const quoted = quotes.get(jobId);
      // A quote for version 4 is passed over once the row has version 5; the row's own breakdown
      // is shown then.
      return quoted?.version === version ? quoted.shares : breakdown;
    },
    takeStoredAmount: ({ jobId }: BillingJournalRow) => changeDrafts((old) => withoutDraft(old, jobId)),
    /** From now on the typed amount is one for the row as it is now. */
    keepTypedAmount: (row: BillingJournalRow) =>
      changeDrafts((old) => setBillingDraft(withoutDraft(old, row.jobId), row, old.get(row.jobId)?.value ?? '')),
  };
}

/**
 * Shared by issue, which throws it, and typeAmount, which looks for it; two separate wordings
 * would leave the error standing.
 */
const missingAmountText = ({ jobNumber }: BillingJournalRow): string => `Забор ${jobNumber}: введите сумму`;

function invoiceCommand({ jobId }: BillingJournalRow, version: unknown) {
  return { action: 'billing_send', id: jobId, version, confirmed: true, createInvoice: true };
}

/** Null without an invoice. */
function createdText({ jobNumber }: BillingJournalRow, { ok, invoiceNumber }: WireRecord): string | null {
  // An answer that is ok but has no number does not count as a created invoice.
  const number = asText(invoiceNumber);
  return ok && number ? `Забор ${jobNumber}: счёт № ${number} создан в 1С.` : null;
}

function missedText({ uncertain, status, error }: WireRecord): string {
  const outcome =
    uncertain || status === 'uncertain'
      ? 'Результат неизвестен — сверьте данные в 1С'
      : 'Не передано — требуется ручное выставление';
  // Trimming removes the blank that an empty error text would leave at the end.
  return `${outcome}. ${asText(error)}`.trim();
}
