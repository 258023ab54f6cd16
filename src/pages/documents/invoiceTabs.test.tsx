/*
 * Runs the documents page against the sample backend and follows the user through the tabs of
 * invoices, UPDs and the interchange: opening customers and cards, moving between tabs, hidden
 * sums and lists that fail to load. Each test calls `open`, which writes the period and the
 * address first and then renders `Screen`. The tests of failures make one address fail, look for
 * the alert, restore the backend and press the retry button, so that they also cover the recovery.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Permissions } from '@/lib/accounts/types';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { useBackend } from '@/testing/backend';
import { renderPart, sampleAccount, sampleAuth } from '@/testing/render';
import { DocumentsPage } from './DocumentsPage';

const doNothing = () => undefined;

interface Opening {
  as: SampleLoginName;
  section: 'Счета' | 'УПД' | 'ЭДО';
  searchText?: string;
  permissions?: Permissions;
}

/** The whole sample; staff work in the service mode. */
function Screen({ as, searchText = '', ...rights }: Opening) {
  // The merge is shallow: given permissions replace those of the account as a whole, so {
  // doc_invoices: false } leaves no other key. Sums are hidden only by a financialAccess of
  // exactly false; when it is undefined they are shown.
  const { permissions, financialAccess } = { ...sampleAccount(as), ...rights };
  return (
    <main style={{ height: 700, overflow: 'auto' }}>
      <DateFilterProvider>
        <DocumentsPage
          auth={sampleAuth(as)}
          permissions={permissions}
          showSums={financialAccess !== false}
          useServiceRequest={as === 'staff'}
          searchText={searchText}
          onOpenCargo={doNothing}
          onOpenAisWithMmsi={doNothing}
        />
      </DateFilterProvider>
    </main>
  );
}

/**
 * Storage and address come before the render, so that the page finds them when it starts. Screen
 * itself doesn't read `section`; a later rerender changes the other props and leaves the tab to
 * the page.
 */
function open(opening: Opening) {
  const period = { dateFilter: 'период', customDateFrom: '2000-01-01', customDateTo: '2099-12-31' };
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(period));
  history.replaceState(null, '', `?section=${opening.section}`);
  return renderPart(<Screen {...opening} />, { as: opening.as });
}

/**
 * Searched within the toolbar and by the exact name, so that a heading or button elsewhere with
 * the same word doesn't match.
 */
const tab = (name: string) => page.getByRole('toolbar').getByRole('button', { name, exact: true });
const table = (name: string) => page.getByRole('table', { name });
const customer = (name: string) => page.getByRole('button', { name, exact: true });

test('a customer opens to the invoices, which sort by their columns and open their cards', async () => {
  const { rerender } = await open({ as: 'staff', section: 'Счета' });
  await customer('Северный ткач').click();
  const invoices = table('Северный ткач');
  await invoices.getByRole('button', { name: 'Сумма' }).click();
  // Keeps only the digits, so "12 345 ₽" becomes 12345, and reads the table anew at each call.
  const sums = () =>
    [...invoices.element().querySelectorAll('tbody strong')].map((sum) => Number(sum.textContent?.replace(/\D/g, '')));
  // An empty list or a single sum would count as sorted by itself, so the check waits for more
  // than five.
  await expect.poll(() => sums().length).toBeGreaterThan(5);
  // toSorted works on a copy, so the displayed order is compared with a sorted one. The comparator
  // makes it numeric; without it 12000 would come before 900.
  expect(sums()).toEqual(sums().toSorted((one, other) => one - other));

  await invoices.getByTitle('Открыть счёт').getByRole('button').first().click();
  await expect.element(page.getByRole('dialog', { name: /^Счёт \d+$/ })).toBeVisible();
  await userEvent.keyboard('{Escape}');

  // Gone from the list and back again, the customer is closed.
  await rerender(<Screen as="staff" section="Счета" searchText="янтарный" />);
  // The customer has to be gone before the search is cleared, or the page might never have
  // rendered a list without it.
  await expect.element(customer('Северный ткач')).not.toBeInTheDocument();
  await rerender(<Screen as="staff" section="Счета" />);
  await expect.element(customer('Северный ткач')).toHaveAttribute('aria-expanded', 'false');
});

test('a UPD leads to its invoice on the tab of the invoices', async () => {
  await open({ as: 'oneCompany', section: 'УПД' });
  await page.getByRole('listitem').first().click();
  const card = page.getByRole('dialog', { name: /^УПД / });
  await card.getByTitle('Открыть счёт').click();
  await expect.element(page.getByRole('dialog', { name: /^Счёт / })).toBeVisible();
  // The invoice takes the place of the UPD's card here, and the pressed tab changes with it.
  await expect.element(card).not.toBeInTheDocument();
  await expect.element(tab('Счета')).toHaveAttribute('aria-pressed', 'true');
});

test('without the tab of the invoices the invoice of a UPD opens over it', async () => {
  await open({ as: 'oneCompany', section: 'УПД', permissions: { doc_invoices: false } });
  await page.getByRole('listitem').first().click();
  await page.getByRole('dialog', { name: /^УПД / }).getByTitle('Открыть счёт').click();
  await expect.element(page.getByRole('dialog', { name: /^Счёт / })).toBeVisible();
  // With no tab of invoices to go to, the UPD tab stays the pressed one.
  await expect.element(tab('УПД')).toHaveAttribute('aria-pressed', 'true');
});

test('a filter by the state of a UPD, which its invoice tells, says when the invoices are missing', async () => {
  // Only the invoices fail. The UPDs still load, so their rows and the alert are expected
  // together.
  useBackend({ failing: ['/api/invoices'] });
  await open({ as: 'oneCompany', section: 'УПД' });
  await expect.element(page.getByRole('listitem').first()).toBeVisible();
  await expect.element(page.getByRole('alert')).toBeVisible();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('who may not see sums sees none, in cards, tables and totals', async () => {
  await open({ as: 'withoutSums', section: 'Счета' });
  const { body } = document;
  for (const name of ['Счета', 'УПД', 'ЭДО']) {
    await tab(name).click();
    await expect.element(page.getByRole('listitem').first()).toBeVisible();
    // The ruble sign stands for any sum, and the whole body is searched, so totals and headings
    // are covered as well as rows.
    expect(body.textContent).not.toContain('₽');
    await page.getByRole('switch').click();
    await customer('Балтийская мебель').click();
    await expect.element(table('Балтийская мебель').getByRole('row').nth(2)).toBeVisible();
    expect(body.textContent).not.toContain('₽');
    // This press and the next undo the ones above. The next tab has to start with cards and a
    // closed customer, or the same presses would do the opposite.
    await customer('Балтийская мебель').click();
    await page.getByRole('switch').click();
  }
});

test('a filter by the state of the shipment waits for the shipments instead of finding nothing', async () => {
  // Stored before the page opens, so the filter is already chosen when the invoices arrive.
  localStorage.setItem('quarn.sharedListFilters', JSON.stringify({ cargoStatusKeys: ['delivered'] }));
  useBackend({ failing: ['/api/perevozki'] });
  await open({ as: 'oneCompany', section: 'Счета' });
  await expect.element(page.getByRole('alert')).toBeVisible();
  // Looked for only once the alert is visible: at the very start the text would be missing in any
  // case.
  await expect.element(page.getByText('Нет счетов за выбранный период')).not.toBeInTheDocument();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByRole('listitem').first()).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('the filter by partners of the interchange says when their list is missing', async () => {
  useBackend({ failing: ['/api/edo-counterparty-inns'] });
  await open({ as: 'staff', section: 'ЭДО' });
  await expect.element(customer('Северный ткач')).toBeVisible();
  // No partner filter is chosen yet, so the failed list decides nothing and EdoSection holds its
  // error back. Choosing "С ЭДО" below brings the alert up without another failure being set.
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await page.getByRole('button', { name: /^Контрагент:/ }).click();
  await page.getByRole('menuitemradio', { name: 'С ЭДО' }).click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByTitle('Работаем с контрагентом по ЭДО').first()).toBeVisible();
  // The child selector takes the table's own rows and leaves out those of a table nested in an
  // opened customer.
  const rows = table('ЭДО по заказчикам').element().querySelectorAll('tbody > tr');
  expect([...rows].every((row) => row.textContent?.includes('ЭДО'))).toBe(true);
});
