/*
 * Checks how a reference leads to its full invoice and how a paper is asked for. The stubbed
 * `fetch` notes each request body in `asked` and answers from `invoices`, so a test sets
 * `invoices` before it loads and then reads from `asked` which years were tried. Paper requests
 * are built from plain rows, without the back end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AuthRecord } from '@/lib/accounts/types';
import { actPaper, invoicePaper, paperRequest } from './downloadable';
import { loadFullInvoice } from './useFullInvoice';

const auth: AuthRecord = { login: 'anna', password: 'p', inn: '39' };
/**
 * Taken from the clock, because the loader starts from today's year when the reference has no
 * usable date. A fixed year would break these tests later.
 */
const YEAR = String(new Date().getFullYear());
const YEAR_BEFORE = String(Number(YEAR) - 1);
const LINES = [{ Operation: 'Перевозка 0000-045678' }];
const NOT_FOUND = 'не найден среди доступных документов';

const asked: Record<string, unknown>[] = [];
let invoices: Record<string, unknown>[];

/** Answers with the invoices of the asked period; their number is the portal's own business here. */
beforeEach(() => {
  // Emptied in place: the stub and the tests share this one array.
  asked.length = 0;
  vi.stubGlobal('fetch', async (_path: string, init: { body: string }) => {
    const body = JSON.parse(init.body);
    asked.push(body);
    // Only the year is compared, so invoices of other numbers or customers come back too and the
    // loader has to sort them out.
    const inPeriod = ({ DateDoc }: Record<string, unknown>) =>
      String(DateDoc).slice(0, 4) === body.dateFrom.slice(0, 4);
    return Response.json({ Invoices: invoices.filter(inPeriod) });
  });
});
afterEach(() => vi.unstubAllGlobals());

/**
 * `fields` come last, so a test can replace the date or take the lines away with `List: null`.
 */
const bill = (year: string, fields = {}) => ({
  Number: '0000-00123',
  DateDoc: `${year}-12-30T00:00:00`,
  List: LINES,
  ...fields,
});

test('a bare number is looked for in this year, then in the year before', async () => {
  invoices = [bill(YEAR_BEFORE)];
  expect(await loadFullInvoice({ Number: '123' }, auth, false)).toEqual(invoices[0]);
  expect(asked).toMatchObject([
    { invoiceNumber: '123', inn: '39', serviceMode: false, dateFrom: `${YEAR}-01-01`, dateTo: `${YEAR}-12-31` },
    { dateFrom: `${YEAR_BEFORE}-01-01`, dateTo: `${YEAR_BEFORE}-12-31` },
  ]);

  invoices.push(bill(YEAR));
  // The invoice of this year is found at once, so the year before is not asked: two requests from
  // above and this one make three.
  expect(await loadFullInvoice({ Number: '123' }, auth, true)).toEqual(bill(YEAR));
  expect(asked).toHaveLength(3);
  // In service mode `inn` is undefined, and JSON leaves such a key out.
  expect(asked[2]).not.toHaveProperty('inn');

  invoices = [];
  // Both years were asked in vain, yet the text names the first of them.
  await expect(loadFullInvoice({ Number: '123' }, auth, false)).rejects.toThrow(`Счёт за ${YEAR} год ${NOT_FOUND}`);
});

test('of equal numbers a shipment has the invoice of its customer that is nearest in time', async () => {
  const january = (year: string, fields = {}) =>
    bill(year, { DateDoc: `${year}-01-12T00:00:00`, INN: '39', ...fields });
  // The third invoice, of 2 January, is nearer to 29 December than the second, of 12 January. Only
  // its other customer rules it out.
  invoices = [january(YEAR_BEFORE), january(YEAR), january(YEAR, { INN: '77', DateDoc: `${YEAR}-01-02T00:00:00` })];
  const invoiceFor = (day: string) =>
    loadFullInvoice({ Number: '123', INN: '39', _invoiceReferenceDate: `${YEAR_BEFORE}-${day}` }, auth, true);
  // The year of the shipment has an invoice too, but a December shipment makes the loader ask for
  // the next year as well. There the invoice is 14 days away, against almost a year.
  expect(await invoiceFor('12-29T00:00:00')).toEqual(invoices[1]);
  expect(await invoiceFor('01-10T00:00:00')).toEqual(invoices[0]);
});

// 31 March is the last day on which the year before is still tried; 30 December is about 91 days
// from it, within the limit of 183. The year 0001 counts as no date, so the search starts from
// this year.
test.each([
  ['of January', `${YEAR}-01-02T00:00:00`],
  ['of March', `${YEAR}-03-31T00:00:00`],
  ['that has not come yet', '0001-01-01T00:00:00'],
])('a shipment %s may have been invoiced in December', async (_, _invoiceReferenceDate) => {
  invoices = [bill(YEAR_BEFORE)];
  expect(await loadFullInvoice({ Number: '123', _invoiceReferenceDate }, auth, false)).toEqual(invoices[0]);
});

test('a shipment of January does not have the invoice of the January before', async () => {
  // Some 355 days lie between the two dates, more than half a year, so the equal number is taken
  // for that of another invoice.
  invoices = [bill(YEAR_BEFORE, { DateDoc: `${YEAR_BEFORE}-01-12T00:00:00` })];
  const reference = { Number: '123', _invoiceReferenceDate: `${YEAR}-01-02T00:00:00` };
  await expect(loadFullInvoice(reference, auth, false)).rejects.toThrow(NOT_FOUND);
});

test.each([
  ['with a date only in its own year', { DateDoc: '2024-03-15' }, [bill('2023')], `Счёт за 2024 год ${NOT_FOUND}`],
  ['of one customer', { DateDoc: '2024-03-15', Customer: 'Тис ' }, [bill('2024', { Customer: 'Дуб' })], NOT_FOUND],
  [
    'that several invoices match',
    { _invoiceReferenceDate: '2024-01-01' },
    [bill('2024'), bill('2024')],
    'несколько счетов',
  ],
  ['whose invoice comes without lines', { Date: '2024-01-01' }, [bill('2024', { List: null })], 'без подробностей'],
])('a reference %s', async (_, reference, known, message) => {
  invoices = known;
  await expect(loadFullInvoice({ Number: '0123', ...reference }, auth, false)).rejects.toThrow(message);
  // One request each: a date of the invoice itself fixes the year, and a January shipment whose
  // number is found in its own year needs no other.
  expect(asked).toHaveLength(1);
});

test('a paper is asked for by the shipment, the invoice or not at all', () => {
  const full = bill('2024');
  const withoutCargo = { ...full, List: [{ Operation: 'Хранение' }] };
  const itself = { metod: 'Счет', number: '0000-00123', dateDoc: '2024-12-30T00:00:00' };
  // The first type goes by the shipment alone, the second also carries the invoice itself, and the
  // register takes the number and day of the invoice.
  expect(['ЭР', 'СЧЕТ', 'Реестр'].map((type) => invoicePaper(full, type))).toEqual([
    { metod: 'ЭР', number: '000045678' },
    { metod: 'Счет', number: '000045678', itself },
    { metod: 'РеестрКсчету', number: '0000-00123', dateDoc: '2024-12-30T00:00:00' },
  ]);
  // Without a shipment only the invoice itself can still be had, by its number and with no date.
  expect(['УПД', 'СЧЕТ'].map((type) => invoicePaper(withoutCargo, type))).toEqual([
    { missing: 'Номер перевозки не найден в счёте' },
    { metod: 'Счет', number: '0000-00123' },
  ]);
  // Another invoice in the list is for the same shipment.
  expect(invoicePaper(full, 'СЧЕТ', [full, { ...full, Number: '124' }])).toEqual(itself);
  expect(invoicePaper({ Number: '5' }, 'Реестр')).toEqual({ missing: 'Дата счёта не найдена' });
  // As a cargo card opens it.
  expect(actPaper({ Number: '7', CargoNumber: '000045678' }, 'УПД')).toMatchObject({
    metod: 'Акт',
    number: '000045678',
  });
});

test('a shipment in the list tells without being asked which invoice it hands out', async () => {
  const paper = invoicePaper(bill('2024'), 'СЧЕТ');
  if ('missing' in paper) throw new Error(paper.missing);
  const requestFor = (BillNum: string) => paperRequest(auth, paper, [{ Number: '0000-045678', BillNum }]);
  // The row writes its number with a dash and is matched all the same. `123` equals `0000-00123`,
  // so the shipment hands out this very invoice; `0000-00124` is another one, so the invoice is
  // asked for by itself.
  expect(await requestFor('123')).toEqual({ metod: 'Счет', number: '000045678' });
  expect(await requestFor('0000-00124')).toEqual(paper.itself);
  expect(asked).toEqual([]);
});
