/*
 * Runs the sign-in form in a browser against sample logins, with the set of switched-on methods
 * chosen by each test. Only the answer of `/api/auth-config` is replaced; other requests go on to
 * the fetch that was there before. The tests watch what the form shows and which paths were asked,
 * so they also cover the order of the checks in `useSignIn`.
 */
import { SAMPLE_LOGINS, type SampleLoginName } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { useAuth } from '@/lib/accounts/useAuth';
import { renderPart } from '@/testing/render';
import { SignInForm } from './SignInForm';

const { AppShellProvider } = await import('@/app/AppShellProvider');

type Method = 'cms' | 'api_v2' | 'api_v1';

const CONSENT_MISSING = 'Подтвердите согласие на обработку персональных данных';
const OFFER_MISSING = 'Подтвердите согласие с публичной офертой';

/**
 * An `output` element has the implicit role `status`, by which the staff test finds the login. It
 * stays empty while no account is active.
 */
function SignedInLogin() {
  return <output>{useAuth().activeAccount?.login}</output>;
}

/** The form with both consents switched off, on a portal with only these ways to sign in. */
async function openForm(allowed: readonly Method[]) {
  // Taken before the spy is installed; calling `window.fetch` inside the mock would call the mock
  // again.
  const send = window.fetch;
  const isOn = (method: Method) => allowed.includes(method);
  const config = { cms: isOn('cms'), api_v2: isOn('api_v2'), api_v1: isOn('api_v1') };
  const requests = vi
    .spyOn(window, 'fetch')
    .mockImplementation((input, init) =>
      input === '/api/auth-config' ? Promise.resolve(Response.json({ config })) : send(input, init),
    );
  const screen = await renderPart(
    <AppShellProvider>
      <SignInForm />
      <SignedInLogin />
    </AppShellProvider>,
  );
  // Toggles rather than sets: the form starts with both consents on, so the first call switches
  // them off and a second one switches them on again.
  const switchConsents = async () => {
    for (const consent of ['Согласие с', 'Согласие на']) {
      await screen.getByText(consent).click({ position: { x: 2, y: 2 } });
    }
  };
  await switchConsents();
  const submit = async (name: SampleLoginName) => {
    const { login, password } = SAMPLE_LOGINS[name];
    await screen.getByPlaceholder('Логин').fill(login);
    await screen.getByPlaceholder('Пароль').fill(password);
    await screen.getByRole('button', { name: 'Подтвердить' }).click();
  };
  // `askedPaths` is a function because the list of calls grows: it has to be read after the steps
  // under test.
  return { screen, switchConsents, submit, askedPaths: () => requests.mock.calls.map(([path]) => path) };
}

// Puts the real fetch back, so the next `openForm` doesn't wrap the spy of the test before.
afterEach(() => vi.restoreAllMocks());

const ALL: Method[] = ['cms', 'api_v2', 'api_v1'];

// With all methods on, a customer is first refused as a portal user and then stopped by the
// consent check. With only `cms` on, that check is not reached and the portal's own refusal shows.
// A portal user has a correct password, so the missing offer is named first.
test.each<[string, Method[], SampleLoginName, string]>([
  ['a customer', ALL, 'oneCompany', CONSENT_MISSING],
  ['a customer where only users of the portal may sign in', ['cms'], 'oneCompany', 'Неверный email или пароль'],
  ['a user of the portal', ['cms'], 'user', OFFER_MISSING],
])('without the consents %s is refused', async (_, methods, name, refusal) => {
  const { screen, submit, askedPaths } = await openForm(methods);
  await submit(name);
  await expect.element(screen.getByRole('alert')).toHaveTextContent(refusal);
  // Shows that the refusal came before the customer list was asked.
  expect(askedPaths()).not.toContain('/api/getcustomers');
});

test('staff need no consents, and none are recorded', async () => {
  const { screen, submit, askedPaths } = await openForm(ALL);
  await submit('staff');
  await expect.element(screen.getByRole('status')).toHaveTextContent(SAMPLE_LOGINS.staff.login);
  expect(askedPaths()).not.toContain('/api/legal-accept');
});

test('the second half of a double press does not leave the step for the code, which has just appeared', async () => {
  const { screen, switchConsents, submit } = await openForm(ALL);
  // Switches the consents back on, as a customer doesn't get to the code step without them.
  await switchConsents();
  await submit('telegram');
  const code = screen.getByLabelText('Код подтверждения');
  await expect.element(code).toBeVisible();
  const pressBack = (timeStamp: number) => {
    const press = new MouseEvent('click', { bubbles: true, cancelable: true });
    // `timeStamp` is read-only on an event, so an own property is defined over it.
    Object.defineProperty(press, 'timeStamp', { value: timeStamp });
    screen.getByRole('button', { name: 'Назад' }).element().dispatchEvent(press);
  };
  // One millisecond after the page's time origin, which is before the code step appeared.
  pressBack(1);
  // A trial click waits until the button could be clicked but doesn't click it, so the form has
  // time to settle before the check.
  await screen.getByRole('button', { name: 'Отправить код еще раз' }).click({ trial: true });
  await expect.element(code).toBeVisible();
  // A time one second ahead makes this a separate, later press, which does leave the step.
  pressBack(performance.now() + 1_000);
  await expect.element(screen.getByPlaceholder('Пароль')).toBeVisible();
});

test('where no way to sign in is switched on, the form says so', async () => {
  const { screen, switchConsents, submit } = await openForm([]);
  // Without this the missing consent would be reported first, since that check comes before the
  // one for available methods.
  await switchConsents();
  await submit('oneCompany');
  await expect.element(screen.getByRole('alert')).toHaveTextContent('Недоступны способы авторизации');
});
