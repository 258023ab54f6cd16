/*
 * Plays two requests between a requester in one browser context and an administrator in another:
 * an expense that goes from approval to payment, and a reconciliation act that is ordered and
 * formed. In both tests the requester's page stays signed in while the desk changes the status,
 * and a reload then brings the new status to it. Rows are found by text that the test itself
 * entered, the comment or the end of the period, so the same locators hold while statuses change.
 */
import { type Browser, expect, type Page, test } from '@playwright/test';
import { openConsole, signIn, tabButton } from './helpers';

/**
 * Playwright ignores `exact` when the name is a pattern, so strings must match the whole name
 * while the patterns below match its beginning.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** The console of an administrator, who sits at another computer. */
async function openDesk(browser: Browser, tab: string): Promise<Page> {
  // A context of its own has separate cookies and storage, so the administrator's sign-in does not
  // replace the session of the requester.
  const page = await (await browser.newContext()).newPage();
  await openConsole(page, 'admin', `/admin?admin=${tab}`);
  return page;
}

test('an expense is approved, handed to the bank and paid, and its requester follows it', async ({ page, browser }) => {
  // The timestamp makes the comment unique, so requests left by earlier runs do not match.
  const comment = `Лампы для склада ${Date.now()}`;
  await signIn(page, 'staff');
  await tabButton(page, 'Профиль').click();
  await button(page, /^Для сотрудников/).click();
  await button(page, /^Заявки на расходы/).click();
  await button(page, 'Новая заявка').click();
  const form = page.getByRole('dialog');
  await form.getByLabel('Статья расхода').selectOption('Хозяйственные расходы');
  await form.getByLabel('Сумма (₽)').fill('3 400');
  await form.getByLabel('Комментарий').fill(comment);
  // This first press comes without a receipt, and the form has to survive it, because the file is
  // attached in the same dialog. Only after the second press is it expected to close.
  await form.getByRole('button', { name: 'На согласование' }).click();
  const receipt = { name: 'чек.png', mimeType: 'image/png', buffer: Buffer.from('чек') };
  await form.getByLabel('Выбрать файлы').setInputFiles(receipt);
  await form.getByRole('button', { name: 'На согласование' }).click();
  await expect(form).toBeHidden();
  const own = page.getByRole('article').filter({ hasText: comment });
  await expect(own).toContainText('На согласовании');

  const desk = await openDesk(browser, 'expense_requests');
  const request = desk.getByRole('row').filter({ hasText: comment });
  // `\s` also matches the non-breaking spaces that formatted sums often contain.
  await expect(request).toContainText(/3\s400\s₽.*чек\.png/);
  await request.getByRole('button', { name: 'Согласовать' }).click();
  await expect(request).toContainText('Согласовано');

  await button(desk, 'Бухгалтерия').click();
  await expect(request).toContainText('В банк');
  await request.getByRole('button', { name: 'Ожидает оплату' }).click();
  // The button disappears once the step is taken; waiting for that keeps the next press from
  // running ahead of the status change.
  await expect(request.getByRole('button', { name: 'Ожидает оплату' })).toBeHidden();
  await request.getByRole('button', { name: 'Оплачено' }).click();
  await expect(request.getByRole('button', { name: 'Оплачено' })).toBeHidden();

  // `own` is resolved again after the reload, so it reads the status now served to the requester.
  await page.reload();
  await expect(own).toContainText('Оплачено');
});

test('an ordered reconciliation act is formed, and the customer sees that it has gone out', async ({
  page,
  browser,
}) => {
  const openActs = async () => {
    await tabButton(page, 'Документы').click();
    await page.getByRole('toolbar', { name: 'Раздел документов' }).getByRole('button', { name: 'Акты сверок' }).click();
  };
  await signIn(page, 'oneCompany');
  await openActs();
  await button(page, 'Заказать Акт сверки').click();
  const order = page.getByRole('dialog', { name: 'Заказать Акт сверки' });
  // Indexes start at zero, so this takes the second option of the list.
  await order.getByLabel('Договор').selectOption({ index: 1 });
  await order.getByLabel('Период с').fill('2026-03-01');
  await order.getByLabel('Период по').fill('2026-03-31');
  await order.getByRole('button', { name: 'Заказать' }).click();
  // The date typed as 2026-03-31 is shown as 31.03.2026, and this end of the period identifies the
  // act on both sides.
  const own = page.getByRole('article').filter({ hasText: '31.03.2026' });
  await expect(own).toContainText('Ожидает формирования');

  const desk = await openDesk(browser, 'accounting');
  await button(desk, 'Акты сверок').click();
  // Another customer could order an act for the same period, hence the second filter by login.
  const act = desk.getByRole('row').filter({ hasText: 'one@client.example' }).filter({ hasText: '31.03.2026' });
  await act.getByRole('button', { name: 'Сформировано' }).click();
  await expect(act).toContainText('Отправлена в ЭДО');

  await page.reload();
  // The section is opened anew, because the helper does not rely on the reload keeping it.
  await openActs();
  await expect(own).toContainText('Отправлена в ЭДО');
});
