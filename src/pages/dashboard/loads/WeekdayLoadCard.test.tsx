/*
 * Draws the weekday card with an empty list of deliveries and checks that it shows dashes while
 * they load and zeros once they are there.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { weekdayDistribution } from '../analytics/customerAnalytics';
import { WeekdayLoadCard } from './WeekdayLoadCard';

// The mode has to be `issued`: under `received` the card ignores the loading flag and would show
// zeros at once.
test('deliveries that are still on their way are not called none', async () => {
  const period = { dateFrom: '2026-03-01', dateTo: '2026-03-31' };
  const card = (deliveriesLoading: boolean) => (
    <WeekdayLoadCard
      days={weekdayDistribution([], period)}
      mode="issued"
      onMode={() => undefined}
      ready
      deliveriesLoading={deliveriesLoading}
      deliveriesError={null}
      onRetry={() => Promise.resolve()}
    />
  );
  const { rerender } = await renderPart(card(true));
  const monday = page.getByRole('listitem').filter({ hasText: 'Пн' });
  await expect.element(monday).toHaveTextContent('Пн——');
  // Only the flag changes, so the zeros can come from nothing else.
  await rerender(card(false));
  await expect.element(monday).toHaveTextContent(/Пн0.шт0 кг/);
});
