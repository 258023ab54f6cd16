/*
 * Makes changes in the admin console whose answer gets lost or comes late, and checks that the
 * page still ends up showing them. A `Change` record holds the tab, the steps, the request's
 * address and the trace left on the page, and both tests walk through it in the same order. One
 * loses the answer and expects a warning together with the trace. The other leaves while the
 * answer is held, comes back, and expects the trace only after the release. The back end is told
 * to interfere just before the last press, so loading and preparation run undisturbed.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { monthBefore, monthText } from '@backend/sample/pnl/months';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Locator, page } from 'vitest/browser';
import { holdRequests, loseAnswer } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AdminPage } from './AdminPage';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const LOST = 'Ответ не получен. Проверьте, выполнено ли действие.';
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const row = (text: string) => page.getByRole('row').filter({ hasText: text });

beforeEach(() => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  vi.spyOn(window, 'alert').mockImplementation(() => {});
});
// Fresh spies for each test, so the `lastCall` read below cannot be an alert from an earlier case.
afterEach(() => vi.restoreAllMocks());

async function openConsole(tab: string) {
  // The page gets no tab as a prop, so the address has to name it before rendering.
  history.replaceState(null, '', `?admin=${tab}`);
  return renderPart(<AdminPage adminToken={TOKEN} sandboxSession={null} onBack={vi.fn()} onLogout={vi.fn()} />);
}

/**
 * The steps run as `open`, `prepare`, `press`. After a return only `open` runs again, so whatever
 * the trace needs in order to be seen, such as a month, a search or a dialog, belongs there and
 * not in `prepare`.
 */
interface Change {
  what: string;
  tab: string;
  /** The way to where it is made and seen. */
  open?: () => Promise<void>;
  /** Everything before the last press. */
  prepare: () => Promise<void>;
  press: () => Locator;
  /** Where it is sent. */
  address: string;
  /** There once it was made. */
  trace: () => Locator;
}

const twoMonthsAgo = monthBefore(monthText(new Date()), 2);
const nextMonth = monthBefore(monthText(new Date()), -1);

const COST: Change = {
  what: 'a cost that is moved',
  tab: 'pnl',
  async open() {
    await button('Расходы').click();
    // The list of months has no leading zeros: '2027-03' chooses the year '2027' and, by way of
    // `Number`, the month '3'.
    const [year = '', month] = twoMonthsAgo.split('-');
    await page.getByLabelText('Год сохранённых затрат').selectOptions(year);
    await page.getByLabelText('Месяц сохранённых затрат').selectOptions(String(Number(month)));
    // The chosen month's costs have to be on the page before one of their rows is edited.
    await expect.element(row('Платные дороги')).toHaveTextContent('184 000');
  },
  async prepare() {
    await row('Упаковка').getByRole('button', { name: 'Изменить' }).click();
    await page.getByRole('table').getByLabelText('Статья').selectOptions('Уборка и вывоз тары');
  },
  press: () => button('Сохранить'),
  address: 'pnl-manual-entry',
  // Name and sum must meet in one row, which shows that the cost moved with its amount. `\s` also
  // matches the no-break space that may group the digits.
  trace: () => row('Уборка и вывоз тары').filter({ hasText: /90\s900/ }),
};

const CREDIT: Change = {
  what: 'a payment on a credit',
  tab: 'pnl',
  open: () => button('Кредиты').click(),
  async prepare() {
    await page.getByLabelText('Контрагент').fill('АО «Банк Маяк»');
    await page.getByLabelText('Сумма (₽)').fill('12500');
  },
  press: () => button('Добавить'),
  address: 'pnl-credits',
  trace: () => row('АО «Банк Маяк»'),
};

const VERSION: Change = {
  what: 'a legal text',
  tab: 'legal',
  async prepare() {
    await page.getByLabelText(/^Метка редакции/).fill('от 25.05.2027');
    await page.getByLabelText('Полный текст').fill('Новая оферта');
  },
  press: () => button('Утвердить редакцию'),
  address: 'admin-legal-documents',
  trace: () => row('от 25.05.2027'),
};

const EMPLOYEE = 'Ершов Павел Андреевич';
const PAYOUT: Change = {
  what: 'a payout',
  tab: 'timesheet',
  async open() {
    await page.getByLabelText('Месяц табеля').selectOptions(nextMonth);
    await page.getByRole('searchbox').fill(EMPLOYEE);
    await row(EMPLOYEE).getByRole('rowheader').click();
  },
  async prepare() {
    const day = row(EMPLOYEE).getByRole('gridcell').first();
    await row(EMPLOYEE).getByRole('rowheader').click();
    await day.getByRole('button').click();
    await row(EMPLOYEE).getByRole('rowheader').click();
    // A click lands in the middle of an element by default; this one goes near the cell's top left
    // corner instead.
    await day.click({ position: { x: 3, y: 3 } });
    // Saving that the preparation started should be over before the tests begin to lose or hold
    // answers.
    await expect.element(page.getByText('Сохранение…')).not.toBeInTheDocument();
  },
  press: () => button('+ Новая выплата'),
  address: 'admin-timesheet',
  trace: () => page.getByRole('gridcell').filter({ hasText: 'опл' }),
};

const APPROVAL: Change = {
  what: 'a decision on expenses',
  tab: 'expense_requests',
  prepare: () => Promise.resolve(),
  press: () => row('КМТП-5120').getByRole('button', { name: 'Согласовать' }),
  address: 'admin-expense-requests',
  // The row is there before the decision too, so only its new status can serve as the trace.
  trace: () => row('КМТП-5120').filter({ hasText: 'Согласовано' }),
};

const DECISION: Change = {
  what: 'a decision on a claim',
  tab: 'claims',
  open: () => page.getByRole('searchbox').fill('ПР-406'),
  prepare: () => Promise.resolve(),
  press: () => row('ПР-406').getByRole('button', { name: 'Оплачено' }),
  address: 'admin-claim-update',
  trace: () => row('ПР-406').filter({ hasText: 'Выплачено' }),
};

const REPLY: Change = {
  what: 'a reply to a customer',
  tab: 'claims',
  open: () => row('ПР-408').getByText('ПР-408').click(),
  prepare: () => page.getByLabelText('Комментарий менеджера для заказчика').fill('Проверяем весы'),
  press: () => button('Ответить'),
  address: 'admin-claim-update',
  trace: () => page.getByRole('dialog').getByRole('listitem').filter({ hasText: 'Обновление претензии' }),
};

const ARTICLE: Change = {
  what: 'a cost from a statement',
  tab: 'pnl',
  async open() {
    await button('Загрузка выписки').click();
    await page.getByLabelText('Год').selectOptions(String(new Date().getFullYear() - 1));
    // `nth` counts from zero: this is the second row, the first one below the headings.
    await expect.element(page.getByRole('row').nth(1)).toBeVisible();
  },
  prepare: () => row('Шинный центр').getByRole('button', { name: 'Создать в справочнике' }).click(),
  press: () => button('Создать'),
  address: 'pnl-expense-categories-from-statement',
  trace: () => button('ООО «Шинный центр»: Учтено'),
};

const PLACEMENT: Change = {
  what: 'an advertisement with its budget',
  tab: 'media',
  open: () => button('Реклама и интеграции').click(),
  async prepare() {
    await page.getByLabelText(/^Партнёр/).fill('Радио «Берег»');
    await page.getByLabelText('Бюджет ₽').fill('40000');
  },
  press: () => button('Добавить'),
  address: 'placements',
  trace: () => page.getByRole('listitem').filter({ hasText: 'Радио «Берег»' }),
};

test.each([COST, CREDIT, VERSION, PAYOUT, REPLY, ARTICLE, APPROVAL, DECISION, PLACEMENT])(
  'an answer that got lost is no refusal: $what',
  async (change) => {
    await openConsole(change.tab);
    await change.open?.();
    await change.prepare();
    await expect.element(change.press()).toBeEnabled();
    loseAnswer(change.address);
    await change.press().click();
    // Sections report in the page or by `alert`, so both are searched as one text. Without an
    // alert the second half merely reads "undefined".
    const said = () => `${document.body.textContent} ${vi.mocked(window.alert).mock.lastCall}`;
    await expect.poll(said).toContain(LOST);
    await expect.element(change.trace()).toBeVisible();
  },
);

test.each([COST, CREDIT, VERSION, PAYOUT, REPLY, ARTICLE, APPROVAL, DECISION])(
  'who comes back before the answer learns of it: $what',
  async (change) => {
    const screen = await openConsole(change.tab);
    await change.open?.();
    await change.prepare();
    await expect.element(change.press()).toBeEnabled();
    const answer = holdRequests(change.address);
    await change.press().click();
    await screen.unmount();
    // The hold moves on to an address that nothing here asks for. The second visit can then load
    // its rows, while the first answer stays back until `answer()`.
    holdRequests('no other address');

    await openConsole(change.tab);
    await change.open?.();
    // A heading alone counts as one row, so more than one means that data have arrived. Without
    // this wait the next check would also pass on a page that is still empty.
    await expect.poll(() => document.querySelectorAll('[role="row"], tr').length).toBeGreaterThan(1);
    expect(change.trace().query()).toBeNull();
    answer();
    // Nothing is reopened or pressed after the release: the second visit has to learn of the
    // change by itself.
    await expect.element(change.trace()).toBeVisible();
  },
);
