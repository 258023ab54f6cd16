/*
 * Measures the console's heavy reports: payroll and last mile in one signed-in page, the profit
 * and loss operations in another. Both first bring a report to a known state, then make the one
 * choice whose rows are timed. Each also weighs the code its tab adds to the console. The two run
 * one after the other, and their figures are joined in a single list.
 */
import { openConsole } from './console.mjs';
import { addedCode, timeFrom, timeToFirst, withPage } from './portal.mjs';

/** In KB. */
const WITH_CHARTS = 250;

/** What management looks at, over whole months and years. */
export async function measureConsoleDashboards(baseUrl, chromiumPath) {
  return [...(await dashboards(baseUrl, chromiumPath)), ...(await operations(baseUrl, chromiumPath))];
}

function dashboards(baseUrl, chromiumPath) {
  return withPage(chromiumPath, { answer: '"DateVr"' }, async (page) => {
    await openConsole(page, `${baseUrl}/admin?admin=dashboards`);
    const payroll = await payrollYear(page);
    const reports = await lastMile(page);
    // The tab is filled again here, and a chart has to be drawn, so that code which arrives only
    // with the charts is counted too.
    const added = await tabCode(page, baseUrl, 'dashboards', async () => {
      await payrollYear(page);
      await page.locator('main .recharts-surface').first().waitFor();
    });
    return [
      { name: 'Payroll: from the last answer to a year', value: payroll, unit: 'ms', budget: 400 },
      ...reports,
      { name: 'Dashboards: scripts and styles beside the console', ...added, budget: WITH_CHARTS },
    ];
  });
}

/**
 * The users tab is the page to compare with, so what the console loads there as well is not
 * charged to the measured tab.
 */
function tabCode(page, baseUrl, tab, fill) {
  const address = `${baseUrl}/admin?admin=`;
  return addedCode(page, { address: address + tab, beside: `${address}users`, fill });
}

async function payrollYear(page) {
  // Of the current year there may be one month only.
  await page.getByLabel('Год ФОТ').selectOption(String(new Date().getFullYear() - 1));
  // Twelve months and two more columns make fourteen header cells, so a table with fewer months
  // does not end the wait.
  return timeToFirst(page, 'table[aria-label="По подразделениям и месяцам"] th:nth-child(14)');
}

/** The month in which most of the sample was delivered, and the longest day in it. */
async function lastMile(page) {
  // Month and year both come from the day a week ago: on 3 January that is December of the
  // previous year, on 20 May it is still May.
  const lately = new Date(Date.now() - 7 * 86_400_000);
  const year = page.getByLabel('Год отчёта последней мили');
  await page.getByRole('button', { name: 'Последняя миля' }).click();
  // From a month without rows, whatever today is.
  await year.selectOption(String(new Date().getFullYear() + 1));
  await page.getByText('Нет доставок последней мили').waitFor();
  // The month goes first, while the empty future year is still chosen; the year after it then
  // brings in the rows to be timed. `getMonth` counts from zero, hence the added one.
  await page.getByLabel('Месяц отчёта последней мили').selectOption(String(lately.getMonth() + 1));
  await year.selectOption(String(lately.getFullYear()));
  const shown = await timeToFirst(page, 'main li [aria-expanded]');
  const opened = await timeFrom(
    page,
    'click',
    () => document.querySelector('main li tbody[data-index]'),
    () => page.locator('main li [aria-expanded]').first().click(),
  );
  return [
    { name: 'Last mile: from the answer to the first rows', value: shown, unit: 'ms', budget: 400 },
    { name: 'Last mile: a press on a day to its trips', value: opened, unit: 'ms', budget: 100 },
  ];
}

function operations(baseUrl, chromiumPath) {
  return withPage(chromiumPath, { answer: '"operationType"' }, async (page) => {
    await openConsole(page, `${baseUrl}/admin?admin=pnl`);
    await page.getByRole('button', { name: 'Операции' }).click();
    const year = new Date().getFullYear() - 1;
    await page.getByLabel('Период по').selectOption(`${year}-12`);
    const arrived = '[aria-busy="false"] tbody[data-index]';
    // Rows for the period ending last December have to be there before its start moves to January,
    // or their arrival could be taken for that of the whole year. The selector also demands
    // `aria-busy="false"`, so rows inside a busy block do not match.
    await page.locator(arrived).first().waitFor();
    await page.getByLabel('Период с').selectOption(`${year}-01`);
    const shown = await timeToFirst(page, arrived);
    const elements = await page.evaluate(() => document.getElementsByTagName('*').length);
    const added = await tabCode(page, baseUrl, 'pnl');
    return [
      { name: "A year's operations: from the answer to the first rows", value: shown, unit: 'ms', budget: 300 },
      { name: "A year's operations: elements in the page", value: elements, unit: '', budget: 1500 },
      { name: 'PNL: scripts and styles beside the console', ...added, budget: WITH_CHARTS },
    ];
  });
}
