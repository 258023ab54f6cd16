/*
 * Drives the finance endpoints through the backend's own `request`, with a new backend before each
 * test, so that what one test enters cannot reach the next. Months are counted back from a fixed
 * day, and small helpers turn such a count into periods, queries and entries. The usual pattern is
 * to write through one endpoint and to read the effect through another, such as the report or the
 * list of costs.
 */
import { beforeEach, expect, test } from 'vitest';
import { createBackend } from '../../app';
import { issueConsoleToken } from '../../consoleToken';
import { monthBefore, monthText, ODD_MONTHS } from '../../sample/pnl/months';

/**
 * JavaScript counts months from zero, so this is 20 May 2026, and `month(1)` is 2026-04.
 */
const NOW = new Date(2026, 4, 20);
const month = (ago: number) => monthBefore(monthText(NOW), ago);
/**
 * The server keeps only the months of both days, and every month has a 28th, so month lengths do
 * not matter here.
 */
const period = (ago: number) => `from=${month(ago)}-01&to=${month(ago)}-28`;
/**
 * `Number` drops the leading zero: 2026-04 becomes `month=4&year=2026`.
 */
const monthQuery = (ago: number) => `month=${Number(month(ago).slice(5))}&year=${month(ago).slice(0, 4)}`;

/**
 * This first value gives the variable its type; `beforeEach` puts a new one in its place before a
 * test runs.
 */
let backend = createBackend({ now: NOW });
beforeEach(() => {
  backend = createBackend({ now: NOW });
});

/**
 * With a body the method is POST and without one GET, so PATCH and DELETE have to be named. The
 * status is not returned: a refusal shows as the `error` field of the answer.
 */
async function ask(path: string, json?: object, method = json ? 'POST' : 'GET', login = 'admin') {
  const headers = { Authorization: `Bearer ${issueConsoleToken(`${login}@quarn.example`)}` };
  const body = json && JSON.stringify(json);
  return (await backend.request(`/api/pnl-${path}`, { method, headers, body })).json();
}

/**
 * The content of the file is irrelevant, since the endpoint goes by its name; the ending `.xlsx`
 * is what lets it through.
 */
async function upload(kind: 'bank' | 'statement', ago: number) {
  const [year = '', number = ''] = month(ago).split('-');
  const form = new FormData();
  form.set('file', new File(['1'], 'выписка.xlsx'));
  form.set('month', String(Number(number)));
  form.set('year', year);
  // No content type is given, because the multipart type and its boundary are derived from the
  // form.
  const headers = { Authorization: `Bearer ${issueConsoleToken('admin@quarn.example')}` };
  return (await backend.request(`/api/pnl-upload-${kind}`, { method: 'POST', headers, body: form })).json();
}

const report = async (ago: number) => (await ask(`report?${period(ago)}`)).pnl;
const costs = async (ago: number) => (await ask(`manual-entry?${monthQuery(ago)}`)).expenses;
/**
 * The endpoint takes a period only as the first day of a month, hence the fixed `-01`.
 */
const enter = (ago: number, ...expenses: object[]) =>
  ask('manual-entry', { period: `${month(ago)}-01`, revenues: [], expenses });

// The check sits in the wrapper that all these paths share, so one path can stand for the others.
test('the figures are for superadministrators', async () => {
  expect(await ask(`report?${period(1)}`, undefined, 'GET', 'manager')).toEqual({
    error: 'Доступно только суперадминистратору',
  });
});

test('a cost is set, moved and taken away, and the report follows', async () => {
  const before = await report(1);
  const way = { direction: 'KGD_TO_MSK', transportType: 'AUTO' };
  await enter(1, { categoryId: '2', amount: 5000, ...way });
  // The same category, direction and transport make the same key, so 7000 replaces the 5000 and
  // the report grows by 7000, not by 12000.
  await enter(1, { categoryId: '2', amount: 7000, comment: 'Мост', ...way });
  expect((await report(1)).cogs).toBe(before.cogs + 7000);
  // A move clears the old place and fills a new one. Category 99 does not exist, so the whole
  // entry is refused and the 7000 must still be where it was.
  const moved = await enter(1, { categoryId: '2', amount: 0, ...way }, { categoryId: '99', amount: 7000, ...way });
  expect(moved.error).toBe('Статья расходов не найдена');
  expect(await costs(1)).toContainEqual(expect.objectContaining({ categoryId: '2', amount: 7000, comment: 'Мост' }));
  // An amount of zero removes the entry, which is why the report can equal the first one exactly.
  await enter(1, { categoryId: '2', amount: 0, ...way });
  expect(await report(1)).toEqual(before);
});

test('requests and salaries are costs too, and a request can be changed for the costs alone', async () => {
  const rows: { id?: string; amount: number; source: string }[] = await costs(2);
  const request = rows.find(({ id }) => id?.startsWith('request:'));
  const salary = rows.find(({ source }) => source === 'timesheet_salary');
  // The third and fourth parts of a salary's id are the department and the stage. For `none` the
  // query below leaves the stage out, and the route then takes it as null.
  const [, , department, stage] = salary?.id?.split(':') ?? [];
  const [full, number] = month(2).split('-');
  const { accruals } = await ask(
    `timesheet-accruals?month=${number}&year=${full}&department=${department}${stage === 'none' ? '' : `&logisticsStage=${stage}`}`,
  );
  const earned = accruals.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
  // Each accrual is rounded to hundredths by itself, so the sum may miss the salary a little; zero
  // digits allow a difference below 0.5.
  expect(earned).toBeCloseTo(salary?.amount ?? 0, 0);

  const requestId = request?.id?.slice('request:'.length);
  await enter(2, { requestId, amount: 1 });
  expect(await costs(2)).toContainEqual(expect.objectContaining({ id: request?.id, amount: 1 }));
  // No amount goes with a removal, so the endpoint must look at `deleteRequest` before it asks for
  // one.
  await enter(2, { requestId, deleteRequest: true });
  expect((await costs(2)).map(({ id }: { id?: string }) => id)).not.toContain(request?.id);
});

test('saved sales bring a month its weight, and half the directions make half the figures', async () => {
  const ago = ODD_MONTHS.withoutWeight;
  expect(await ask(`unit-economics?${period(ago)}`)).toMatchObject({ weightKg: 0, cogsByDeptPerKg: {} });
  const { rows } = await ask(`sales-auto?${monthQuery(ago)}`);
  const [full, number] = month(ago).split('-').map(Number);
  // The rows that the endpoint proposes are saved back as they are, and only then does the month
  // have a weight.
  await ask('sales-manual', { month: number, year: full, rows });
  const economics = await ask(`unit-economics?${period(ago)}`);
  expect(economics.weightKg).toBeGreaterThan(0);

  const all = await report(ago);
  const parts = [];
  for (const direction of ['MSK_TO_KGD', 'KGD_TO_MSK']) {
    parts.push((await ask(`report?${period(ago)}&direction=${direction}`)).pnl);
  }
  expect(parts[0].revenue + parts[1].revenue).toBeCloseTo(all.revenue, 0);
  expect(parts[0].cogs + parts[1].cogs).toBeCloseTo(all.cogs, 0);
});

test('a credit is money gone, below the profit of its month', async () => {
  const before = await report(0);
  // The amount goes in as 1500 and is kept as -1500, while the report adds it to the credit
  // payments as 1500. Every other figure has to stay as it was.
  const credit = { date: `${month(0)}-19`, counterparty: 'Банк', purpose: null, amount: 1500, type: 'LEASING' };
  expect(await ask('credits', credit)).toMatchObject({ amount: -1500, id: expect.any(Number) });
  expect(await report(0)).toEqual({
    ...before,
    creditPayments: before.creditPayments + 1500,
    belowEbitda: before.belowEbitda + 1500,
  });
  // The counterparty contains the word that `refuseMarked` looks for.
  expect(await ask('credits', { ...credit, counterparty: 'Отказано' })).toHaveProperty('error');
});

test('a line of a statement becomes a category with its cost', async () => {
  const [full, number] = month(0).split('-').map(Number);
  const [line] = (await upload('statement', 0)).byCounterparty;
  const wish = { counterparty: line.counterparty, name: 'Солярка', subdivisionId: 'mainline', type: 'COGS' };
  // Two months are at play: the mark belongs to the statement of `month(0)`, the cost to
  // `month(1)`.
  const date = { month: number, year: full, expensePeriod: month(1) };
  expect(await ask('expense-categories-from-statement', { ...wish, ...date, saveExpense: true, amount: 900 })).toEqual({
    ok: true,
  });
  expect(await costs(1)).toContainEqual(expect.objectContaining({ categoryName: 'Солярка', amount: 900 }));
  const { byCounterparty } = await ask(`statement?${monthQuery(0)}`);
  expect(byCounterparty[0]).toEqual({ ...line, accounted: true });
});

test('some months are out of the ordinary', async () => {
  const alerts = async (ago: number) => (await ask(`alerts?${period(ago)}`)).alerts;
  const severities = (await alerts(ODD_MONTHS.dear)).map(({ severity }: { severity: string }) => severity);
  expect(new Set(severities)).toEqual(new Set(['error', 'warning']));
  expect(await alerts(1)).toEqual([]);
  expect(await ask(`operations?${period(ODD_MONTHS.withoutAnything)}`)).toEqual([]);
  // The refusal needs a period of exactly this one month.
  expect(await ask(`unit-economics?${period(ODD_MONTHS.unchecked)}`)).toHaveProperty('error');
});

test('a statement that comes once more neither takes marks back nor counts twice', async () => {
  const [line] = (await upload('statement', 0)).byCounterparty;
  const [year, number] = month(0).split('-').map(Number);
  const mark = { counterparty: line.counterparty, accounted: true, month: number, year };
  await ask('statement', mark, 'PATCH');
  // Counterparty and total are unchanged, so the mark set in between is carried over to the new
  // lines.
  expect((await upload('statement', 0)).byCounterparty[0]).toEqual({ ...line, accounted: true });

  expect((await upload('bank', 0)).created).toBeGreaterThan(0);
  const { opex } = await report(0);
  // The payments get the same ids as in the first upload, so none of them is new and the operating
  // costs stay put.
  expect(await upload('bank', 0)).toEqual({ created: 0 });
  expect((await report(0)).opex).toBe(opex);
});

test('a cost taken over from a statement changes neither its article nor what the month says about it', async () => {
  const [year, number] = month(0).split('-').map(Number);
  const [line] = (await upload('statement', 0)).byCounterparty;
  const article = { name: 'Упаковка', subdivisionId: 'warehouse_msk', type: 'OPEX', comment: 'Плёнка' };
  const wish = { ...article, counterparty: line.counterparty, month: number, year, expensePeriod: month(1) };
  // Entered without direction and transport, which gives it the key that a cost from a statement
  // uses. The two therefore meet in one entry: 100 + 900 = 1000.
  await enter(1, { categoryId: '7', amount: 100, comment: 'Коробки' });
  expect(await ask('expense-categories-from-statement', { ...wish, saveExpense: true, amount: 900 })).toEqual({
    ok: true,
  });
  expect(await costs(1)).toContainEqual(
    expect.objectContaining({ categoryName: 'Упаковка', type: 'COGS', amount: 1000, comment: 'Коробки; Плёнка' }),
  );
});

test('a request without a period is a cost of the month of its document, and a comment on it leaves the amount to it', async () => {
  const wanted = { uid: 'expense-sample-3', categoryId: 'port', docDate: `${month(1)}-12`, period: '' };
  const headers = { Authorization: `Bearer ${issueConsoleToken('admin@quarn.example')}` };
  // Calls the backend directly, because `ask` puts `/api/pnl-` before its paths.
  const correct = (amount: number) =>
    backend.request('/api/admin-expense-requests', {
      method: 'PUT',
      headers,
      body: JSON.stringify({ ...wanted, amount }),
    });
  await correct(52_000);
  // The amount equals the request's own, so only the comment is kept as a change. When the request
  // then drops to 25000, its cost follows, and the comment stays.
  await enter(1, { requestId: wanted.uid, amount: 52_000, comment: 'Причал 4' });
  await correct(25_000);
  const cost = () => costs(1).then((rows) => rows.find(({ id }: { id?: string }) => id === `request:${wanted.uid}`));
  expect(await cost()).toMatchObject({ amount: 25_000, comment: 'Причал 4' });
});

test('an article keeps its costs: who has any in some month cannot be deleted', async () => {
  const remove = (id: unknown) => ask(`expense-categories?id=${id}`, undefined, 'DELETE');
  const refused = { error: expect.stringContaining('затраты') };
  // By hand, and by requests alone.
  expect([await remove(11), await remove(5)]).toEqual([refused, refused]);
  expect(await remove(14)).toEqual({ ok: true });
  // A negative count goes forward, here to January 2027: a cost in a month still to come holds its
  // article too.
  await enter(-8, { categoryId: '13', amount: 5 });
  expect(await remove(13)).toEqual(refused);
});

test('each new subdivision has costs of its own', async () => {
  expect(await ask('subdivisions', { name: 'Склад Тверь, Склад Тула' })).toHaveProperty('error');
  await ask('subdivisions', { name: 'Склад Тверь' });
  await ask('subdivisions', { name: 'Склад Тула' });
  const rows = await ask('subdivisions');
  // The list runs from the oldest to the newest, so the last two are the ones just added. Three
  // different values mean that they share a place neither with each other nor with `GENERAL`.
  const places = rows.slice(-2).map(({ department }: { department: string }) => department);
  expect(new Set([...places, 'GENERAL']).size).toBe(3);
});

test('the operations of a direction are what its report adds up', async () => {
  const query = `${period(1)}&direction=MSK_TO_KGD`;
  const operations: { operationType: string; amount: number }[] = await ask(`operations?${query}`);
  const { pnl } = await ask(`report?${query}`);
  const sum = (type: string) =>
    operations.reduce((total, one) => total + (one.operationType === type ? one.amount : 0), 0);
  // Both sides are rounded, so that fractions do not decide the comparison.
  expect([sum('REVENUE'), sum('COGS'), sum('OPEX')].map(Math.round)).toEqual(
    [pnl.revenue, pnl.cogs, pnl.opex].map(Math.round),
  );
});

test('a month without weights changes nothing per kilogram', async () => {
  const ago = ODD_MONTHS.withoutWeight;
  const economics = (from: number, to: number) => ask(`unit-economics?from=${month(from)}-01&to=${month(to)}-28`);
  // A smaller count is a later month, so the first period is the month without weights and the one
  // after it. It must give the same as that later month alone.
  expect(await economics(ago, ago - 1)).toEqual(await economics(ago - 1, ago - 1));
});
