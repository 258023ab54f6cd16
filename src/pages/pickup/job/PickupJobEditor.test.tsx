/*
 * Drives the pickup job form in a browser, from the directory searches to the save command.
 * Commands go to the test backend through a wrapper that notes each save, so a test can check both
 * what was sent and that nothing was. The form's outcomes are seen through three mocked callbacks.
 * Drafts live in sessionStorage, so unmounting and opening again stands for leaving the form and
 * coming back, and the storage has to be emptied before each test.
 */
import { COMPANIES } from '@backend/sample/companies';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PickupJob } from '@/lib/pickup/records';
import { holdAnswers, useBackend } from '@/testing/backend';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart, sampleAccount } from '@/testing/render';
import { createPickupClient, type PickupCall, type PickupRpcRequest } from '../pickupClient';
import { pickupJobDraftKey } from './jobDraftStorage';
import { PickupJobEditor } from './PickupJobEditor';

const account = sampleAccount('dispatcher');
const client = createPickupClient(account);
const sent: PickupRpcRequest[] = [];
/**
 * Notes a save before passing it on, so a command that the backend refuses is recorded too.
 * Searches and other commands go through unrecorded, which is why an empty list means that no save
 * was sent.
 */
const call: PickupCall = (command) => {
  if (command.action === 'save_job') sent.push(command);
  return client(command);
};
const done = vi.fn();
const onCreatedMany = vi.fn();
const onSavedElsewhere = vi.fn();

/**
 * The day in UTC as YYYY-MM-DD. The form and the draft key in the tests have to use the same
 * value, or the key would point to another draft.
 */
const today = new Date().toISOString().slice(0, 10);
const open = (start: { job?: PickupJob; copyFrom?: PickupJob } = {}) =>
  renderPart(
    <PickupJobEditor
      account={account}
      call={call}
      city="moscow"
      date={today}
      done={done}
      onCreatedMany={onCreatedMany}
      onSavedElsewhere={onSavedElsewhere}
      {...start}
    />,
  );

beforeEach(() => {
  // Puts window.confirm back after the tests that spy on it.
  vi.restoreAllMocks();
  sessionStorage.clear();
  // Emptied in place, because call goes on pushing into this same array.
  sent.length = 0;
  done.mockReset();
  onCreatedMany.mockReset();
  onSavedElsewhere.mockReset();
});

const save = () => page.getByRole('button', { name: 'Сохранить' }).click();
/** The caption of a required field ends with a star. */
const field = (name: string) => page.getByLabelText(new RegExp(`^${name}( \\*)?$`));
/**
 * Needs the exact name: without it 'Добавить' would also match any button whose name merely
 * contains that word.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

test('a new job is filled in from the directories and saved; the next one begins empty', async () => {
  const first = await open();
  // Enter in a search finds, and does not send the form.
  await userEvent.type(field('Поиск: Заказчик'), 'янтар{Enter}');
  await page
    .getByRole('button', { name: /Янтарный берег.* · \d+/ })
    .first()
    .click();
  // The chosen entry is gone.
  await expect.element(page.getByRole('button', { name: 'Найти' }).first()).toHaveFocus();
  await userEvent.type(field('Поиск: Отправитель'), 'альтаир{Enter}');
  await page
    .getByRole('button', { name: /Альтаир Свет.* · \d+/ })
    .first()
    .click();
  await page.getByText(/^Ранее использованные адреса отправителя · /).click();
  await page.getByRole('button', { name: 'Подставить адрес и контакты' }).first().click();
  // Three kinds of number field follow. The weight goes out as the number 12.05, cleared minutes
  // as undefined and a cleared count of places as 1.
  await userEvent.fill(field('Общий физический вес, кг'), '12.05');
  await userEvent.fill(field('Погрузка, минут'), '');
  await userEvent.fill(field('Количество'), '');
  // Both searches were started with Enter by now, so a form that was sent by that key would show
  // up here.
  expect(sent).toEqual([]);
  await save();
  await expect.poll(() => done.mock.calls.length).toBe(1);
  expect(sent).toMatchObject([
    { city: 'moscow', date: today, schedule: { mode: 'once' }, data: { weightKg: 12.05, places: [{ count: 1 }] } },
  ]);
  // The property is checked by itself with an explicit undefined, so cleared minutes can't pass as
  // 0.
  expect(sent[0]?.data).toHaveProperty('serviceMinutes', undefined);
  expect(sent[0]?.data).toHaveProperty('customerName', expect.stringContaining('Янтарный берег'));
  expect(onCreatedMany).not.toHaveBeenCalled();
  expect(onSavedElsewhere).not.toHaveBeenCalled();
  // Opening the form again after the save shows that a saved job leaves no draft behind for the
  // next one.
  await first.unmount();
  await open();
  await expect.element(field('Общий физический вес, кг')).toHaveValue('');
});

test('what was typed comes back in the same tab, and can be cleared', async () => {
  // The key is built from the login, the city and the day, the same three that open() gives to the
  // form.
  const key = pickupJobDraftKey(account.login, 'moscow', today);
  // A draft that is not whole counts as none.
  sessionStorage.setItem(key, '{"data":{"places":[],"contacts":[]},"addressState":{}}');
  const first = await open();
  await expect.element(page.getByText('Черновик сохраняется в этой вкладке до её закрытия.')).toBeVisible();
  await userEvent.type(field('Телефон').first(), '+7 900');
  const weight = field('Общий физический вес, кг');
  // Kept in the draft as typed, although it is no number. After the return it is still there,
  // marked as wrong, and it blocks the save.
  await userEvent.type(weight, '150-200');
  await first.unmount();
  await open();
  await expect.element(page.getByText('Черновик восстановлен. Изменения сохраняются в этой вкладке.')).toBeVisible();
  await expect.element(field('Телефон').first()).toHaveValue('+7 900');
  // A text that is no weight must not go out as none.
  await expect.element(weight).toHaveAccessibleDescription('Нужно число от 0');
  await save();
  expect(sent).toEqual([]);
  // Starting anew takes two presses, the second of which confirms. It empties the fields and
  // removes the stored draft as well.
  await press('Начать заново');
  await press('Очистить');
  await expect.element(field('Телефон').first()).toHaveValue('');
  expect(sessionStorage.getItem(key)).toBeNull();
});

test('a copy is of the job as it is by then, unless somebody has begun to change it', async () => {
  const copyFrom = (phone: string) =>
    pickupJob({}, { contacts: [{ name: 'Пётр', phone, extension: '', purpose: 'Звонки' }] });
  // Reads the value straight from the element, without retrying, so it sees what the form holds as
  // soon as it is rendered.
  const phoneOfCopy = async (phone: string) => {
    const form = await open({ copyFrom: copyFrom(phone) });
    return { form, phone: (field('Телефон').first().element() as HTMLInputElement).value };
  };
  // Opened and left untouched: this must not store a draft, or '111' would come back in place of
  // the corrected '222'.
  await (await phoneOfCopy('111')).form.unmount();
  const corrected = await phoneOfCopy('222');
  expect(corrected.phone).toBe('222');
  await userEvent.fill(field('Телефон').first(), '333');
  await corrected.form.unmount();
  const begun = await phoneOfCopy('444');
  // The typed '333' has become a draft and outweighs the newer '444' of the job. Once the draft is
  // cleared, the job counts again and '555' is taken.
  expect(begun.phone).toBe('333');
  await press('Начать заново');
  await press('Очистить');
  await expect.element(field('Телефон').first()).toHaveValue('');
  await begun.form.unmount();
  expect((await phoneOfCopy('555')).phone).toBe('555');
});

test('the order and the sum of a pickup that was given up are in sight when the next one begins', async () => {
  const first = await open();
  const order = field('Номер заявки');
  // The part with the order number starts folded, so a restored number could go out unnoticed if
  // the part stayed that way.
  await expect.element(order).not.toBeVisible();
  await page.getByText('Стоимость и документы').click();
  await userEvent.fill(order, '000777');
  await first.unmount();
  await open();
  await expect.element(order).toBeVisible();
  await expect.element(order).toHaveValue('000777');
  // Emptying the field must not fold the part again under the hands of whoever is typing.
  await userEvent.fill(order, '');
  await expect.element(order).toBeVisible();
});

test('the pickup point of one customer does not go out with another one', async () => {
  // The reference belongs to the first customer's pickup points. After the change of customer both
  // it and its address have to go out empty, while the new customer's INN is sent.
  const point = { address: 'Лесная, 5', latitude: 55, longitude: 37, pvzRef: 'a' };
  await open({ copyFrom: pickupJob({}, { customerInn: COMPANIES.yantar.inn, senderName: 'Отправитель', ...point }) });
  await userEvent.type(field('Поиск: Заказчик'), 'ткач{Enter}');
  await page
    .getByRole('button', { name: /Северный ткач.* · \d+/ })
    .first()
    .click();
  await save();
  await expect
    .poll(() => sent)
    .toMatchObject([{ data: { customerInn: COMPANIES.tkach.inn, pvzRef: '', address: '' } }]);
});

test('a job for another day says so, for the day on the screen does not show it', async () => {
  const known = { customerName: 'Заказчик', senderName: 'Альтаир Свет', address: 'Склад, 1' };
  await open({ copyFrom: pickupJob({}, known) });
  await userEvent.fill(field('Дата пикапа'), '2040-03-05');
  await save();
  // The callback gets the sender's name and the day the job was saved for, enough to tell the user
  // where it went.
  await expect.poll(() => onSavedElsewhere.mock.calls).toEqual([['Альтаир Свет', '2040-03-05']]);
});

test('a job for a day that has passed is saved only when that is meant', async () => {
  // The first question is answered no and the second yes, so the same form is saved twice: once
  // held back with an alert, once sent.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValueOnce(true);
  const known = { customerName: 'Заказчик', senderName: 'Отправитель', address: 'Склад, 1' };
  await open({ copyFrom: pickupJob({}, known) });
  await userEvent.fill(field('Дата пикапа'), '2020-03-05');
  await save();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не сохранено');
  // Checked between the two saves, while the question has been asked exactly once. It names the
  // day in the form 05.03.2020, though the field holds 2020-03-05.
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('05.03.2020'));
  expect(sent).toEqual([]);
  await save();
  await expect.poll(() => done.mock.calls.length).toBe(1);
  expect(sent).toMatchObject([{ date: '2020-03-05' }]);
});

test('a series makes several jobs; one that cannot be says why and is not sent', async () => {
  const known = { customerName: 'Заказчик', senderName: 'Отправитель', address: 'Склад, 1' };
  await open({ copyFrom: pickupJob({}, known) });
  await page.getByText('Повторять забор по графику').click();
  await press('Периодическая');
  // The period begins with the pickup's own day, so an end in 2020 lies before its start and the
  // form refuses without sending.
  await userEvent.fill(field('Период по'), '2020-01-01');
  await save();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Дата начала позже даты окончания');
  expect(sent).toEqual([]);
  await press('Конкретные даты');
  await userEvent.fill(field('Добавить дату'), '2040-01-01');
  await press('Добавить');
  // Typed only.
  await userEvent.fill(field('Добавить дату'), '2040-01-02');
  await save();
  // Three jobs: the pickup's own day, the date that was added, and the one that was typed but not
  // yet added.
  await expect.poll(() => onCreatedMany.mock.calls).toEqual([[3]]);
});

test('one order for a whole series, which may be billed for each day, is saved only when that is meant', async () => {
  // No, then yes, as in the test of a past day. The question is now about the order number that
  // the jobs of the series would share.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValueOnce(true);
  const known = { customerName: 'Заказчик', senderName: 'Отправитель', address: 'Склад, 1', zayavkaNumber: '000777' };
  await open({ copyFrom: pickupJob({}, known) });
  await page.getByText('Повторять забор по графику').click();
  await press('Периодическая');
  await press('Конкретные даты');
  await userEvent.fill(field('Добавить дату'), '2040-01-01');
  await save();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не сохранено');
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('Номер заявки'));
  expect(sent).toEqual([]);
  await save();
  // One added date and the pickup's own day make two jobs.
  await expect.poll(() => onCreatedMany.mock.calls).toEqual([[2]]);
});

test('an existing job goes back with its version, and a refusal keeps the form', async () => {
  // The backend knows no job with this id, so the save is refused after it has been recorded. The
  // version expected below, 3, is the one pickupJob gives by default.
  const job = pickupJob(
    { id: 'missing' },
    { address: 'Склад, 1', deliveryMode: 'point', instructions: 'Въезд со двора' },
  );
  await open({ job });
  await expect.element(page.getByText('Забор ZB-7')).toBeVisible();
  await expect.element(page.getByText('Начать заново')).not.toBeInTheDocument();
  await save();
  await expect.element(page.getByRole('alert').last()).toBeVisible();
  expect(done).not.toHaveBeenCalled();
  expect(sent).toMatchObject([
    {
      id: 'missing',
      version: 3,
      data: { address: 'Склад, 1', deliveryMode: 'point', instructions: expect.stringContaining('#pk-inst:') },
    },
  ]);
  // A schedule belongs to new jobs only; an existing one goes back as the single job it is.
  expect(sent[0]).not.toHaveProperty('schedule');
  // Changing an existing job leaves no draft in the tab. The one key found here is not a draft
  // key.
  expect(Object.keys(sessionStorage)).toEqual(['quarn.signOutMark']);
});

test('a job is saved with the address that was chosen, not with the letters typed to find it', async () => {
  await open({ job: pickupJob({ id: 'missing' }, { customerInn: COMPANIES.yantar.inn, address: 'Склад, 1' }) });
  // Holds back the coordinates until arrive() is called, which keeps the form in the moment
  // between choosing an address and knowing where it is.
  const arrive = holdAnswers('geocode');
  await userEvent.fill(page.getByRole('combobox', { name: 'Адрес', exact: true }).first(), 'садов');
  await page.getByRole('option', { name: /Садовая улица/ }).click();
  await expect.element(page.getByText('Дождитесь координат адреса')).toBeVisible();
  // Saving is barred while the coordinates are on their way, so the job can't go out with an
  // address that has no place yet.
  await expect.element(page.getByRole('button', { name: 'Сохранить' })).toBeDisabled();
  arrive();
  await save();
  // The full name of the chosen street has to be sent, where 'садов' was typed.
  await expect.poll(() => sent).toMatchObject([{ data: { address: expect.stringContaining('Садовая улица') } }]);
});

test('a required field in a folded step is unfolded, and the lookups say why they failed', async () => {
  useBackend({ failing: ['/api/pickup', '/api/pvz-list'] });
  await open();
  // The field is emptied first and its step folded after that. A browser can't point to a required
  // field that is hidden, so the save has to unfold the step for the user to see what is missing.
  await userEvent.fill(field('Забрать с'), '');
  await page.getByText('Где и когда забрать').click();
  await expect.element(field('Забрать с')).not.toBeVisible();
  await save();
  await expect.element(field('Забрать с')).toBeVisible();
  // Both services fail in this test, and each lookup shows its own message with the status 503
  // instead of an empty result.
  await userEvent.type(field('Поиск: Отправитель'), 'а{Enter}');
  await expect.element(page.getByText('Ошибка запроса (503)')).toBeVisible();
  await expect.element(page.getByText('Ошибка загрузки ПВЗ (503)').first()).toBeVisible();
});
