/*
 * Walks the home tab in a browser under three sample logins and follows its figures down to the
 * cards and lists behind them. Each test signs in for itself and goes through openHome, which
 * waits for the cargo flow, so no step starts on a half-drawn dashboard. The locator helpers look
 * the page up anew at each use, which lets the same one serve before and after a filter, a dialog
 * or a redraw.
 */
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, signIn, tabButton } from './helpers';

/**
 * A string name matches as a substring, so the button is found whatever value it shows after the
 * colon.
 */
const filter = (page: Page, name: string) => page.getByRole('button', { name: `${name}:` });
const card = (page: Page, name: RegExp) => page.getByRole('dialog', { name });
const region = (page: Page, name: string | RegExp) => page.getByRole('region', { name });
const flow = (page: Page) => region(page, /^Грузовой поток/);
const debt = (page: Page) => region(page, 'Монитор задолженности');
/** Its name begins with a figure. */
const edoRing = (page: Page) => page.getByTitle('Открыть монитор ЭДО в документах');

async function openHome(page: Page): Promise<void> {
  await tabButton(page, 'Главная').click();
  await expect(flow(page)).toBeVisible();
}

/**
 * The choice is matched exactly, lest a longer entry that contains the same word be taken as well.
 * Escape then puts the menu away before the next step clicks on the page.
 */
async function choose(page: Page, name: string, choice: string): Promise<void> {
  await filter(page, name).click();
  await page.getByRole('menu', { name }).getByText(choice, { exact: true }).click();
  await page.keyboard.press('Escape');
}

test('a customer narrows the month to the road and opens a shipment that arrives late', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openHome(page);
  await choose(page, 'Дата', 'Месяц');
  const planned = flow(page).getByRole('button', { name: /^С планом/ });
  await planned.click();
  const types = flow(page).getByRole('table').getByRole('img');
  // A ferry has to be there before the filter is set. In a month without ferries the count of zero
  // further down would prove nothing.
  await expect(types.and(page.getByLabel('Паром')).first()).toBeVisible();
  await choose(page, 'Тип', 'Авто');
  // An empty table has no ferries either, so at least one icon must be left before their absence
  // is checked.
  await expect(types.first()).toBeVisible();
  await expect(types.and(page.getByLabel('Паром'))).toHaveCount(0);

  await flow(page)
    .getByRole('button', { name: /^Просрочено/ })
    .click();
  // The figure in brackets must start with 1 to 9: "Просрочено (12)" passes, "Просрочено (0)" does
  // not.
  await expect(flow(page).getByRole('heading', { name: /^Просрочено \([1-9]/ })).toBeVisible();
  const late = cargoNumbers(page).and(flow(page).getByRole('button')).first();
  // Read before the click, so that the card can be compared with the row it was opened from. The
  // pattern is anchored at both ends: a card for 1234 does not pass for 123.
  const number = await late.innerText();
  await late.click();
  await expect(card(page, new RegExp(`^Перевозка ${number}$`))).toContainText('Статусы перевозки');
});

test('an unpaid invoice leads to its card, the ring of signed papers to their monitor', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openHome(page);
  const unpaid = debt(page).getByTitle('Подробнее').first();
  // The row's text comes in several lines, of which the first is the invoice number.
  const [number] = (await unpaid.innerText()).split('\n');
  await unpaid.click();
  await debt(page).getByRole('button', { name: 'Открыть счёт', exact: true }).click();
  const invoice = card(page, new RegExp(`^Счёт ${number}$`));
  await expect(invoice).toContainText('Остаток к оплате');
  await page.keyboard.press('Escape');
  await expect(invoice).toBeHidden();

  await edoRing(page).click();
  await expect(
    page.getByRole('toolbar', { name: 'Раздел документов' }).getByRole('button', { name: 'ЭДО', exact: true }),
  ).toHaveAttribute('aria-pressed', 'true');
});

test('staff compare with another period, go down the funnel to a shipment and see where a late one lost time', async ({
  page,
}) => {
  await signIn(page, 'staff');
  await openHome(page);
  await page.getByRole('switch', { name: 'Служебный режим' }).click();
  const compared = page.getByTitle(/^Период сравнения для динамики/);
  await compared.click();
  const dates = card(page, /^Период сравнения/);
  // Dates go in as year-month-day and come back on the button as day.month.year: 2020-01-31 is
  // read there as 31.01.2020.
  await dates.getByLabel('Дата начала').fill('2020-01-01');
  await dates.getByLabel('Дата окончания').fill('2020-01-31');
  await dates.getByRole('button', { name: 'Применить' }).click();
  await expect(compared).toContainText('31.01.2020');
  // Nobody shipped then, so nobody comes back.
  await expect(region(page, 'ABC-анализ клиентов')).toBeVisible();
  // toBeHidden also passes for what has not been drawn yet; the ABC region above shows that the
  // analysis is on the screen.
  await expect(region(page, 'Повторные клиенты')).toBeHidden();

  const funnel = region(page, 'Воронка статусов');
  await funnel.getByRole('button', { name: /^В пути/ }).click();
  await funnel.getByTitle('Нажмите, чтобы показать перевозки').first().click();
  await cargoNumbers(page).and(funnel.getByRole('button')).first().click();
  await expect(card(page, /^Перевозка /)).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(card(page, /^Перевозка /)).toBeHidden();

  const deliveries = region(page, /монитор срока доставки/i);
  await deliveries.getByRole('button', { name: 'Нажмите для разбивки по типу перевозки' }).click();
  await deliveries.getByTitle('Показать статусы перевозки').first().click();
  await expect(deliveries.getByRole('heading', { name: 'Статусы перевозки' })).toBeVisible();
  await expect(deliveries.getByRole('columnheader', { name: 'Время доставки' })).toBeVisible();
});

test('whoever sees no sums finds none on the dashboard, nor in what it opens', async ({ page }) => {
  await signIn(page, 'withoutSums');
  await openHome(page);
  // The invoices come last.
  await debt(page).getByTitle('Подробнее').first().click();
  await expect(edoRing(page)).toContainText('%');
  await flow(page)
    .getByRole('button', { name: /^С планом/ })
    .click();
  await expect(flow(page).getByRole('table')).toBeVisible();
  // This check passes the moment the sign is absent, so the debts, the ring's percentage and the
  // table are awaited first. On a page still loading it would be met too early.
  await expect(page.locator('body')).not.toContainText('₽');
});
