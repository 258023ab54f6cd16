/*
 * Checks how answers of the back end become report sections and chart data, without drawing
 * anything. Plain objects go through the real readers first, so reading and wording are tested
 * together. sectionsOf reduces lines and totals to short strings, and the tests pick the sections
 * by position.
 */
import { expect, test } from 'vitest';
import { readPnlReport, readUnitEconomics } from '../../../pnl/pnlModel';
import { readPnlCharts } from './pnlCharts';
import { reportSections } from './reportSections';

/**
 * Formatted figures may hold non-breaking spaces; \s matches those too, so expectations can be
 * typed with ordinary ones.
 */
const plain = (text = '') => text.replace(/\s/g, ' ');

/**
 * Revenue defaults to 0 and a test may override it. A report that still can't be read stops the
 * test with its own message.
 */
function sectionsOf(report: object, economics: object = {}) {
  const answer = readPnlReport({ revenue: 0, ...report });
  if (!answer) throw new Error('No totals');
  return reportSections(answer, readUnitEconomics(economics)).map(({ lines, total, ...section }) => ({
    ...section,
    lines: lines?.map(({ name, value }) => plain(`${name}: ${value}`)),
    total: total && plain(`${total.name}: ${total.value}`),
  }));
}

test('the dearest department comes first, and costs per kilogram need a weight', () => {
  // The two costs of 3 keep the order they came in, and NEW, a code without a label, appears as it
  // is.
  const [, costs] = sectionsOf({}, { cogsPerKg: 10, cogsByDeptPerKg: { LOGISTICS_KGD: 3, NEW: 3, LOGISTICS_MSK: 7 } });
  expect(costs).toMatchObject({
    lines: ['Логистика Москва: 7 ₽/кг', 'Логистика КГД: 3 ₽/кг', 'NEW: 3 ₽/кг'],
    total: 'Итого COGS / кг: 10 ₽/кг',
  });
  const [, without] = sectionsOf({}, { cogsPerKg: 0, cogsByDeptPerKg: {} });
  // toEqual ignores keys whose value is undefined, so the lines and total that sectionsOf sets to
  // undefined don't count.
  expect(without).toEqual({ title: costs?.title, emptyText: 'Нет данных о весе за выбранный период.' });
});

test('expenses of the period are listed by article, and by department only without articles', () => {
  const opexByDept = [{ dept: 'SALES', amount: 5 }];
  const [, , , byDepartment] = sectionsOf({ opexByDept, opexByCategory: [] });
  const [, , , byArticle] = sectionsOf({ opexByDept, opexByCategory: [{ category: 'Связь', amount: 4 }], opex: 4 });
  expect([byDepartment?.lines, byArticle?.lines]).toEqual([['Продажи: 5 ₽'], ['Связь: 4 ₽']]);
  expect(byArticle?.total).toBe('Итого OPEX: 4 ₽');
});

test('below the result only the payments on credits are known apart', () => {
  // The total of 9 comes from the answer; the lines alone would add up to 0.
  expect(sectionsOf({ belowEbitda: 9 }).at(-1)).toMatchObject({
    lines: ['Дивиденды: —', 'Кредиты и лизинг: 0 ₽', 'Транзит: —'],
    total: 'Итого: 9 ₽',
  });
});

test('a line of the chart that is shorter or missing goes on at 0', () => {
  const charts = readPnlCharts({
    revenueLine: [
      { month: 'Янв', value: 5 },
      { month: 'Фев', value: 6 },
    ],
    cogsLine: [{ month: 'Янв', value: 2 }],
    cogsByStage: [
      { stage: 'PICKUP', amount: 1 },
      { stage: 'NEW', amount: 2 },
    ],
    revenueByDir: [{ direction: 'KGD_TO_MSK', amount: 3 }],
  });
  // Values pair up by position: the second month finds no second entry in cogsLine, so its cogs is
  // 0.
  expect(charts).toEqual({
    months: [
      { month: 'Янв', revenue: 5, cogs: 2, ebitda: 0, netAfterCapex: 0 },
      { month: 'Фев', revenue: 6, cogs: 0, ebitda: 0, netAfterCapex: 0 },
    ],
    cogsByStage: [
      { name: 'Забор', value: 1 },
      { name: 'NEW', value: 2 },
    ],
    byDirection: [{ name: 'КГД → МСК', value: 3 }],
    opexByDept: [],
  });
});
