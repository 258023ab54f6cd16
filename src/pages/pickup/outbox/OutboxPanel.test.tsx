/*
 * Renders the outbox panel with two marks refused with 409 and a single server job, then works its
 * buttons as a driver would. One mark belongs to that job and the other to a stop missing from the
 * job list, so one rendering covers both cases. A spy on `window.confirm` answers for the driver,
 * and `onSave` is a mock whose argument, the whole next list, is what the tests compare.
 */
import type { ComponentProps } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import { OutboxPanel } from './OutboxPanel';
import type { PickupOutboxItem } from './outbox';

afterEach(() => vi.restoreAllMocks());

const refused: PickupOutboxItem = {
  id: 'old',
  body: { action: 'complete', id: 'a', version: 4, actual_places: 3, note: 'Без паллеты', requestId: 'old' },
  title: 'Выполнил — груз забран',
  context: { address: 'Химки, 1', date: '2026-03-20', city: 'moscow' },
  error: 'Точка изменена',
  status: 409,
};
/**
 * Keeps the 409 and the error, but stop 'b' matches no job, so this mark gets no version button
 * and the locator `aim` finds exactly one.
 */
const other = { ...refused, id: 'other', body: { ...refused.body, id: 'b', requestId: 'other' } };
const job = pickupJob({ id: 'a', version: 6, status: 'arrived' }, { address: 'Химки, 2', customerName: 'Маяк' });

const open = (props: Partial<ComponentProps<typeof OutboxPanel>> = {}) => {
  const rest = {
    jobs: [job],
    sending: null,
    busy: false,
    stale: false,
    onSync: vi.fn(),
    onRefresh: vi.fn(),
    onSave: vi.fn(),
    ...props,
  };
  return renderPart(<OutboxPanel items={[refused, other]} {...rest} />);
};
const aim = page.getByRole('button', { name: 'Подтвердить новую версию для отправки' });

test('a refused mark is aimed at the version that the driver has looked at', async () => {
  // The first question is declined and every later one accepted, which is why the button is
  // clicked twice below.
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  const onSave = vi.fn(async () => {});
  await open({ onSave });
  // Of the other stop nothing is known on this day.
  await expect.element(page.getByText('Выберите дату и город этой точки')).toBeVisible();
  await aim.click();
  expect(onSave).not.toHaveBeenCalled();
  await aim.click();
  expect(ask).toHaveBeenLastCalledWith(
    'На сервере: Химки, 2, статус «На точке», версия 6. Применить сохранённую отметку с фото к этой версии?',
  );
  // The renewed mark must come without `error` and `status`, since these are what make it count as
  // refused.
  const { error, status, ...mark } = refused;
  const id = expect.not.stringMatching(/^old$/);
  const renewed = { ...mark, id, body: { ...refused.body, version: 6, requestId: id } };
  expect(onSave).toHaveBeenCalledExactlyOnceWith([renewed, other]);
});

test('an old copy of the day offers no version; a mark that cannot be deleted says so', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const onSave = vi.fn().mockRejectedValue(new Error('Нет доступа к хранилищу'));
  await open({ stale: true, onSave });
  await expect.element(aim).not.toBeInTheDocument();
  // Both marks have a delete button; the first one belongs to `refused`, so only `other` may be
  // left in the saved list.
  await page.getByRole('button', { name: 'Удалить локальную отметку' }).first().click();
  expect(onSave).toHaveBeenCalledExactlyOnceWith([other]);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет доступа к хранилищу');
});

test('says what is being sent, for photos take a while', async () => {
  await open({ busy: true, sending: refused });
  await expect.element(page.getByRole('status')).toHaveTextContent('Отправляем: Выполнил — груз забран · Химки, 1');
});
