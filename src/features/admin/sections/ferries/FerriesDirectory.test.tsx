import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { FerriesDirectory } from './FerriesDirectory';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const row = (name: string) => page.getByRole('row').filter({ hasText: name });
const save = button('Сохранить');

afterEach(() => vi.restoreAllMocks());

test('a ferry is added, and a refused one stays in its dialog', async () => {
  await renderPart(<FerriesDirectory adminToken={TOKEN} />);
  await expect.element(row('Самбия')).toHaveTextContent('Ro-Ro Cargo0110');
  await button('Добавить паром').click();
  await userEvent.keyboard('Нордика');
  const mmsi = page.getByLabelText('MMSI (9 цифр)');
  await mmsi.fill('273 900-10');
  await expect.element(button('Добавить')).toBeDisabled();
  await mmsi.fill('MMSI 273 900-101 5');
  await expect.element(mmsi).toHaveValue('273900101');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('dialog').getByRole('alert')).toHaveTextContent('Паром с таким MMSI уже есть');
  await mmsi.fill('273900777');
  await userEvent.keyboard('{Enter}');
  await expect.element(row('Нордика')).toHaveTextContent('—');
  expect(page.getByRole('dialog').query()).toBeNull();
  await button('Запросить у Marinesia').click();
  await expect.element(page.getByText('Обновлено: 4 из 5 паромов')).toBeVisible();
  await expect.element(row('Нордика')).toHaveTextContent('9900777');
});

test('a changed number is saved on request and survives a refusal', async () => {
  await renderPart(<FerriesDirectory adminToken={TOKEN} />);
  const mmsi = page.getByLabelText('MMSI парома Преголя');
  await mmsi.fill('27390024');
  expect(save.query()).toBeNull();
  await mmsi.fill('273900244');
  await save.click();
  await expect.element(page.getByText('Паром с таким MMSI уже есть')).toBeVisible();
  await button('Обновить').click();
  await expect.element(mmsi).toHaveValue('273900244');
  await mmsi.fill('273900102');
  await save.click();
  await expect.element(row('Преголя')).toHaveTextContent('——120');
  expect(save.query()).toBeNull();
});

test('a ferry is deleted only after a question', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<FerriesDirectory adminToken={TOKEN} />);
  await button('Удалить паром Самбия').click();
  expect(ask).toHaveBeenCalledWith('Удалить паром «Самбия» (273900244)?');
  expect(requests).toHaveBeenCalledTimes(1);
  ask.mockReturnValue(true);
  await button('Удалить паром Самбия').click();
  await expect.element(page.getByText('Записей: 3')).toBeVisible();
  expect(row('Самбия').query()).toBeNull();
});
