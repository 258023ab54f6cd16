import { SAMPLE_LOGINS, type SampleLogin, type SampleLoginName } from '@backend/sample/logins';
import { expect, type Page } from '@playwright/test';

export async function openSignIn(page: Page): Promise<void> {
  await page.goto('/login');
  await expect(page.getByRole('button', { name: 'Подтвердить' })).toBeVisible();
}

export async function enterLogin(page: Page, login: string, password: string): Promise<void> {
  await page.getByPlaceholder('Логин (email)').fill(login);
  await page.getByPlaceholder('Пароль').fill(password);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
}

/** Presses the row of a consent beside the link in it, which would open the document. */
export async function switchConsent(page: Page, name: 'Согласие с' | 'Согласие на'): Promise<void> {
  await page.locator('label', { hasText: name }).click({ position: { x: 5, y: 5 } });
}

export async function enterCode(page: Page, code: string): Promise<void> {
  await page.getByLabel('Код подтверждения').fill(code);
  await page.getByRole('button', { name: 'Подтвердить код' }).click();
}

/** Signs a sample login in as a person does, code included, and waits for the portal. */
export async function signIn(page: Page, name: SampleLoginName): Promise<void> {
  const { login, password, secondFactor }: SampleLogin = SAMPLE_LOGINS[name];
  await openSignIn(page);
  await enterLogin(page, login, password);
  if (secondFactor) await enterCode(page, secondFactor.code);
  await expect(signOutButton(page)).toBeVisible();
  // The password is encrypted and stored a moment later. No person is quick enough to leave the page before, but a test is.
  await page.evaluate(() => navigator.locks.request('quarn.passwords', () => undefined));
}

/** Signs an administrator in to the console, which has a sign-in of its own. */
export async function openConsole(page: Page, name: SampleLoginName, address = '/admin'): Promise<void> {
  const { login, password } = SAMPLE_LOGINS[name];
  await page.goto(address);
  await page.getByLabel('Логин').fill(login);
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Войти', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Выйти из админки' })).toBeVisible();
}

/** The page is loaded anew. Whoever goes on before would be stopped by it. */
export async function signOut(page: Page): Promise<void> {
  const loaded = page.waitForEvent('domcontentloaded');
  await signOutButton(page).click();
  await loaded;
  await expect(signOutButton(page)).toBeHidden();
}

/** Every signed-in frame has it, and nothing else. */
export const signOutButton = (page: Page) => page.getByRole('button', { name: 'Выйти' });

export const tabButton = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Разделы' }).getByRole('button', { name });

export const companyButton = (page: Page, name: string) => page.getByRole('button', { name: `Компания: ${name}` });

/** The numbers in the cargo list, newest first. */
export const cargoNumbers = (page: Page) => page.getByTitle('Открыть карточку перевозки');
