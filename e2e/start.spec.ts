/*
 * Guards how little the portal asks for while it starts: each list once per login and role, and
 * nothing that belongs to another section. A listener on the page's requests writes down the list
 * calls, the test then loads the page, and after a pause the record is compared with the expected
 * number. The listener has to be attached before the navigation it measures, and the pause has to
 * come before the count, or a late duplicate would go unnoticed.
 */
import { SAMPLE_LOGINS, type SampleLoginName } from '@backend/sample/logins';
import { expect, type Page, test } from '@playwright/test';
import { cargoNumbers, signIn, signOut, signOutButton, tabButton } from './helpers';

/** What the page asks the lists for from now on, without the credentials. */
function watchLists(page: Page): string[] {
  // The array is returned while still empty and filled by the listener later, so callers see new
  // entries without asking again.
  const asked: string[] = [];
  page.on('request', (request) => {
    const [, list] = /\/api\/(perevozki|invoices|acts|orders)$/.exec(request.url()) ?? [];
    if (!list) return;
    const { login, mode, inn, dateFrom, serviceMode } = request.postDataJSON();
    // Each request becomes a string because a Set compares objects by identity; as text, two equal
    // requests collapse into one.
    asked.push(JSON.stringify({ list, login, mode, inn, dateFrom, serviceMode }));
  });
  return asked;
}

/** Long enough for a second request to show itself. */
const settle = (page: Page) => page.waitForTimeout(1_500);

const thisMonth = { dateFilter: 'месяц' };

// Customers are asked for in each of their three roles.
const CARGO_STARTS: { name: string; login: SampleLoginName; stored?: Record<string, string>; requests: number }[] = [
  { name: 'a customer', login: 'twoCompanies', requests: 3 },
  {
    name: 'another period',
    login: 'user',
    stored: { 'quarn.dateFilterState': JSON.stringify(thisMonth) },
    requests: 3,
  },
  {
    name: 'service mode',
    login: 'staff',
    stored: { 'quarn.serviceMode:staff%40quarn.example': '1' },
    requests: 1,
  },
];

for (const { name, login, stored = {}, requests } of CARGO_STARTS) {
  test(`the portal opens with its shipments after asking for them once: ${name}`, async ({ page }) => {
    await signIn(page, login);
    await expect(cargoNumbers(page).first()).toBeVisible();
    // Storage belongs to the site's origin, so the entries are written after signing in and take
    // effect with the reload.
    await page.evaluate((entries) => {
      for (const [key, text] of entries) localStorage.setItem(key, text);
    }, Object.entries(stored));
    const asked = watchLists(page);
    await page.reload();
    await expect(cargoNumbers(page).first()).toBeVisible();
    await settle(page);
    expect(asked).toHaveLength(requests);
    // The length alone would accept a role asked for twice and another one missed: customer,
    // customer, sender makes three requests but a Set of two.
    expect(new Set(asked).size).toBe(requests);
  });
}

test('several logins together are asked for once each, also where the bundle that asks early comes last', async ({
  page,
}) => {
  const accounts = [SAMPLE_LOGINS.oneCompany, SAMPLE_LOGINS.twoCompanies].map(({ login, password, companies }) => ({
    id: login,
    login,
    password,
    customers: companies,
    activeCustomerInn: companies[0].inn,
  }));
  // An init script runs before the page's own scripts, so the portal finds both accounts already
  // saved and selected on its first load.
  await page.addInitScript(
    ([saved, selected]) => {
      localStorage.setItem('quarn.accounts', saved);
      localStorage.setItem('quarn.selectedAccountIds', selected);
    },
    [JSON.stringify(accounts), JSON.stringify(accounts.map(({ id }) => id))] as const,
  );
  // The promise's executor runs synchronously, so release already holds the real resolve function
  // before the route below can wait for it.
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route('**/assets/firstScreen-*.js', async (route) => {
    await held;
    await route.continue();
  });
  const asked = watchLists(page);
  await page.goto('/?tab=cargo');
  await expect(cargoNumbers(page).first()).toBeVisible();
  // The bundle is let through only once rows are visible, so its early request would come after
  // the page's own. Six requests are expected: two logins in three roles each.
  release();
  await settle(page);
  expect(asked).toHaveLength(6);
  expect(new Set(asked).size).toBe(6);
});

test("a messenger's link opens its shipment without the section of the last visit", async ({ page }) => {
  await signIn(page, 'oneCompany');
  const number = await cargoNumbers(page).first().innerText();
  await tabButton(page, 'Документы').click();
  await expect(page.getByRole('heading', { name: 'Документы' })).toBeVisible();
  // The link's parameter keeps only the digits of the shipment's number: a number shown as "12-34"
  // would become delivery_1234.
  await page.addInitScript(
    (startParam) => {
      window.WebApp = { startParam };
    },
    `delivery_${number.replace(/\D/g, '')}`,
  );
  const asked = watchLists(page);
  await page.goto('/');
  await expect(page.getByRole('dialog', { name: /^Перевозка/ })).toBeVisible();
  await settle(page);
  expect(asked.every((request) => request.includes('"perevozki"'))).toBe(true);
  // every() is also true for an empty array, so the count is what proves that shipments were asked
  // for at all.
  expect(asked).toHaveLength(3);
});

test('a start in another section asks for no shipments and fetches no bundle of theirs', async ({ page }) => {
  const cargoBundles: string[] = [];
  page.on('request', (request) => {
    if (/\/CargoPage-/.test(request.url())) cargoBundles.push(request.url());
  });
  for (const [login, path] of [
    ['user', '/?tab=profile'],
    ['returns', '/'],
  ] as const) {
    await signIn(page, login);
    const asked = watchLists(page);
    // With 'commit', goto returns as soon as the new page starts to arrive, so the records can be
    // emptied before its scripts have done much. They are emptied in place because the listeners
    // keep writing to these same arrays.
    await page.goto(path, { waitUntil: 'commit' });
    // The page before may have been asking until now, role by role.
    asked.length = 0;
    cargoBundles.length = 0;
    await expect(signOutButton(page)).toBeVisible();
    await settle(page);
    expect([...asked, ...cargoBundles]).toEqual([]);
    await signOut(page);
  }
});
