/*
 * Opens the billing journal with a year's period already stored, then times a digit typed into the
 * first amount and a press on the first sortable header. Both compare the page with a text read
 * just before the act. The code is weighed last, against another view of the same profile tab, so
 * what the two views share is not counted.
 */
import { addedCode, LAST_YEAR, signIn, timeFrom, withPage } from './portal.mjs';

/** The billing journal of a year, the one long list of the pickup dispatch. */
export function measurePickup(baseUrl, chromiumPath) {
  const stored = { 'pickup-billing-date-filter': LAST_YEAR };
  return withPage(chromiumPath, { stored }, async (page) => {
    const address = `${baseUrl}/?tab=profile&profileView=pickupDispatch`;
    await signIn(page, baseUrl);
    await page.goto(address);
    await page.getByRole('button', { name: /^Выставление счетов/ }).click();
    await page.locator('main tbody tr').first().waitFor({ timeout: 120_000 });
    const amount = page.locator('main tbody input').first();
    // Inserted text goes to the focused element. It raises an input event but no key events, so
    // the clock starts on `input`.
    await amount.focus();
    const typed = await timeFrom(
      page,
      'input',
      (text) => document.querySelector('main tbody input')?.value !== text,
      () => page.keyboard.insertText('7'),
      await amount.inputValue(),
    );
    const sorted = await timeFrom(
      page,
      'click',
      (text) => document.querySelector('main tbody[data-index]')?.textContent !== text,
      () => page.getByRole('columnheader').getByRole('button').first().click(),
      await page.locator('main tbody[data-index]').first().textContent(),
    );
    const added = await addedCode(page, { address, beside: `${baseUrl}/?tab=profile&profileView=quarn` });
    return [
      { name: 'A digit typed into an amount', value: typed, unit: 'ms', budget: 100 },
      { name: 'A column header to the sorted rows', value: sorted, unit: 'ms', budget: 150 },
      { name: 'Scripts and styles beside the signed-in frame', ...added },
    ];
  });
}
