/*
 * Runs the ferry directory in a browser against the sample back end and checks adding, changing,
 * deleting and enriching. Many of the tests are about order: an MMSI that is typed must outlive a
 * refusal, a renewed token and a list that loads late or not at all. For that they hold back
 * answers or count calls of window.fetch, where the first is the list, the second a save and the
 * third the list again.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { FerriesDirectory } from './FerriesDirectory';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * The exact match is needed: "Добавить" is also the beginning of "Добавить паром", and a looser
 * search would find both buttons.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const row = (name: string) => page.getByRole('row').filter({ hasText: name });
/**
 * It names no ferry, so it serves while no more than one row offers to save.
 */
const save = button('Сохранить');

// Gives window.fetch and window.confirm back, which several tests replace.
afterEach(() => vi.restoreAllMocks());

test('a ferry is added, and a refused one stays in its dialog', async () => {
  await renderPart(<FerriesDirectory adminToken={TOKEN} onError={vi.fn()} />);
  // The cells' texts run together: the type, then 0 containers, then 110 trailers. The 0 must not
  // turn into a dash.
  await expect.element(row('Самбия')).toHaveTextContent('Ro-Ro Cargo0110');
  await button('Добавить паром').click();
  // Typed without a click, so this also proves that the name field has the focus when the dialog
  // opens.
  await userEvent.keyboard('Нордика');
  const mmsi = page.getByLabelText('MMSI (9 цифр)');
  // Leaves 27390010, which is eight digits and one too few.
  await mmsi.fill('273 900-10');
  await expect.element(button('Добавить')).toBeDisabled();
  // The digits are 2739001015; the tenth is cut off, which gives 273900101.
  await mmsi.fill('MMSI 273 900-101 5');
  await expect.element(mmsi).toHaveValue('273900101');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('dialog').getByRole('alert')).toHaveTextContent('Паром с таким MMSI уже есть');
  await mmsi.fill('273900777');
  await userEvent.keyboard('{Enter}');
  // A new ferry has no vessel data yet, hence the dash.
  await expect.element(row('Нордика')).toHaveTextContent('—');
  expect(page.getByRole('dialog').query()).toBeNull();
  await button('Запросить у Marinesia').click();
  await expect.element(page.getByText('Обновлено: 4 из 5 паромов')).toBeVisible();
  // The IMO has come. It cannot be the MMSI, since the value of an input is not part of a row's
  // text.
  await expect.element(row('Нордика')).toHaveTextContent('9900777');
});

test('a changed number is saved on request and survives a refusal', async () => {
  await renderPart(<FerriesDirectory adminToken={TOKEN} onError={vi.fn()} />);
  const mmsi = page.getByLabelText('MMSI парома Преголя');
  // Eight digits: nothing that could be saved, yet already work that could be lost.
  await mmsi.fill('27390024');
  expect(save.query()).toBeNull();
  expect(hasUnsavedWork()).toBe(true);
  // This number belongs to the ferry Самбия, so the back end refuses it.
  await mmsi.fill('273900244');
  await save.click();
  await expect.element(page.getByText('Паром с таким MMSI уже есть')).toBeVisible();
  await button('Обновить').click();
  // The list that was just loaded still has the old number, but what was typed differs from it and
  // therefore stays.
  await expect.element(mmsi).toHaveValue('273900244');
  await mmsi.fill('273900102');
  await save.click();
  await expect.element(row('Преголя')).toHaveTextContent('——120');
  expect(save.query()).toBeNull();
  expect(hasUnsavedWork()).toBe(false);
});

test('a number that was typed stays when the session is extended', async () => {
  const directory = (token: string) => <FerriesDirectory adminToken={token} onError={vi.fn()} />;
  const { rerender } = await renderPart(directory(TOKEN));
  const mmsi = page.getByLabelText('MMSI парома Преголя');
  await mmsi.fill('2739002');
  const requests = vi.spyOn(window, 'fetch');
  // Another token for the same login makes the list load again.
  await rerender(directory(issueConsoleToken(SAMPLE_LOGINS.admin.login, 3_600_000)));
  await expect.poll(() => requests.mock.calls.length).toBe(1);
  // Waits until the load has ended; before that the field would hold its text in any case.
  await expect.element(button('Обновить')).toBeEnabled();
  await expect.element(mmsi).toHaveValue('2739002');
});

test('a ferry is deleted only after a question', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<FerriesDirectory adminToken={TOKEN} onError={vi.fn()} />);
  await button('Удалить паром Самбия').click();
  expect(ask).toHaveBeenCalledWith('Удалить паром «Самбия» (273900244)?');
  // The one request is the first load of the list, so the "no" sent nothing.
  expect(requests).toHaveBeenCalledTimes(1);
  ask.mockReturnValue(true);
  await button('Удалить паром Самбия').click();
  await expect.element(page.getByText('Записей: 3')).toBeVisible();
  expect(row('Самбия').query()).toBeNull();
});

test('a number that is typed while the one before is being saved stays', async () => {
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<FerriesDirectory adminToken={TOKEN} onError={vi.fn()} />);
  const mmsi = page.getByLabelText('MMSI парома Преголя');
  await mmsi.fill('273900103');
  // From here the answer to the save is held until answerNow is called, which leaves time to type
  // another number.
  const answerNow = holdAnswers('/api/ferries');
  await save.click();
  await mmsi.fill('273900104');
  answerNow();
  // The list loads anew.
  await expect.poll(() => requests.mock.calls.length).toBe(3);
  // The loaded list has 273900103, the field 273900104: the later one wins.
  await expect.element(mmsi).toHaveValue('273900104');
});

test('a number that is being typed goes on while the list loads anew', async () => {
  const answered = window.fetch;
  const steps = { saved: later(), loaded: later() };
  const requests = vi.spyOn(window, 'fetch').mockImplementation(async (...request) => {
    // The spy records a call before it runs this function, so the count is the place of the
    // current request.
    const place = requests.mock.calls.length;
    if (place === 2) await steps.saved.answer;
    if (place === 3) await steps.loaded.answer;
    return answered(...request);
  });
  await renderPart(<FerriesDirectory adminToken={TOKEN} onError={vi.fn()} />);
  await page.getByLabelText('MMSI парома Преголя').fill('273900103');
  await save.click();
  const second = page.getByLabelText('MMSI парома Самбия');
  await second.fill('27390');
  steps.saved.arrive();
  // The button is busy, which shows that the save is over and the third request is under way.
  await expect.element(button('Обновить')).toBeDisabled();
  // Goes to whatever has the focus. The field ends with 27390 and 0105 only if it was neither
  // replaced nor left during the load.
  await userEvent.keyboard('0105');
  await expect.element(page.getByLabelText('MMSI парома Преголя')).toHaveValue('273900103');
  steps.loaded.arrive();
  await expect.element(button('Обновить')).toBeEnabled();
  await expect.element(second).toHaveValue('273900105');
});

test('a number counts as saved once it was accepted, also when the list cannot be loaded anew', async () => {
  const answered = window.fetch;
  await renderPart(<FerriesDirectory adminToken={TOKEN} onError={vi.fn()} />);
  const mmsi = page.getByLabelText('MMSI парома Преголя');
  await mmsi.fill('273900103');
  const loaded = later();
  // Saves go through as before, while loads of the list wait and then fail.
  vi.spyOn(window, 'fetch').mockImplementation(async (address, request) => {
    if (request?.method === 'POST') return answered(address, request);
    await loaded.answer;
    return Response.json({ error: 'Справочник недоступен' }, { status: 503 });
  });
  await save.click();
  const expectSaved = async () => {
    await expect.poll(hasUnsavedWork).toBe(false);
    await expect.element(mmsi).toHaveValue('273900103');
    expect(save.query()).toBeNull();
  };
  // Checked twice, while the new list is awaited and after it has failed: the accepted number must
  // hold in both.
  await expectSaved();
  loaded.arrive();
  await expect.element(page.getByText('Справочник недоступен')).toBeVisible();
  await expectSaved();
  await mmsi.fill('273900104');
  // Differs from the accepted 273900103, so there is unsaved work again.
  expect(hasUnsavedWork()).toBe(true);
});
