/*
 * Keeps the mailings, moves the one under way along, and shapes them into rows for the answers.
 * The store begins with invented past runs. start fixes the list of letters as pending,
 * sendPortion settles the next few, and stop cancels those still pending. A change is saved as a
 * new copy with the same id. How far a mailing has come is not stored but counted from the
 * statuses of its letters.
 */
import { moscowDay } from '@/lib/dates/periods';
import type { WireRecord } from '@/lib/wire/record';
import { findLogin } from '../../sample/logins';
import type { Sample } from '../../sample/sample';
import { createStore } from '../../sample/store';
import { pastMailings } from './pastMailings';
import { findRecipients, periodOf, refusesLetters } from './recipients';
import { type Letter, type Mailing, type MailingRules, REASON_TEXTS, type Reason } from './records';

/** So many calls send a whole mailing. With one every 20 seconds that takes some minutes. */
const PORTIONS = 12;

/**
 * Shared with the sending of a single letter, so both report the same failure.
 */
export const MAILBOX_FAILURE = '550 5.1.1 Ящик не существует';

/** All runs so far. One at most is under way; it moves on only when it is told to. */
export function createMailings(sample: Sample) {
  const mailings = createStore<Mailing>(() => pastMailings(sample));
  const running = () => mailings.newestFirst().find(({ status }) => status === 'running');

  /** How the letter to this user ends. */
  const deliver = (letter: Letter): Letter => {
    // Refusal is checked before the mailbox: a user with both is skipped and does not make the
    // mailing partial.
    if (refusesLetters(sample, letter.login)) return { ...letter, status: 'skipped_unsubscribed' };
    const fails = findLogin(sample.logins, letter.login)?.trouble === 'mail';
    if (fails) return { ...letter, status: 'failed', error: MAILBOX_FAILURE };
    return { ...letter, status: 'sent', sentOn: moscowDay(sample.clock()) };
  };
  /** Who has got a letter today, by whichever mailing. */
  const servedToday = () => {
    // A letter gets its sentOn when it is sent, so people whose letter failed or was skipped today
    // can be tried again by another mailing.
    const today = moscowDay(sample.clock());
    const letters = mailings.newestFirst().flatMap((mailing) => mailing.letters);
    return new Set(letters.filter(({ sentOn }) => sentOn === today).map(({ login }) => login));
  };

  return {
    newestFirst: mailings.newestFirst,
    find: mailings.find,
    running,
    /** Gives the one under way, if there is one: nobody gets two letters. */
    start(rules: MailingRules): Mailing {
      // The list is worked out even if a mailing is under way, and then simply dropped.
      const period = periodOf(rules, sample.clock());
      const served = servedToday();
      const letters = findRecipients(sample, rules, period)
        .filter(({ login }) => !served.has(login))
        .map((recipient): Letter => ({ ...recipient, status: 'pending', opens: 0, clicks: 0 }));
      // The rules are ignored when a mailing is running: the caller gets that one back. With
      // nobody left to write to, the new one is saved as completed at once and needs no portion.
      return (
        running() ??
        mailings.save({
          id: mailings.nextId(),
          startedAt: sample.clock().toISOString(),
          trigger: 'manual',
          status: letters.length > 0 ? 'running' : 'completed',
          period,
          letters,
        })
      );
    },
    sendPortion(): void {
      const mailing = running();
      if (!mailing) return;
      // Letters are settled strictly in list order, so the number of settled ones is also the
      // place of the first pending one.
      const from = cursorOf(mailing);
      // Rounded up, so no portion is empty and twelve calls are enough. 30 letters go 3 at a time
      // in 10 calls; 100 go 9 at a time, and the twelfth call sends the last one.
      const to = from + Math.ceil(mailing.letters.length / PORTIONS);
      const letters = mailing.letters.map((letter, place) => (place >= from && place < to ? deliver(letter) : letter));
      // The end may lie beyond the list, hence "at least" and not "equal".
      const isOver = to >= letters.length;
      // Looks at the whole list, so a failure in an early portion still makes the result partial.
      // The status is saved with the last portion; until then it stays running.
      const status = letters.some((letter) => letter.status === 'failed') ? 'partial' : 'completed';
      mailings.save({ ...mailing, letters, ...(isOver && { status }) });
    },
    stop(): Mailing | null {
      const mailing = running();
      if (!mailing) return null;
      // Letters already sent, failed or skipped keep their status, so the journal still shows what
      // happened before the stop.
      const letters = mailing.letters.map(
        (letter): Letter => (letter.status === 'pending' ? { ...letter, status: 'cancelled' } : letter),
      );
      return mailings.save({ ...mailing, status: 'cancelled', letters });
    },
  };
}

const count = (letters: readonly Letter[], status: Letter['status']) =>
  letters.filter((letter) => letter.status === status).length;

/**
 * Cancelled letters count as not reached, so a stopped mailing keeps its place: 9 settled out of
 * 30 stays at 9.
 */
function cursorOf({ letters }: Mailing): number {
  return letters.length - count(letters, 'pending') - count(letters, 'cancelled');
}

/**
 * Progress includes failed and skipped letters, so it can reach 100 with few sent: 9 settled out
 * of 30 is 30. An empty mailing is put at 100, as dividing by zero would give NaN.
 */
export function countsOf(mailing: Mailing) {
  const { letters } = mailing;
  return {
    sent: count(letters, 'sent'),
    failed: count(letters, 'failed'),
    skippedUnsubscribed: count(letters, 'skipped_unsubscribed'),
    progressPct: letters.length > 0 ? Math.round((100 * cursorOf(mailing)) / letters.length) : 100,
  };
}

/**
 * Asks for no more than the period, so callers without a mailing can pass a bare one.
 */
export function periodFields({ period }: Pick<Mailing, 'period'>) {
  return { dateFrom: period.from, dateTo: period.to };
}

export function jobRow(mailing: Mailing): WireRecord {
  const { id, status, startedAt, trigger, letters } = mailing;
  return {
    status,
    cursor: cursorOf(mailing),
    total: letters.length,
    ...countsOf(mailing),
    startedAt,
    trigger,
    logId: id,
    period: periodFields(mailing),
  };
}

export function journalRow(mailing: Mailing): WireRecord {
  const { id, status, startedAt, trigger, letters } = mailing;
  // A letter with two reasons is counted under both, so the breakdown can add up to more than the
  // recipients.
  const because = (reason: Reason) => letters.filter(({ reasons }) => reasons.includes(reason)).length;
  const sum = (field: 'opens' | 'clicks') => letters.reduce((total, letter) => total + letter[field], 0);
  return {
    id,
    startedAt,
    trigger,
    status,
    isRunning: status === 'running',
    period: periodFields(mailing),
    recipientsTotal: letters.length,
    ...countsOf(mailing),
    cursorPos: cursorOf(mailing),
    trackingOpenedEmails: letters.filter(({ opens }) => opens > 0).length,
    trackingOpens: sum('opens'),
    trackingClickedEmails: letters.filter(({ clicks }) => clicks > 0).length,
    trackingClicks: sum('clicks'),
    uniqueUsers: new Set(letters.map(({ login }) => login)).size,
    uniqueCompanies: new Set(letters.map(({ company }) => company.inn)).size,
    reasonBreakdown: {
      acceptance: because('acceptance'),
      delivery: because('delivery'),
      unpaid: because('unpaid_invoices'),
    },
    errors: letters.flatMap(({ login, company, error }) =>
      error ? [{ targetLogin: login, inn: company.inn, error }] : [],
    ),
  };
}

export function recipientRow({ login, company, reasons }: Pick<Letter, 'login' | 'company' | 'reasons'>): WireRecord {
  return {
    targetLogin: login,
    companyName: company.name,
    inn: company.inn,
    reasons: reasons.map((reason) => REASON_TEXTS[reason]),
  };
}

/**
 * Used directly as a map callback, so the place is the index. The id is the position in this
 * mailing, starting at 1, and holds because letters are never reordered.
 */
export function letterRow(letter: Letter, place: number): WireRecord {
  const { status, opens, clicks, error } = letter;
  return { id: place + 1, ...recipientRow(letter), status, openCount: opens, clickCount: clicks, error };
}
