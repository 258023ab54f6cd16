/*
 * Gives an employee a new monthly rate that starts in November of next year, and checks that the
 * card still shows the present one while the history holds both. The timesheet directory is then
 * asked for the months on either side of the change. Those requests reuse the token of the
 * console's session, so the console must be open first.
 */
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

/** No other journey asks for so late a month: the present rates stay as they are. */
const MONTH = `${new Date().getFullYear() + 1}-11`;
const NAME = 'Лапина Ольга Юрьевна';

/** What the timesheet of a month pays. */
async function rateIn(page: Page, month: string): Promise<number> {
  // The console keeps its token in session storage, where requests made outside the page do not
  // find it, so it is passed on by hand.
  const token = await page.evaluate(() => sessionStorage.getItem('quarn.adminToken'));
  const answer = await page.request.get(`/api/admin-employee-directory?month=${month}`, {
    headers: { Authorization: `Bearer ${token}` },
  });
  const { items }: { items: { full_name: string; accrual_rate: number }[] } = await answer.json();
  // An employee missing from the month gives 0, which fails either comparison below instead of
  // throwing.
  return items.find(({ full_name }) => full_name === NAME)?.accrual_rate ?? 0;
}

test('an employee gets a new rate from a month on, and the history shows it', async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=employee_directory');
  const employee = page.getByRole('article').filter({ hasText: NAME });
  // Far down in a list of which only the cards near the window are drawn.
  await expect(page.getByRole('article').first()).toBeVisible();
  // The wheel acts on whatever lies under the pointer, so the pointer is first moved over the
  // list.
  await page.getByRole('main').hover();
  // Each attempt scrolls 300 pixels and looks for 200 ms; toPass repeats this until the card has
  // been drawn.
  await expect(async () => {
    await page.mouse.wheel(0, 300);
    await expect(employee).toBeVisible({ timeout: 200 });
  }).toPass();

  await employee.getByRole('button', { name: `Редактировать сотрудника ${NAME}` }).click();
  await employee.getByLabel('Ставка за месяц').fill('96 600');
  await employee.getByLabel('Ставка с даты').fill(`${MONTH}-01`);
  // The dots accept whatever kind of space the formatted sum contains.
  await expect(employee.getByText(/^За месяц: 96.600.₽/)).toBeVisible();
  await employee.getByRole('button', { name: 'Сохранить', exact: true }).click();
  await expect(employee.getByLabel('Ставка за месяц')).toBeHidden();
  // The new rate lies in the future, so the card keeps 88200.
  await expect(employee).toContainText('Ставка: 88200');

  await employee.getByRole('button', { name: `Редактировать сотрудника ${NAME}` }).click();
  const history = employee.getByRole('table', { name: 'История ставок' });
  await expect(history.getByRole('row').filter({ hasText: `${MONTH}-01` })).toContainText('96 600 ₽');
  await expect(history.getByRole('row').filter({ hasText: '88 200 ₽' })).toBeVisible();
  // October still pays the old rate and November the new one, so the change takes effect exactly
  // at the month entered.
  expect(await rateIn(page, MONTH.replace('-11', '-10'))).toBe(88_200);
  expect(await rateIn(page, MONTH)).toBe(96_600);
});
