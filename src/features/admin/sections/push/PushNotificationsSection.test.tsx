/*
 * Tests the push section in a browser against the test backend: the broadcast by hand, the
 * templates for statuses and the control journal. Many tests turn on order in time, so answers are
 * held back, lost or refused while the user goes on working. Errors are checked through the
 * `onError` mock that the section gets in place of the console's own line.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, loseAnswer, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { PushNotificationsSection } from './PushNotificationsSection';

/**
 * The random part makes two tokens differ, which the test of a renewed session relies on.
 */
const newToken = () => issueConsoleToken(SAMPLE_LOGINS.admin.login, 60_000 + Math.random() * 60_000);
const onError = vi.fn();
const card = (name: string) => page.getByRole('region', { name });
/**
 * Locators look for their element only when they are used, so these can be made before anything is
 * rendered.
 */
const broadcast = card('Push-уведомления');
const templates = card('Шаблоны push по статусам');
const button = (name: string) => page.getByRole('button', { name, exact: true });

// The mock is shared by the tests; `lastCall` could otherwise be one from an earlier test.
beforeEach(() => onError.mockClear());

const open = () => renderPart(<PushNotificationsSection adminToken={newToken()} onError={onError} />);

test('what is found out about one audience is not shown for another', async () => {
  await open();
  await broadcast.getByRole('textbox', { name: 'Текст' }).fill('Привет');
  // Holds the answer for the first audience until the user has chosen another one.
  const arrive = holdAnswers('admin-push-preview');
  await button('Предпросмотр').click();
  await broadcast.getByRole('radio', { name: 'Конкретные логины' }).click();
  const logins = broadcast.getByRole('textbox', { name: 'Логины' });
  await logins.fill('user@portal.example');
  arrive();
  // The button is free again once the late answer has come.
  await expect.element(button('Предпросмотр')).toBeEnabled();
  // The late answer belongs to the audience chosen before, and so it must not be shown.
  expect(page.getByText('Предпросмотр аудитории').query()).toBeNull();

  await button('Предпросмотр').click();
  // A ratio of 1 asks for the whole line to be in view, so this also checks that the card scrolled
  // to its answer.
  await expect.element(page.getByText('Всего в выборке: 1. С FCM-токеном: 1.')).toBeInViewport({ ratio: 1 });
  await button('Отправить').click();
  await expect.element(page.getByText('Подтвердите отправку push (1 получателей)')).toBeVisible();
  await logins.fill('vera@otdel.example');
  // Another login makes the count of the preview void. The question stays open but no longer names
  // a number.
  await expect.element(page.getByText(/^Подтвердите отправку push\s*$/)).toBeVisible();
  await button('Да, отправить').click();
  await expect.element(page.getByText(/^Отправлено пользователям: 0, ошибок: 1, устройств: 0/)).toBeVisible();
  await expect
    .element(page.getByLabelText('Ошибки отправки'))
    .toHaveValue('vera@otdel.example: Токен устройства больше не действует');
});

test('the news of a version goes to those who want it, the next message to everybody', async () => {
  await open();
  const requests = vi.spyOn(window, 'fetch');
  const text = broadcast.getByRole('textbox', { name: 'Текст' });
  const news = button('Шаблон: новая версия');
  // Sends once and waits until the request is counted and the button is free, so that the next
  // step does not run into a send still under way.
  const send = async () => {
    const before = sent().length;
    await button('Отправить').click();
    await button('Да, отправить').click();
    await expect.poll(() => sent().length).toBe(before + 1);
    await expect.element(button('Отправить')).toBeEnabled();
  };
  const sent = () =>
    requests.mock.calls
      .filter(([address]) => String(address).endsWith('/admin-push-send'))
      .map(([, init]) => JSON.parse(String(init?.body)));

  await news.click();
  await text.fill('Вышла версия 5');
  await send();
  // Sent a second time without a change, the message is still the news of a version.
  await send();
  // A text written after the send is another message, so its event goes back to 'broadcast'.
  await text.fill('Склад закрыт до понедельника');
  await broadcast.getByRole('combobox', { name: 'Ссылка в приложении' }).selectOptions('Документы');
  await send();
  await news.click();
  // The second click takes the template back, event included, but the link it had set remains.
  // That is why the last send below has 'broadcast' together with '/profile'.
  await news.click();
  await send();
  expect(sent().map(({ event, url }) => [event, url])).toEqual([
    ['app_update', '/profile'],
    ['app_update', '/profile'],
    ['broadcast', '/docs'],
    ['broadcast', '/profile'],
  ]);
});

test('the question before a send is asked and taken back by keyboard', async () => {
  await open();
  await broadcast.getByRole('textbox', { name: 'Текст' }).fill('Привет');
  button('Отправить').element().focus();
  await userEvent.keyboard('{Enter}');
  // The focus moves to the button that cancels, so pressing Enter twice in a row sends nothing.
  await expect.element(button('Отмена')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  // The question has gone with its buttons; without this step a keyboard user would lose their
  // place.
  await expect.element(button('Отправить')).toHaveFocus();
});

test('a message of which nobody knows whether it went out is sent again only after another question', async () => {
  await open();
  await broadcast.getByRole('textbox', { name: 'Текст' }).fill('Привет');
  await button('Отправить').click();
  // Set only now, after the question is open, so that it strikes the answer to the send itself.
  loseAnswer('admin-push-send');
  await button('Да, отправить').click();
  await expect.element(button('Отправить')).toBeEnabled();
  expect(onError.mock.lastCall).toEqual(['Ответ не получен. Проверьте, выполнено ли действие.']);
  // The question is closed although the outcome is unknown. Sending again takes a new click on the
  // first button and a new confirmation, so the message cannot go out twice by a mere repeated
  // click.
  expect(button('Да, отправить').query()).toBeNull();
});

test('the question tells that the limit cuts the audience', async () => {
  await open();
  await broadcast.getByRole('textbox', { name: 'Текст' }).fill('Привет');
  await broadcast.getByRole('textbox', { name: 'Лимит получателей' }).fill('2');
  // The preview comes first, since it tells how large the audience is; the limit of 2 is below
  // that.
  await button('Предпросмотр').click();
  await button('Отправить').click();
  await expect.element(broadcast.getByText('Лимит: получат только 2')).toBeVisible();
});

test('templates keep what is written through a renewed session, and are locked while they are saved', async () => {
  const { rerender } = await open();
  await button('Редактировать: Измерена').click();
  const text = templates.getByRole('textbox', { name: 'Текст' });
  await text.fill('Груз {cargo_number}: {mest} мест');
  // A new token stands for a renewed session. The text filled in above has not been saved and must
  // survive it.
  await rerender(<PushNotificationsSection adminToken={newToken()} onError={onError} />);
  await templates.getByRole('checkbox', { name: 'Активен: Измерена' }).click();
  // The sample shows the draft with its placeholders filled: {cargo_number} becomes 000141572 and
  // {mest} becomes 251.
  await expect.element(templates.getByText('Груз 000141572: 251 мест')).toBeVisible();
  const unsaved = templates.getByText('Изменения не сохранены: отправляются прежние тексты.');
  await expect.element(unsaved).toBeVisible();

  // With the answer held back the form stays in the middle of its save, long enough to see that
  // the text is locked.
  const arrive = holdAnswers('admin-push-templates');
  await button('Сохранить').click();
  await expect.element(text).toHaveAttribute('readonly');
  arrive();
  await expect.element(text).not.toHaveAttribute('readonly');
  // The saved text still has its placeholders; only the sample replaces them.
  await expect.element(text).toHaveValue('Груз {cargo_number}: {mest} мест');
  expect(unsaved.query()).toBeNull();

  useBackend({ failing: ['/api/admin-push-templates'] });
  await text.fill('Ещё не сохранено');
  await button('Сохранить').click();
  await expect.poll(() => onError.mock.lastCall).toEqual(['Ошибка сохранения шаблонов push']);
  await expect.element(text).toHaveValue('Ещё не сохранено');

  // A gateway's page says nothing about the templates, whatever its status.
  onError.mockClear();
  // A Response made without options has status 200, so only its body shows that this is no answer
  // about templates. The mock serves a single call, and later ones go through again.
  vi.spyOn(window, 'fetch').mockResolvedValueOnce(new Response('<h1>Технические работы</h1>'));
  await button('Сохранить').click();
  await expect.poll(() => onError.mock.lastCall).toEqual(['Ошибка сохранения шаблонов push']);
  await expect.element(text).toHaveValue('Ещё не сохранено');
});

test('a failed load is no empty journal, and each letter of a filter asks anew', async () => {
  useBackend({ failing: ['/api/admin-push-control-journal'] });
  await open();
  const journal = card('Журнал контроля push');
  await expect.element(journal.getByRole('alert')).toHaveTextContent('Ошибка загрузки журнала push');
  expect(journal.getByText(/^Записей пока нет/).query()).toBeNull();
  // The failure is told twice, in the card and through `onError`. The other cards may report too,
  // so the call is looked for among all of them.
  await expect.poll(() => onError.mock.calls).toContainEqual(['Ошибка загрузки журнала push']);
  useBackend({});
  await journal.getByRole('button', { name: 'Повторить' }).click();
  const rows = journal.getByRole('row');
  // Row 0 is the header, so index 3 means that at least three entries have arrived.
  await expect.element(rows.nth(3)).toBeVisible();

  await journal.getByRole('textbox', { name: 'Логин' }).click();
  // Typed key by key, unlike `fill`, which sets the whole text at once: five letters make five
  // changes of the filter and five loads.
  await userEvent.keyboard('anna@');
  const isOfAnna = (row: Element) => row.textContent.includes('anna@');
  // The first row is the header and holds no login, so it is left out. Polling allows for answers
  // to the shorter filters that are still on the screen.
  await expect.poll(() => rows.elements().slice(1).every(isOfAnna)).toBe(true);
  // The field must outlast each of these loads; were it drawn anew, the focus and the letters
  // after it would be lost.
  await expect.element(journal.getByRole('textbox', { name: 'Логин' })).toHaveFocus();
});

test('an answer below does not scroll away what somebody writes above by then', async () => {
  await open();
  await broadcast.getByRole('textbox', { name: 'Текст' }).fill('Привет');
  await button('Редактировать: Измерена').click();
  // The answer is held until the user is writing in the card of the templates.
  const arrive = holdAnswers('admin-push-preview');
  await button('Предпросмотр').click();
  const title = templates.getByRole('textbox', { name: 'Заголовок' });
  await title.fill('Груз измерен');
  await expect.element(title).toBeInViewport();
  arrive();
  // Only asks that the preview is there, not that it can be seen: this time the page must not
  // scroll to it.
  await expect.element(page.getByText('Предпросмотр аудитории')).toBeInTheDocument();
  await expect.element(button('Предпросмотр')).toBeEnabled();
  // Checked again once the answer has been drawn, since it is then that the page could have moved.
  await expect.element(title).toBeInViewport();
});
