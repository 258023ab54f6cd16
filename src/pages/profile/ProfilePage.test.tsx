/*
 * Drives the whole profile in a browser against the sample back end: tests open it through
 * openProfile, press what a user would press and check headings, focus, the address and stored
 * data. Frame plays the surrounding shell and can unmount the profile or send it requests; Profile
 * feeds it the accounts and the account actions. Tests that start in a given view put profileView
 * into the address before openProfile, as the profile reads it when it appears. Spies and back end
 * settings count only from the moment they are set, so their place within a test matters.
 */
import { COMPANIES } from '@backend/sample/companies';
import type { SampleLoginName } from '@backend/sample/logins';
import { type ReactNode, useMemo, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Permissions } from '@/lib/accounts/types';
import { useAccountActions } from '@/lib/accounts/useAccountActions';
import { useAuth } from '@/lib/accounts/useAuth';
import { saveCalcDraft } from '@/lib/calculator/client';
import { readCalcQuote } from '@/lib/calculator/records';
import { ListContextProvider } from '@/lib/shell/listContext';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { AppShellContext, type AppShellValue } from '@/lib/shell/useAppShell';
import { holdAnswers, useBackend } from '@/testing/backend';
import { NOWHERE } from '@/testing/nowhere';
import { renderPart, sampleAuth } from '@/testing/render';
import { ProfilePage } from './ProfilePage';

afterEach(() => vi.restoreAllMocks());

const ignore = () => undefined;

/** The frame as far as the profile deals with it: the tab that opens it, and the requests for one of its views. */
function Frame({ children }: { children: ReactNode }) {
  const [isOpen, setIsOpen] = useState(true);
  // The counters tell a new request from one already answered; name is the view asked for, and
  // empty for a return to the root.
  const [requests, setRequests] = useState({ root: 0, view: 0, name: '' });
  // Only requests can change the value; the state setter used inside is stable, so it needs no
  // place among the dependencies.
  const shell = useMemo<AppShellValue>(
    () => ({
      theme: 'light',
      setTheme: ignore,
      setThemeOverride: ignore,
      desktopExpanded: false,
      setDesktopExpanded: ignore,
      activeTab: 'profile',
      // Any tab but the profile unmounts it, as this frame has nothing else to show.
      setActiveTab: (tab) => setIsOpen(tab === 'profile'),
      hasSearchableList: true,
      setHasSearchableList: ignore,
      profileRootRequest: requests.root,
      requestProfileRoot: ignore,
      profileViewRequest: requests.view,
      requestedProfileView: requests.name || null,
      requestProfileView: ignore,
    }),
    [requests],
  );
  // Counting up makes a second request for the same view a new one. Both updates land in one
  // render, so a closed profile mounts with the request already waiting.
  const askForVersion = () => {
    setRequests(({ root, view }) => ({ root, view: view + 1, name: 'version' }));
    setIsOpen(true);
  };
  return (
    <AppShellContext value={shell}>
      <nav>
        <button type="button" onClick={() => setIsOpen(!isOpen)}>
          Раздел
        </button>
        <button type="button" onClick={() => setRequests(({ root, view }) => ({ root: root + 1, view, name: '' }))}>
          К началу
        </button>
        <button type="button" onClick={askForVersion}>
          Что за версия
        </button>
      </nav>
      <AppNavigationContext value={NOWHERE}>{isOpen && children}</AppNavigationContext>
    </AppShellContext>
  );
}

/**
 * Given permissions replace those of every account, but only in what ProfilePage receives; the
 * accounts from useAuth keep theirs.
 */
function Profile({ permissions }: { permissions?: Permissions }) {
  const { accounts, activeAccountId } = useAuth();
  const actions = useAccountActions();
  return (
    <ProfilePage
      accounts={permissions ? accounts.map((account) => ({ ...account, permissions })) : accounts}
      activeAccountId={activeAccountId}
      onSwitchAccount={actions.handleSwitchAccount}
      onAddAccount={actions.handleAddAccount}
      onRemoveAccount={actions.handleRemoveAccount}
      onUpdateAccount={actions.handleUpdateAccount}
      onOpenOffer={ignore}
      onOpenPersonalConsent={ignore}
      onOpenNotifications={ignore}
      onOpenCargo={ignore}
      onOpenDocumentsWithSection={ignore}
      aisOpenWithMmsi={null}
      setAisOpenWithMmsi={ignore}
      onOpenTelegramBot={ignore}
      onOpenWildberries={ignore}
    />
  );
}

interface Visit {
  /** In place of those that the sample login has. */
  permissions?: Permissions;
}

/**
 * Service mode is off in all tests, so even staff see their own requests here. Whatever the first
 * render needs, such as the address, has to be set before this call.
 */
const openProfile = (as: SampleLoginName = 'twoCompanies', { permissions }: Visit = {}) =>
  renderPart(
    <ListContextProvider
      value={{
        useServiceRequest: false,
        searchText: '',
        activeInn: '',
        activeCustomerName: '',
        showCustomerColumn: true,
      }}
    >
      <Frame>
        <Profile permissions={permissions} />
      </Frame>
    </ListContextProvider>,
    { as },
  );

const button = (name: string | RegExp) => page.getByRole('button', { name });
const heading = (name: string) => page.getByRole('heading', { level: 1, name });
const option = (name: string) => page.getByRole('switch', { name, exact: true });

test('the view survives a look elsewhere, and the way back ends at the row that began it', async () => {
  await openProfile();
  await button('Компании и роли').click();
  await button('Добавить аккаунт').click();
  await expect.element(heading('Новый аккаунт')).toBeVisible();
  // The first press unmounts the profile and the second mounts it anew, so the view has to be
  // remembered outside the component's own state.
  await button('Раздел').click();
  await expect.element(heading('Новый аккаунт')).not.toBeInTheDocument();
  await button('Раздел').click();
  await expect.element(heading('Новый аккаунт')).toBeVisible();

  await button('Назад').click();
  await expect.element(button('Добавить аккаунт')).toHaveFocus();
  // Each step back goes up one level and the address follows: companies after the first, no
  // parameter at all on the main view.
  expect(location.search).toContain('profileView=companies');
  await button('Назад').click();
  await expect.element(button('Компании и роли')).toHaveFocus();
  expect(location.search).not.toContain('profileView');
});

test('the back gesture of a phone leads out of a view and not out of the portal', async () => {
  // Kept and bound before the spy is set: the mock calls it, and matchMedia fails without window
  // as its receiver.
  const matchMedia = window.matchMedia.bind(window);
  // The query "all" always matches, so the question for a device without hover is answered with
  // yes, while other queries keep their real answer.
  vi.spyOn(window, 'matchMedia').mockImplementation((query) => matchMedia(query === '(hover: none)' ? 'all' : query));
  await openProfile();
  await button('Компании и роли').click();
  await expect.element(heading('Компании и роли')).toBeVisible();
  // On a desktop the browser's close request is this key.
  await userEvent.keyboard('{Escape}');
  await expect.element(heading('Профиль')).toBeVisible();
});

test('a request of the frame is answered once, also when it comes before the profile is there', async () => {
  await openProfile();
  // Closed first, so that the request exists before the profile does and must be found on mount.
  await button('Раздел').click();
  await button('Что за версия').click();
  await expect.element(heading('Версия приложения')).toBeVisible();
  await button('Назад').click();
  // A new mount meets the same counter, still at 1; answering it again would show the version
  // instead of the main view.
  await button('Раздел').click();
  await button('Раздел').click();
  await expect.element(heading('Профиль')).toBeVisible();

  await button('Что за версия').click();
  await expect.element(heading('Версия приложения')).toBeVisible();
  await button('К началу').click();
  await expect.element(heading('Профиль')).toBeVisible();
});

test('a view that nobody knows or that is closed here leads to the main one', async () => {
  history.replaceState(null, '', '?profileView=push');
  await openProfile();
  await expect.element(heading('Профиль')).toBeVisible();
  // The refused view must also leave the address, or a reload would ask for it again.
  expect(location.search).toBe('');
});

test.each(['О компании', 'Расчёт доставки'])('the way back stays in sight under "%s"', async (view) => {
  await openProfile();
  await button(new RegExp(`^${view}`)).click();
  await expect.element(heading(view)).toBeVisible();
  // After scrolling down, a button that moved along with the content would have a negative top.
  window.scrollTo(0, 500);
  await expect.poll(() => button('Назад').element().getBoundingClientRect().top).toBeGreaterThanOrEqual(0);
  await button('Назад').click();
  await expect.element(heading('Профиль')).toBeVisible();
});

test('staff open their tools from the hub, and come back to the one that they had open', async () => {
  await openProfile('staff');
  await button(/^Для сотрудников/).click();
  // Row and heading differ for the drivers' routes, so each pair names both. Focus on the row
  // shows that the way back ended at the tool just used and not merely somewhere in the hub.
  for (const [tool, screen] of [
    [/^Диспетчеризация/, 'Диспетчеризация'],
    [/^Маршруты водителей/, 'Мой день'],
  ] as const) {
    await button(tool).click();
    await expect.element(heading(screen)).toBeVisible();
    await button(/^Назад/).click();
    await expect.element(button(tool)).toHaveFocus();
  }

  // Expense requests are a section of their own: the way back is the profile's tab.
  await button(/^Заявки на расходы/).click();
  await expect.element(heading('Для сотрудников')).not.toBeInTheDocument();
  await button('Раздел').click();
  await expect.element(heading('Для сотрудников')).toBeVisible();
});

// Each case holds the permissions, the view asked for in the address, the heading expected and the
// tool rows in their order. With quarn alone, asking for pickupDispatch falls back to the hub with
// three tools; with cargo alone there is no hub to fall back to, so the main view appears;
// cms_access with red_returns gets the returns view itself, which has no tool rows.
test.each<[Permissions, string, string, string[]]>([
  [{ cargo: true, dispatcher: true }, 'quarn', 'Для сотрудников', ['Диспетчеризация']],
  [{ cargo: true, driver: true }, 'pickupDispatch', 'Для сотрудников', ['Маршруты водителей']],
  [{ cms_access: true, red_returns: true }, 'quarnReturns', 'Возврат из КГД', []],
  [{ quarn: true }, 'pickupDispatch', 'Для сотрудников', ['Анализ отправок', 'Таймлайн перевозок', 'Без АПП']],
  [{ cargo: true }, 'quarnCargoTimeline', 'Профиль', []],
])('with %j somebody who asks for "%s" gets "%s"', async (permissions, view, title, tools) => {
  history.replaceState(null, '', `?profileView=${view}`);
  await openProfile('user', { permissions });
  await expect.element(heading(title)).toBeVisible();
  // The pattern also covers tools that a case does not expect, so a row shown without its right
  // makes the comparison fail.
  const names = page.getByRole('button', {
    name: /^(Диспетчеризация|Маршруты|Возврат|Анализ|Таймлайн|Без АПП|Заявки на расходы)/,
  });
  // elements() does not wait, which is why the heading is awaited first. The inner span gives the
  // title of a row without the text that may follow it.
  expect(names.elements().map((row) => row.querySelector('span span')?.textContent)).toEqual(tools);
});

test('who sees no sums has no keys for programs, which would show them', async () => {
  await openProfile('withoutSums');
  // Waiting for another row first matters: query() looks once, and on a page not yet drawn the
  // missing row would prove nothing.
  await expect.element(button(/^Расчёты и заявки/)).toBeVisible();
  expect(button(/^API/).query()).toBeNull();
});

test('a customer has no staff hub, whatever rights the saved account holds', async () => {
  history.replaceState(null, '', '?profileView=quarn');
  // The rights are forced onto a customer's login, so only the kind of login can keep the hub
  // closed.
  await openProfile('twoCompanies', { permissions: { quarn: true, supervisor: true, dispatcher: true } });
  await expect.element(heading('Профиль')).toBeVisible();
  await expect.element(button(/^Для сотрудников/)).not.toBeInTheDocument();
});

test('a further account comes with the code from Telegram; a wrong one adds nothing', async () => {
  history.replaceState(null, '', '?profileView=addAccount');
  await openProfile();
  await page.getByLabelText('Логин').fill('telegram@client.example');
  await page.getByLabelText('Пароль', { exact: true }).fill('telegram');
  await expect.element(button('Добавить аккаунт')).toBeDisabled();
  for (const name of [/офертой/, /персональных данных/]) {
    // The row's middle is the link to the document.
    await page.getByRole('checkbox', { name }).click({ force: true, position: { x: 2, y: 2 } });
  }

  await button('Добавить аккаунт').click();
  await page.getByLabelText('Код подтверждения').fill('1');
  await button('Подтвердить код').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Неверный код');

  // The second attempt starts from the login again, with the fields and the consents still filled
  // in.
  await button('Добавить аккаунт').click();
  await page.getByLabelText('Код подтверждения').fill('2468');
  await button('Подтвердить код').click();
  await expect.element(heading('Компании и роли')).toBeVisible();
  // The mark shows that the new account has also become the active one and was not just saved.
  await expect.element(button(/аптека.*telegram@client/)).toHaveAttribute('aria-current', 'true');

  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await button('Удалить аккаунт telegram').click();
  await expect.element(button(/аптека.*telegram@client/)).toBeVisible();
  confirm.mockReturnValue(true);
  await button('Удалить аккаунт telegram').click();
  await expect.element(button(/аптека.*telegram@client/)).not.toBeInTheDocument();
});

test('a user of the portal is told to sign in alone, a wrong password stays one', async () => {
  history.replaceState(null, '', '?profileView=addAccount');
  await openProfile();
  // Despite the leading space and the capital letter, the login must be recognised as that of a
  // portal user for the second refusal to appear.
  await page.getByLabelText('Логин').fill(' User@portal.example');
  for (const name of [/офертой/, /персональных данных/]) {
    await page.getByRole('checkbox', { name }).click({ force: true, position: { x: 2, y: 2 } });
  }
  // The hint to sign in separately comes only with the right password; with a wrong one the answer
  // is the ordinary refusal.
  for (const [password, refusal] of [
    ['wrong', 'Неверный логин или пароль'],
    ['user', 'Этот пользователь входит отдельно: выйдите и войдите с его логином.'],
  ] as const) {
    await page.getByLabelText('Пароль', { exact: true }).fill(password);
    await button('Добавить аккаунт').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent(refusal);
  }
});

test('whoever leaves a login that is still being checked keeps the account they work with', async () => {
  history.replaceState(null, '', '?profileView=addAccount');
  await openProfile();
  await page.getByLabelText('Логин').fill('one@client.example');
  await page.getByLabelText('Пароль', { exact: true }).fill('one');
  for (const name of [/офертой/, /персональных данных/]) {
    await page.getByRole('checkbox', { name }).click({ force: true, position: { x: 2, y: 2 } });
  }
  // Holds the answer to the login check until answerNow is called, which opens a gap for leaving
  // the view in between.
  const answerNow = holdAnswers('/api/2fa');
  const requests = vi.spyOn(window, 'fetch');
  await button('Добавить аккаунт').click();
  // The index serves twice: to see that the request went out, and to find its promise among the
  // results, since calls and results share their positions.
  const check = () => requests.mock.calls.findIndex(([address]) => address === '/api/2fa');
  await expect.poll(check).toBeGreaterThan(-1);
  await button('Назад').click();
  await expect.element(heading('Компании и роли')).toBeVisible();
  answerNow();
  await requests.mock.results[check()]?.value;
  // Long enough for whatever follows the answer: another view comes and goes.
  await button('Добавить аккаунт').click();
  await expect.element(heading('Новый аккаунт')).toBeVisible();
  await button('Назад').click();
  // Had the late answer still been acted on, the account being checked would be the active one
  // now.
  await expect.element(button(/two@client/).first()).toHaveAttribute('aria-current', 'true');
});

test('the chosen company and the roles belong to the account', async () => {
  history.replaceState(null, '', '?profileView=companies');
  await openProfile();
  await button(/мебель.*ИНН/).click();
  await expect.element(button(/мебель.*ИНН/)).toHaveAttribute('aria-current', 'true');
  // The roles start as on, so one press apiece switches them off, and the third press brings up
  // the warning.
  for (const role of ['Заказчик', 'Отправитель', 'Получатель']) await option(role).click();
  await expect.element(page.getByText('Включите хотя бы одну роль')).toBeVisible();
  const [account] = JSON.parse(localStorage.getItem('quarn.accounts') ?? '[]');
  expect(account).toMatchObject({ activeCustomerInn: '3907128530', roleCustomer: false, roleReceiver: false });
});

test('companies stay under the finger when the back end names them in another order', async () => {
  // This is the reverse of the order expected on screen, so rows that followed the answer would be
  // noticed.
  const companies = [COMPANIES.tkach, COMPANIES.mebel, COMPANIES.yantar];
  const answer = { companies: companies.map((company) => ({ ...company, login: 'two@client.example' })) };
  // Taken before the spy replaces it; calling window.fetch inside the mock would run into the mock
  // again.
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation((input, init) =>
    input === '/api/companies' ? Promise.resolve(Response.json(answer)) : send(input, init),
  );
  history.replaceState(null, '', '?profileView=companies');
  await openProfile();
  const shown = page.getByRole('region', { name: 'Компания', exact: true }).getByRole('button');
  // Fewer rows may stand here until the answer is in, so the count is awaited before the order is
  // read.
  await expect.poll(() => shown.elements().length).toBe(3);
  const inns = shown.elements().map((row) => row.textContent?.match(/\d{10}/)?.[0]);
  expect(inns).toEqual([COMPANIES.yantar.inn, COMPANIES.mebel.inn, COMPANIES.tkach.inn]);
});

test('choices of notifications are saved behind the press, and once more when that fails', async () => {
  history.replaceState(null, '', '?profileView=notifications');
  await openProfile();
  await option('Доставлена: Push').click();
  await option('Доставлена: E-mail').click();
  await option('Счёт оплачен: E-mail').click();
  await expect.element(option('Доставлена: Push')).toBeChecked();
  const saved = async () => (await fetch('/api/webpush-preferences?login=two%40client.example')).json();
  // Only switched events are stored. A press turns bill_paid to false, so without an entry it
  // counted as on for e-mail, while delivered counted as off.
  await expect.poll(saved).toEqual({ push: { delivered: true }, email: { delivered: true, bill_paid: false } });

  useBackend({ failing: ['/api/webpush-preferences'] });
  await option('Доставлена: Push').click();
  await expect.element(page.getByText('Не удалось сохранить изменения')).toBeVisible();
  // The back end must work again before the retry is pressed; the retry then has to send the
  // choice that failed, which is false for delivered.
  useBackend({});
  await button('Повторить').click();
  await expect.element(page.getByText('Не удалось сохранить изменения')).not.toBeInTheDocument();
  await expect.poll(async () => (await saved()).push).toEqual({ delivered: false });
});

test('a choice still on its way to the back end is there after a look elsewhere', async () => {
  history.replaceState(null, '', '?profileView=notifications');
  await openProfile();
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    // Only saves are slowed; a reading made when the view opens again can overtake one and bring
    // the old choice, which must not win.
    if (init?.method === 'POST') await new Promise((resolve) => setTimeout(resolve, 300));
    return send(input, init);
  });
  await option('Доставлена: Push').click();
  await button('Назад').click();
  await button(/^Уведомления/).click();
  await expect.element(option('Доставлена: Push')).toBeChecked();
});

test('a choice made just before the page closes still arrives', async () => {
  history.replaceState(null, '', '?profileView=notifications');
  await openProfile();
  await expect.element(option('Доставлена: Push')).toBeVisible();
  const requests = vi.spyOn(window, 'fetch');
  await option('Доставлена: Push').click();
  useBackend({ delayMs: 60_000 });
  await option('Отправлена: Push').click();
  window.dispatchEvent(new Event('pagehide'));
  // dispatchEvent runs its listeners before it returns, so the last request can be read at once,
  // without waiting.
  const last = requests.mock.lastCall?.[1];
  // keepalive lets the browser finish a request after its page is gone. The body has to carry both
  // choices, not just the latest.
  expect(last?.keepalive).toBe(true);
  expect(JSON.parse(String(last?.body)).preferences.push).toEqual({ delivered: true, sent: true });
});

test('a saved calculation goes back into the calculator, and not again after a reload', async () => {
  const formState = { direction: 'kgd_mow', mainlineMode: 'auto' };
  // The VAT expected below is contained in the sum: 10 500 × 5 / 105 = 500.
  const quote = readCalcQuote({ totalRub: 10_500 });
  await saveCalcDraft(sampleAuth('twoCompanies'), { status: 'draft', formState, quote });
  history.replaceState(null, '', '?profileView=calcRequests');
  await openProfile();
  await expect
    .element(page.getByRole('article'))
    .toHaveTextContent(/черновик.*Авто.*10.500.₽ в том числе НДС 5% 500.₽/);
  await button('Открыть в калькуляторе').click();
  await expect.element(heading('Расчёт доставки')).toBeVisible();
  await expect.element(page.getByText('Склад QUARN, Калининград').first()).toBeVisible();
  // The id only hands the draft over to the calculator; if it stayed in storage, a reload would
  // put the draft into the form again.
  await expect.poll(() => localStorage.getItem('quarn.profile.calcDraftId')).toBeNull();
  await button('Назад').click();
  await expect.element(heading('Расчёты и заявки')).toBeVisible();
});
