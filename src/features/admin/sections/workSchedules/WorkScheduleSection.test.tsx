/*
 * Runs the whole section in a browser against the sample back end and follows edits from the field
 * to the table of saved schedules. The first test counts the requests, the second covers the
 * toolbar, and the third lets two saves for one customer overlap. The locators tell the two tables
 * apart: `startOf` and `endOf` find the editable fields, `scheduleOf` a row of what has been
 * saved.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { COMPANIES } from '@backend/sample/companies';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fetchCustomerWorkSchedules } from '@/lib/cargo/workSchedules';
import { holdAnswers } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { WorkScheduleSection } from './WorkScheduleSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const { yantar, tkach } = COMPANIES;
const startOf = (name: string) => page.getByLabelText(`Начало работы: ${name}`);
const endOf = (name: string) => page.getByLabelText(`Конец работы: ${name}`);
/**
 * The row is found by its `inn`, and only in the lower table, so a match means that the schedule
 * has reached the saved items.
 */
const scheduleOf = (inn: string) =>
  page.getByRole('table', { name: 'Заданные графики работы' }).getByRole('row').filter({ hasText: inn });

/**
 * The spy has no implementation of its own, so requests still go through and are merely recorded.
 */
const send = vi.spyOn(window, 'fetch');
/**
 * Keeps the bodies of POST requests in the order in which they were sent; loads without a body
 * drop out.
 */
const saves = () => send.mock.calls.flatMap(([, init]) => (init?.method === 'POST' ? [String(init.body)] : []));

test('a time is saved once, when it stands, and counts for the customer', async () => {
  await renderPart(<WorkScheduleSection adminToken={TOKEN} onError={() => {}} />);
  // Told as "8:30".
  await expect.element(startOf(tkach.name)).toHaveValue('08:30');
  // Forgets the requests made while the section was loading, so that the list below holds this
  // test's saves only.
  send.mockClear();
  await startOf(yantar.name).fill('11:15');
  // Filling the field alone sends nothing; Enter does.
  expect(saves()).toEqual([]);
  await userEvent.keyboard('{Enter}');
  await endOf(yantar.name).fill('20:00');
  // Moving the focus away is the other way to save, here for the end of the day.
  await page.getByRole('searchbox').click();
  await expect.element(scheduleOf(yantar.inn)).toHaveTextContent('11:15–20:00');
  await expect.element(startOf(yantar.name)).toHaveValue('11:15');
  expect(saves()).toEqual([
    JSON.stringify({ inn: yantar.inn, work_start: '11:15' }),
    JSON.stringify({ inn: yantar.inn, work_end: '20:00' }),
  ]);
  // Reads the schedule back as the customer's side gets it. The days were not sent above, yet they
  // come back beside the new hours.
  const { items } = await fetchCustomerWorkSchedules(sampleAuth('twoCompanies'), [yantar.inn]);
  expect(items[0]).toMatchObject({ days_of_week: [1, 2, 3, 4, 5, 6], work_start: '11:15', work_end: '20:00' });
});

test('days are given to those who are ticked, and no hours that nobody has entered', async () => {
  const onError = vi.fn();
  await renderPart(<WorkScheduleSection adminToken={TOKEN} onError={onError} />);
  await expect.element(startOf(tkach.name)).toHaveValue('08:30');
  await page.getByRole('checkbox', { name: `Выбрать ${tkach.name}` }).click();
  const apply = page.getByRole('button', { name: 'Применить к выбранным (1)' });
  await apply.click();
  // The refusal leaves the customer ticked, so the same button, with its "(1)", can be clicked
  // again below.
  expect(onError).toHaveBeenLastCalledWith('Выберите дни недели и/или укажите часы работы');
  // `exact` is needed because the groups in the rows have names that begin with the same words.
  await page.getByRole('group', { name: 'Рабочие дни', exact: true }).getByRole('checkbox', { name: 'Сб' }).click();
  await apply.click();
  // The text of neighbouring cells is joined without a gap: Saturday ends the days, and the
  // untouched 08:30 begins the hours.
  await expect.element(scheduleOf(tkach.inn)).toHaveTextContent(/Сб08:30/);
});

test('of two times that follow each other quickly the later one stays, and nobody else waits', async () => {
  await renderPart(<WorkScheduleSection adminToken={TOKEN} onError={() => {}} />);
  await expect.element(startOf(yantar.name)).toBeVisible();
  // The first customer's save has to stay unanswered until `arrive()`, or the busy state below
  // would be gone too soon.
  const arrive = holdAnswers('/api/admin-work-schedule');
  await startOf(yantar.name).fill('07:15');
  await userEvent.keyboard('{Enter}');
  // The next requests find a faster way.
  holdAnswers('/nowhere');
  await startOf(tkach.name).fill('08:45');
  await userEvent.keyboard('{Enter}');
  await expect.element(scheduleOf(tkach.inn)).toHaveTextContent('08:45');
  // The other customer's time is already in the table while this one still waits: saving is
  // tracked per `inn`.
  await expect.element(startOf(yantar.name)).toHaveAttribute('aria-busy', 'true');
  // The second time is entered before the first has been answered, so 07:15 must not replace 07:45
  // when its answer arrives.
  await startOf(yantar.name).fill('07:45');
  await userEvent.keyboard('{Enter}');
  arrive();
  await expect.element(startOf(yantar.name)).toHaveAttribute('aria-busy', 'false');
  await expect.element(startOf(yantar.name)).toHaveValue('07:45');
});
