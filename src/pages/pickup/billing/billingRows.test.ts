/*
 * Checks the rules of the billing journal without rendering anything: drafts and the amount to
 * bill, sorting, status texts with their offers and remarks, the breakdown by transports, and the
 * matching of transports and invoices. Rows are made by the same reader that the server's answers
 * pass through, so a test names just the fields it is about and the reader fills in the rest. The
 * functions under test return new values, which lets a test compare an earlier state with a later
 * one.
 */
import { expect, test } from 'vitest';
import { pickupJob } from '@/testing/pickupJob';
import { readBillingRows } from './billingAnswers';
import {
  amountToBill,
  type BillingDrafts,
  type BillingJournalRow,
  billingBreakdown,
  billingOffers,
  billingRemarks,
  billingStatusText,
  isBillingDraftStale,
  setBillingDraft,
  sortBillingRows,
  withSenders,
} from './billingRows';
import { type InvoiceCandidate, matchedInvoice, openedTransports, type TransportCandidate } from './matching';

/**
 * Unless told otherwise, a row is job 1 at version 3 with 900 stored and no invoice. A field given
 * by the test replaces the default, and source is replaced as a whole.
 */
function billingRow(fields: object = {}): BillingJournalRow {
  const [row] = readBillingRows({ rows: [{ jobId: '1', version: 3, amount: 900, status: 'not_issued', ...fields }] });
  if (!row) throw new Error('No row');
  return row;
}

const NO_DRAFTS: BillingDrafts = new Map();

test('an amount stays a draft until it is the stored one, for the version at which the typing began', () => {
  const row = billingRow();
  const begun = setBillingDraft(NO_DRAFTS, row, '95');
  const changed = billingRow({ version: 4 });
  // The second typing keeps base version 3 from the first, although the row is at 4 by now. Taking
  // the newer version here would hide the conflict.
  const typedOn = setBillingDraft(begun, changed, '950');
  expect(isBillingDraftStale(begun, row)).toBe(false);
  expect(isBillingDraftStale(typedOn, changed)).toBe(true);
  // Typing the stored 900 again removes the draft, even a stale one.
  expect(setBillingDraft(typedOn, changed, '900').size).toBe(0);
  // A stored 0 reads "0", so typing 0 is no change. A stored null reads as empty text, so the same
  // 0 is a draft.
  expect(setBillingDraft(NO_DRAFTS, billingRow({ amount: 0 }), '0').size).toBe(0);
  expect(setBillingDraft(NO_DRAFTS, billingRow({ amount: null }), '0').size).toBe(1);
});

test.each([
  ['1500,50', 1500.5],
  [' 1 500 ', 1500],
  ['0', null],
  ['-5', null],
  ['12 кг', null],
  ['0x10', null],
  // Not the stored 900: the dispatcher has emptied the field.
  ['', null],
])('of "%s" %s is billed', (typed, amount) => {
  // The draft goes in as typed and is parsed only for billing. Zero parses, but is turned into
  // null, as there is nothing to bill.
  expect(amountToBill(setBillingDraft(NO_DRAFTS, billingRow(), typed), billingRow())).toBe(amount);
});

test('rows without a value stand last in both directions', () => {
  const rows = [
    { jobId: 'a', jobNumber: 'ПК-10', amount: null },
    { jobId: 'b', jobNumber: 'пк-9', amount: 1200 },
    { jobId: 'c', jobNumber: '', amount: 0 },
    { jobId: 'd', jobNumber: 'ПК-100', amount: 300 },
  ].map(billingRow);
  // Joins the job ids into one word, so that a whole order can be compared at a glance.
  const order = (...sort: ['amount' | 'jobNumber', 'asc' | 'desc']) =>
    sortBillingRows(rows, ...sort)
      .map(({ jobId }) => jobId)
      .join('');
  // Job c has an amount of 0, which counts as a value and comes first; job a has null and stands
  // last here and in the descending order.
  expect(order('amount', 'asc')).toBe('cdba');
  expect(order('amount', 'desc')).toBe('bdca');
  // Digits are compared as numbers and letter case is ignored: 9, 10, 100. The row with an empty
  // number stays last both ways.
  expect(order('jobNumber', 'asc')).toBe('badc');
  expect(order('jobNumber', 'desc')).toBe('dabc');
});

const MANUAL = { mode: 'manual' };
/**
 * Spelt with "е" and with capitals on purpose: the refusal is recognised with either letter and in
 * any case.
 */
const REFUSED = { status: 'manual', last_error: 'Счет УЖЕ выставлен' };

// Each case gives a name, the row's fields, the status text and the offers. The status "toString"
// must stay unknown: labels are looked up in a Map, which does not find names inherited by plain
// objects.
test.each<[string, object, string, string]>([
  ['a price to be set', { source: MANUAL }, 'Не выставлен — ручной расчёт', 'matchTransport issue'],
  ['an invoice', { status: 'issued', invoiceNumber: '52' }, 'Счёт № 52', 'diagnose'],
  [
    'an invoice that nobody has matched',
    { ...REFUSED, invoiceRequestMethod: 'CreatePickupInvoice' },
    'Счёт за забор уже есть в 1С — сопоставьте счёт',
    'diagnose',
  ],
  ['a refused change', REFUSED, '1С отклонила изменение стоимости: счёт уже выставлен', 'repeat diagnose'],
  [
    'an unknown outcome',
    { status: 'uncertain' },
    'Передача в 1С не подтверждена — требуется сверка',
    'repeat diagnose',
  ],
  ['no status', { status: '' }, 'Нет данных', 'matchTransport'],
  ['a status of another kind', { status: 'toString' }, 'Нет данных', ''],
])('%s is named and offers what helps', (_, fields, text, offered) => {
  const row = billingRow(fields);
  expect(billingStatusText(row)).toBe(text);
  // Leaves the names of the offers that stand, in the order in which billingOffers lists them, so
  // the expected words must follow that order.
  const offers = Object.entries(billingOffers(row)).flatMap(([offer, stands]) => (stands ? offer : []));
  expect(offers.join(' ')).toBe(offered);
});

test('below the status stands what is in the way', () => {
  // Known by its beginning, this error is replaced with a friendlier sentence, which also tells
  // whether an order is known.
  const unknown = 'Перевозка не найдена: 000199999';
  expect(billingRemarks(billingRow({ error: unknown }))).toEqual(['Груз сдан, перевозка ещё не найдена в данных 1С.']);
  expect(billingRemarks(billingRow({ error: unknown, source: { orderNumber: '22' } }))).toEqual([
    'Груз сдан, заявка есть, перевозка ещё не найдена в данных 1С.',
  ]);
  expect(billingRemarks(billingRow({ status: 'manual', last_error: 'Нет договора' }))).toEqual(['Нет договора']);
  // A current error takes the place of the last refusal, so only one of the two is shown.
  expect(billingRemarks(billingRow({ status: 'manual', last_error: 'Нет договора', error: 'Сбой' }))).toEqual(['Сбой']);
  // The status text already says that an invoice was issued, so the refusal is not repeated below
  // it.
  expect(billingRemarks(billingRow(REFUSED))).toEqual([]);
});

test('several transports are listed, with a total once they have prices', () => {
  const source = { transportNumbers: ['1', '2'] };
  const shares = [
    { transportNumber: '1', amount: 600, asOfDate: '2026-03-01', tariffEffectiveFrom: '' },
    { transportNumber: '2', amount: null, asOfDate: '2026-03-01', tariffEffectiveFrom: '' },
  ];
  // The share without a price counts as 0 in the sum: 600 + 0.
  expect(billingBreakdown(billingRow({ source }), shares)).toMatchObject({ lines: [{}, {}], total: 600 });
  // Without shares the lines come from the row's transport numbers, and the total is null rather
  // than 0.
  const unpriced = { lines: [{ number: '1' }, { number: '2' }], total: null };
  expect(billingBreakdown(billingRow({ source }), [])).toMatchObject(unpriced);
  // One share and one transport make no breakdown.
  expect(billingBreakdown(billingRow({ source: { transportNumbers: ['1'] } }), shares.slice(1))).toBeNull();
});

test('a sender that the journal leaves out is taken from the job', () => {
  const jobs = [pickupJob({ id: '1' }, { senderName: 'Фарфор' })];
  const named = billingRow({ sender: 'Ткач' });
  // Only the row without a sender takes the one of job 1; a sender from the journal is not
  // overwritten.
  expect(withSenders([billingRow(), named], jobs)).toMatchObject([{ sender: 'Фарфор' }, { sender: 'Ткач' }]);
  // The same object: its line is not drawn anew.
  expect(withSenders([named], jobs)[0]).toBe(named);
});

test('a new search keeps the chosen transports, on top and with fresh figures', () => {
  const transport = (number: string, places = 1): TransportCandidate => {
    return { number, places, date: '', sender: '', receiver: '', orderNumber: '', weight: null, volume: null };
  };
  const row = billingRow({ source: { transportNumber: '9' } });
  const opened = openedTransports(null, row, { version: 3, candidates: [transport('1'), transport('2')] });
  // The row's own transport is selected from the start, even though the candidates do not include
  // it.
  expect(opened.selected).toEqual(['9']);

  const chosen = { ...opened, selected: ['9', '2'] };
  // Transport 2 comes back with 5 places instead of 1 and moves above 3. Transport 9 stays
  // selected though the search did not return it.
  const found = openedTransports(chosen, row, { version: 4, candidates: [transport('3'), transport('2', 5)] });
  expect(found).toMatchObject({
    version: 4,
    selected: ['9', '2'],
    candidates: [{ number: '2', places: 5 }, { number: '3' }],
  });

  // Another job does not inherit the selection. It begins with its matched transports 7 and 8,
  // which go before the 6 of its source.
  const other = billingRow({ jobId: '2', matchedTransportNumbers: ['7', '8'], source: { transportNumbers: ['6'] } });
  expect(openedTransports(chosen, other, { version: 1, candidates: [] }).selected).toEqual(['7', '8']);
});

test('the matched invoice is found by its number and date', () => {
  // Only the two fields that the search compares are filled in, hence the cast.
  const invoice = (date: string) => ({ number: '52', date }) as InvoiceCandidate;
  const invoices = [invoice('2025-03-01'), invoice('2026-03-01')];
  const row = { invoiceNumber: '52', date: '2026-02-27' };
  expect(matchedInvoice(invoices, billingRow({ ...row, invoiceReferenceDate: '2026-03-01' }))).toBe(1);
  // Without a reference date the number alone is not enough: neither invoice is dated 2026-02-27,
  // so the answer is -1, the place that stands for no choice.
  expect(matchedInvoice(invoices, billingRow(row))).toBe(-1);
});
