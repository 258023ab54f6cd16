/*
 * Checks which tab the shell starts on, when the address and the remembered tab are rewritten, and
 * how the theme marks come back. The start tab is read once, on the first draw, so each test that
 * depends on it sets the address and localStorage before rendering. Shell then offers buttons for
 * changing tab, theme and account, while TabWatch records the tabs that were drawn.
 */
import { afterEach, expect, test } from 'vitest';
import { NO_ACCOUNTS, switchAccount } from '@/lib/accounts/accountsState';
import { useAuth } from '@/lib/accounts/useAuth';
import { type ThemeName, useAppShell } from '@/lib/shell/useAppShell';
import { renderPart, sampleAccount } from '@/testing/render';
import { AppShellProvider } from './AppShellProvider';

function Shell() {
  const shell = useAppShell();
  const { changeAccounts } = useAuth();
  const account = sampleAccount('user');
  // Builds a click handler; null drops the override and lets the user's stored theme rule again.
  const override = (theme: ThemeName | null) => () => shell.setThemeOverride(theme);
  return (
    <>
      <output>{shell.activeTab}</output>
      <button type="button" onClick={() => shell.setActiveTab('profile')}>
        Профиль
      </button>
      <button type="button" onClick={override('light')}>
        Светлая
      </button>
      <button type="button" onClick={override(null)}>
        Своя
      </button>
      <button
        type="button"
        onClick={() => changeAccounts(() => switchAccount({ ...NO_ACCOUNTS, accounts: [account] }, account.id))}
      >
        Войти
      </button>
    </>
  );
}

const openShell = (as?: 'user') =>
  renderPart(
    <AppShellProvider>
      <Shell />
    </AppShellProvider>,
    { as },
  );

// A host left on window would let its start parameter choose the tab in the next test.
afterEach(() => Reflect.deleteProperty(window, 'WebApp'));

const LAST_TAB = 'quarn.lastTab';
const lastTab = () => localStorage.getItem(LAST_TAB);
const shownAddress = () => window.location.pathname + window.location.search;

// Only a tab read from storage is written back at start: 'home' is understood as dashboard and
// kept under that name. 'calculator' gives no tab, so the address decides, cargo opens and the
// stored word stays. A ?tab= query beats storage, but the path /wildberries loses to a stored
// cargo.
test.each([
  { address: '/', stored: 'home', tab: 'dashboard', shown: '/?tab=home', kept: 'dashboard' },
  { address: '/', stored: 'calculator', tab: 'cargo', shown: '/?tab=cargo', kept: 'calculator' },
  { address: '/?tab=docs', stored: 'profile', tab: 'docs', shown: '/?tab=docs', kept: 'profile' },
  { address: '/?tab=unknown', stored: 'profile', tab: 'cargo', shown: '/?tab=cargo', kept: 'profile' },
  { address: '/wildberries', stored: 'cargo', tab: 'cargo', shown: '/?tab=cargo', kept: 'cargo' },
  { address: '/wildberries', stored: 'wildberries', tab: 'wildberries', shown: '/wildberries', kept: 'wildberries' },
])('$address after a visit to "$stored" opens $tab', async ({ address, stored, tab, shown, kept }) => {
  history.replaceState(null, '', address);
  localStorage.setItem(LAST_TAB, stored);
  const screen = await openShell('user');
  await expect.element(screen.getByRole('status')).toHaveTextContent(tab);
  expect([shownAddress(), lastTab()]).toEqual([shown, kept]);

  // Leaving the start tab ends the exception: from now on storage follows the tab, even where the
  // address had named the first one.
  await screen.getByRole('button', { name: 'Профиль' }).click();
  expect([shownAddress(), lastTab()]).toEqual(['/?tab=profile', 'profile']);
});

// Without an account the tab is not written to the address. Signing in runs that step, which turns
// /login into the remembered /wildberries but leaves /faq alone.
test.each([
  { address: '/login', stored: 'wildberries', signedIn: '/wildberries' },
  { address: '/?tab=docs', stored: 'profile', signedIn: '/?tab=docs' },
  { address: '/faq', stored: 'profile', signedIn: '/faq' },
])('$address stays as it is until somebody signs in', async ({ address, stored, signedIn }) => {
  history.replaceState(null, '', address);
  localStorage.setItem(LAST_TAB, stored);
  const screen = await openShell();
  expect(shownAddress()).toBe(address);
  await screen.getByRole('button', { name: 'Войти' }).click();
  await expect.poll(shownAddress).toBe(signedIn);
});

const tabsDrawn = new Set<string>();

function TabWatch() {
  // Recorded while rendering, so a tab that is drawn once and replaced at once is caught as well.
  tabsDrawn.add(useAppShell().activeTab);
  return null;
}

test("a messenger's link opens the shipments from the first moment, and leaves the remembered tab for the next visit", async () => {
  history.replaceState(null, '', '/?tab=docs');
  localStorage.setItem(LAST_TAB, 'profile');
  window.WebApp = {
    startParam: 'delivery_000118386',
    // Called while the theme is being marked, in a layout effect. The error has to end inside
    // callHost, or React would unmount the whole tree.
    setBackgroundColor: () => {
      throw new Error('Not supported in this version');
    },
  };
  await renderPart(
    <AppShellProvider>
      <TabWatch />
    </AppShellProvider>,
    { as: 'user' },
  );
  expect([...tabsDrawn]).toEqual(['cargo']);
  expect([shownAddress(), lastTab()]).toEqual(['/?tab=cargo', 'profile']);
});

test('a page that takes its theme mark away leaves the user with the own one', async () => {
  const marks = () => [document.documentElement.className, document.body.className];
  const screen = await openShell();
  expect(marks()).toEqual(['light-mode', 'light-mode']);
  await screen.getByRole('button', { name: 'Светлая' }).click();
  // The marks are removed by hand, as a guest page would do. Override and own theme are both
  // light, so the theme in force does not change; only the override going from 'light' to null
  // makes the marks return.
  document.documentElement.classList.remove('light-mode');
  document.body.classList.remove('light-mode');
  await screen.getByRole('button', { name: 'Своя' }).click();
  expect(marks()).toEqual(['light-mode', 'light-mode']);
});
