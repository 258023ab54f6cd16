/*
 * Drives the sheet table in a browser the way a user would, by roles and Russian labels, and reads
 * the outcome back from the cells. Each test draws a fresh Host, which keeps the rows in state and
 * carries out deletions and marks, so a press has a visible effect. The tests cover how selection,
 * filters, bulk actions and focus bear on each other.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { ReturnsRow, ReturnsSheet } from '@/lib/returns/types';
import { renderPart } from '@/testing/render';
import { SheetTableView } from './SheetTableView';

/**
 * The repeated value lets one tick hide two rows, and the empty one is listed as "(Пусто)". They
 * become parcels P1 to P4.
 */
const GOODS = ['кабель', 'кабель', 'чайник', ''];

const sheet: ReturnsSheet = {
  id: 'itog',
  name: 'итог',
  columns: [
    { key: 'parcel', label: 'Номер посылки' },
    { key: 'ulData', label: 'Данные УЛ' },
  ],
  rows: GOODS.map((ulData, index) => ({ _rowId: `r${index + 1}`, parcel: `P${index + 1}`, ulData })),
};

/** Carries out what the table asks for, like the page. */
function Host() {
  const [rows, setRows] = useState<readonly ReturnsRow[]>(sheet.rows);
  const without = (ids: string[]) => setRows(rows.filter(({ _rowId: id }) => !ids.includes(id ?? '')));
  return (
    <SheetTableView
      sheet={{ ...sheet, rows }}
      canDelete
      onDeleteRow={(id) => without([id])}
      onBulkDelete={without}
      onBulkMarkColor={(ids, markColor) =>
        setRows(
          rows.map((row) => (ids.includes(row._rowId ?? '') ? { ...row, markColor: markColor ?? undefined } : row)),
        )
      }
    />
  );
}

/**
 * The parcels on screen from top to bottom.
 */
const parcels = () =>
  page
    .getByRole('cell', { name: /^P\d$/ })
    .elements()
    .map((cell) => cell.textContent);
const fillOf = (parcel: string) => page.getByRole('cell', { name: parcel }).element().getAttribute('style') ?? '';

/** Leaves out what is ticked off in the list of a column. */
async function untick(column: string, ...values: string[]) {
  // The list stays open between ticks, and Escape closes it. Exact names keep a value from also
  // matching a longer one.
  const funnel = page.getByRole('button', { name: `Фильтр: ${column}` });
  await funnel.click();
  for (const value of values) await page.getByRole('checkbox', { name: value, exact: true }).click();
  await userEvent.keyboard('{Escape}');
}

test('selected rows that a filter hides are neither marked nor deleted, and selected again when they are back', async () => {
  await renderPart(<Host />);
  // Counted from zero, so this is P3, which the next step hides.
  await page.getByRole('checkbox', { name: 'Выбрать строку' }).nth(2).click();
  await untick('Данные УЛ', 'чайник', '(Пусто)');
  await expect.poll(parcels).toEqual(['P1', 'P2']);
  await page.getByRole('checkbox', { name: 'Выбрать строку' }).first().click();
  // P3 and P1 are both ticked, but only the one in view counts.
  await expect.element(page.getByText('Выбрано 1')).toBeVisible();

  await page.getByRole('button', { name: 'Выделить цветом' }).click();
  await page.getByRole('menuitem', { name: 'Голубой' }).click();
  await page.getByRole('button', { name: 'Сбросить все' }).click();
  await expect.poll(parcels).toEqual(['P1', 'P2', 'P3', 'P4']);
  // The style holds the colour as decimal numbers. P3 was selected but hidden when the mark was
  // set, so it stays plain.
  expect(['P1', 'P2', 'P3'].map((parcel) => fillOf(parcel).includes('208, 232, 255'))).toEqual([true, false, false]);
  await expect.element(page.getByText('Выбрано 2')).toBeVisible();

  // P1 and P3 are selected; with P3 hidden again the deletion may take only P1.
  await untick('Данные УЛ', 'чайник');
  await page.getByRole('button', { name: 'Удалить', exact: true }).click();
  await expect.poll(parcels).toEqual(['P2', 'P4']);
  await expect.element(page.getByText(/Выбрано/)).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Сбросить все' }).click();
  await expect.poll(parcels).toEqual(['P2', 'P3', 'P4']);
  // P3 outlived the deletion, and so did its selection.
  await expect.element(page.getByText('Выбрано 1')).toBeVisible();
});

// P3 and P4 are deleted while P1 and P2 stay hidden, so the table is empty with its filter still
// on.
test('a filter whose rows have all been deleted can still be taken away', async () => {
  await renderPart(<Host />);
  await untick('Данные УЛ', 'кабель');
  // The value list has a box of the same name, but it is closed by now.
  await page.getByRole('checkbox', { name: 'Выбрать все' }).click();
  await page.getByRole('button', { name: 'Удалить', exact: true }).click();
  await expect.element(page.getByText('Нет строк по выбранным фильтрам')).toBeVisible();
  await page.getByRole('button', { name: 'Сбросить все' }).click();
  await expect.poll(parcels).toEqual(['P1', 'P2']);
});

test('after a row is deleted by keyboard the focus is on the next one', async () => {
  await renderPart(<Host />);
  (page.getByRole('button', { name: 'Удалить строку' }).nth(1).element() as HTMLElement).focus();
  // The first Enter deletes P2 and the focus passes to P3's button, so the second deletes P3. If
  // the focus were lost, P3 would remain.
  await userEvent.keyboard('{Enter}{Enter}');
  await expect.poll(parcels).toEqual(['P1', 'P4']);
});
