/*
 * Runs the push history in a real browser against a fake backend, first with the endpoint failing
 * and then with it answering. The view sits in a scrolling box of fixed height.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart, sampleAccount } from '@/testing/render';
import { PushHistoryView } from './PushHistoryView';

test('a failed load is no empty history; after a retry each notification opens its shipment', async () => {
  useBackend({ failing: ['/api/push-history'] });
  const openCargo = vi.fn();
  await renderPart(
    <main style={{ height: 700, overflow: 'auto' }}>
      <PushHistoryView
        title="История"
        account={sampleAccount('twoCompanies')}
        onBack={() => undefined}
        onOpenCargo={openCargo}
      />
    </main>,
  );
  await expect.element(page.getByRole('alert')).toBeVisible();
  await expect.element(page.getByText('Уведомлений пока не было')).not.toBeInTheDocument();

  // The backend has to recover before the retry is pressed, or the second load would fail too.
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  const newest = page.getByRole('table', { name: 'История' }).getByRole('button').first();
  await expect.element(newest).toBeVisible();
  // Keeps just the digits of the button's text, to compare them with the number handed to the
  // callback.
  const number = newest.element().textContent?.replace(/\D/g, '');
  newest.element().focus();
  await userEvent.keyboard('{Enter}');
  // Exactly once matters here: Enter clicks the button inside a row that is pressable itself, and
  // the two must not both report.
  expect(openCargo).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(String(number)));
});
