/*
 * Defines the columns of the customs tables and works out their summary rows. The column keys name
 * properties of the rows, and the totals use the same keys, so a summary falls under the right
 * columns. `sumCustomsRows` adds up the rows, and the two summary functions turn its result into a
 * row.
 */
import { fixedRu } from '@/lib/format/numbers';
import { parseAmount } from '@/lib/payments/amounts';
import type { FixRow, ReturnsRow, SheetColumn } from '@/lib/returns/types';

const column = (key: string, label: string): SheetColumn => ({ key, label });

export const PROFORMA_TABLE_COLUMNS = [
  column('num', '№ П/П'),
  column('id', 'ID Посылки'),
  column('parcel', 'Номер посылки'),
  column('name', 'Наименование'),
  column('qty', 'Кол-во'),
  column('weight', 'Вес'),
  column('cost', 'Стоимость'),
];

export const SPECIFICATION_TABLE_COLUMNS = [...PROFORMA_TABLE_COLUMNS, column('tdNumber', 'Номер ТД')];

export const WRITEOFF_TABLE_COLUMNS = [
  column('num', '№'),
  column('rowNum', 'Номер п/п по УЛ'),
  column('id', 'ID Посылки'),
  column('parcel', 'Номер посылки'),
  column('airport', 'Аэропорт назначения'),
  column('weight', 'Вес факт.'),
  column('volume', 'Объем факт.'),
  column('category', 'Категория'),
  column('name', 'Наименование'),
  column('qty', 'кол-во'),
  column('cost', 'Стоимость'),
];

/**
 * Instructions take the write-off columns without these, so a column added there appears in both
 * tables unless its key is listed here.
 */
const NOT_IN_INSTRUCTIONS: ReadonlySet<string> = new Set(['airport', 'volume', 'category']);
export const INSTRUCTION_TABLE_COLUMNS = WRITEOFF_TABLE_COLUMNS.filter(({ key }) => !NOT_IN_INSTRUCTIONS.has(key));

/**
 * `places` has no column of its own; the summary puts it as text under 'name'.
 */
export interface CustomsTotals {
  /** Cargo places. */
  places: number;
  qty: number;
  weight: number;
  cost: number;
}

export function sumCustomsRows(rows: readonly FixRow[]): CustomsTotals {
  // Rounding to hundredths removes what binary fractions leave behind: 0.1 + 0.2 adds up to
  // 0.30000000000000004 and comes out as 0.3.
  const sum = (key: 'qty' | 'weight' | 'cost') =>
    Math.round(rows.reduce((total, row) => total + parseAmount(row[key]), 0) * 100) / 100;
  // Each packing list numbers its places anew.
  const places = new Set(rows.filter(({ id }) => id).map(({ ul, id }) => JSON.stringify([ul, id]))).size;
  // Rows with the same list and id are one place: id 5 twice in list 1 and once in list 2 makes 2
  // places. If no row has an id, every row counts as a place.
  return { places: places || rows.length, qty: sum('qty'), weight: sum('weight'), cost: sum('cost') };
}

const placesText = ({ places }: CustomsTotals) => `Итого: грузовых мест ${places}`;

export const specificationSummary = (totals: CustomsTotals): ReturnsRow => ({ ...totals, name: placesText(totals) });

/**
 * Weight and cost become text with two decimals. They must follow the spread, or the plain numbers
 * would overwrite them.
 */
export const proformaSummary = (totals: CustomsTotals): ReturnsRow => ({
  ...specificationSummary(totals),
  weight: fixedRu(totals.weight, 2),
  cost: fixedRu(totals.cost, 2),
});
