/*
 * Presses buttons of the rendered admin page twice and counts what comes of it. Each case in the
 * table opens a tab, walks to a button and compares the requests other than GET that went through
 * the spied window.fetch with an exact number. The last test counts the lines on the screen
 * instead.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Locator, page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { AdminPage } from './AdminPage';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * For a string the whole name has to match, or "Отказ" would also find "Отказать". A pattern
 * decides by itself.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const onLogout = vi.fn();

function openConsole(tab: string) {
  // The tab has to be in the address before the page is drawn.
  history.replaceState(null, '', `?admin=${tab}`);
  return renderPart(<AdminPage adminToken={TOKEN} sandboxSession={null} onBack={vi.fn()} onLogout={onLogout} />);
}

/** What was sent to change something. */
const changes = () =>
  vi.mocked(window.fetch).mock.calls.flatMap(([input, init]) => {
    // A call without options or without a method counts as GET, as fetch itself has it.
    const { method = 'GET', body } = init ?? {};
    return method === 'GET' ? [] : [`${method} ${input} ${body}`];
  });

beforeEach(() => {
  // The spy only records; requests still go out and are answered.
  vi.spyOn(window, 'fetch');
  // Every question is answered with yes at once, so a deletion that asks first goes on.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
});
afterEach(() => vi.restoreAllMocks());

interface Case {
  what: string;
  tab: string;
  /** What is pressed before. */
  before?: readonly (() => Locator)[];
  pressed: () => Locator;
  /**
   * The exact number of changing requests after the double press, 0 where it may only open
   * something.
   */
  sent: number;
}

const EMPLOYEE = 'Редактировать сотрудника Ершов Павел Андреевич';

// The answer has come and the rows have moved before the second half.
test.each<Case>([
  { what: 'an employee', tab: 'employee_directory', pressed: () => button('Удалить сотрудника').first(), sent: 1 },
  {
    what: 'a rate of the past',
    tab: 'employee_directory',
    before: [() => button(EMPLOYEE)],
    pressed: () => button('Удалить запись истории ставки').first(),
    sent: 1,
  },
  {
    what: 'a request for money',
    tab: 'expense_requests',
    before: [
      () => page.getByRole('button', { name: /^Действия/ }),
      () => page.getByRole('menu').getByText('На согласовании'),
    ],
    pressed: () => button('Согласовать').first(),
    // The back end did not know it: it is filed in between, and approved again.
    sent: 3,
  },
  {
    what: 'a claim in the list',
    tab: 'claims',
    before: [() => button('Новые')],
    pressed: () => button('Отказ').first(),
    sent: 1,
  },
  {
    what: 'a claim in its card',
    tab: 'claims',
    before: [() => page.getByRole('button', { name: 'ПР-410' })],
    pressed: () => button('Отказать'),
    sent: 1,
  },
  {
    what: 'a cost that is only opened',
    tab: 'pnl',
    before: [() => button('Расходы')],
    pressed: () => button(/^Изменить: /).first(),
    sent: 0,
  },
])('a double press in the console changes one thing: $what', async ({ tab, before = [], pressed, sent }) => {
  await openConsole(tab);
  for (const press of before) await press().click();
  await expect.element(pressed()).toBeEnabled();
  // Steps before the press may have sent changes of their own; only what follows this count is
  // compared.
  const sentBefore = changes().length;
  await pressed().dblClick({ delay: 200 });
  // Waits for at least the expected number, so that a surplus ends the waiting too and fails
  // below, where the requests themselves are printed.
  await expect.poll(() => changes().length - sentBefore).toBeGreaterThanOrEqual(sent);
  expect(changes().slice(sentBefore)).toHaveLength(sent);
});

test('of several typed lines a double press deletes one', async () => {
  await openConsole('pnl');
  await button('Расходы').click();
  await button('Ввод затрат').click();
  const lines = page.getByRole('listitem').filter({ has: page.getByLabelText('Сумма') });
  await button('Добавить строку').click();
  await button('Добавить строку').click();
  // Two were added to the one already there. After the double press two must remain; if both
  // halves deleted, it would be one.
  await expect.element(lines).toHaveLength(3);
  await button('Удалить строку').first().dblClick({ delay: 50 });
  await expect.element(lines).toHaveLength(2);
});
