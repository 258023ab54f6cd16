/*
 * Follows a bulk mailing from selection to stop and checks that its counter keeps growing after
 * the user has looked at another tab. The progress region is the one source for the number
 * handled, read before the change of tab and polled after it.
 */
import { expect, test } from '@playwright/test';
import { openConsole } from './helpers';

test('a mailing starts, goes on after a change of tab, and is stopped', async ({ page }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const progress = page.getByRole('region', { name: 'Рассылка в процессе' });
  // From «12 / 340» it takes 12. Without such text the result is NaN, which is not greater than
  // anything, so the polls simply try again.
  const handled = async () => Number(/(\d+) \/ \d+/.exec(await progress.innerText())?.[1]);
  // Registered for the whole test, since unhandled dialogs would be dismissed and the actions they
  // confirm would not happen.
  page.on('dialog', (question) => question.accept());

  await openConsole(page, 'admin', '/admin?admin=quarn_summary');
  await button('Показать выборку').click();
  await expect(page.getByText(/^В выборке: [1-9]\d* писем \(период/)).toBeVisible();
  await button('Отправить сейчас').click();
  await expect(page.getByText(/^Рассылка запущена: \d+ из \d+\. Прогресс обновляется автоматически\.$/)).toBeVisible();
  await expect.poll(handled).toBeGreaterThan(0);
  const before = await handled();

  await button('Песочница').click();
  await expect(page.getByLabel('Метод', { exact: true })).toBeVisible();
  await button('Отчёт').click();
  // Only a figure above the earlier one passes, so a counter frozen by the change of tab would
  // time out.
  await expect.poll(handled).toBeGreaterThan(before);

  await button('Остановить рассылку').first().click();
  await expect(page.getByText(/^Рассылка остановлена: отправлено \d+ из \d+\.$/)).toBeVisible();
  await expect(progress).toBeHidden();
  await expect(page.getByRole('table', { name: 'Рассылки' }).getByRole('row').nth(1)).toContainText('Остановлена');
});
