import { expect, test, vi } from 'vitest';
import { AppShellProvider } from '@/app/AppShellProvider';
import type { Account } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import { useAppShell } from '@/lib/shell/useAppShell';
import { renderPart, sampleAccount } from '@/testing/render';
import { usePermissionTabGuard } from './usePermissionTabGuard';

function Portal({ saved }: { saved: Account[] }) {
  const { accounts, setAccounts } = useAuth();
  const { activeTab } = useAppShell();
  usePermissionTabGuard(false, false, false);
  return (
    <>
      <button type="button" onClick={() => setAccounts((old) => [...old, ...saved])}>
        Войти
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
  await expect.poll(() => sentTo('/api/app-activity-beacon', 'section')).toEqual(['dashboard']);
  expect(sentTo('/api/auth-registered-login', 'email')).toEqual([
    'nosums@portal.example',
    'returns@quarn.example',
    'wb@quarn.example',
  ]);
});
