import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PickupJob } from '@/lib/pickup/records';
import { useBackend } from '@/testing/backend';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart, sampleAccount } from '@/testing/render';
import { createPickupClient, type PickupCall, type PickupRpcRequest } from '../pickupClient';
import { pickupJobDraftKey } from './jobDraftStorage';
import { PickupJobEditor } from './PickupJobEditor';

const account = sampleAccount('dispatcher');
const client = createPickupClient(account);
const sent: PickupRpcRequest[] = [];
const call: PickupCall = (command) => {
  if (command.action === 'save_job') sent.push(command);
  return client(command);
};
const done = vi.fn();
const onCreatedMany = vi.fn();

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
      {...start}
    />,
  );

beforeEach(() => {
  sessionStorage.clear();
  sent.length = 0;
  done.mockReset();
  onCreatedMany.mockReset();
});

const save = () => page.getByRole('button', { name: 'Сохранить' }).click();
/** The caption of a required field ends with a star. */
const field = (name: string) => page.getByLabelText(new RegExp(`^${name}( \\*)?$`));
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

test('a new job is filled in from the directories and saved; the next one begins empty', async () => {
  const first = await open();
  // Enter in a search finds, and does not send the form.
  await userEvent.type(field('Поиск: Заказчик'), 'янтар{Enter}');
  await page
    .getByRole('button', { name: /Янтарный берег.* · \d+/ })
    .first()
    .click();
  await userEvent.type(field('Поиск: Отправитель'), 'альтаир{Enter}');
  await page
    .getByRole('button', { name: /Альтаир Свет.* · \d+/ })
    .first()
    .click();
  await page.getByText(/^Ранее использованные адреса отправителя · /).click();
  await page.getByRole('button', { name: 'Подставить адрес и контакты' }).first().click();
  await userEvent.fill(field('Общий физический вес, кг'), '12.05');
  await userEvent.fill(field('Погрузка, минут'), '');
  await userEvent.fill(field('Количество'), '');
  expect(sent).toEqual([]);
  await save();
  await expect.poll(() => done.mock.calls.length).toBe(1);
  expect(sent).toMatchObject([
    { city: 'moscow', date: today, schedule: { mode: 'once' }, data: { weightKg: 12.05, places: [{ count: 1 }] } },
  ]);
  expect(sent[0]?.data).toHaveProperty('serviceMinutes', undefined);
  expect(sent[0]?.data).toHaveProperty('customerName', expect.stringContaining('Янтарный берег'));
  expect(onCreatedMany).not.toHaveBeenCalled();
  await first.unmount();
  await open();
  await expect.element(field('Общий физический вес, кг')).toHaveValue(null);
});

test('what was typed comes back in the same tab, and can be cleared', async () => {
  const key = pickupJobDraftKey(account.login, 'moscow', today);
  // A draft that is not whole counts as none.
  sessionStorage.setItem(key, '{"data":{"places":[],"contacts":[]},"addressState":{}}');
  const first = await open();
  await expect.element(page.getByText('Черновик сохраняется в этой вкладке до её закрытия.')).toBeVisible();
  await userEvent.type(field('Телефон').first(), '+7 900');
  await first.unmount();
  await open();
  await expect.element(page.getByText('Черновик восстановлен. Изменения сохраняются в этой вкладке.')).toBeVisible();
  await expect.element(field('Телефон').first()).toHaveValue('+7 900');
  await press('Начать заново');
  await press('Очистить');
  await expect.element(field('Телефон').first()).toHaveValue('');
  expect(JSON.parse(sessionStorage.getItem(key) ?? '')).toMatchObject({ data: { contacts: [{ phone: '' }] } });
});

test('a series makes several jobs; one that cannot be says why and is not sent', async () => {
  const known = { customerName: 'Заказчик', senderName: 'Отправитель', address: 'Склад, 1' };
  await open({ copyFrom: pickupJob({}, known) });
  await page.getByText('Повторять забор по графику').click();
  await press('Периодическая');
  await userEvent.fill(field('Период по'), '2020-01-01');
  await save();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Дата начала позже даты окончания');
  expect(sent).toEqual([]);
  await press('Конкретные даты');
  await userEvent.fill(field('Добавить дату'), '2040-01-01');
  await press('Добавить');
  await save();
  await expect.poll(() => onCreatedMany.mock.calls).toEqual([[2]]);
});

test('an existing job goes back with its version, and a refusal keeps the form', async () => {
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
  expect(sent[0]).not.toHaveProperty('schedule');
  expect(sessionStorage.length).toBe(0);
});

test('a required field in a folded step is unfolded, and the lookups say why they failed', async () => {
  useBackend({ failing: ['/api/pickup', '/api/pvz-list'] });
  await open();
  await userEvent.fill(field('Забрать с'), '');
  await page.getByText('Где и когда забрать').click();
  await expect.element(field('Забрать с')).not.toBeVisible();
  await save();
  await expect.element(field('Забрать с')).toBeVisible();
  await userEvent.type(field('Поиск: Отправитель'), 'а{Enter}');
  await expect.element(page.getByText('Ошибка запроса (503)')).toBeVisible();
  await expect.element(page.getByText('Ошибка загрузки ПВЗ (503)').first()).toBeVisible();
});
