/*
 * Runs the admin console in a browser while a second administrator saves to the same records
 * behind its back, by requests sent straight to the back end with the same token. The usual course
 * is to open a tab, begin an edit, let the colleague save, then save in the page and read the back
 * end anew. Changes to different fields must both survive, and two changes to one field must lead
 * to a confirm dialog. The last table covers another case: a save that arrived although its answer
 * was lost, which the same person then takes back without being asked.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { COMPANIES } from '@backend/sample/companies';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { monthBefore, monthText } from '@backend/sample/pnl/months';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { moscowToday } from '@/lib/dates/periods';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { loseAnswer } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AdminPage } from './AdminPage';
import { adminRequest } from './adminRequest';
import { deleteDirectoryEmployee, fetchEmployeeDirectory, updateDirectoryEmployee } from './staff/staffApi';
import { fetchAdminUsers, updateUser } from './users/usersApi';

/**
 * The page and the colleague's requests share this token, so what sets the two apart is the moment
 * of reading and not the login.
 */
const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });

const open = (tab: string) => {
  history.replaceState(null, '', `?admin=${tab}`);
  return renderPart(<AdminPage adminToken={TOKEN} sandboxSession={null} onBack={vi.fn()} onLogout={vi.fn()} />);
};

// Several tests replace window.confirm; without this their prepared answer would carry over into
// the next test.
afterEach(() => vi.restoreAllMocks());

/** What the colleague's own console would ask. */
const ask = (path: string, request = {}) => adminRequest(TOKEN, path, { failure: '', ...request });
const TARIFFS = '/api/admin-quarn-calculator-tariffs';
const TEMPLATES = '/api/admin-push-templates';

/**
 * Without an active version an empty record stands in, so reading the payload does not throw.
 */
async function boxSet() {
  const set = rowsOf(await ask(TARIFFS), ['sets']).find(({ code }) => code === 'calc_boxes');
  const version = isRecord(set?.active_version) ? set.active_version : {};
  return { tariff_set_id: set?.id, sizes: rowsOf(version.payload, ['sizes']) };
}

/**
 * Keyed by label, such as { L: 250, XL: 999 }, so that a test can name just the sizes it cares
 * about.
 */
const boxPrices = async () => Object.fromEntries((await boxSet()).sizes.map((box) => [box.label, box.price_rub]));

/**
 * Sends the whole list of sizes with one price replaced. The list is read right before, so prices
 * saved earlier go back unchanged.
 */
async function changeBoxPrice(size: string, price_rub: number) {
  const { tariff_set_id, sizes } = await boxSet();
  const payload = { sizes: sizes.map((box) => (box.label === size ? { ...box, price_rub } : box)) };
  await ask(TARIFFS, { json: { tariff_set_id, effective_from: moscowToday(), payload } });
}

test('a price that a colleague has saved meanwhile stays; one that both have changed is asked about', async () => {
  await open('quarn_calculator');
  await page.getByRole('tab', { name: 'Коробки' }).click();
  await field('₽ за коробку L').fill('250');
  // The form was loaded before this, so it still holds the old XL price when the save button is
  // pressed.
  await changeBoxPrice('XL', 999);
  await button('Сохранить коробки').click();
  // Seeing 999 in the form shows that the page has taken over the colleague's price, and it also
  // waits for the save before the back end is read once.
  await expect.element(field('₽ за коробку XL')).toHaveValue('999');
  expect(await boxPrices()).toMatchObject({ L: 250, XL: 999 });

  // The first answer is a refusal, so that the test can see that nothing gets written without
  // consent.
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await field('₽ за коробку L').fill('300');
  // Now both have moved away from the same 250: the colleague to 270, the form to 300. Neither can
  // be kept without losing the other.
  await changeBoxPrice('L', 270);
  await button('Сохранить коробки').click();
  await expect.poll(() => question.mock.calls).toEqual([[expect.stringContaining('L, ₽ за коробку: 270, у вас 300')]]);
  // The button is enabled again once the attempt is over; reading the prices earlier would prove
  // nothing about the refusal.
  await expect.element(button('Сохранить коробки')).toBeEnabled();
  expect(await boxPrices()).toMatchObject({ L: 270 });
  // The form still holds 300, so a second press with consent replaces 270 and leaves XL at 999.
  question.mockReturnValue(true);
  await button('Сохранить коробки').click();
  await expect.poll(boxPrices).toMatchObject({ L: 300, XL: 999 });
});

test('the text of a notification that a colleague has saved meanwhile stays', async () => {
  await open('push_notifications');
  const templates = rowsOf(await ask(TEMPLATES), ['templates']);
  // Two different templates: the page edits the first, the colleague the second.
  const [mine, theirs] = templates;
  await button(`Редактировать: ${mine?.label}`).click();
  await page.getByPlaceholder('Заголовок push').fill('Моё');
  // Only the colleague's template is in the list, so this request itself cannot touch the one
  // being edited.
  await ask(TEMPLATES, { method: 'PUT', json: { templates: [{ ...theirs, bodyTemplate: 'Текст коллеги' }] } });
  await button('Сохранить').click();
  // Looks both up by eventId in a fresh answer, so the order of the templates does not matter.
  const stored = async () => {
    const present = rowsOf(await ask(TEMPLATES), ['templates']);
    const find = (template?: WireRecord) => present.find(({ eventId }) => eventId === template?.eventId);
    return [find(mine)?.titleTemplate, find(theirs)?.bodyTemplate];
  };
  await expect.poll(stored).toEqual(['Моё', 'Текст коллеги']);
});

const LOGIN = 'anna@otdel.example';

/**
 * Reads the user anew at each call. A missing one throws, so a test stops with the login in its
 * message and not at some later property.
 */
async function user() {
  const found = (await fetchAdminUsers(TOKEN)).users.find(({ login }) => login === LOGIN);
  if (!found) throw new Error(`no ${LOGIN}`);
  return found;
}

async function openRights() {
  await page.getByRole('searchbox').first().fill(LOGIN);
  await button(`Права пользователя ${LOGIN}`).click();
}

test('a right that another administrator has given meanwhile stays', async () => {
  await open('users');
  await openRights();
  const editor = page.getByRole('region', { name: `Редактор пользователя ${LOGIN}` });
  await editor.getByRole('button', { name: 'EOR' }).click();
  const { id, permissions, financial_access } = await user();
  // Were the right there from the start, finding it at the end would say nothing about the
  // colleague's save.
  expect(permissions.doc_invoices).not.toBe(true);
  // The permissions come from the back end and not from the form, so the EOR click that is still
  // unsaved is not part of them.
  const given = { permissions: { ...permissions, doc_invoices: true }, financial_access, access_all_inns: false };
  await updateUser(TOKEN, id, given, '');
  await editor.getByRole('button', { name: 'Сохранить', exact: true }).click();
  // The editor closes when the save is through, so one read is enough after it.
  await expect.element(editor).not.toBeInTheDocument();
  expect((await user()).permissions).toMatchObject({ eor: true, doc_invoices: true });
});

test('a preset keeps what another administrator has changed of it meanwhile', async () => {
  await open('presets');
  const PRESETS = '/api/admin-presets';
  const preset = async () => rowsOf(await ask(PRESETS), ['presets']).find(({ label }) => label === 'Кладовщик');
  await button('Изменить «Кладовщик»').click();
  await button('EOR').click();
  const opened = await preset();
  const rights = isRecord(opened?.permissions) ? opened.permissions : {};
  // The colleague changes two things at once, the financial flag and one right inside the
  // permissions, so the merge has to reach into the nested record too.
  await ask(PRESETS, { json: { ...opened, financial: true, permissions: { ...rights, doc_claims: true } } });
  await button('Сохранить').click();
  await expect.element(button('Добавить')).toBeVisible();
  expect(await preset()).toMatchObject({ financial: true, permissions: { eor: true, doc_claims: true } });
});

const NAME = 'Кузнецов Андрей Петрович';

async function employee() {
  const found = (await fetchEmployeeDirectory(TOKEN)).find(({ full_name }) => full_name === NAME);
  if (!found) throw new Error(`no ${NAME}`);
  return found;
}

/**
 * Sends all that is known of the employee along with the new rate, which takes effect today by
 * Moscow time.
 */
async function raise(accrual_rate: number) {
  const known = await employee();
  const changes = { ...known, active: undefined, accrual_rate, accrual_rate_effective_from: moscowToday() };
  await updateDirectoryEmployee(TOKEN, known.id, changes);
}

// One card goes through three stages, and the order matters: the refusal in the second leaves the
// form open, and the third saves from that same form after the employee is deleted.
test('a raise that a colleague has given stays; one that both have given is asked about; who is gone is not saved', async () => {
  await open('employee_directory');
  const card = page.getByRole('article').filter({ hasText: NAME });
  const edit = () => button(`Редактировать сотрудника ${NAME}`).click();
  await edit();
  await card.getByLabelText('Должность').fill('Старший водитель');
  await raise(3500);
  await button('Сохранить').click();
  // One pattern asks for both changes in the card: the position typed here and the colleague's
  // rate.
  await expect.element(card).toHaveTextContent(/Старший водитель.*Ставка: 3500/);
  expect(await employee()).toMatchObject({ position: 'Старший водитель', accrual_rate: 3500 });

  await edit();
  await card.getByLabelText('Ставка за смену').fill('3600');
  await raise(3700);
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await button('Сохранить').click();
  // The \s also matches a no-break space, which number formatting may put between the digits.
  const clash = /Ставка: «3\s700\s₽ за смену», у вас «3\s600\s₽ за смену»/;
  await expect.poll(() => question.mock.lastCall?.[0]).toMatch(clash);
  // After the refusal the form keeps the typed 3600, while the back end keeps 3700.
  await expect.element(card.getByLabelText('Ставка за смену')).toHaveValue('3600');
  expect(await employee()).toMatchObject({ accrual_rate: 3700 });

  await deleteDirectoryEmployee(TOKEN, (await employee()).id);
  await button('Сохранить').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/^Запись удалили/);
});

const EXPENSES = '/api/admin-expense-requests';
const TIMESHEET = '/api/admin-timesheet';
const PAYMENT = '/api/admin-payment-calendar';
const WORK = '/api/admin-work-schedule';
const { inn, name: customer } = COMPANIES.mebel;

const row = (text: string) => page.getByRole('row').filter({ hasText: text });
/**
 * Each customer has a group of its own, named after the kind of days and the customer, so the
 * checkbox found belongs to this one alone.
 */
const weekday = (days: string, day: string) =>
  page.getByRole('group', { name: `${days}: ${customer}` }).getByRole('checkbox', { name: day });
const settings = async (path: string) => rowsOf(await ask(path)).find((item) => item.inn === inn);

const expense = async () => rowsOf(await ask(EXPENSES)).find(({ docNumber }) => docNumber === 'КМТП-5120');

/** Nobody has been paid for it yet. */
const month = monthBefore(monthText(new Date()), -1);
/**
 * Gives the last payout listed for the employee in that month, or undefined when there is none.
 */
async function payout() {
  const { payoutsByEmployee } = await ask(TIMESHEET, { query: { month } });
  const own = isRecord(payoutsByEmployee) ? payoutsByEmployee[(await employee()).id] : [];
  return rowsOf(own, []).at(-1);
}

async function openExpense() {
  await row('КМТП-5120').getByRole('button', { name: 'Ещё' }).click();
  await page.getByRole('menuitem', { name: 'Изменить' }).click();
}

/**
 * Three requests in a row for the first day of the month: its value, then its paid mark, then the
 * day by itself. The tests read the outcome through payout().
 */
async function makePayout() {
  const day = { month, employeeId: (await employee()).id, date: `${month}-01` };
  await ask(TIMESHEET, { method: 'PUT', json: { ...day, value: 'Я' } });
  await ask(TIMESHEET, { method: 'PATCH', json: { ...day, paid: true } });
  await ask(TIMESHEET, { json: day });
}

async function openPayout() {
  await page.getByLabelText('Месяц табеля').selectOptions(month);
  await page.getByRole('searchbox').fill(NAME);
  await row(NAME).getByRole('rowheader').click();
  await button('Изменить').click();
}

/**
 * One case of the table below. The test runs before, edit, theirs, save in that order, then polls
 * stored until it contains both.
 */
interface SharedRecord {
  what: string;
  tab: string;
  /** What has to be there before the page is opened. */
  before?: () => Promise<unknown>;
  /** What is done, or seen, before the colleague saves. */
  edit: () => Promise<unknown>;
  theirs: () => Promise<unknown>;
  /**
   * For the weekday cases the click on a checkbox is the change and the save in one.
   */
  save: () => Promise<void>;
  stored: () => Promise<unknown>;
  /**
   * Compared by toMatchObject: fields not named here are ignored, but an array has to match in
   * full.
   */
  both: object;
}

test.each<SharedRecord>([
  {
    what: 'the sum of an expense',
    tab: 'expense_requests',
    async edit() {
      await openExpense();
      await page.getByLabelText('Комментарий').fill('Моё');
    },
    // Reads the expense at the moment of saving and sends it whole with another amount; its id
    // goes out as uid.
    theirs: async () =>
      ask(EXPENSES, { method: 'PUT', json: { ...(await expense()), uid: (await expense())?.id, amount: 777.5 } }),
    save: () => button('Сохранить').click(),
    stored: expense,
    both: { comment: 'Моё', amount: 777.5 },
  },
  {
    what: 'the sum of a payout',
    tab: 'timesheet',
    before: makePayout,
    async edit() {
      await openPayout();
      await page.getByLabelText('Дата выплаты').fill(`${month}-05`);
    },
    async theirs() {
      const known = await payout();
      await ask(TIMESHEET, { method: 'PATCH', json: { ...known, month, payoutId: known?.id, amount: 777.5 } });
    },
    save: () => button('Сохранить').click(),
    stored: payout,
    both: { payoutDate: `${month}-05`, amount: 777.5 },
  },
  {
    what: 'a day of payment',
    tab: 'payment_calendar',
    before: () => ask(PAYMENT, { json: { inn, payment_weekdays: [1] } }),
    // Waits until the page shows the first state. Otherwise it might load the colleague's days
    // straight away and there would be nothing to merge.
    edit: () => expect.element(weekday('Платежные дни', 'Пн')).toBeChecked(),
    theirs: () => ask(PAYMENT, { json: { inn, payment_weekdays: [1, 5] } }),
    // The page has seen [1] and adds 2, the colleague has added 5. A page that sent its own list
    // would store [1, 2] and lose the 5.
    save: () => weekday('Платежные дни', 'Вт').click(),
    stored: () => settings(PAYMENT),
    both: { payment_weekdays: [1, 2, 5] },
  },
  {
    what: 'a working day',
    tab: 'work_schedule',
    before: () => ask(WORK, { json: { inn, days_of_week: [1, 2, 3] } }),
    edit: () => expect.element(weekday('Рабочие дни', 'Пн')).toBeChecked(),
    theirs: () => ask(WORK, { json: { inn, days_of_week: [1, 2, 3, 6] } }),
    // Here the click takes a day away: from [1, 2, 3] the page drops 2, the colleague has added 6,
    // and [1, 3, 6] is left.
    save: () => weekday('Рабочие дни', 'Вт').click(),
    stored: () => settings(WORK),
    both: { days_of_week: [1, 3, 6] },
  },
])('$what that a colleague has changed meanwhile stays', async ({ tab, before, edit, theirs, save, stored, both }) => {
  await before?.();
  await open(tab);
  await edit();
  await theirs();
  await save();
  await expect.poll(stored).toMatchObject(both);
});

/**
 * One case of a save whose answer is lost. Here stored gives a single value, which is compared
 * before and after and typed back as text.
 */
interface Slip {
  what: string;
  tab: string;
  before?: () => Promise<unknown>;
  open: () => Promise<unknown>;
  type: (value: string) => Promise<unknown>;
  address: string;
  /**
   * The test takes 'Сохранить' when this is left out.
   */
  saveName?: string;
  stored: () => Promise<unknown>;
}

test.each<Slip>([
  {
    what: 'a payout',
    tab: 'timesheet',
    before: makePayout,
    open: openPayout,
    type: (amount) => field('Сумма').fill(amount),
    address: TIMESHEET,
    stored: async () => (await payout())?.amount,
  },
  {
    what: 'an expense',
    tab: 'expense_requests',
    open: openExpense,
    // The comment is stored without its last space, so the record differs from what was sent
    // though nobody else has touched it. That must not raise a question.
    async type(amount) {
      await page.getByLabelText('Сумма (₽)').fill(amount);
      // The back end trims it.
      await page.getByLabelText('Комментарий').fill('За март ');
    },
    address: EXPENSES,
    stored: async () => (await expense())?.amount,
  },
  {
    what: 'a rate',
    tab: 'employee_directory',
    open: () => button(`Редактировать сотрудника ${NAME}`).click(),
    type: (rate) => page.getByLabelText('Ставка за смену').fill(rate),
    address: 'employee',
    stored: async () => (await employee()).accrual_rate,
  },
  {
    what: 'a price',
    tab: 'quarn_calculator',
    open: () => page.getByRole('tab', { name: 'Коробки' }).click(),
    type: (price) => field('₽ за коробку L').fill(price),
    address: TARIFFS,
    saveName: 'Сохранить коробки',
    stored: async () => (await boxPrices()).L,
  },
  {
    what: 'a right',
    tab: 'users',
    open: openRights,
    // Ignores the value: the first click gives the right, the second takes it back.
    type: () => button('EOR').click(),
    address: 'admin-user',
    // A right that is absent counts as false, so the comparison is between two booleans.
    stored: async () => (await user()).permissions.eor === true,
  },
])('a slip whose answer got lost can be taken back: $what', async (slip) => {
  const { tab, before, open: openForm, type, address, saveName = 'Сохранить', stored } = slip;
  // Only records the calls, with no answer prepared, because none is expected.
  const question = vi.spyOn(window, 'confirm');
  await before?.();
  await open(tab);
  await openForm();
  const right = await stored();
  await type('48');
  loseAnswer(address);
  await button(saveName).click();
  // The value has changed, so the save did arrive although the page got no answer.
  await expect.poll(stored).not.toEqual(right);
  await expect.element(button(saveName)).toBeEnabled();
  // Puts the old value back. The form has to see that the 48 in the back end is its own and not a
  // colleague's.
  await type(String(right));
  await button(saveName).click();
  await expect.poll(stored).toEqual(right);
  expect(question).not.toHaveBeenCalled();
});
