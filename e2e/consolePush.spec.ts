/*
 * Sends a push notification to a single login in the order the card offers: preview, dry run,
 * sending and confirmation. Each stage must report one recipient before the next is pressed, and
 * the history is finally asked over the API for the same text. The timestamp in that text tells
 * this run's message from earlier ones.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test } from '@playwright/test';
import { openConsole } from './helpers';

test('a notification goes to one login after a preview and a dry run, and stands in its history', async ({ page }) => {
  const text = `Склад сегодня открыт до 21:00 (${Date.now()})`;
  const { login } = SAMPLE_LOGINS.withoutSums;
  await openConsole(page, 'admin', '/admin?admin=push_notifications');
  const card = page.getByRole('region', { name: 'Push-уведомления' });
  // Names must match in full, because a loose match for «Отправить» would also find «Да,
  // отправить».
  const press = (name: string) => card.getByRole('button', { name, exact: true }).click();
  await card.getByRole('radio', { name: 'Конкретные логины' }).check();
  await card.getByRole('textbox', { name: 'Логины' }).fill(login);
  await card.getByRole('textbox', { name: 'Текст' }).fill(text);

  await press('Предпросмотр');
  await expect(card.getByText(`Примеры: ${login}`)).toBeVisible();
  await press('Проверка (dry run)');
  await expect(card.getByText('Будет отправлено: 1. Без токена: 0.')).toBeVisible();
  await press('Отправить');
  // The first press only asks for confirmation; the notification goes out after the second.
  await expect(card.getByText('Подтвердите отправку push (1 получателей)')).toBeVisible();
  await press('Да, отправить');
  await expect(card.getByText(/^Отправлено пользователям: 1, ошибок: 0,/)).toBeVisible();

  // The screen with it belongs to the application on a phone.
  const history = await page.request.get('/api/push-history', { params: { login } });
  expect(await history.text()).toContain(text);
});
