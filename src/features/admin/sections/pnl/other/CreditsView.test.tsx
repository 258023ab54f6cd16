/*
 * Runs the credits view in a browser against the test back end, and checks how added payments, the
 * filter, the total and failures work together. Several tests hold back answers to fix the order
 * in which a save and a list arrive. One test covers the stored metric settings instead, without
 * drawing anything.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { CreditsView } from './CreditsView';
import { readMetricSettings } from './metricSettings';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const tell = vi.spyOn(window, 'alert').mockImplementation(() => {});
// Forgets the recorded calls but keeps the empty alert for the next test.
afterEach(() => void tell.mockClear());

/**
 * A locator looks the row up anew at each use, so it also finds rows drawn later.
 */
const rowOf = (text: string) => page.getByRole('table', { name: 'Платежи' }).getByRole('row').filter({ hasText: text });
const add = page.getByRole('button', { name: 'Добавить' });

test('a payment goes on top of the list, and a refused one stays in the form', async () => {
  await renderPart(<CreditsView adminToken={TOKEN} />);
  await expect.element(rowOf('Кредит').first()).toBeVisible();
  // Answers to this address wait until payments() is called, which leaves time to see the loading
  // state.
  const payments = holdAnswers('pnl-credits');
  await page.getByRole('group', { name: 'Тип' }).getByRole('button', { name: 'Лизинг' }).click();
  // The former payments are dimmed, the form is not.
  await expect.poll(() => rowOf('Кредит').first().element().closest('[data-former]')).not.toBeNull();
  // The form stands outside the dimmed part, so it can be filled while the list loads.
  expect(add.element().closest('[data-former]')).toBeNull();
  payments();
  await page.getByLabelText('Контрагент').fill('Банк «Отказ»');
  await page.getByLabelText('Сумма (₽)').fill('12 500,50');
  await add.click();
  // The back end refuses this name, and the user gets only the general text.
  await expect.poll(() => tell.mock.calls).toEqual([['Ошибка сохранения']]);
  await expect.element(page.getByLabelText('Сумма (₽)')).toHaveValue('12 500,50');

  await expect.element(add).toBeEnabled();
  // Replaces just the next answer. Its message starts as one for a lost answer does, so the form
  // shows it in full, with the reason from the back end.
  vi.spyOn(window, 'fetch').mockResolvedValueOnce(Response.json({ error: 'База занята' }, { status: 502 }));
  await add.click();
  // Looks at the last call, as the first refusal is still on record.
  await expect.poll(() => tell.mock.lastCall?.[0]).toMatch(/^Ответ не получен.*База занята$/);

  // Only the name changes: the amount has survived both failures. The filter is on leases, yet the
  // new credit has to show, with 12 500,50 rounded to 12 501.
  await page.getByLabelText('Контрагент').fill('АО «Банк Маяк»');
  await add.click();
  // Whatever the filter shows.
  await expect.element(rowOf('АО «Банк Маяк»')).toHaveTextContent(/Кредит.*12\s501\s₽/);
  await expect.element(page.getByLabelText('Сумма (₽)')).toHaveValue('');
});

test('a payment that arrives after another month was chosen does not count in its total', async () => {
  await renderPart(<CreditsView adminToken={TOKEN} />);
  await expect.element(rowOf('Кредит').first()).toBeVisible();
  await page.getByLabelText('Контрагент').fill('Банк');
  await page.getByLabelText('Сумма (₽)').fill('700');
  // Set after the list has loaded, so that it is the save which hangs.
  const arrive = holdAnswers('pnl-credits');
  await add.click();
  // Changes the filter while the save is still under way.
  await page.getByLabelText('Период с').selectOptions('');
  await page.getByLabelText('Период по').selectOptions('');
  arrive();
  // The emptied form shows that the save is through. Without this wait the next check would pass
  // simply because nothing had arrived yet.
  await expect.element(page.getByLabelText('Сумма (₽)')).toHaveValue('');
  expect(rowOf('Банк').query()).toBeNull();
});

test('a payment of another month stands on top of the list, but not in its total', async () => {
  await renderPart(<CreditsView adminToken={TOKEN} />);
  await expect.element(rowOf('Кредит').first()).toBeVisible();
  const total = page.getByText(/^Итого:/);
  // Kept as text, since the locator would later read the new total.
  const before = total.element().textContent;
  await page.getByLabelText('Дата').fill('2026-03-31');
  await page.getByLabelText('Контрагент').fill('АО «Банк Маяк»');
  await page.getByLabelText('Сумма (₽)').fill('700');
  await add.click();
  await expect.element(rowOf('АО «Банк Маяк»')).toBeVisible();
  // Waits for the whole action to end, so that a late change of the total isn't missed.
  await expect.element(add).toBeEnabled();
  expect(total.element().textContent).toBe(before);
});

test('without a month the form keeps what was typed', async () => {
  await renderPart(<CreditsView adminToken={TOKEN} />);
  await page.getByLabelText('Контрагент').fill('Банк');
  await page.getByLabelText('Период с').selectOptions('');
  await page.getByLabelText('Период по').selectOptions('');
  // The hint takes the place of the figures only; the form beside it stays mounted and keeps its
  // state.
  await expect.element(page.getByText('Выберите месяц, чтобы увидеть данные.')).toBeVisible();
  await expect.element(page.getByLabelText('Контрагент')).toHaveValue('Банк');
  await page.getByLabelText('Сумма (₽)').fill('700');
  await add.click();
  // Without a month nothing is loaded, so this row can only come from the added payments.
  await expect.element(rowOf('Банк')).toHaveTextContent('700 ₽');
});

test('a list that could not be loaded says so, and not that it is empty', async () => {
  useBackend({ failing: ['/api/pnl-credits'] });
  await renderPart(<CreditsView adminToken={TOKEN} />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка 503');
  // An empty table would say this, so it must not be drawn after a failure.
  expect(page.getByText('Нет платежей').query()).toBeNull();
  await expect.element(page.getByText(/^Итого:/)).toHaveTextContent('Итого: —');
  // The back end has to work again before the retry is clicked.
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(rowOf('Лизинг').first()).toBeVisible();
});

test('a stored choice is laid over the usual one, and further keys stay', () => {
  // "later" is a key the settings don't know; it must come through the reading unchanged.
  localStorage.setItem('quarn_metric_settings', '{"opexRatio":false,"later":1}');
  expect(readMetricSettings()).toMatchObject({ opexRatio: false, freeCashFlow: true, unitCapex: false, later: 1 });
  // This isn't JSON, so the usual settings have to apply.
  localStorage.setItem('quarn_metric_settings', 'нет');
  expect(readMetricSettings()).toMatchObject({ opexRatio: true });
});

test('a payment added before the list is there stays in it', async () => {
  const { answer: listArrives, arrive } = later();
  // Taken before the spy is set; otherwise the replacement would call itself.
  const { fetch } = window;
  vi.spyOn(window, 'fetch').mockImplementationOnce(async (input, init) => {
    const answer = await fetch(input, init);
    // The list has been answered already, before the payment exists, and is only handed over
    // later. It therefore lacks the new payment.
    await listArrives;
    return answer;
  });
  await renderPart(<CreditsView adminToken={TOKEN} />);
  await page.getByLabelText('Контрагент').fill('АО «Банк Маяк»');
  await page.getByLabelText('Сумма (₽)').fill('100');
  const save = holdAnswers('pnl-credits');
  await add.click();
  // The next payment waits: the form is emptied with the success.
  await expect.element(page.getByLabelText('Контрагент')).toBeDisabled();
  // The save is let through first and the older list after it, which must not push the payment
  // out.
  save();
  await expect.element(rowOf('АО «Банк Маяк»')).toBeVisible();
  arrive();
  await expect.element(rowOf('Лизинг').first()).toBeVisible();
  await expect.element(rowOf('АО «Банк Маяк»')).toBeVisible();
});
