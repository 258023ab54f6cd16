/*
 * Checks that calling the position wrong stops the sharing at once, whether the report is answered
 * late or fails. The first report hangs until the test releases it, and the second one is
 * rejected.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { LocationSharingPanel } from './LocationSharingPanel';

afterEach(() => vi.restoreAllMocks());

const press = (name: string) => page.getByRole('button', { name }).click();

test('a driver who calls the position wrong is no longer followed, whatever comes of the message', async () => {
  // Gives no answer at all, so the panel stays at locating and no position goes out: the two calls
  // counted at the end are both reports.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(() => {});
  const report = later<Record<string, unknown>>();
  const call = vi.fn().mockReturnValueOnce(report.answer).mockRejectedValue(new TypeError('offline'));
  await renderPart(<LocationSharingPanel routeId="r1" available call={call} />);
  await press('Передавать моё местоположение');
  await expect.element(page.getByText('Определяем местоположение…')).toBeVisible();
  await press('Моя позиция неверна');
  await expect.element(page.getByText('Выключена')).toBeVisible();

  // Switched on again before the first answer, which says that it is off.
  await press('Передавать моё местоположение');
  report.arrive({});
  await report.answer;
  // The late answer has arrived by now and must not have replaced the newer state.
  await expect.element(page.getByText('Определяем местоположение…')).toBeVisible();
  await press('Моя позиция неверна');
  await expect.element(page.getByText(/^Не удалось сообщить диспетчеру\. Передача остановлена/)).toBeVisible();
  await expect.element(page.getByText('Выключена')).toBeVisible();
  expect(call).toHaveBeenCalledTimes(2);
});
