/*
 * Checks in the browser how a driver hands collected cargo in at the warehouse when an order
 * number is still missing. The order check and the confirmation are mocks, so the tests decide
 * when an answer arrives and whether it succeeds. The first test follows a number from typing to a
 * kept hand-over, the second covers a failed check and a hand-over that is not kept.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import { DepositConfirmation } from './DepositConfirmation';

const collected = (id: string, zayavkaNumber = '') =>
  pickupJob({ id, status: 'picked_up', version: 4 }, { senderName: `Отправитель ${id}`, zayavkaNumber });
/**
 * Only the first pickup needs a number: the second has one already, and the third has not been
 * collected. The locators below therefore find a single field, and the confirmation names "a"
 * alone.
 */
const jobs = [collected('a'), collected('b', '000012'), pickupJob({ id: 'c', status: 'problem' })];

const field = page.getByRole('textbox', { name: 'Заявка · номер *' });
const submit = page.getByRole('button', { name: 'Сохранить заявки и подтвердить сдачу' });

test('cargo without an order is handed in once exactly the typed number has been found', async () => {
  // Each number has an answer of its own that is held back until the test releases it, which lets
  // the two checks overlap in a controlled way.
  const answers = { '17': later(), '171': later() };
  const validateOrder = vi.fn((_, number: string) => answers[number as keyof typeof answers].answer);
  const onConfirm = vi.fn(async () => true);
  const onDraftChange = vi.fn();
  const props = { jobs, busy: false, disabled: false, error: null, onConfirm, onDraftChange, validateOrder };
  await renderPart(<DepositConfirmation startsOpen {...props} />);
  await expect.element(submit).toBeDisabled();

  // The answers are looked up by the exact number, so this also shows that the leading space is
  // removed before the check. Leaving the field starts it.
  await userEvent.type(field, ' 17');
  await userEvent.tab();
  await expect.element(page.getByText('Проверяем заявку в БД и 1С…')).toBeVisible();
  // Typing goes on after the existing text, so the number is now 171 while the answer for 17 is
  // still open.
  await userEvent.type(field, '1');
  await userEvent.tab();
  // The answer about the former text comes late and says nothing about this one.
  answers['17'].arrive();
  // Waits until the second check has begun. From then on only the answer for 171 may enable the
  // button, though the one for 17 was a success.
  await expect.poll(() => validateOrder.mock.calls.length).toBe(2);
  await expect.element(submit).toBeDisabled();
  answers['171'].arrive();
  await expect.element(page.getByText('Заявка найдена у заказчика')).toBeVisible();

  // Folded away, the number is still there, and still unsaved.
  await page.getByRole('button', { name: 'Отмена' }).click();
  // Cancelling hides the form but keeps the draft, so the caller must still be told that something
  // is unsaved.
  expect(onDraftChange).toHaveBeenLastCalledWith(true);
  await page.getByRole('button', { name: 'Сдал на склад' }).click();
  await submit.click();
  // The version sent is that of the pickup as it was shown, and the number is the one checked
  // last.
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith([{ id: 'a', version: 4, number: '171' }]);
  await expect.element(page.getByRole('button', { name: 'Сдал на склад' })).toBeVisible();
  // Only a hand-over reported as kept clears the draft.
  expect(onDraftChange).toHaveBeenLastCalledWith(false);
});

test('a hand-over that could not be kept leaves everything as typed', async () => {
  // The answer false means that the hand-over was not kept; the promise itself does not fail.
  const onConfirm = vi.fn(async () => false);
  // The first check is rejected and later ones succeed, so the same number can pass on a second
  // try without being typed again.
  const validateOrder = vi.fn().mockRejectedValueOnce(new Error('Заявка не найдена')).mockResolvedValue({});
  const props = { jobs, busy: false, disabled: false, error: 'Нет места', onConfirm, validateOrder };
  await renderPart(<DepositConfirmation startsOpen {...props} />);
  await userEvent.type(field, '5');
  await userEvent.tab();
  await expect.element(page.getByText('Заявка не найдена')).toBeVisible();
  await expect.element(submit).toBeDisabled();
  await page.getByRole('button', { name: 'Проверить заявку' }).click();
  await submit.click();
  // The field is still there with its text, which shows that the form neither closed nor was
  // emptied after the failed hand-over.
  await expect.element(field).toHaveValue('5');
  await expect.element(page.getByText('Нет места')).toBeVisible();
});
