/*
 * Checks who gets into the portal, where each kind of user lands, and what a refused attempt says.
 * Sample logins supply the credentials, and shared helpers fill in the forms. Where one test goes
 * through several users on the same page, it signs out after each, because the next sign-in needs
 * the form back. The remaining cases cover second factors, the recorded consent and the password
 * reset.
 */
import { SAMPLE_LOGINS, type SampleLoginName } from '@backend/sample/logins';
import { expect, test } from '@playwright/test';
import { enterCode, enterLogin, openSignIn, signIn, signOut, signOutButton, switchConsent, tabButton } from './helpers';

const WHOLE_PORTAL: [string, SampleLoginName[]][] = [
  ['customers', ['twoCompanies', 'oneCompany', 'cargoListOnly', 'authenticator', 'telegram', 'partner']],
  ['users and staff', ['user', 'withoutSums', 'staff', 'admin']],
];
// Registers one test per group, with a named step for each login, so a failure report shows which
// user broke.
for (const [who, names] of WHOLE_PORTAL) {
  test(`${who} land in the cargo list of the whole portal`, async ({ page }) => {
    for (const name of names) {
      await test.step(name, async () => {
        await signIn(page, name);
        await expect(tabButton(page, 'Грузы')).toHaveAttribute('aria-current', 'page');
        await signOut(page);
      });
    }
  });
}

test('whoever works in one section lands there, without tabs', async ({ page }) => {
  const places: [SampleLoginName, string, RegExp][] = [
    ['driver', 'Мой день', /tab=profile/],
    ['dispatcher', 'Диспетчеризация', /tab=profile/],
    ['returns', 'Возврат из КГД', /\/red-returns$/],
    ['marketplace', 'Wildberries', /\/wildberries$/],
  ];
  for (const [name, heading, address] of places) {
    await test.step(name, async () => {
      await signIn(page, name);
      // The pattern is anchored only at the end, so a heading may carry other text before the
      // expected words.
      await expect(page.getByRole('heading', { name: new RegExp(`${heading}$`) })).toBeVisible();
      await expect(page).toHaveURL(address);
      await expect(page.getByRole('navigation', { name: 'Разделы' })).toBeHidden();
      await signOut(page);
    });
  }
});

test('a refused sign-in says why, and the next one works', async ({ page }) => {
  const { login, password } = SAMPLE_LOGINS.oneCompany;
  // One lazy locator serves all the refusals below: each expectation looks the alert up again and
  // waits until its text has changed to the new reason.
  const refusal = page.getByRole('alert');
  await openSignIn(page);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await expect(refusal).toHaveText('Введите логин и пароль');

  await enterLogin(page, login, 'wrong');
  await expect(refusal).toHaveText('Неверный логин или пароль');

  // The same call stands before the refused attempt and before the successful one, so it works as
  // a toggle: the first turns the consent off, the second turns it on again. The credentials are
  // right both times, which leaves the consent as the only reason for the refusal.
  await switchConsent(page, 'Согласие на');
  await enterLogin(page, login, password);
  await expect(refusal).toHaveText('Подтвердите согласие на обработку персональных данных');

  await switchConsent(page, 'Согласие на');
  await enterLogin(page, login, password);
  await expect(signOutButton(page)).toBeVisible();
});

for (const name of ['authenticator', 'telegram'] as const) {
  test(`${name}: nobody gets in without the right code`, async ({ page }) => {
    const { login, password, secondFactor } = SAMPLE_LOGINS[name];
    await openSignIn(page);
    await enterLogin(page, login, password);
    await enterCode(page, '999999');
    await expect(page.getByRole('alert')).toHaveText('Неверный код');
    // Reloading after a wrong code must lead back to the password field: a half-finished sign-in
    // does not survive, and the second attempt starts from the login again.
    await page.reload();
    await expect(page.getByPlaceholder('Пароль')).toBeVisible();

    await enterLogin(page, login, password);
    await enterCode(page, secondFactor.code);
    await expect(signOutButton(page)).toBeVisible();
  });
}

test('signing in records the consent; staff are not asked for it', async ({ page }) => {
  // The wait is set up before signing in and awaited afterwards. Started later, it could miss a
  // response that had already arrived.
  const accepted = page.waitForResponse('**/api/legal-accept');
  await signIn(page, 'oneCompany');
  expect((await accepted).ok()).toBe(true);
  await tabButton(page, 'Профиль').click();
  await expect(page.getByRole('button', { name: 'Публичная оферта Принято' })).toBeVisible();

  await signOut(page);
  await signIn(page, 'staff');
  await tabButton(page, 'Профиль').click();
  // Button names match by substring here, yet the two states cannot be confused: "Принятие не
  // зафиксировано" does not contain "Принято".
  await expect(page.getByRole('button', { name: 'Публичная оферта Принятие не зафиксировано' })).toBeVisible();
});

test('a new password is sent to those who forgot theirs', async ({ page }) => {
  await openSignIn(page);
  await page.getByRole('button', { name: 'Забыли пароль?' }).click();
  const email = page.getByPlaceholder('Введите email...');
  const send = page.getByRole('button', { name: 'Запросить сброс пароля' });
  // The unknown address goes first, so the form is also shown to accept a second try without being
  // reopened.
  await email.fill('nobody@client.example');
  await send.click();
  await expect(page.getByRole('alert')).toHaveText('Пользователь с таким email не найден');
  await email.fill(SAMPLE_LOGINS.oneCompany.login);
  await send.click();
  await expect(page.getByText('Новый пароль отправлен на указанный email.')).toBeVisible();
  await page.getByRole('button', { name: 'Войти' }).click();
  await expect(page.getByPlaceholder('Пароль')).toBeVisible();
});
