/*
 * Follows papers through the documents tab: invoices, transfer documents, reconciliation acts and
 * claims, from the list to the card and on to the shipment. openDocuments picks a section and
 * waits until its button is pressed; the tests then pick articles by the text in them, since lists
 * share the same role. Numbers and names that come from the sample data are mostly read off the
 * page and used to find the next card, not written down here.
 */
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, signIn, tabButton } from './helpers';

const section = (page: Page, name: string) =>
  page.getByRole('toolbar', { name: 'Раздел документов' }).getByRole('button', { name, exact: true });
/** Those of another tab may still be on the screen, and only invoices have a day until which they are paid. */
const invoices = (page: Page) => page.getByRole('article').filter({ hasText: 'Оплата до' });
const card = (page: Page, name: string | RegExp) => page.getByRole('dialog', { name });
const claim = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/**
 * Ends when the section's button reports itself pressed. That says which list is chosen, not that
 * its rows have arrived, so callers still wait for the articles they need.
 */
async function openDocuments(page: Page, name: string): Promise<void> {
  await tabButton(page, 'Документы').click();
  await section(page, name).click();
  await expect(section(page, name)).toHaveAttribute('aria-pressed', 'true');
}

test('an unpaid invoice is found, paid by its QR code and downloaded', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openDocuments(page, 'Счета');
  const unpaid = invoices(page).filter({ hasText: 'не оплачен' }).first();
  // The first button in the article carries the invoice number; trimmed, it serves as the search
  // text.
  const number = (await unpaid.getByRole('button').first().innerText()).trim();
  await button(page, 'Поиск').click();
  await page.getByRole('searchbox', { name: 'Поиск' }).fill(number);
  // Besides proving the search, this wait makes the next click possible: a locator that matches
  // several articles is refused by Playwright's strict mode.
  await expect(invoices(page)).toHaveCount(1);

  await invoices(page).click();
  await expect(card(page, /^Счёт /).getByRole('img', { name: 'QR для оплаты в банке' })).toBeVisible();
  // The wait is set up before the click and awaited after it. Begun later, it could miss a
  // download that starts at once.
  const download = page.waitForEvent('download');
  await card(page, /^Счёт /)
    .getByRole('button', { name: /^СЧЕТ/ })
    .click();
  expect((await download).suggestedFilename()).toMatch(/\.pdf$/);
});

test('a UPD leads to its invoice and on to the shipment', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openDocuments(page, 'УПД');
  // Narrowed to transfer documents that mention an invoice, because the rest of the test goes
  // through that link.
  await page.getByRole('article', { name: 'Открыть УПД' }).filter({ hasText: 'Счёт' }).first().click();
  const upd = card(page, /^УПД /);
  const invoice = await upd.locator('dd').getByRole('button').first().innerText();
  await upd.getByRole('button', { name: invoice, exact: true }).click();
  const opened = card(page, `Счёт ${invoice}`);
  await expect(opened).toBeVisible();
  await opened.getByRole('list').getByRole('button').first().click();
  await expect(card(page, /^Перевозка /)).toContainText('Статусы перевозки');
});

test('a reconciliation act is ordered', async ({ page }) => {
  await signIn(page, 'oneCompany');
  // Seen here first, so that its absence in the acts section is due to the section and not to a
  // page still being drawn.
  await expect(button(page, 'Поиск')).toBeVisible();
  await openDocuments(page, 'Акты сверок');
  // It would narrow nothing here.
  await expect(button(page, 'Поиск')).toBeHidden();
  await button(page, 'Заказать Акт сверки').click();
  const order = card(page, 'Заказать Акт сверки');
  const contract = order.getByLabel('Договор');
  // Index 1 is the second option in the list. Its label is read back afterwards, so the test holds
  // whatever the contract is called.
  await contract.selectOption({ index: 1 });
  const chosen = await contract.locator('option:checked').innerText();
  await order.getByLabel('Период с').fill('2026-02-01');
  await order.getByLabel('Период по').fill('2026-02-28');
  await order.getByRole('button', { name: 'Заказать' }).click();
  await expect(order).toBeHidden();
  // The new request is recognised by the end of its period, typed as 2026-02-28 and shown as
  // 28.02.2026.
  const request = page.getByRole('article').filter({ hasText: '28.02.2026' });
  await expect(request).toContainText(chosen);
});

test('a claim goes from the shipment’s card to the carrier, and documents follow', async ({ page }) => {
  // Playwright dismisses a browser question when nobody listens, which would cancel the step that
  // asked. The listener has to be there before the first such step.
  page.on('dialog', (question) => void question.accept());
  await signIn(page, 'twoCompanies');
  await tabButton(page, 'Грузы').click();
  await button(page, 'Поиск').click();
  await page.getByRole('searchbox', { name: 'Поиск' }).fill(SPECIAL_CARGO.twoRoles);
  await cargoNumbers(page).first().click();
  await card(page, /^Перевозка /)
    .getByRole('button', { name: 'Создать претензию' })
    .click();

  // The form opens while the shipment's card may still be there, and both are dialogs; the last
  // one in the page is the form.
  const form = page.getByRole('dialog').last();
  await expect(form.getByLabel('Номер перевозки')).toHaveValue(SPECIAL_CARGO.twoRoles);
  await form.getByLabel('Описание').fill('Разбита витрина');
  await form.getByLabel('Выбрать фото').setInputFiles({
    name: 'витрина.png',
    mimeType: 'image/png',
    buffer: Buffer.from('1'),
  });
  await button(page, 'Создать черновик').click();
  await claim(page, 'Разбита витрина').getByRole('button', { name: 'Изменить' }).click();
  await page.getByLabel('Описание').fill('Разбита стеклянная витрина');
  await button(page, 'Сохранить черновик').click();
  // A new locator is needed after the edit. The old one looks for "Разбита витрина", and with
  // "стеклянная" in between that phrase no longer occurs in the claim.
  const sent = claim(page, 'Разбита стеклянная витрина');
  await sent.getByRole('button', { name: 'Отправить' }).click();
  await expect(sent).toContainText('Новая');

  // This claim is not made by the test. The sample data must hold it in a state in which documents
  // are asked for.
  const asked = claim(page, 'Паллет завалился');
  await asked.getByRole('button', { name: 'Ответить документами' }).click();
  await page.getByLabel('Выбрать PDF').setInputFiles({
    name: 'акт.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4'),
  });
  await button(page, 'Отправить документы').click();
  await expect(asked).toContainText('На рассмотрении');
});

test('staff narrow all invoices by vehicle and by the state of their papers; a reload keeps what all lists share', async ({
  page,
}) => {
  await signIn(page, 'staff');
  await page.getByRole('switch', { name: 'Служебный режим' }).click();
  await openDocuments(page, 'Счета');
  const filter = (name: string) => page.getByRole('button', { name: `${name}:` });
  // Takes the second entry of the menu, whatever it says, and expects the button to stop saying
  // "Все". The role is matched by its beginning, so plain, checkbox and radio menu items are found
  // alike.
  const choose = async (name: string) => {
    await filter(name).click();
    await page.getByRole('menu', { name }).locator('[role^=menuitem]').nth(1).click();
    await page.keyboard.press('Escape');
    await expect(filter(name)).not.toContainText('Все');
  };
  await choose('Транспортное средство');
  await choose('Статус ЭДО');
  await choose('Статус счёта');
  // The chosen label is kept for the comparison after the reload, as the test does not know it
  // beforehand.
  const paid = await filter('Статус счёта').innerText();

  await page.reload();
  await expect(section(page, 'Счета')).toHaveAttribute('aria-pressed', 'true');
  // innerText may contain line breaks where the button has several parts. They are folded into
  // single spaces, the form in which toHaveText compares.
  await expect(filter('Статус счёта')).toHaveText(paid.replace(/\s+/g, ' '));
});

test('whoever sees no sums finds none in the documents, nor in the cards that they open', async ({ page }) => {
  await signIn(page, 'withoutSums');
  await openDocuments(page, 'Счета');
  await expect(invoices(page).first()).toBeVisible();
  // The search for the sign is repeated at each stage, list, invoice card and shipment card, and
  // each time something of that stage has been awaited first. Without the wait an empty screen
  // would pass.
  await expect(page.locator('body')).not.toContainText('₽');
  await invoices(page).first().click();
  const invoice = card(page, /^Счёт /);
  await expect(invoice.getByRole('list')).toBeVisible();
  await expect(page.locator('body')).not.toContainText('₽');
  await invoice.getByRole('list').getByRole('button').first().click();
  await expect(card(page, /^Перевозка /)).toContainText('Статусы перевозки');
  await expect(page.locator('body')).not.toContainText('₽');
});
