/*
 * Runs the upkeep hooks in a small portal that prints the active tab and the granted rights of the
 * saved accounts. Its buttons add accounts or switch the tab, the hooks react to that, and the
 * tests read the outcome from the screen and from a spy on fetch. The address is set before
 * rendering, because the starting tab is taken from it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { AppShellProvider } from '@/app/AppShellProvider';
import type { Account } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import { useAppShell } from '@/lib/shell/useAppShell';
import { holdAnswers } from '@/testing/backend';
import { renderPart, sampleAccount } from '@/testing/render';
import { usePermissionTabGuard } from './usePermissionTabGuard';

afterEach(() => vi.restoreAllMocks());

function Portal({ saved }: { saved: Account[] }) {
  const { accounts, setAccounts } = useAuth();
  const { activeTab, setActiveTab } = useAppShell();
  // With the three flags off, the guard goes by the rights of the active account instead of a
  // fixed tab.
  usePermissionTabGuard(false, false, false);
  return (
    <>
      <button type="button" onClick={() => setAccounts((old) => [...old, ...saved])}>
        Войти
      </button>
      <button type="button" onClick={() => setActiveTab(activeTab === 'profile' ? 'wildberries' : 'profile')}>
        Профиль
      </button>
      <output>{activeTab}</output>
      <ul>
        {accounts.map(({ id, permissions = {} }) => (
          <li key={id}>{`${id}: ${Object.keys(permissions).filter((right) => permissions[right])}`}</li>
        ))}
      </ul>
    </>
  );
}

// The active account is asked first, then the refused one, then the outdated one. A refusal must
// not stop the queue: the refused account keeps its saved red_returns, and the outdated one still
// gets wb in place of cargo.
test('every saved user is asked once, and the tab follows the rights that come', async () => {
  history.replaceState(null, '', '?tab=expense_requests');
  const requests = vi.spyOn(window, 'fetch');
  const outdated = { ...sampleAccount('marketplace'), permissions: { cargo: true } };
  const refused = { ...sampleAccount('returns'), password: 'changed' };
  const screen = await renderPart(
    <AppShellProvider>
      <Portal saved={[refused, outdated]} />
    </AppShellProvider>,
    { as: 'withoutSums' },
  );
  await screen.getByRole('button', { name: 'Войти' }).click();
  await expect.element(screen.getByText('marketplace: wb')).toBeVisible();
  await expect.element(screen.getByText('returns: red_returns')).toBeVisible();
  await expect.element(screen.getByRole('status')).toHaveTextContent('dashboard');

  const sentTo = (wanted: string, field: string) =>
    requests.mock.calls
      .filter(([path]) => path === wanted)
      .map(([, init]) => new Map(Object.entries(JSON.parse(String(init?.body)))).get(field));
  // The tab expense_requests is left before its 650 ms are over, which clears its timer, so one
  // report goes out. Polling bridges the delay.
  await expect.poll(() => sentTo('/api/app-activity-beacon', 'section')).toEqual(['dashboard']);
  expect(sentTo('/api/auth-registered-login', 'email')).toEqual([
    'nosums@portal.example',
    'returns@quarn.example',
    'wb@quarn.example',
  ]);
});

// Reopening the profile runs the effect again, but the held answer keeps its running mark set, so
// the second opening sends nothing.
test('a profile that is opened again does not ask for the rights while they are on their way', async () => {
  history.replaceState(null, '', '?tab=wildberries');
  const requests = vi.spyOn(window, 'fetch');
  const logins = () => requests.mock.calls.filter(([path]) => path === '/api/auth-registered-login').length;
  const arrive = holdAnswers('/api/auth-registered-login');
  const screen = await renderPart(
    <AppShellProvider>
      <Portal saved={[]} />
    </AppShellProvider>,
    { as: 'withoutSums' },
  );
  const profile = screen.getByRole('button', { name: 'Профиль' });
  for (const tab of ['profile', 'wildberries', 'profile']) {
    await profile.click();
    await expect.element(screen.getByRole('status')).toHaveTextContent(tab);
  }
  // One of them is the refresh of every start.
  expect(logins()).toBe(2);
  arrive();
});
