/*
 * Measures how quickly the administration console responds in a browser: a letter in the user
 * search, the first supplier rows, a sort, and the code the console loads. One page is signed in
 * once, and the later steps reach other addresses with that same session, so the sign-in has to
 * come first. Signing in and typing are shared with the other console measurements.
 */
import { addedCode, timeFrom, timeToFirst, withPage } from './portal.mjs';

const ADMINISTRATOR = { login: 'admin@quarn.example', password: 'admin' };

/**
 * Returns once Enter is pressed, without waiting for the console to appear, so the caller has to
 * wait for something on the opened page.
 */
export async function openConsole(page, address) {
  await page.goto(address);
  await page.getByLabel('Логин').fill(ADMINISTRATOR.login);
  await page.getByLabel('Пароль', { exact: true }).fill(ADMINISTRATOR.password);
  await page.keyboard.press('Enter');
}

/** The administration console with its longest lists. */
export function measureConsole(baseUrl, chromiumPath) {
  return withPage(chromiumPath, { answer: '"inn"' }, async (page) => {
    await openConsole(page, `${baseUrl}/admin`);
    const users = await typing(page, 'Логин, ИНН, наименование организации…');
    const figures = [{ name: 'Users: a letter to the new list', ...users }, ...(await suppliers(page, baseUrl))];
    // The page beside it is a plain text: what every page of the application starts with is left out by name.
    const added = await addedCode(page, {
      address: `${baseUrl}/admin`,
      beside: `${baseUrl}/policy`,
      except: /\/(?:index|start)-/,
    });
    return [...figures, { name: 'Scripts and styles beside the start bundle', ...added }];
  });
}

/** A letter typed into a search of the open tab. */
export async function typing(page, placeholder) {
  await page.getByPlaceholder(placeholder).waitFor();
  await page.waitForLoadState('networkidle');
  // The value of an input is no part of this text, so the typed letter alone does not pass for a
  // new list.
  const list = () => document.querySelector('main')?.textContent;
  const before = await page.evaluate(list);
  await page.getByPlaceholder(placeholder).focus();
  const value = await timeFrom(
    page,
    'input',
    (text) => document.querySelector('main')?.textContent !== text,
    () => page.keyboard.insertText('т'),
    before,
  );
  return { value, unit: 'ms', budget: 100 };
}

async function suppliers(page, baseUrl) {
  await page.goto(`${baseUrl}/admin?admin=suppliers`);
  const shown = await timeToFirst(page, 'tbody[data-index]');
  // The sort counts as done when the first `tbody` reads differently, so the press has to change
  // what stands there.
  const value = await timeFrom(
    page,
    'click',
    (text) => document.querySelector('tbody[data-index]')?.textContent !== text,
    () => page.getByRole('columnheader').getByRole('button').first().click(),
    await page.locator('tbody[data-index]').first().textContent(),
  );
  const elements = await page.evaluate(() => document.getElementsByTagName('*').length);
  return [
    { name: 'Suppliers: from the answer to the first rows', value: shown, unit: 'ms', budget: 400 },
    { name: 'Suppliers: a column header to the sorted rows', value, unit: 'ms', budget: 150 },
    { name: 'Elements in the page', value: elements, unit: '', budget: 1500 },
  ];
}
