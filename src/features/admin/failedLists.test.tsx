import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { AdminPage } from './AdminPage';
import { ADMIN_TAB_IDS, type AdminTabId } from './adminTabs';

const main = page.getByRole('main');
const alert = main.getByRole('alert');
const rows = () => main.getByRole('row').elements().length;
/** In whatever words a section says that there is nothing. */
const EMPTY = /[Пп]ока н[еи]|[Нн]ет (запис|данн|активн|зарег|заяв|подраз|опер|плат|пресет|сохран)|пуст|не найден/;

async function openSection(tab: AdminTabId) {
  history.replaceState(null, '', `?admin=${tab}`);
  const adminToken = issueConsoleToken(SAMPLE_LOGINS.admin.login);
  await renderPart(<AdminPage adminToken={adminToken} sandboxSession={null} onBack={vi.fn()} onLogout={vi.fn()} />);
}

/** From now on nothing is answered but who is signed in. */
function failEverything() {
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) =>
    String(input).endsWith('/api/admin-me') ? send(input, init) : new Response('<h1>503</h1>', { status: 503 }),
  );
}

afterEach(() => vi.restoreAllMocks());

/** Without a list to load, or of several parts that each tell their own failure. Any other tab is tested by itself. */
const NOT_ONE_LIST: readonly AdminTabId[] = [
  'templates',
  'claims',
  'quarn_sandbox',
  'quarn_summary',
  'integrations',
  'media',
  'pnl',
];

test.each(ADMIN_TAB_IDS.filter((tab) => !NOT_ONE_LIST.includes(tab)))(
  '%s: while nothing has been loaded, a failure stands alone',
  async (tab) => {
    failEverything();
    await openSection(tab);
    await expect.element(alert.getByRole('button', { name: /^Повторить/ }).last()).toBeVisible();
    await expect.element(main.getByText(/^Загрузка/)).not.toBeInTheDocument();
    expect(main.element().textContent).not.toMatch(EMPTY);
    expect(rows()).toBe(0);
  },
);

test.each<AdminTabId>(['customers', 'suppliers', 'tariffs', 'ferries', 'audit', 'logs', 'pickup_dispatch'])(
  '%s: rows that were loaded stay below a failure',
  async (tab) => {
    await openSection(tab);
    await expect.poll(rows).toBeGreaterThan(1);
    // How many rows a long list draws hangs on where it stands just now.
    const first = main.getByRole('row').nth(1);
    const loaded = first.element().textContent;
    failEverything();
    await main.getByRole('button', { name: 'Обновить', exact: true }).click();
    await expect.element(alert.first()).toHaveTextContent('Показаны ранее загруженные данные');
    expect(first.element().textContent).toBe(loaded);
  },
);
