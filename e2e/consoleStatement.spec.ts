/*
 * Uploads a bank statement for one past month, turns one counterparty's line into a new cost
 * category, and finds the resulting cost in the expenses view. A line already accounted for is
 * checked before and after the upload, to show that loading again does not lose the mark. The
 * amount is read from the statement line and compared with the saved cost, so the two views must
 * agree.
 */
import { monthBefore, monthText } from '@backend/sample/pnl/months';
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

/** No other journey changes its statement or its costs. */
const MONTH = monthBefore(monthText(new Date()), 8);

/**
 * The labels are parameters because both views have such a pair of fields. They are matched
 * exactly, as «Год» is also the beginning of «Год сохранённых затрат».
 */
async function chooseMonth(page: Page, labels: { month: string; year: string }) {
  const [year = '', month] = MONTH.split('-');
  await page.getByLabel(labels.year, { exact: true }).selectOption(year);
  await page.getByLabel(labels.month, { exact: true }).selectOption(String(Number(month)));
}

test('a statement is uploaded, and one of its lines becomes a category with its cost', async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=pnl');
  await page.getByRole('button', { name: 'Загрузка выписки', exact: true }).click();
  await chooseMonth(page, { month: 'Месяц', year: 'Год' });
  const lines = page.getByRole('table', { name: 'Расходы по контрагентам' });
  const line = (counterparty: string) => lines.getByRole('row').filter({ hasText: counterparty });
  // The pattern fits any label with this ending, so the button is found in either state, and
  // toHaveText then demands exactly «Учтено».
  const fuelMark = line('Топливная компания Тракт').getByRole('button', { name: /чтено$/ });
  await expect(fuelMark).toHaveText('Учтено');

  // The file is built in memory and holds a heading row without payments, so the lines checked
  // later do not come from its rows.
  await page
    .getByLabel('Выберите файл выписки')
    .setInputFiles({ name: 'выписка.csv', mimeType: 'text/csv', buffer: Buffer.from('дата;контрагент;сумма') });
  const upload = page.getByRole('button', { name: 'Загрузить и сгруппировать' });
  await upload.click();
  // The button goes away when the upload is done; before that, the old table might be checked.
  await expect(upload).toBeHidden();
  // The same payments are still accounted for.
  await expect(fuelMark).toHaveText('Учтено');

  const cleaning = line('Клининг Янтарь');
  // Read before the category is created, to be compared with the saved cost at the end.
  const amount = await cleaning.getByText('₽').innerText();
  await cleaning.getByRole('button', { name: 'Создать в справочнике' }).click();
  const dialog = page.getByRole('dialog');
  // The dialog has to take over the month chosen on the page, otherwise the cost would land in
  // another period.
  await expect(dialog.getByLabel('Период учёта')).toHaveValue(MONTH);
  await dialog.getByLabel('Название статьи').fill('Уборка офиса');
  await dialog.getByLabel('Подразделение').selectOption('Администрация');
  await dialog.getByRole('button', { name: 'Создать', exact: true }).click();
  await expect(dialog).toBeHidden();
  // Creating the category also marks the line as accounted for, with no further step.
  await expect(cleaning.getByRole('button', { name: /чтено$/ })).toHaveText('Учтено');

  await page.getByRole('button', { name: 'Расходы', exact: true }).click();
  await chooseMonth(page, { month: 'Месяц сохранённых затрат', year: 'Год сохранённых затрат' });
  const cost = page.getByRole('table', { name: 'Сохранённые затраты' }).getByRole('row', { name: /Уборка офиса/ });
  await expect(cost).toContainText('Администрация');
  await expect(cost).toContainText('OPEX');
  await expect(cost).toContainText(amount);
});
