/*
 * Checks how shipments are found, filtered, opened and walked through with the keyboard. Expected
 * numbers, goods and barcodes come from the back end's own sample data, so the tests follow that
 * data when it changes. The small helpers turn a sample number into the form on the screen and
 * find its entry, its card or a filter by it. Customers start with their own list, while the staff
 * tests first switch to service mode.
 */
import { COMPANIES } from '@backend/sample/companies';
import { goodsPackages } from '@backend/sample/packages';
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, signIn } from './helpers';

/**
 * Sample numbers may begin with zeros that the screen leaves out: 000123 is shown as 123.
 */
const shown = (number: string) => number.replace(/^0+/, '');
const cargoNumber = (page: Page, number: string) => cargoNumbers(page).filter({ hasText: shown(number) });
const cargoCard = (page: Page, number: string) => page.getByRole('dialog', { name: `Перевозка ${shown(number)}` });
/**
 * The name is matched in part, as the button also carries the current choice, for example "Статус:
 * В пути".
 */
const filter = (page: Page, name: string) => page.getByRole('button', { name: `${name}:` });

const openSearch = (page: Page) => page.getByRole('button', { name: 'Поиск', exact: true }).click();
const search = (page: Page, text: string) => page.getByRole('searchbox', { name: 'Поиск' }).fill(text);

async function choose(page: Page, name: string, choice: string): Promise<void> {
  await filter(page, name).click();
  await page.getByRole('menu', { name }).getByText(choice, { exact: true }).click();
  await page.keyboard.press('Escape');
}

async function switchServiceMode(page: Page): Promise<void> {
  // A list that opens in service mode shows a table, one that is open keeps its cards.
  await expect(page.getByRole('heading', { name: 'Грузы' })).toBeVisible();
  await page.getByRole('switch', { name: 'Служебный режим' }).click();
  // This filter belongs to service mode, so its presence tells that the switch has taken effect.
  // It only needs to be in the document, not in sight.
  await expect(filter(page, 'Транспортное средство')).toBeAttached();
}

test('a shipment is found by its number, by its goods and by the barcode on its box', async ({ page }) => {
  const number = SPECIAL_CARGO.pickupPhotos;
  // Neither its row nor a sending tells what is inside.
  const [box] = goodsPackages(COMPANIES.sklad, Number(number), 1);
  const found = cargoNumber(page, number);
  // All that a sending carries is found with it, in some weeks a long list, of which only what is in sight is drawn.
  await page.setViewportSize({ width: 1280, height: 8000 });
  await signIn(page, 'twoCompanies');
  await openSearch(page);
  await search(page, shown(number));
  await expect(cargoNumbers(page)).toHaveCount(1);
  await expect(found).toBeVisible();

  // Another shipment is searched for in between, so that the first disappears. Otherwise the next
  // check could pass on the old result.
  await search(page, SPECIAL_CARGO.fromKaliningrad);
  await expect(found).toBeHidden();
  // Goods only have to bring the shipment among the results, whereas the barcode of the box must
  // lead to it alone.
  await search(page, box?.SKUs[0]?.SKU ?? '');
  await expect(found).toBeVisible();
  await search(page, box?.Package ?? '');
  await expect(cargoNumbers(page)).toHaveCount(1);
  await expect(found).toBeVisible();
});

test('filters survive a reload, and so does their reset', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  await openSearch(page);
  const [onItsWay, waiting] = [SPECIAL_CARGO.twoRoles, SPECIAL_CARGO.consolidated];
  // Two numbers in one search find both shipments, which gives the status filter something to take
  // away: two entries become one.
  await search(page, `${onItsWay} ${waiting}`);
  await expect(cargoNumbers(page)).toHaveCount(2);
  await choose(page, 'Статус', 'В пути');
  await expect(cargoNumbers(page)).toHaveText([shown(onItsWay)]);

  await page.reload();
  await expect(filter(page, 'Статус')).toHaveText('Статус: В пути');
  // The search is opened and filled again after the reload; only the filter is expected to have
  // been kept.
  await openSearch(page);
  await search(page, `${onItsWay} ${waiting}`);
  await expect(cargoNumbers(page)).toHaveText([shown(onItsWay)]);

  await page.getByRole('button', { name: 'Сбросить все фильтры' }).click();
  // Waits for the reset to show before reloading, then the same values must come from what was
  // stored.
  await expect(filter(page, 'Дата')).toHaveText('Дата: Сегодня');
  await page.reload();
  await expect(filter(page, 'Дата')).toHaveText('Дата: Сегодня');
  await expect(filter(page, 'Статус')).toHaveText('Статус: Все');
});

test('a link in a messenger opens the card of its shipment', async ({ page }) => {
  await signIn(page, 'twoCompanies');
  // An init script runs before the page's own scripts, but only from the next navigation on. Hence
  // the sign-in comes first and the reload follows. The number is passed as an argument because
  // the function is run in the browser.
  await page.addInitScript((number) => {
    window.Telegram = { WebApp: { initDataUnsafe: { start_param: `delivery_${number}` } } };
  }, SPECIAL_CARGO.fromKaliningrad);
  await page.reload();
  const card = cargoCard(page, SPECIAL_CARGO.fromKaliningrad);
  await expect(card).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(card).toBeHidden();
  await expect(cargoNumbers(page).first()).toBeVisible();
});

test('who receives a shipment downloads its acceptance act, and is offered nothing else', async ({ page }) => {
  await signIn(page, 'telegram');
  await openSearch(page);
  await search(page, SPECIAL_CARGO.partner);
  await cargoNumber(page, SPECIAL_CARGO.partner).click();
  const documents = cargoCard(page, SPECIAL_CARGO.partner).getByTitle('Скачать');
  // A list with one text demands exactly one element, so a further document would fail the test.
  await expect(documents).toHaveText(['АПП']);
  // The waiting starts before the click and is awaited after it; started later, it could miss the
  // download.
  const downloading = page.waitForEvent('download');
  await documents.click();
  expect((await downloading).suggestedFilename()).toContain(SPECIAL_CARGO.partner);
});

test('staff see the shipments of all customers in groups', async ({ page }) => {
  await signIn(page, 'staff');
  await switchServiceMode(page);
  await page.getByRole('switch', { name: 'Табличный вид перевозок' }).click();
  const customers = page.getByRole('table', { name: 'Перевозки по заказчикам' });
  await customers.getByRole('button', { name: 'Балтийская мебель' }).click();
  const shipments = page.getByRole('table', { name: 'Балтийская мебель' });
  // Takes only buttons whose whole name is digits, which are the shipment numbers.
  await shipments.getByRole('button', { name: /^\d+$/ }).first().click();
  await expect(page.getByRole('dialog').getByText('Балтийская мебель').first()).toBeVisible();
  await page.keyboard.press('Escape');

  await page.reload();
  // Neither switch is touched again after the reload, so finding this table shows that service
  // mode and the table view were kept.
  await customers.getByRole('button', { name: 'Янтарный берег' }).click();
  await expect(shipments).toBeHidden();
  await expect(page.getByRole('table', { name: 'Янтарный берег' })).toBeVisible();
});

test('the keys alone lead through a long list', async ({ page }) => {
  await signIn(page, 'staff');
  await switchServiceMode(page);
  await cargoNumbers(page).first().focus();
  await page.keyboard.press('End');
  const last = page.getByRole('listitem').last();
  // The list draws only a part of its entries, so the last element alone proves little. With
  // aria-setsize 240, its aria-posinset must be 240 too.
  const count = await last.getAttribute('aria-setsize');
  await expect(last).toHaveAttribute('aria-posinset', count ?? '');
  await expect(last).toBeInViewport({ ratio: 1 });

  await page.keyboard.press('Home');
  const first = cargoNumbers(page).first();
  await expect(first).toBeInViewport();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  // Closing the card has to give the focus back to its entry, or somebody using only the keys
  // would lose their place.
  await expect(first).toBeFocused();
});
