/*
 * Checks what the sections of the documents page show when their requests fail. The order of steps
 * makes the two cases: the backend fails before the page opens in the first test, and only after
 * rows have appeared in the second. Both go through `open`, which prepares the stored settings and
 * the address before it renders the page.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { DOCUMENT_SECTIONS } from '@/lib/documents/documentSections';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { PULL_REFRESH_EVENT } from '@/lib/filters/events';
import { useBackend } from '@/testing/backend';
import { renderPart, sampleAccount, sampleAuth } from '@/testing/render';
import { DocumentsPage } from './DocumentsPage';

const doNothing = () => undefined;
const alert = page.getByRole('alert').first();
/**
 * A function, so that expect.poll counts the rows anew at each try.
 */
const rows = () => page.getByRole('row').elements().length;
/**
 * Wide enough that the sample's invoices don't drop out of the period as today moves on.
 */
const WHOLE_SAMPLE = { dateFilter: 'период', customDateFrom: '2000-01-01', customDateTo: '2099-12-31' };

function open(section: string) {
  // The sendings are for staff at work, and only customers have reconciliation acts without choosing whose.
  const as = section === 'Отправки' ? 'staff' : 'twoCompanies';
  localStorage.setItem(DATE_FILTER_STORAGE_KEY, JSON.stringify(WHOLE_SAMPLE));
  localStorage.setItem('quarn.docs.tableMode', 'true');
  history.replaceState(null, '', `?section=${section}`);
  return renderPart(
    <main style={{ height: 700, overflow: 'auto' }}>
      <DateFilterProvider>
        <DocumentsPage
          auth={sampleAuth(as)}
          permissions={sampleAccount(as).permissions}
          useServiceRequest={as === 'staff'}
          onOpenCargo={doNothing}
          onOpenAisWithMmsi={doNothing}
        />
      </DateFilterProvider>
    </main>,
    { as },
  );
}

test.each(DOCUMENT_SECTIONS)('%s: while nothing has been loaded, a failure stands alone', async (section) => {
  useBackend({ failing: ['/api/'] });
  await open(section);
  await expect.element(alert.getByRole('button', { name: /^Повторить/ })).toBeVisible();
  // A text about an empty list would claim that there are no documents, although the answer is
  // unknown.
  expect(document.body.textContent).not.toMatch(/Нет (счетов|УПД|заявок|отправок|данных)|пока нет/);
  expect(rows()).toBe(0);
});

test.each(['Счета', 'УПД', 'Заявки', 'Отправки'])('%s: rows that were loaded stay below a failure', async (section) => {
  await open(section);
  // Without this wait the backend could fail before the first rows, which is the case of the test
  // above.
  await expect.poll(rows).toBeGreaterThan(2);
  useBackend({ failing: ['/api/'] });
  // Asks for the lists again while the page stays mounted, so the rows already loaded can remain.
  window.dispatchEvent(new Event(PULL_REFRESH_EVENT));
  await expect.element(alert).toHaveTextContent('Показаны ранее загруженные данные');
  expect(rows()).toBeGreaterThan(2);
});
