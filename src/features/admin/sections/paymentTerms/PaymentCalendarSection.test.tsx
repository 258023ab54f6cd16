/*
 * Runs the whole section in the browser against a sample backend whose answers can be held back or
 * made to fail. The tests cover saving in a row, applying to ticked customers, keys pressed on a
 * closed select, a failed load and a tick made during a save. Loads and saves end later, so
 * results are awaited with `expect.element` or `expect.poll`.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { COMPANIES } from '@backend/sample/companies';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { PaymentCalendarSection } from './PaymentCalendarSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const { yantar, mebel } = COMPANIES;

const customers = page.getByRole('table', { name: 'Заказчики' });
const daysOf = (name: string) => page.getByLabelText(`Срок оплаты в календарных днях для ${name}`);
const weekdayOf = (name: string, day: string) =>
  page.getByRole('group', { name: `Платежные дни: ${name}` }).getByRole('checkbox', { name: day });
/**
 * The same customer can also stand in the table of set terms, so the checkbox is looked for within
 * this table.
 */
const tick = (name: string) => customers.getByRole('checkbox', { name: `Выбрать ${name}` });

test('a row is saved by itself, and waits in its place until the list knows of it', async () => {
  await renderPart(<PaymentCalendarSection adminToken={TOKEN} onError={() => {}} />);
  await expect.element(daysOf(yantar.name)).toHaveValue('14');
  // Measured before and during the save: a busy mark that made the row taller would move the rows
  // below it.
  const height = () => customers.getByRole('row').filter({ hasText: yantar.inn }).element().clientHeight;
  const heightBefore = height();
  // From here the answers wait for `arrive()`, which leaves time to look at the busy state.
  const arrive = holdAnswers('/api/admin-payment-calendar');
  await daysOf(yantar.name).selectOptions('30');
  await weekdayOf(mebel.name, 'Вт').click();
  // Days and weekdays of both rows.
  await expect.poll(() => document.querySelectorAll('[aria-busy="true"]')).toHaveLength(4);
  expect(height()).toBe(heightBefore);
  // The next day would be added to none: the first one is not known yet.
  await userEvent.keyboard('{Tab} ');
  arrive();
  await expect.element(daysOf(yantar.name)).toHaveValue('30');
  await expect.element(weekdayOf(mebel.name, 'Вт')).toBeChecked();
  // Tab brought the focus here while the saves were pending. It has to stay, though the space
  // pressed with it must have changed nothing.
  await expect.element(weekdayOf(mebel.name, 'Ср')).toHaveFocus();
  await expect.element(weekdayOf(mebel.name, 'Ср')).not.toBeChecked();
});

test('days and weekdays go to all that are ticked, who are not ticked then; a refusal keeps them ticked', async () => {
  const onError = vi.fn();
  await renderPart(<PaymentCalendarSection adminToken={TOKEN} onError={onError} />);
  await tick(yantar.name).click();
  await tick(mebel.name).click();
  await page.getByRole('group', { name: 'Платежные дни недели' }).getByRole('checkbox', { name: 'Чт' }).click();
  // `exact` finds the button for weekdays: the one for days has the same words followed by a
  // count.
  await page.getByRole('button', { name: 'Применить к выбранным', exact: true }).click();
  await expect.element(weekdayOf(yantar.name, 'Чт')).toBeChecked();
  await expect.element(weekdayOf(mebel.name, 'Чт')).toBeChecked();
  await expect.element(tick(yantar.name)).not.toBeChecked();

  // The success above took the ticks away, so both customers are ticked again, which gives the (2)
  // in the button's name.
  await tick(yantar.name).click();
  await tick(mebel.name).click();
  const apply = page.getByRole('button', { name: 'Применить к выбранным (2)' });
  // `typedDays` leaves "400" of this text, and `readDaysToPay` cuts that to 365 on saving.
  await page.getByLabelText('Срок в календарных днях (не день недели)').fill('400 дней');
  await apply.click();
  await expect.element(daysOf(mebel.name)).toHaveValue('365');
  await expect.element(tick(mebel.name)).not.toBeChecked();

  await tick(mebel.name).click();
  // Failing starts only now, after the loads and saves above. A refused save must not reach
  // `deselect`, so the tick has to remain.
  useBackend({ failing: ['/api/admin-payment-calendar'] });
  await page.getByRole('button', { name: 'Применить к выбранным (1)' }).click();
  await expect.poll(() => onError.mock.lastCall?.[0]).toBe('Ошибка сохранения');
  await expect.element(tick(mebel.name)).toBeChecked();
});

test('whoever scrolls on by key after a choice makes no other one', async () => {
  await renderPart(<PaymentCalendarSection adminToken={TOKEN} onError={() => {}} />);
  await expect.element(daysOf(yantar.name)).toHaveValue('14');
  await daysOf(yantar.name).selectOptions('30');
  daysOf(yantar.name).element().focus();
  // In a closed native select a typed 7 can pick the option that begins with it, and the paging
  // keys can move the choice as well.
  await userEvent.keyboard('{PageDown}{PageUp}7');
  await expect.element(daysOf(yantar.name)).toHaveValue('30');
  await expect.element(daysOf(yantar.name)).toHaveFocus();
});

test('nothing can be changed before it is known what is set', async () => {
  useBackend({ failing: ['/api/admin-payment-calendar'] });
  await renderPart(<PaymentCalendarSection adminToken={TOKEN} onError={() => {}} />);
  // The customers come by another request, which does not fail, so their rows are there although
  // the terms are not.
  await expect.element(tick(yantar.name)).toBeVisible();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки условий');
  await expect.element(daysOf(yantar.name)).not.toBeInTheDocument();
  // Ends the failure, so that the retry gets an answer.
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(daysOf(yantar.name)).toHaveValue('14');
});

test('whoever is ticked while the others are being saved stays ticked', async () => {
  await renderPart(<PaymentCalendarSection adminToken={TOKEN} onError={() => {}} />);
  await expect.element(daysOf(yantar.name)).toHaveValue('14');
  await tick(yantar.name).click();
  const arrive = holdAnswers('/api/admin-payment-calendar');
  await page.getByRole('button', { name: 'Применить к выбранным (1)' }).click();
  // The save under way holds the set from the moment of the press, with one customer in it. This
  // tick comes later and is not among those that are taken away.
  await tick(mebel.name).click();
  arrive();
  await expect.element(tick(yantar.name)).not.toBeChecked();
  await expect.element(tick(mebel.name)).toBeChecked();
});
