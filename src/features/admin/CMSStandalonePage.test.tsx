/*
 * Drives the console in a real browser through signing in, running out, extension and signing out.
 * Most tests either type credentials or put an issued token into the session storage before
 * drawing the page, then look at what is visible and at the stored token. The last two tests run
 * the session hook alone, because they need to decide in which order an answer, the clock and the
 * end of a session come.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import { forgetConsoleToken } from '@/lib/accounts/consoleToken';
import { holdAnswers, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { AdminErrorBoundary } from './AdminErrorBoundary';
import { clearAdminSessionCredentials } from './adminSession';
import { CMSStandalonePage } from './CMSStandalonePage';
import { useAdminSession } from './useAdminSession';

const ADMIN: string = SAMPLE_LOGINS.admin.login;
const MINUTE_MS = 60_000;

// The tests share one page, so a fake clock, a spy or credentials left behind would reach the next
// test.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  clearAdminSessionCredentials();
});

/**
 * Throws while it is being drawn, which is the kind of failure an error boundary catches.
 */
function Broken(): never {
  throw new Error('Нет данных раздела');
}

/**
 * Without `exact` a name would also match as a part of a longer one.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const storedToken = () => sessionStorage.getItem('quarn.adminToken');

/** Opens the console as after a reload, when only the token is left. */
async function openWithToken({ login = ADMIN, lifetimeMs = 30 * MINUTE_MS, query = '' } = {}) {
  // Storage and address are filled before the page is drawn, as a reload would find them. A
  // negative lifetime gives a token that has already run out, and `query` picks the open tab. The
  // token is returned so that a test can tell it from its successor.
  const token = issueConsoleToken(login, lifetimeMs);
  sessionStorage.setItem('quarn.adminToken', token);
  sessionStorage.setItem('quarn.adminLogin', login);
  history.replaceState(null, '', `?${query}`);
  await renderPart(<CMSStandalonePage />);
  return token;
}

async function typeAndSignIn(login: string, password: string) {
  await page.getByPlaceholder('Логин').fill(login);
  await page.getByPlaceholder('Пароль').fill(password);
  await button('Войти').click();
}

// The blank login shows both ways in: the button is disabled, yet Enter still brings an answer.
// Correcting the password must remove the refusal before anything is sent again.
test('an administrator signs in after a refusal, and out again', async () => {
  await renderPart(<CMSStandalonePage />);
  await page.getByPlaceholder('Логин').fill('  ');
  await expect.element(button('Войти')).toBeDisabled();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Введите логин и пароль');
  await typeAndSignIn(ADMIN, 'wrong');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Неверный логин или пароль');
  await page.getByPlaceholder('Пароль').fill('admin');
  expect(page.getByRole('alert').query()).toBeNull();
  await userEvent.keyboard('{Enter}');

  // The sandbox shows «Нет данных сессии» when the shell has no account for it, so its absence
  // proves that the sign-in supplied one.
  await button('Песочница').click();
  expect(page.getByText('Нет данных сессии').query()).toBeNull();
  expect(storedToken()).toBeTruthy();
  await button('Выйти из админки').click();
  await expect.element(button('Войти')).toBeVisible();
  // Leaving on purpose must not be reported as a session that ran out.
  expect(page.getByRole('alert').query()).toBeNull();
  expect(storedToken()).toBeNull();
});

// The wording depends on the body as well as the status: a 429 with JSON is told as too many
// attempts, the same status with HTML as a general failure. A 200 does not let anybody in by
// itself either.
test.each([
  [429, '{}', 'Слишком много попыток. Подождите минуту.'],
  [429, '<h1>429</h1>', 'Ошибка проверки доступа'],
  [200, '{}', 'Доступ запрещён'],
  [200, '', 'Ошибка проверки доступа'],
])('the answer %i %j to a sign-in is worded "%s"', async (status, body, text) => {
  await renderPart(<CMSStandalonePage />);
  // Replaced only after the page is drawn. The body of a `Response` can be read once, which is
  // enough for the single sign-in that follows.
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response(body, { status }));
  await typeAndSignIn(ADMIN, 'admin');
  await expect.element(page.getByRole('alert')).toHaveTextContent(text);
  await expect.element(page.getByPlaceholder('Пароль')).toHaveValue('admin');
});

test('a token that ran out while the page was closed opens nothing', async () => {
  // The spy is set before the page opens, so that a request made while mounting would be counted
  // too.
  const requests = vi.spyOn(window, 'fetch');
  await openWithToken({ lifetimeMs: -1 });
  await expect.element(page.getByRole('alert')).toHaveTextContent('Сессия истекла или доступ недействителен');
  expect(storedToken()).toBeNull();
  expect(requests).not.toHaveBeenCalled();
});

test('a session that is about to end is extended, and the open section stays', async () => {
  // 100 000 ms are about 1.67 minutes, which the dialog rounds up to 2.
  const old = await openWithToken({ lifetimeMs: 100_000, query: 'admin=presets' });
  await expect.element(page.getByText('Сессия истекает через 2 мин.')).toBeVisible();
  // The region is hidden from the accessibility tree behind the modal dialog, hence
  // `includeHidden`. The element itself is kept, because a locator would also find a newly mounted
  // section and could not show that the old one stayed.
  const section = await page.getByRole('region', { name: 'Пресеты ролей', includeHidden: true }).findElement();
  await button('Продолжить').click();
  await expect.poll(storedToken).not.toBe(old);
  await expect.element(page.getByRole('region', { name: 'Пресеты ролей' })).toBeVisible();
  expect(section.isConnected).toBe(true);
});

test('what was typed waits below the sign-in for its owner; another administrator starts afresh', async () => {
  // Only the date and intervals are faked. `setTimeout` stays real for whatever waits by it.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  await openWithToken({ query: 'admin=ferries' });
  await button('Добавить паром').click();
  const name = page.getByLabelText('Наименование');
  await name.fill('Преголя');
  const comeBackLate = async () => {
    // A whole day, far beyond the 30 minutes of the token.
    vi.advanceTimersByTime(24 * 60 * MINUTE_MS);
    await expect.element(page.getByRole('alert')).toHaveTextContent('Войдите снова');
    expect(storedToken()).toBeNull();
  };

  await comeBackLate();
  // Escape would close an ordinary dialog; this one has to stay until somebody signs in.
  await userEvent.keyboard('{Escape}{Escape}');
  // A leading space and capital letters still mean the same administrator, so the open form keeps
  // its text.
  await typeAndSignIn(` ${ADMIN.toUpperCase()}`, 'admin');
  await expect.poll(storedToken).toBeTruthy();
  await expect.element(name).toHaveValue('Преголя');
  expect(page.getByPlaceholder('Логин').query()).toBeNull();

  await comeBackLate();
  await typeAndSignIn(SAMPLE_LOGINS.manager.login, 'manager');
  await expect.poll(storedToken).toBeTruthy();
  // Waits for the new console first, since `query` below looks once and does not wait.
  await expect.element(button('Выйти из админки')).toBeVisible();
  expect(name.query()).toBeNull();
});

test("the browser's way back leads to the sign-in once the public site has been opened", async () => {
  await openWithToken();
  // A `pageshow` with `persisted` is what the browser sends when it brings a page back from its
  // back/forward cache, where scripts go on without a fresh load.
  const comeBack = () => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  // With the token still stored, coming back changes nothing; only the second return, after the
  // token is forgotten, leads to the sign-in.
  comeBack();
  await expect.element(button('Выйти из админки')).toBeVisible();
  forgetConsoleToken();
  comeBack();
  await expect.element(button('Войти')).toBeVisible();
  expect(button('Выйти из админки').query()).toBeNull();
});

/** Somebody who may no longer use the console: every extension is refused. */
const FORMER = { login: SAMPLE_LOGINS.driver.login, lifetimeMs: 100_000, query: 'admin=media' };

test('a refused extension ends the session', async () => {
  await openWithToken(FORMER);
  await button('Продолжить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Войдите снова');
  expect(storedToken()).toBeNull();
});

test('a gateway that fails refuses nothing', async () => {
  await openWithToken(FORMER);
  // The failure is switched on after opening and for the extension alone. Unlike a refusal it says
  // nothing about the administrator's rights, so the token, still within its 100 seconds, is kept.
  useBackend({ failing: ['/api/admin-refresh-token'] });
  await button('Продолжить').click();
  await expect.element(button('Выйти из админки')).toBeVisible();
  expect(storedToken()).toBeTruthy();
});

test('a failure inside the console leaves the way back to the application', async () => {
  // Keeps the expected error out of the output. React may log the error as well, so the check
  // looks for one message among all calls.
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const goBack = vi.fn();
  await renderPart(
    <AdminErrorBoundary onBack={goBack}>
      <Broken />
    </AdminErrorBoundary>,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет данных раздела');
  await button('← В приложение').click();
  expect(goBack).toHaveBeenCalled();
  expect(log.mock.calls.map(([start]) => start)).toContain('AdminPage error:');
});

test('what is answered after the end of a session does not bring it back', async () => {
  sessionStorage.setItem('quarn.adminToken', issueConsoleToken(ADMIN));
  const { result, act } = await renderHook(useAdminSession);
  const answer = holdAnswers();
  let extension = Promise.resolve();
  // The callback returns nothing, so `act` does not wait for the extension, whose answer is still
  // held back.
  await act(() => {
    extension = result.current.extend();
  });
  // The session ends while the extension is under way; only then is the answer let through and
  // awaited. A late token must not be taken.
  await act(() => result.current.endSession());
  answer();
  await act(() => extension);
  expect(result.current).toMatchObject({ token: null, expired: false });
});

test('a session that was extended in time does not run out while the answer is on its way', async () => {
  const old = issueConsoleToken(ADMIN, 100_000);
  sessionStorage.setItem('quarn.adminToken', old);
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  const { result, act } = await renderHook(useAdminSession);
  // Kept before the spy replaces it, as the mock would otherwise call itself without end.
  const answers = window.fetch;
  const { answer, arrive } = later();
  vi.spyOn(window, 'fetch').mockImplementation(async (address, init) => {
    // The request goes out at once and only its response is held back, as on a slow connection.
    const response = await answers(address, init);
    await answer;
    return response;
  });
  let extension = Promise.resolve();
  await act(() => {
    extension = result.current.extend();
  });
  // Two minutes pass the 100 seconds of the old token, so its end falls into the wait for the
  // answer.
  await act(() => void vi.advanceTimersByTime(2 * MINUTE_MS));
  arrive();
  await act(() => extension);
  expect(result.current).toMatchObject({ token: expect.any(String), expired: false });
  expect(result.current.token).not.toBe(old);
});
