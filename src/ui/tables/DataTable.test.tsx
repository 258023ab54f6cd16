/*
 * Runs `DataTable` and `GroupedTable` in a real browser, since scrolling, focus and the places of
 * cells are what is checked. The tests open a table inside a scrolling `main`, scroll or press,
 * wait for frames or idle time, and then look at the rows in the document or at the calls of a
 * mocked cell. Small components such as `Sorted`, `Screen` and `Linked` hold the state that a
 * screen would hold. Mocks have to be cleared after the first drawing, or its calls would be
 * counted with those under test.
 */
import { type MouseEvent, type ReactNode, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useTableSort } from '@/lib/lists/useTableSort';
import { renderPart } from '@/testing/render';
import type { Column } from './columns';
import { DataTable, type DataTableProps } from './DataTable';
import { GroupedTable } from './GroupedTable';

interface Person {
  name: string;
  days: number;
}

/**
 * The days are out of order on purpose of sorting: 0, 7, 14, 21 and then 5, as 28 % 23 is 5. Names
 * are unique, so they can be keys. Row 0 has no days, which `Linked` relies on.
 */
const people = (count: number): Person[] =>
  Array.from({ length: count }, (_, index) => ({ name: `Сотрудник ${index}`, days: (index * 7) % 23 }));
const keyOf = (person: Person) => person.name;
/**
 * These totals are plain texts, shown whatever the rows are; `counted` has one that is worked out
 * from them.
 */
const columns: Column<Person>[] = [
  { key: 'name', title: 'Сотрудник', sortBy: ({ name }) => name, total: 'Итого', cell: ({ name }) => name },
  { key: 'days', title: 'Дней', figures: true, sortBy: ({ days }) => days, total: '253', cell: ({ days }) => days },
];

// Some tests replace `setTimeout`. Left in place, the fake clock would stand still for the tests
// that follow.
afterEach(() => void vi.useRealTimers());

/** Whatever the table has put off is drawn by then. */
const atLeisure = () => new Promise((resolve) => requestIdleCallback(resolve));

/** As in the shell, whose main part scrolls. */
const open = (part: ReactNode) => renderPart(<main style={{ height: 700, overflow: 'auto' }}>{part}</main>);

/**
 * In document order, with the head and a line of totals among the rows: the first data row is at
 * index 1 where totals are not above.
 */
const firstCells = () =>
  page
    .getByRole('row')
    .elements()
    .map((row) => row.firstElementChild?.textContent);

test('a box holds thousands of rows with forty columns, head and first column in place', async () => {
  // With the name these make forty columns. At 3rem each the days alone need 117rem, so the box
  // has to scroll sideways as well.
  const days = Array.from({ length: 39 }, (_, day): Column<Person> => {
    return { key: `day ${day}`, title: String(day + 1), width: 3, cell: (person) => person.days };
  });
  const [name] = columns;
  const wide = name ? [name, ...days] : [];
  await open(
    <DataTable label="Табель" columns={wide} rows={people(20_000)} keyOf={keyOf} box="20rem" totals="above" />,
  );
  const table = page.getByRole('table', { name: 'Табель' });
  // 20,000 rows, the head and the totals line. The last row has index 19,999 and comes after two
  // head lines, so its `aria-rowindex` is 1 + 2 + 19,999, the same number.
  await expect.element(table).toHaveAttribute('aria-rowcount', '20002');
  const box = table.element().closest('[data-scroll-box]');
  // Scrolled both ways at once: the head has to stay in place against the one movement, the first
  // column against the other.
  box?.scrollTo(600, box.scrollHeight);
  const last = page.getByText('Сотрудник 19999');
  await expect.element(last).toBeInViewport({ ratio: 0.99 });
  await expect.element(table.getByRole('row').last()).toHaveAttribute('aria-rowindex', '20002');
  for (const part of [page.getByRole('columnheader', { name: 'Сотрудник' }), page.getByText('Итого')]) {
    const { left, top } = part.element().getBoundingClientRect();
    // No row passes over it.
    expect(document.elementFromPoint(left + 12, top + 12)?.closest('td, th')).toBe(part.element());
  }
  // 20rem are 320 pixels at the default font size, about eight rows of 40. A few more are drawn
  // beyond the edges, far from 20,000.
  expect(table.getByRole('row').elements().length).toBeLessThan(30);
});

test('rows that rush by are drawn in part, and completed when the table comes to rest', async () => {
  // Called only with `settled`, so its calls tell which rows were drawn in full.
  const complete = vi.fn((person: Person) => <p>{person.days} дней в пути</p>);
  const held: Column<Person> = {
    key: 'name',
    title: 'Сотрудник',
    cell: ({ name }) => <button type="button">{name}</button>,
  };
  const days: Column<Person> = {
    key: 'days',
    title: 'Дней',
    cell: (person, _, settled) => settled && complete(person),
  };
  // The table comes to rest when this clock says so, however busy the machine is.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Only the timeouts are faked above. Frames and idle callbacks stay real, and the loop below
  // waits for them.
  await open(<DataTable label="Табель" columns={[held, days]} rows={people(5000)} keyOf={keyOf} leastRowHeight={56} />);
  const completed = () => new Set(complete.mock.calls.map(([{ name }]) => name));
  await expect.poll(completed).toContain('Сотрудник 0');
  // The row that holds the focus stays as it is, and is higher than the others are in passing.
  page.getByRole('button', { name: 'Сотрудник 0', exact: true }).element().focus();
  // From here on only what is completed during the scrolling counts.
  complete.mockClear();
  const main = page.getByRole('main').element();
  // A step of 3000 pixels is about 53 rows of 56, far more than the window of 700 holds, so no row
  // of one step is still in view at the next.
  for (let step = 1; step <= 20; step += 1) {
    main.scrollTop = step * 3000;
    await new Promise(requestAnimationFrame);
    await atLeisure();
  }
  // The focused row is left out, as it may be drawn in full while the others rush by.
  expect([...completed()].filter((name) => name !== 'Сотрудник 0')).toEqual([]);
  vi.advanceTimersByTime(1000);
  await expect.poll(() => completed().size).toBeGreaterThan(10);
});

test('a table that jumps while it comes to rest still draws the rows beyond its edges', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await open(<DataTable label="Табель" columns={columns} rows={people(500)} keyOf={keyOf} />);
  const main = page.getByRole('main').element();
  main.scrollTop = 100;
  // This frame lets the browser report the first, short scroll. The jump after it is deliberately
  // not waited for.
  await new Promise(requestAnimationFrame);
  main.scrollTop = 10_000;
  // At rest, before the browser tells of the jump.
  vi.advanceTimersByTime(1000);
  // Now the jump is reported, and the clock has to run out a second time for the table to rest at
  // its new place.
  await new Promise(requestAnimationFrame);
  vi.advanceTimersByTime(1000);
  const { top } = main.getBoundingClientRect();
  // Takes the lower edges of the drawn rows. Those above the top of `main` are out of sight; three
  // are meant to be kept there, so at least two must be found.
  const drawn = () => [...main.querySelectorAll('[data-index]')].map((row) => row.getBoundingClientRect().bottom);
  await expect.poll(() => drawn().filter((bottom) => bottom < top).length).toBeGreaterThan(1);
});

test('rows that come slowly are drawn once', async () => {
  const cell = vi.fn(({ name }: Person) => name);
  const names: Column<Person>[] = [{ key: 'name', title: 'Сотрудник', cell }];
  await open(<DataTable label="Табель" columns={names} rows={people(500)} keyOf={keyOf} />);
  await expect.element(page.getByText('Сотрудник 12')).toBeVisible();
  const main = page.getByRole('main').element();
  // Drawing that was put off has to be over before the mock is cleared, or it would look like a
  // second drawing.
  await atLeisure();
  cell.mockClear();
  // Twenty steps of 50 pixels make 1000, about 25 new rows of 40, hence the bound of 20 below.
  for (let step = 1; step <= 20; step += 1) {
    main.scrollTop = step * 50;
    await new Promise(requestAnimationFrame);
    await atLeisure();
  }
  const drawn = cell.mock.calls.map(([{ name }]) => name);
  expect(drawn.length).toBeGreaterThan(20);
  // A Set drops repeated names, so the lists are equal only if no row was drawn twice.
  expect(drawn).toEqual([...new Set(drawn)]);
});

/**
 * No column is sorted at first; days then start descending, other columns ascending. The props are
 * spread last, so a test can override what is set here.
 */
function Sorted(props: Partial<DataTableProps<Person>>) {
  const sort = useTableSort<string>(null, (column) => (column === 'days' ? 'desc' : 'asc'));
  return <DataTable label="Табель" columns={columns} rows={people(5)} keyOf={keyOf} sort={sort} {...props} />;
}

test('heads sort, each in its own first order', async () => {
  await open(<Sorted totals="below" />);
  const days = page.getByRole('columnheader', { name: 'Дней' });
  await expect.element(days).not.toHaveAttribute('aria-sort');
  await days.getByRole('button').click();
  await expect.element(days).toHaveAttribute('aria-sort', 'descending');
  // By days: 21, 14, 7, 5, 0. No two are equal, so the second press gives the exact reverse.
  const byDays = ['Сотрудник 3', 'Сотрудник 2', 'Сотрудник 1', 'Сотрудник 4', 'Сотрудник 0'];
  expect(firstCells()).toEqual(['Сотрудник', ...byDays, 'Итого']);
  await days.getByRole('button').click();
  await expect.element(days).toHaveAttribute('aria-sort', 'ascending');
  expect(firstCells()).toEqual(['Сотрудник', ...byDays.toReversed(), 'Итого']);
});

const draw = vi.fn((person: Person) => person.days);
const daysOf = (rows: readonly Person[]) => rows.reduce((sum, { days }) => sum + days, 0);
const counted: Column<Person>[] = [
  { key: 'days', title: 'Дней', cell: draw, total: (rows) => `Всего ${daysOf(rows)}` },
];

/**
 * `onPress` is a new function at each render, so the test also shows that this alone draws no row
 * anew.
 */
function Screen() {
  const [rows, setRows] = useState(() => people(8));
  // `with` copies the array but keeps the other row objects, by which unchanged rows can be told.
  const change = () => setRows((old) => old.with(2, { name: 'Сотрудник 2', days: 99 }));
  return (
    <>
      <button type="button" onClick={change}>
        Изменить
      </button>
      <DataTable label="Табель" columns={counted} rows={rows} keyOf={keyOf} totals="below" onPress={() => undefined} />
    </>
  );
}

test('a change of one row draws only that row anew, whatever the screen hands over besides', async () => {
  await open(<Screen />);
  // New rows are completed a moment after they are first drawn.
  await expect.poll(() => draw.mock.calls.length).toBe(16);
  // Eight rows drawn twice make the 16 waited for. Cleared any sooner, the second drawing would be
  // counted as part of the change.
  draw.mockClear();
  await page.getByRole('button', { name: 'Изменить' }).click();
  await expect.element(page.getByText('99', { exact: true })).toBeVisible();
  // The eight rows add up to 81; row 2 goes from 14 to 99, which adds 85.
  await expect.element(page.getByText('Всего 166')).toBeVisible();
  expect(draw.mock.calls.map(([person]) => person.name)).toEqual(['Сотрудник 2']);
});

function Groups() {
  // One key instead of a set: opening a group closes the one before, and pressing the open one
  // gives null.
  const [openKey, setOpen] = useState<string | null>(null);
  return (
    <GroupedTable
      label="Табель"
      columns={columns}
      rows={people(3)}
      keyOf={keyOf}
      openKey={openKey}
      onToggle={(key) => setOpen(key === openKey ? null : key)}
      content={({ name }) => <p>Выплаты: {name}</p>}
    />
  );
}

test('of the groups one is open, by a press on its row or by the keyboard', async () => {
  await open(<Groups />);
  const opener = (name: string) => page.getByRole('row').getByRole('button', { name });
  await opener('Сотрудник 0').click();
  await expect.element(page.getByText('Выплаты: Сотрудник 0')).toBeVisible();
  await expect.element(opener('Сотрудник 0')).toHaveAttribute('aria-expanded', 'true');
  // What stands below the row is none of its own.
  await page.getByText('Выплаты: Сотрудник 0').click();
  // 14 days belong to row 2, so this presses a cell beside the name and still opens the group.
  await page.getByRole('cell', { name: '14' }).click();
  await expect.element(page.getByText('Выплаты: Сотрудник 2')).toBeVisible();
  await expect.element(page.getByText('Выплаты: Сотрудник 0')).not.toBeInTheDocument();
  // The head, three groups and the opened content, which counts as a row of its own.
  await expect.element(page.getByRole('row').last()).toHaveAttribute('aria-rowindex', '5');
});

/**
 * Stops the event, so that the row around the button does not take the press for its own.
 */
const openCard = vi.fn((event: MouseEvent) => event.stopPropagation());
const nameWithCard: Column<Person> = {
  key: 'name',
  title: 'Сотрудник',
  cell: ({ name }) => (
    <>
      {name}{' '}
      <button type="button" onClick={openCard}>
        Карточка
      </button>
    </>
  ),
};
const linked = [nameWithCard, ...columns.slice(1)];

function Linked() {
  const [openKeys, setOpen] = useState<ReadonlySet<string>>(new Set());
  const opening = {
    openKeys,
    // Replaces the set and never closes a row, which is enough for this test.
    toggle: (key: string) => setOpen(new Set([key])),
    content: ({ name }: Person) => <p>Выплаты: {name}</p>,
  };
  // Row 0 has 0 days and cannot be pressed; row 1 has 7.
  const canPress = ({ days }: Person) => days > 0;
  return (
    <DataTable label="Табель" columns={linked} rows={people(2)} keyOf={keyOf} opening={opening} canPress={canPress} />
  );
}

test('the name of a row that opens can hold a button of its own; rows with nothing to show have no button', async () => {
  await open(<Linked />);
  await page.getByRole('button', { name: 'Карточка', exact: true }).last().click();
  expect(openCard).toHaveBeenCalledOnce();
  await expect.element(page.getByRole('button', { name: 'Сотрудник 0' })).not.toBeInTheDocument();
  // Aims at a place in the wide cell away from its name and button, so that the press falls on the
  // row itself.
  await page.getByRole('cell', { name: 'Сотрудник 0' }).click({ position: { x: 300, y: 5 } });
  // Holds for both presses: the card's button in row 1 has not opened its row, and row 0 does not
  // open at all.
  await expect.element(page.getByText(/Выплаты/)).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Сотрудник 1' }).click();
  await expect.element(page.getByText('Выплаты: Сотрудник 1')).toBeVisible();
});

test('on a phone each row is a card that says what its values are, and can still be sorted', async () => {
  // Set before the table is opened, so that it is drawn for a phone from the start.
  await page.viewport(390, 800);
  await open(<Sorted />);
  await expect.element(page.getByRole('cell', { name: '14' })).toBeVisible();
  const cell = page.getByRole('cell', { name: '14' }).element();
  // The label is generated by CSS and is no part of the cell's text, so it is read from the
  // computed style.
  expect(getComputedStyle(cell, '::before').content).toContain('Дней');
  // Side by side, as in a table, both cells would start at the same height; in a card the days
  // stand below the name.
  expect(cell.getBoundingClientRect().top).toBeGreaterThan(
    page.getByRole('cell', { name: 'Сотрудник 2' }).element().getBoundingClientRect().top + 10,
  );
  await page.getByRole('button', { name: 'Дней' }).click();
  expect(firstCells()[1]).toBe('Сотрудник 3');
  // The window's size outlasts the test, and the following ones need the wide layout.
  await page.viewport(1280, 800);
});

test('the Tab key stops at one cell of a grid, the one used last, however far away its row is', async () => {
  await open(
    <>
      <button type="button">Перед таблицей</button>
      <DataTable grid label="Табель" columns={columns} rows={people(500)} keyOf={keyOf} box="20rem" />
    </>,
  );
  const before = page.getByRole('button', { name: 'Перед таблицей' });
  // Starts from the button before the grid, so a single Tab shows which cell is the grid's stop.
  const enter = async () => {
    before.element().focus();
    await userEvent.tab();
  };
  const focused = () => document.activeElement?.textContent;
  await expect.element(page.getByText('Сотрудник 0')).toBeVisible();
  await enter();
  expect(focused()).toBe('Сотрудник 0');

  const box = page.getByRole('grid').element().closest('[data-scroll-box]');
  const last = page.getByRole('rowheader', { name: 'Сотрудник 499' });
  box?.scrollTo(0, box.scrollHeight);
  // The click makes this cell the one used last. Shift and Tab then have to leave the grid in one
  // step, not go through its cells.
  await last.click();
  await userEvent.tab({ shift: true });
  expect(focused()).toBe('Перед таблицей');
  box?.scrollTo(0, 0);
  // Makes sure that the cell is gone from the document, so the next Tab has to bring its row back.
  // That takes a moment, hence the poll.
  await expect.element(last).not.toBeInTheDocument();
  await enter();
  await expect.poll(focused).toBe('Сотрудник 499');
});

test('of grids below each other only the rows in the window are drawn', async () => {
  const names = ['Москва', 'Калининград', 'Минск'];
  await open(
    names.map((label) => (
      <DataTable grid key={label} label={label} columns={columns} rows={people(100)} keyOf={keyOf} box="40rem" />
    )),
  );
  // The digit in the pattern keeps the column's head, which is the same word, out of the count.
  const rowsOf = (label: string) =>
    page
      .getByRole('grid', { name: label })
      .getByText(/^Сотрудник \d/)
      .elements().length;
  await expect.poll(() => rowsOf('Москва')).toBeGreaterThan(10);
  // Two boxes of up to 40rem lie above this one, 1280 pixels at the default font size, while the
  // window shows 700.
  expect(rowsOf('Минск')).toBe(0);
  const main = document.querySelector('main');
  main?.scrollTo(0, main.scrollHeight);
  // Nobody sees an empty table, however far the page jumps.
  await new Promise(requestAnimationFrame);
  // Checked without a poll: a single frame has to be enough.
  expect(rowsOf('Минск')).toBeGreaterThan(10);
  expect(rowsOf('Москва')).toBe(0);
});

test('a table that comes up because something above it closes fills the window', async () => {
  const screen = await open(
    <>
      <details open style={{ height: 600 }} />
      <DataTable label="Табель" columns={columns} rows={people(100)} keyOf={keyOf} />
    </>,
  );
  await expect.element(page.getByText('Сотрудник 0')).toBeVisible();
  // The 600 pixels above leave about 100 for the table, too few for row 14.
  await expect.element(page.getByText('Сотрудник 14')).not.toBeInTheDocument();
  // Without its height the element shrinks and the table moves up. Nothing is scrolled, so the
  // table has to notice the move in another way.
  screen.container.querySelector('details')?.removeAttribute('style');
  await expect.element(page.getByText('Сотрудник 14')).toBeVisible();
});
