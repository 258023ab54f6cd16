/*
 * Fills in the order form of the documents tab, sends orders off and looks for them in the
 * journal, by hand entry as well as from uploaded spreadsheets. The usual path is openOrderForm,
 * enterSender, then placeOrder, which submits, waits for the confirmation and returns the number
 * given to the order. A fresh customer number ties each run to its own journal entry. One test
 * holds the submission back in a route to see what the form does while it is under way.
 */
import { expect, type Page, test } from '@playwright/test';
import { workbookBytes } from '@/testing/workbook';
import { companyButton, signIn } from './helpers';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The form repeats its buttons, "Курьером" for one in both the sending and the delivery part, so a
 * press has to be confined to the section with the right heading.
 */
const card = (page: Page, title: string) =>
  page.locator('section').filter({ has: page.getByRole('heading', { name: title, exact: true }) });
const section = (page: Page, name: string) =>
  page.getByRole('toolbar', { name: 'Раздел документов' }).getByRole('button', { name });

const OWN_NUMBER = 'Номер заявки заказчика';
const DRAFT = /^Черновик сохранён в открытом приложении/;

/**
 * Builds the upload in memory: each inner array is one row of the sheet, and the name is what the
 * form sees as the file's name.
 */
const workbook = (name: string, rows: readonly (readonly unknown[])[]) => ({
  name,
  mimeType: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  buffer: Buffer.from(workbookBytes(rows)),
});

/**
 * Goes to the section by its address, which loads the page anew. The Cyrillic name has to be
 * encoded to stand in the query.
 */
async function openOrderForm(page: Page): Promise<void> {
  await page.goto(`/?tab=docs&section=${encodeURIComponent('Заявки')}`);
  await button(page, 'Новая заявка').click();
  await expect(page.getByRole('heading', { name: 'Новая заявка' })).toBeVisible();
}

/** The sender is found by its tax number. */
async function enterSender(page: Page, inn: string, name: string): Promise<void> {
  await button(page, 'Указать другой ИНН').click();
  await page.getByLabel('ИНН отправителя').fill(inn);
  // The name is filled in by the lookup, not by the test. Waiting for it keeps the order from
  // being sent before the sender is known.
  await expect(page.getByLabel('Наименование', { exact: true })).toHaveValue(name);
}

const placedOrder = (page: Page) => page.getByRole('dialog', { name: 'Заявка создана в 1С' });

/** Presses until the order goes out: while the price is being worked out, the button only says so. */
async function submitOrder(page: Page): Promise<void> {
  // Either sign will do, the button's changed text or the confirmation. first() is needed because
  // both may be there for a moment, and strict mode refuses two matches.
  const underWay = page.getByRole('button', { name: 'Оформление…' }).or(placedOrder(page)).first();
  // toPass repeats the block until nothing in it fails. The short timeouts let a press that had no
  // effect be tried again soon.
  await expect(async () => {
    // Looked at before each press, so that another round does not send an order that is already on
    // its way.
    if (!(await underWay.isVisible())) await button(page, 'Оформить').click({ timeout: 2000 });
    await expect(underWay).toBeVisible({ timeout: 1000 });
  }).toPass();
}

/** Orders under a number that no other run has used, and gives that of the new order. */
async function placeOrder(page: Page, ownNumber: string): Promise<string> {
  await page.getByLabel(OWN_NUMBER).fill(ownNumber);
  await submitOrder(page);
  return closePlaced(page);
}

/**
 * Reads the number while the confirmation is open, since it goes with the dialog, and then waits
 * until the form has given way to the journal.
 */
async function closePlaced(page: Page): Promise<string> {
  const placed = placedOrder(page);
  const number = await placed.locator('b').innerText();
  await placed.getByRole('button', { name: 'Понятно' }).click();
  await expect(page.getByRole('heading', { name: 'Новая заявка' })).toBeHidden();
  return number;
}

/**
 * Milliseconds since 1970 make the number differ from run to run, so entries left in the journal
 * by earlier runs do not match.
 */
const newOwnNumber = () => `ЗК-${Date.now()}`;
const journalEntry = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text });

test('a customer orders from a pickup point to a new address, finds the order in the journal and deletes it', async ({
  page,
}) => {
  await signIn(page, 'twoCompanies');
  await openOrderForm(page);
  // Pressed on an empty form first: the order must be refused with a message that names the
  // missing sender, and the form must stay usable.
  await button(page, 'Оформить').click();
  await expect(page.getByRole('alert')).toHaveText('Укажите отправителя из справочника');
  await enterSender(page, '5043917281', 'ООО «ТехноСклад Подольск»');

  await card(page, 'Отправить').getByRole('button', { name: 'Курьером' }).click();
  const points = page.getByLabel('Пункт из справочника');
  // The list of pickup points is disabled at first; a choice is made once it can be used.
  await expect(points).toBeEnabled();
  await points.selectOption({ label: 'Шоурум на Пятницкой, 41 · Москва' });
  await card(page, 'Вручить').getByRole('button', { name: 'Курьером' }).click();
  await card(page, 'Вручить').getByRole('button', { name: 'Новый адрес' }).click();
  await card(page, 'Вручить').getByRole('combobox').fill('Портовая 24');
  await page.getByRole('option', { name: 'Калининград, Портовая улица, 24' }).click();
  // The means of transport is chosen after both addresses, and the calculation beside the form
  // must follow it.
  await page.getByRole('radio', { name: /^Авиа/ }).check();
  await expect(page.getByRole('region', { name: 'Ваш расчёт' })).toContainText('Авиа');

  const ownNumber = newOwnNumber();
  const number = await placeOrder(page, ownNumber);
  const entry = journalEntry(page, ownNumber);
  await expect(entry).toContainText(number);
  await expect(entry).toContainText('ТехноСклад Подольск');
  // The address is looked for after the entry's button is pressed, in the details that it opens.
  await entry.getByRole('button', { name: `Заявка ${number}` }).click();
  await expect(entry).toContainText('Калининград, Портовая улица, 24');

  // The order is gone from the form: the next one begins anew.
  await button(page, 'Новая заявка').click();
  await expect(page.getByLabel(OWN_NUMBER)).toHaveValue('');
  await expect(page.getByText(DRAFT)).toBeHidden();
  await button(page, 'Назад к заявкам').click();

  page.on('dialog', (dialog) => dialog.accept());
  await entry.getByRole('button', { name: 'Удалить заявку' }).click();
  await expect(entry).toBeHidden();
});

test('a half-filled order outlives another tab and another company, and one on its way a change of tabs', async ({
  page,
}) => {
  await signIn(page, 'twoCompanies');
  await openOrderForm(page);
  const ownNumber = newOwnNumber();
  await enterSender(page, '5043917281', 'ООО «ТехноСклад Подольск»');
  await page.getByLabel(OWN_NUMBER).fill(ownNumber);
  // The notice tells that the draft has been stored. Leaving the section before it appears could
  // lose what was typed.
  await expect(page.getByText(DRAFT)).toBeVisible();
  await section(page, 'Счета').click();
  await section(page, 'Заявки').click();
  await expect(page.getByLabel(OWN_NUMBER)).toHaveValue(ownNumber);

  await companyButton(page, 'Янтарный берег').click();
  await page.getByRole('option', { name: /Балтийская мебель/ }).click();
  // Drafts belong to a company: the other one starts with an empty field, and the way back brings
  // the number and the sender's name again.
  await expect(page.getByLabel(OWN_NUMBER)).toHaveValue('');
  await companyButton(page, 'Балтийская мебель').click();
  await page.getByRole('option', { name: /Янтарный берег/ }).click();
  await expect(page.getByLabel(OWN_NUMBER)).toHaveValue(ownNumber);
  await expect(page.getByLabel('Наименование', { exact: true })).toHaveValue('ООО «ТехноСклад Подольск»');

  let submissions = 0;
  let answer = () => {};
  // Holds the submission until answer is called, so the test decides how long the order is on its
  // way. Each request is counted before it waits.
  const isWanted = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/api/documents/order-submit', async (route) => {
    submissions += 1;
    await isWanted;
    await route.continue();
  });
  await submitOrder(page);
  await expect(page.getByRole('button', { name: 'Оформление…' })).toBeDisabled();
  await section(page, 'УПД').click();
  await section(page, 'Заявки').click();
  // The form has been left and opened again meanwhile. The order under way must still be known, or
  // the button would invite a second one.
  await expect(page.getByRole('button', { name: 'Оформление…' })).toBeDisabled();
  await section(page, 'УПД').click();
  // Released while another section is open, so the answer may arrive with the form off the screen.
  // The confirmation must nevertheless be there on return.
  answer();
  await section(page, 'Заявки').click();
  const number = await closePlaced(page);
  await expect(journalEntry(page, ownNumber)).toContainText(number);
  await expect(journalEntry(page, ownNumber)).toHaveCount(1);
  // One entry in the journal and one request: neither the changes of section nor the repeated
  // presses in submitOrder sent the order twice.
  expect(submissions).toBe(1);
});

test('the goods of a transfer document become places of the order', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openOrderForm(page);
  await enterSender(page, '5043917281', 'ООО «ТехноСклад Подольск»');
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  // The sheet is shaped like a real transfer document, with a title, headings, a row of column
  // codes and a total around the three goods. The sums agree: 3006 + 1920 + 2200 = 7126. The
  // heading broken by a hyphen and a line break has to be recognised, too.
  await page
    .getByLabel('Загрузить УПД')
    .setInputFiles(
      workbook('УПД 17.xlsx', [
        ['Универсальный передаточный документ'],
        ['Код', 'Наименование товара (описание работ, услуг)', 'Коли-\nчество', 'Цена за единицу', 'Стоимость'],
        ['А', 1, 2, 3, 4],
        ['01', 'Кружка керамическая', 12, 250.5, 3006],
        ['02', 'Тарелка суповая', 6, 320, 1920],
        ['03', 'Чайник заварочный', 2, 1100, 2200],
        ['', 'Всего к оплате', '', '', 7126],
      ]),
    );
  // The number of places is independent of the number of goods: three goods go into two places
  // here, and the table's title counts the places.
  await page.getByLabel('Кол-во мест').fill('2');
  await button(page, 'Создать места').click();
  await expect(page.getByText('Табличная часть (2 мест)')).toBeVisible();
  const number = await placeOrder(page, newOwnNumber());
  const entry = journalEntry(page, number);
  await entry.getByRole('button', { name: `Заявка ${number}` }).click();
  await expect(entry).toContainText('Кружка керамическая');
  await expect(entry).toContainText('Табличная часть (2 мест)');
});

test('an order of the parcel partner is saved, translated and placed', async ({ page }) => {
  await signIn(page, 'partner');
  await openOrderForm(page);
  await enterSender(page, '5043917281', 'ООО «ТехноСклад Подольск»');
  await page.getByRole('switch', { name: 'Прикрепить заявку' }).click();
  // Two orders and a closing total, 1 + 2 = 3 places and 450 + 5900 = 6350. The total is a row of
  // the sheet but not an order.
  await page.getByLabel('Загрузить файл').setInputFiles(
    workbook('Отгрузка.xlsx', [
      [
        'Номер заказа клиента',
        'Количество мест',
        'ШК OMNI грузового места',
        'Артикул вложения (название)',
        'Стоимость общая',
      ],
      ['К-1', 1, '4600000000017', 'Mug', 450],
      ['К-2', 2, '4600000000024', 'Sneakers', 5900],
      ['Итого', 3, '', '', 6350],
    ]),
  );
  // The figure on the button is what still lacks a translation. Of two names one succeeds, so the
  // button then offers the remaining 1, and the second press deals with that alone.
  await button(page, 'Перевести названия (2)').click();
  await expect(page.getByText(/^Переведено 1 наименований\. Не переведено: 1/)).toBeVisible();
  await button(page, 'Перевести названия (1)').click();
  // Matched exactly, because the earlier message begins with the same words and goes on with what
  // was not translated.
  await expect(page.getByText('Переведено 1 наименований.', { exact: true })).toBeVisible();
  const number = await placeOrder(page, newOwnNumber());
  const entry = journalEntry(page, number);
  await entry.getByRole('button', { name: `Заявка ${number}` }).click();
  // Two rows, so the closing total was left out; the translated name, not "Sneakers", is what the
  // journal shows.
  await expect(entry).toContainText('5 POST (2 строк)');
  await expect(entry).toContainText('Кроссовки');
});
