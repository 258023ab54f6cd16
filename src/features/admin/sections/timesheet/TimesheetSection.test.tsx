/*
 * Drives the timesheet section in a browser against a sample back end, through the controls an
 * administrator uses. Many tests go through openNextMonth, which picks a month without entries and
 * filters the tables to one employee, and then find days by their place in the row. useBackend
 * makes requests fail and holdAnswers keeps their answers back, so that saves, loads and payouts
 * can be made to meet in a chosen order. The error and logout spies, the stored credentials and
 * the staff list in directory are shared; beforeEach clears the first three, and Console sets the
 * last at each render.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { beforeEach, expect, test, vi } from 'vitest';
import { type Locator, page, userEvent } from 'vitest/browser';
import { keepConsoleToken } from '@/lib/accounts/consoleToken';
import { getTodayDate } from '@/lib/dates/periods';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { clearAdminSessionCredentials, saveAdminSessionCredentials } from '../../adminSession';
import { updateDirectoryEmployee } from '../../staff/staffApi';
import { type EmployeeDirectory, useEmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { queueSave, settleSaves } from './saveQueue';
import { TimesheetSection } from './TimesheetSection';
import { createTimesheetPayout, saveTimesheetDay } from './timesheetApi';
import type { DayChange } from './timesheetMonth';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const HOURLY = 'Громов Юрий Глебович';
const SHIFTS = 'Ершов Павел Андреевич';

const onError = vi.fn();
const onLogout = vi.fn();
/**
 * One object serves the staff hook and the section alike, so the spies hear of failures from both,
 * and its identity stays the same from render to render.
 */
const session = { onError, onLogout };

/**
 * Holds what the latest render of Console got from the hook, so that a test can read or change the
 * staff list the section works with.
 */
let directory: EmployeeDirectory;

/**
 * The token is a prop because some tests rerender with another one, as happens when a session is
 * renewed.
 */
function Console({ token = TOKEN }) {
  const employeeDir = useEmployeeDirectory(token, true, session);
  directory = employeeDir;
  return <TimesheetSection adminToken={token} isSuperAdmin employeeDir={employeeDir} {...session} />;
}

/** Nobody has filled in anything there yet. */
function nextMonth(): string {
  const now = new Date();
  // In December the month index 12 rolls over: Date.UTC(2026, 12, 1) is 1 January 2027, which
  // gives "2027-01". UTC is needed because toISOString writes UTC; a local midnight east of
  // Greenwich would fall into the month before.
  const first = new Date(Date.UTC(now.getFullYear(), now.getMonth() + 1, 1));
  return first.toISOString().slice(0, 7);
}

const month = page.getByLabelText('Месяц табеля');
const search = page.getByRole('searchbox');
const row = (name: string) => page.getByRole('row').filter({ hasText: name });
/**
 * The name is a rowheader and does not count as a gridcell, so day 1 is nth(0). This holds only
 * while no other gridcell stands before the days.
 */
const day = (name: string, number: number) =>
  row(name)
    .getByRole('gridcell')
    .nth(number - 1);
const codeOf = (cell: Locator) => cell.getByRole('button');
const hoursOf = (cell: Locator) => cell.getByLabelText('Количество часов за день');
const company = page.getByRole('heading', { name: /^Итого по компании/ });

/**
 * Leaves the section with a single employee in view and returns the screen, so that a test can
 * unmount or rerender it. It has to wait for the search to take effect, or the keyboard steps that
 * follow could start in another row.
 */
async function openNextMonth(name: string) {
  const screen = await renderPart(<Console />);
  await month.selectOptions(nextMonth());
  await search.fill(name);
  // The others have gone.
  await expect.poll(() => page.getByRole('rowheader').elements().length).toBe(1);
  await expect.element(row(name)).toBeVisible();
  return screen;
}

beforeEach(() => {
  onError.mockClear();
  onLogout.mockClear();
  clearAdminSessionCredentials();
});

test('hours are typed without a mouse; all totals follow, and the next visit finds them', async () => {
  const screen = await openNextMonth(HOURLY);
  await userEvent.tab();
  await expect.element(row(HOURLY).getByRole('rowheader')).toHaveFocus();
  // From the name the arrow leads to day 1, which gets 8, then to day 2 with 7,5 and to day 3,
  // where 4 is typed, removed and replaced by 0. The totals below are 8 + 7,5 + 0 = 15,5.
  await userEvent.keyboard('{ArrowRight}8{ArrowRight}7,5{ArrowRight}4{Backspace}0');
  // The field stays under the hand, though a day without hours is a day off.
  await expect.element(hoursOf(day(HOURLY, 3))).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await expect.element(day(HOURLY, 3)).toHaveFocus();
  await expect.element(codeOf(day(HOURLY, 3))).toHaveTextContent('В');
  await expect.element(row(HOURLY)).toHaveTextContent('15,5 ч');
  // Nobody else has hours in that month, so the company's total equals that of the one row.
  await expect.element(company).toHaveTextContent('15,5 ч');
  await expect.element(page.getByText('Не выплачено')).toBeVisible();

  // A new mount has none of the old component's state, so the 7,5 must come from outside it.
  await screen.unmount();
  await openNextMonth(HOURLY);
  await expect.element(hoursOf(day(HOURLY, 2))).toHaveValue('7,5');
  // Only a call with a text counts as an error here; a call without one is allowed.
  expect(onError).not.toHaveBeenCalledWith(expect.any(String));
});

test('a day that was emptied by a slip has its hours again at the next press, and "75" is no time', async () => {
  await openNextMonth(HOURLY);
  await codeOf(day(HOURLY, 1)).click();
  const hours = hoursOf(day(HOURLY, 1));
  await hours.fill('7,5');
  // The day shows "Я" because it has hours, so this press writes "В". The next one hands tapDay
  // the day as it was before, and 7.5 comes back instead of a bare "Я".
  await codeOf(day(HOURLY, 1)).click();
  await expect.element(codeOf(day(HOURLY, 1))).toHaveTextContent('В');
  await codeOf(day(HOURLY, 1)).click();
  await expect.element(hours).toHaveValue('7,5');
  // typeHours takes 0 to 24 and returns no change for 75. The field is marked invalid while the
  // row keeps the last good value, 7,5.
  await hours.fill('75');
  await userEvent.keyboard('{Enter}');
  await expect.element(hours).toHaveAttribute('aria-invalid', 'true');
  await expect.element(row(HOURLY)).toHaveTextContent('7,5 ч');
  await hours.fill('8');
  await userEvent.keyboard('{Enter}');
  await expect.element(hours).toHaveAttribute('aria-invalid', 'false');
});

test('what the back end does not take keeps its value and a mark, and is sent again', async () => {
  const screen = await openNextMonth(HOURLY);
  // Loads and saves share this path, so from here on both fail.
  useBackend({ failing: ['/api/admin-timesheet'] });
  await codeOf(day(HOURLY, 1)).click();
  await codeOf(day(HOURLY, 2)).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не сохранено значений: 2');
  expect(onError).toHaveBeenLastCalledWith('Ошибка сохранения табеля');

  // It outlives the section, and a load that knows nothing of it.
  await screen.unmount();
  useBackend({});
  await openNextMonth(HOURLY);
  await expect.element(codeOf(day(HOURLY, 1))).toHaveTextContent('Я');
  await expect.element(day(HOURLY, 1)).toHaveAttribute('title', 'Не сохранено');
  // One press sends both refused values. The alert goes only when none of them is left.
  await page.getByRole('button', { name: 'Сохранить снова' }).click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await expect.element(codeOf(day(HOURLY, 1))).toHaveTextContent('Я');
  await expect.element(day(HOURLY, 1)).not.toHaveAttribute('title');
});

test('what was refused waits for the administrator who entered it, and for nobody else', async () => {
  const alert = page.getByRole('alert');
  // dispatchEvent returns false when a listener has called preventDefault on a cancelable event.
  // False therefore means that the page would ask before it closes.
  const mayClose = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  saveAdminSessionCredentials('first@quarn.example', 'secret');
  // As a reload leaves them, which knows no password.
  clearAdminSessionCredentials();
  const screen = await openNextMonth(HOURLY);
  useBackend({ failing: ['/api/admin-timesheet'] });
  await codeOf(day(HOURLY, 1)).click();
  await expect.element(alert).toHaveTextContent('Не сохранено значений: 1');
  await screen.unmount();
  useBackend({});
  // The session has run out: the same administrator may sign in again.
  keepConsoleToken(null);
  expect(mayClose()).toBe(false);

  // With another login the value is neither shown nor a reason to hold the page open. It is not
  // thrown away either: the first administrator finds it again below.
  saveAdminSessionCredentials('second@quarn.example', 'secret');
  expect(mayClose()).toBe(true);
  const other = await openNextMonth(HOURLY);
  await expect.element(codeOf(day(HOURLY, 1))).toHaveTextContent('В');
  await expect.element(alert).not.toBeInTheDocument();
  await other.unmount();

  // The capital letter is deliberate: the same login in another case must still own the refused
  // value.
  saveAdminSessionCredentials('First@quarn.example', 'secret');
  await openNextMonth(HOURLY);
  await expect.element(codeOf(day(HOURLY, 1))).toHaveTextContent('Я');
  await page.getByRole('button', { name: 'Сохранить снова' }).click();
  await expect.element(alert).not.toBeInTheDocument();
});

test('a mark that is refused is taken back as soon as the back end tells what it has', async () => {
  await openNextMonth(HOURLY);
  await row(HOURLY).getByRole('rowheader').click();
  useBackend({ failing: ['/api/admin-timesheet'] });
  // With the payouts of the employee open, a press on the day marks it for payment instead of
  // writing a code.
  await day(HOURLY, 5).click();
  await expect.element(page.getByText('Не сохранено значений: 1')).toBeVisible();
  await expect.element(page.getByText(/^Показаны ранее загруженные данные/)).toBeVisible();
  await expect.element(day(HOURLY, 5)).toHaveAttribute('aria-selected', 'true');
  useBackend({});
  // A refused mark differs from a refused value: a value stays on top of what is loaded and waits
  // to be sent again, while a mark gives way to the first load that succeeds.
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(day(HOURLY, 5)).toHaveAttribute('aria-selected', 'false');
  await expect.element(page.getByText(/^Не сохранено/)).not.toBeInTheDocument();
});

test('an answer that was asked for before a change does not bring the old value back', async () => {
  await openNextMonth(HOURLY);
  // Answers for this path wait until the returned function is called, so the reply to the refresh
  // arrives only after both days have been entered.
  const arrive = holdAnswers('/api/admin-timesheet');
  await page.getByRole('button', { name: 'Обновить' }).click();
  await codeOf(day(HOURLY, 1)).click();
  await userEvent.keyboard('{ArrowRight}6');
  arrive();
  await expect.element(hoursOf(day(HOURLY, 2))).toHaveValue('6');
  await expect.element(codeOf(day(HOURLY, 1))).toHaveTextContent('Я');
});

test('a value for a day that somebody else has paid meanwhile gives way to what was paid', async () => {
  await openNextMonth(SHIFTS);
  const cell = day(SHIFTS, 1);
  // The test knows the employee by name only; the cell carries the id that the requests need.
  const employeeId = Number(cell.element().getAttribute('data-employee'));
  const date = `${nextMonth()}-01`;
  // These calls go past the section, which goes on showing the day as empty. Their order matters:
  // a payout takes marked days, so the value and the mark must be in before it.
  await saveTimesheetDay(TOKEN, { employeeId, date, change: { kind: 'value', value: 'Я' } });
  await saveTimesheetDay(TOKEN, { employeeId, date, change: { kind: 'marked', marked: true } });
  await createTimesheetPayout(TOKEN, nextMonth(), employeeId);

  await codeOf(cell).click();
  await expect.element(page.getByText(/^Не сохранено значений: 1/)).toBeVisible();
  expect(onError).toHaveBeenLastCalledWith('Этот день уже оплачен');
  // The load now brings the day as paid. The refused "Я" is dropped, since sending it again could
  // not succeed.
  await page.getByRole('button', { name: 'Обновить' }).click();
  await expect.element(cell).toHaveTextContent('опл');
  await expect.element(page.getByText(/^Не сохранено/)).not.toBeInTheDocument();
});

test('a renewed session takes the tables from nobody', async () => {
  const screen = await openNextMonth(HOURLY);
  await codeOf(day(HOURLY, 1)).click();
  await userEvent.keyboard('{ArrowRight}6');
  const field = hoursOf(day(HOURLY, 2));
  await expect.element(field).toHaveFocus();
  // A new token makes the staff load again. Holding that answer back keeps the section in the
  // loading state while the typing goes on.
  const arrive = holdAnswers('/api/admin-employee-directory');
  await screen.rerender(<Console token={issueConsoleToken(SAMPLE_LOGINS.admin.login, 60_000)} />);
  // Nothing is clicked before this, so ",5" reaches the field only if it was neither replaced nor
  // robbed of its focus: "6" becomes "6,5".
  await userEvent.keyboard(',5');
  await expect.element(field).toHaveValue('6,5');
  arrive();
});

test('the refusal of a token that has been replaced ends no session', async () => {
  // The first token is one the back end refuses. Its refusal is held until the good token has
  // taken its place, so it arrives too late to concern the session.
  const arrive = holdAnswers('/api/');
  const screen = await renderPart(<Console token={issueConsoleToken(SAMPLE_LOGINS.admin.login, 0)} />);
  await screen.rerender(<Console />);
  arrive();
  await expect.element(row(HOURLY)).toBeVisible();
  // Checked only after the row is visible. Before the answers are in, a spy without calls would
  // prove nothing.
  expect(onLogout).not.toHaveBeenCalled();
});

test("what holds of an employee today does not get into another month's sheet", async () => {
  const screen = await openNextMonth(HOURLY);
  await codeOf(day(HOURLY, 1)).click();
  await userEvent.keyboard('{ArrowRight}10');
  const total = () => row(HOURLY).getByRole('gridcell').filter({ hasText: 'Остаток' }).element().textContent;
  // The total is read only once the ten hours are in it; otherwise it could differ later merely
  // because the save had caught up.
  await expect.poll(total).toContain('10 ч');
  const before = total();
  // A rate of 1 would bring ten hours to 10, so the text of the cell would change if the sheet
  // took its rate from today's staff list.
  directory.setItems((items) => items.map((item) => ({ ...item, accrual_rate: 1 })));
  await screen.rerender(<Console />);
  await expect.element(row(HOURLY)).toBeVisible();
  expect(total()).toBe(before);
});

test('the tables of all departments begin at today, and move together', async () => {
  await renderPart(<Console />);
  await expect.element(page.getByRole('grid').nth(1)).toBeVisible();
  const boxes = page
    .getByRole('grid')
    .elements()
    .map(({ parentElement }) => parentElement as HTMLElement);
  // A set with a single member means that all tables stand at the same place. Rounding evens out
  // fractions of a pixel.
  const places = () => new Set(boxes.map(({ scrollLeft }) => Math.round(scrollLeft)));
  // Today's cell should begin where the first cell of its row, the name, ends. Late in a month the
  // table may reach its end before that: 600 scrolled plus 800 visible out of 1400 can go no
  // further, and counts as well.
  const isAtToday = (box: HTMLElement) => {
    const cell = box.querySelector(`td[data-column="${getTodayDate()}"]`);
    const gap =
      (cell?.getBoundingClientRect().left ?? 0) -
      (cell?.parentElement?.firstElementChild?.getBoundingClientRect().right ?? 0);
    return Math.abs(gap) < 1 || box.scrollLeft + box.clientWidth > box.scrollWidth - 1;
  };
  expect(boxes.map(isAtToday)).not.toContain(false);
  // Only the second table is scrolled; the others follow a moment later, hence the poll.
  boxes[1]?.scrollTo({ left: 100 });
  await expect.poll(places).toEqual(new Set([100]));
});

test('until the month is known nothing can be entered', async () => {
  useBackend({ failing: ['/api/admin-timesheet'] });
  await renderPart(<Console />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки табеля');
  await expect.element(page.getByText('Статус месяца: —')).toBeVisible();
  await expect.element(page.getByRole('grid')).not.toBeInTheDocument();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByRole('grid').first()).toBeVisible();
});

test('without the staff nobody knows whether all are paid', async () => {
  // Here the timesheet itself can load. The status still has to be a dash, because the summary
  // cannot vouch for people who are not in the list.
  useBackend({ failing: ['/api/admin-employee-directory'] });
  await renderPart(<Console />);
  await expect.element(page.getByRole('alert')).toBeVisible();
  await expect.element(page.getByText('Статус месяца: —')).toBeVisible();
});

test('a payout waits for the values of its own month only', async () => {
  const edit = { employeeId: 1, date: '2031-05-06', change: { kind: 'value', value: 'Я' } } as const;
  useBackend({ failing: ['/api/admin-timesheet'] });
  // The rejected edit stays in the queue, and the calls below depend on that.
  await expect(queueSave(TOKEN, edit)).rejects.toThrow('Ошибка сохранения табеля');
  // The edit belongs to May, so settling April for the same employee succeeds although the back
  // end still fails. Settling May sends the edit again and passes the failure on.
  await settleSaves(TOKEN, '2031-04', 1);
  await expect(settleSaves(TOKEN, '2031-05', 1)).rejects.toThrow('Ошибка сохранения табеля');
  useBackend({});
  // Also leaves the queue without this edit, which would otherwise outlive the test.
  await settleSaves(TOKEN, '2031-05', 1);
});

test("a gateway's page is no month without work", async () => {
  // The real fetch is taken before the spy replaces it, so that all other requests still go
  // through.
  const { fetch } = window;
  // A Response made without options has status 200, so the status cannot give the page away; only
  // its content shows that it is no timesheet.
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    return String(input).startsWith('/api/admin-timesheet')
      ? new Response('<h1>Ведутся работы</h1>')
      : fetch(input, init);
  });
  await renderPart(<Console />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки табеля');
  await expect.element(page.getByRole('grid')).not.toBeInTheDocument();
  send.mockRestore();
});

test('marked days are paid and locked, and free again without their payout', async () => {
  // Answers yes at once; a real dialog would stop the test, as nobody is there to close it.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await openNextMonth(SHIFTS);
  // A payout waits for all that was entered before it.
  const arrive = holdAnswers('/api/admin-timesheet');
  await codeOf(day(SHIFTS, 1)).click();
  await codeOf(day(SHIFTS, 2)).click();
  await day(SHIFTS, 2).getByLabelText('Ручная стоимость смены').fill('4');
  // A second value follows while the save of the first is still held. The sum of 4 000,5 below
  // shows that the last one wins.
  await day(SHIFTS, 2).getByLabelText('Ручная стоимость смены').fill('4000,5');
  await row(SHIFTS).getByRole('rowheader').click();
  const create = page.getByRole('button', { name: '+ Новая выплата' });
  await expect.element(create).toBeDisabled();
  // The whole cell is pressed.
  await day(SHIFTS, 2).click({ position: { x: 3, y: 3 } });
  // Day 3 has no code: it counts as a day and adds no money. Day 1 is worked but not marked, hence
  // 2 days and 4 000,5 ₽.
  await day(SHIFTS, 3).click();
  await expect.element(page.getByText('Дней к выплате: 2 · Сумма: 4 000,5 ₽')).toBeVisible();
  await create.click();
  // The values entered above are still held, so the payout has to wait, and its button must not
  // start a second one.
  await expect.element(page.getByRole('button', { name: 'Выплата...' })).toBeDisabled();
  arrive();

  const payout = page.getByRole('table', { name: `Выплаты: ${SHIFTS}` });
  await expect.element(payout.getByText('4 000,5 ₽')).toBeVisible();
  await expect.element(day(SHIFTS, 2)).toHaveTextContent('опл');
  // A paid day takes no mark: the press changes nothing, and the title says why.
  await day(SHIFTS, 2).click();
  await expect.element(day(SHIFTS, 2)).toHaveAttribute('title', 'Этот день уже оплачен, повторная оплата запрещена');

  await payout.getByRole('button', { name: 'Изменить' }).click();
  await payout.getByLabelText('Сумма').fill('940');
  await expect.element(payout.getByText('1 000 ₽')).toBeVisible();
  await payout.getByLabelText('Сумма').fill('много');
  await payout.getByRole('button', { name: 'Сохранить' }).click();
  // Read without polling, so the text has to be refused on the spot.
  expect(onError).toHaveBeenLastCalledWith('Сумма выплаты должна быть числом не меньше 0');
  await payout.getByLabelText('Сумма').fill('1400');
  // The save of 1400 is kept on its way while 7000,5 is typed. When it ends, the row must still be
  // open with the newer text, or the second press would have nothing to send.
  const save = holdAnswers('/api/admin-timesheet');
  await payout.getByRole('button', { name: 'Сохранить' }).click();
  // Second thoughts while it is being saved.
  await payout.getByLabelText('Сумма').fill('7000,5');
  save();
  await payout.getByRole('button', { name: 'Сохранить' }).click();
  await expect.element(payout.getByText('7 000,5 ₽')).toBeVisible();
  // The other day has earned 3 400 ₽, which are paid but for 400.
  await day(SHIFTS, 1).click();
  // The payout of 7 000,5 ₽ covered days worth 4 000,5 ₽, which is 3 000 too much; 3 400 less 3
  // 000 leaves 400. The \s also matches a non-breaking space between the digits.
  await expect.element(page.getByText(/Сумма: 3\s400 ₽ · Раньше выплачено лишнее, остаток: 400 ₽/)).toBeVisible();

  await payout.getByRole('button', { name: 'Удалить' }).click();
  await expect.element(page.getByText('Выплат пока нет.')).toBeVisible();
  await expect.element(day(SHIFTS, 2)).not.toHaveTextContent('опл');
});

test('a payout pays what stands beside its button, or nothing', async () => {
  await openNextMonth(SHIFTS);
  const employeeId = Number(day(SHIFTS, 1).element().getAttribute('data-employee'));
  // Writes past the section, which does not learn of it. The date is built with one leading zero,
  // so the number must be from 1 to 9.
  const change = (number: number, change: DayChange) =>
    saveTimesheetDay(TOKEN, { employeeId, date: `${nextMonth()}-0${number}`, change });
  // Two shifts at a rate of 3 400 ₽ make the 6 800 ₽ expected below.
  for (const number of [1, 2]) await codeOf(day(SHIFTS, number)).click();
  await row(SHIFTS).getByRole('rowheader').click();
  for (const number of [1, 2]) await day(SHIFTS, number).click();
  const due = page.getByText(/^Дней к выплате/);
  await expect.element(due).toHaveTextContent(/: 2 · Сумма: 6\s800 ₽/);
  const create = page.getByRole('button', { name: '+ Новая выплата' });
  const refusal = expect.stringMatching(/^Дни или сумма к выплате изменились/);

  // The section still offers 2 days and 6 800 ₽ while the back end has one marked day left. The
  // press must pay nothing, show the new 3 400 ₽ and wait for another press.
  await change(2, { kind: 'marked', marked: false });
  await create.click();
  await expect.element(due).toHaveTextContent(/: 1 · Сумма: 3\s400 ₽/);
  expect(onError).toHaveBeenLastCalledWith(refusal);

  // Now the days stay the same and only the rate moves, from 3 400 to 3 500. It holds from today,
  // so it reaches next month's shift.
  await updateDirectoryEmployee(TOKEN, employeeId, {
    ...directory.items.find(({ id }) => id === employeeId),
    active: undefined,
    accrual_rate: 3500,
    accrual_rate_effective_from: getTodayDate(),
  });
  await create.click();
  await expect.element(due).toHaveTextContent(/: 1 · Сумма: 3\s500 ₽/);
  expect(onError).toHaveBeenLastCalledWith(refusal);
  await expect.element(page.getByText('Выплат пока нет.')).toBeVisible();

  const { fetch } = window;
  // Without the staff list the amount cannot be checked against the current rate, so the payout
  // must fail rather than go by what is on the screen.
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    return String(input).includes('directory') ? new Response('', { status: 503 }) : fetch(input, init);
  });
  await create.click();
  await expect.poll(() => onError.mock.lastCall?.[0]).toBe('Ошибка загрузки справочника сотрудников');
  await expect.element(page.getByText('Выплат пока нет.')).toBeVisible();
  send.mockRestore();

  // Now the screen and the back end agree on 1 day and 3 500 ₽, and the same button pays.
  await create.click();
  await expect.element(day(SHIFTS, 1)).toHaveTextContent('опл');
  await expect.element(page.getByRole('table', { name: `Выплаты: ${SHIFTS}` })).toHaveTextContent(/3\s500 ₽/);
});

test('a long press opens all codes; neither its end nor the click that closes them writes anything', async () => {
  await openNextMonth(SHIFTS);
  const button = codeOf(day(SHIFTS, 1));
  const codes = page.getByRole('menu');
  const { left, top } = button.element().getBoundingClientRect();
  const at = { bubbles: true, button: 0, clientX: left + 4, clientY: top + 4 };
  // The events are sent by hand so that the pointer stays down until the menu is there. By then a
  // layer lies over the button, and it is this layer that gets the release and the click of the
  // same press.
  const hold = async () => {
    button.element().dispatchEvent(new PointerEvent('pointerdown', at));
    await expect.element(codes).toBeVisible();
    const layer = codes.element().parentElement;
    layer?.dispatchEvent(new PointerEvent('pointerup', at));
    layer?.dispatchEvent(new MouseEvent('click', at));
  };
  await hold();
  await expect.element(codes).toBeVisible();
  // A separate click at the same spot does close the menu. The "○" of the empty day shows that it
  // did not reach the button underneath.
  await userEvent.click(codes.element().parentElement ?? codes, { position: { x: left + 4, y: top + 4 } });
  await expect.element(codes).not.toBeInTheDocument();
  await expect.element(button).toHaveTextContent('○');

  await hold();
  await page.getByRole('menuitemradio', { name: 'ОТ - Отпуск' }).click();
  await expect.element(button).toHaveTextContent('ОТ');
  // A tap on a code other than "Я" writes "Я", as tapDay has it.
  await button.click();
  await expect.element(button).toHaveTextContent('Я');

  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  await expect.element(page.getByRole('menuitemradio', { name: 'Я - Явка' })).toHaveFocus();
  // The menu opens at the day's present code, so one step down leads from "Я" to "ПР". After the
  // choice the focus must be back on the cell, or the arrow keys would have nowhere to go on from.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await expect.element(button).toHaveTextContent('ПР');
  await expect.element(day(SHIFTS, 1)).toHaveFocus();
});
