/*
 * Browser tests of `DataTable` in a box and on a phone. Each one opens a page that scrolls, with a
 * button before and after the table, then moves the focus or the scroll position and checks what
 * can be seen or reached. Rows are drawn as they come near, so the tests wait for a row's button
 * before they use it.
 */
import { afterEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import type { Column } from './columns';
import { DataTable } from './DataTable';

interface Parcel {
  number: string;
}

/**
 * Numbered from 0, so a count of 50 ends with "Посылка 49"; the names are distinct and can serve
 * as keys.
 */
const parcels = (count: number): Parcel[] =>
  Array.from({ length: count }, (_, index) => ({ number: `Посылка ${index}` }));
const keyOf = ({ number }: Parcel) => number;
/**
 * Together 106rem wide, more than the 1280 pixels of the usual window, so the box has to scroll
 * sideways too.
 */
const columns: Column<Parcel>[] = [
  { key: 'number', title: 'Номер', width: 12, cell: ({ number }) => <button type="button">{number}</button> },
  // In so narrow a column the head is several lines high.
  { key: 'place', title: 'Номер места в описи отправителя по накладной', width: 4, grow: 0, cell: () => '—' },
  { key: 'goods', title: 'Содержимое', width: 90, cell: () => '—' },
];

function openTable(count: number, shownColumns = columns) {
  return renderPart(
    <main style={{ height: 700, overflow: 'auto' }}>
      <button type="button">Перед таблицей</button>
      <DataTable label="Посылки" columns={shownColumns} rows={parcels(count)} keyOf={keyOf} box="20rem" />
      <button type="button">После таблицы</button>
    </main>,
  );
}

/**
 * Exact, or "Посылка 1" would also match "Посылка 10".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

// The phone test narrows the window, which would otherwise stay narrow for whatever runs next.
afterEach(() => page.viewport(1280, 800));

test('a box has a name, is a stop of the keyboard and fades where more lies beyond its edge', async () => {
  await openTable(50);
  const box = page.getByRole('group', { name: 'Посылки' });
  await expect.element(box).toHaveAttribute('data-beyond', 'end bottom');
  button('Перед таблицей').element().focus();
  await userEvent.tab();
  await expect.element(box).toHaveFocus();
  // The browser stops at the far ends, so nothing is left beyond the end and the bottom.
  box.element().scrollTo(5000, 5000);
  await expect.element(box).toHaveAttribute('data-beyond', 'start top');
});

test('whatever gets the focus lies below the heads, however high they are', async () => {
  await openTable(50);
  await expect.element(button('Посылка 0')).toBeVisible();
  page.getByRole('table').element().closest('[data-scroll-box]')?.scrollTo(0, 900);
  await expect.element(button('Посылка 25')).toBeVisible();
  button('Посылка 25').element().focus();
  // Backwards from row 25 towards row 13, so that rows have to come into view from under the
  // heads.
  for (let step = 0; step < 12; step += 1) {
    await userEvent.tab({ shift: true });
    const { left, top } = document.activeElement?.getBoundingClientRect() ?? { left: 0, top: 0 };
    // A head covering the button's upper corner would be found at this point instead.
    expect(document.elementFromPoint(left + 4, top + 2)).toBe(document.activeElement);
  }
});

test('on a phone the rows are part of the page, and what stands below them can be reached', async () => {
  await page.viewport(390, 800);
  await openTable(300);
  await expect.element(button('Посылка 0')).toBeVisible();
  expect(document.querySelector('[data-scroll-box]')).toBeNull();
  const more = button('Показать ещё (показано 10 из 300)');
  more.element().scrollIntoView();
  await more.click();
  await expect.element(button('Посылка 10')).toBeVisible();
  // One press adds 100 rows to the first 10.
  await expect.element(button('Показать ещё (показано 110 из 300)')).toBeInTheDocument();
});
