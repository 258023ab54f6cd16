/*
 * Measures the user search on the two console tabs that send messages. Each tab gets a browser
 * page and a sign-in of its own, and the second starts only after the first has finished. The
 * typing itself is timed by the helper shared with the console measurement.
 */
import { openConsole, typing } from './console.mjs';
import { withPage } from './portal.mjs';

/** Where messages go out: both tabs search among all users. */
export async function measureConsoleMessages(baseUrl, chromiumPath) {
  const openTab = (tab, measure) =>
    withPage(chromiumPath, {}, async (page) => {
      await openConsole(page, `${baseUrl}/admin?admin=${tab}`);
      return measure(page);
    });
  return [
    ...(await openTab('push_notifications', async (page) => {
      const letter = await typing(page, 'Поиск: логин, компания, ИНН');
      // Counted after the letter was typed, so this is the page with the narrowed list.
      const elements = await page.evaluate(() => document.getElementsByTagName('*').length);
      return [
        { name: 'Push subscribers: a letter to the new list', ...letter },
        { name: 'Elements in the page', value: elements, unit: '', budget: 1500 },
      ];
    })),
    ...(await openTab('quarn_summary', async (page) => [
      {
        name: 'Users of the mailing: a letter to the new list',
        ...(await typing(page, 'Поиск по email или компании')),
      },
    ])),
  ];
}
