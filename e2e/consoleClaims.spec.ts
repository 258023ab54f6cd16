/*
 * Takes one claim through its whole life: an administrator answers it with a PDF, grants 5 000 ₽
 * and marks it paid, and then the same page signs in as the customer and reads the outcome. The
 * claim number read from the console row links both halves, because it names the dialog on either
 * side. The order is fixed, since what the customer is expected to see is the state that the
 * console steps have just left behind.
 */
import { expect, test } from '@playwright/test';
import { openConsole, signIn, tabButton } from './helpers';

/** No other journey touches this claim. */
const CLAIM = 'Получатель принял 11 мест';

test('a claim is answered with a file, granted and paid, and the customer reads the answer', async ({ page }) => {
  await openConsole(page, 'admin', '/admin?admin=claims');
  await page.getByPlaceholder(/^Поиск: номер претензии/).fill('Северный ткач');
  await page.getByRole('button', { name: 'Новые', exact: true }).click();
  const claims = page.getByRole('table', { name: 'Претензии' }).locator('tbody').getByRole('row');
  // Exactly one row has to be left here, because the innerText call that follows refuses a locator
  // that matches several elements.
  await expect(claims).toHaveCount(1);
  const number = await claims.getByText(/^ПР-/).innerText();
  await claims.getByText(number).click();

  const card = page.getByRole('dialog', { name: `Претензия ${number}` });
  await expect(card).toContainText(CLAIM);
  await card.getByLabel('Комментарий менеджера для заказчика').fill('Двенадцатое место нашли на складе.');
  await card.getByLabel('Выбрать файлы').setInputFiles({
    name: 'Акт розыска.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4'),
  });
  await card.getByRole('button', { name: 'Ответить' }).click();
  // The counter shows that the file has arrived with the answer before a decision is made on the
  // claim.
  await expect(card.getByText('Фото: 0 | PDF: 1 |')).toBeVisible();
  await card.getByLabel('Удовлетворённая сумма').fill('5 000');
  await card.getByRole('button', { name: 'Удовлетворить', exact: true }).click();
  await expect(card.getByText('Решение сохранено: Удовлетворена')).toBeVisible();
  await card.getByRole('button', { name: 'Закрыть' }).click();

  await page.getByRole('button', { name: 'Все', exact: true }).click();
  // Locators are evaluated anew at each use, so after the switch to «Все» `claims` covers the
  // longer list and has to be narrowed by number.
  const decided = claims.filter({ hasText: number });
  await expect(decided).toContainText('5 000 ₽');
  await decided.getByRole('button', { name: 'Оплачено' }).click();
  await expect(decided).toContainText('Выплачено');

  await signIn(page, 'oneCompany');
  await tabButton(page, 'Документы').click();
  await page
    .getByRole('toolbar', { name: 'Раздел документов' })
    .getByRole('button', { name: 'Претензии', exact: true })
    .click();
  const own = page.getByRole('article').filter({ hasText: CLAIM });
  await expect(own).toContainText('Выплачено');
  await own.getByRole('button', { name: 'Открыть' }).click();
  const answer = page.getByRole('dialog', { name: `Претензия ${number}` });
  await expect(answer).toContainText('Двенадцатое место нашли на складе.');
  await expect(answer.getByRole('button', { name: 'Акт розыска.pdf' })).toBeEnabled();
});
