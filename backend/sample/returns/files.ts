/*
 * Lays out returns data as rows of cells and turns such rows into the bytes of an Excel file. Both
 * grid functions return the shape that excelFile takes, so a caller pairs one of them with a file
 * name.
 */
import type { ParsedPackingList, ShipmentPair } from '@/lib/returns/types';

type Grid = readonly (readonly unknown[])[];

const SHIPMENT_HEADINGS = ['Номер п/п', 'Грузовое место', 'Номер посылки'];
const PACKING_LIST_HEADINGS = [
  ...SHIPMENT_HEADINGS,
  'Аэропорт назначения',
  'Вес факт.',
  'Объем факт.',
  'Категория',
  'Наименование',
  'кол-во',
  'Стоимость',
];

export function shipmentGrid(pairs: readonly ShipmentPair[]): Grid {
  return [
    ['Документ отправка, Калининград'],
    SHIPMENT_HEADINGS,
    ...pairs.map(({ cargoPlace, parcel }, index) => [index + 1, cargoPlace, parcel]),
  ];
}

export function packingListGrid({ ulNumber, ulDate, sheet }: ParsedPackingList): Grid {
  // Title, empty row and headings come first, so goods start in the fourth row. The cells of a row
  // must keep the order of PACKING_LIST_HEADINGS.
  return [
    [`Упаковочный лист № ${ulNumber} от ${ulDate}`],
    [],
    PACKING_LIST_HEADINGS,
    ...sheet.rows.map((row) => [
      Number(row.rowNum),
      row.cargoPlace,
      row.parcel,
      row.airport,
      row.weight,
      row.volume,
      row.category,
      row.name,
      row.qty,
      row.cost,
    ]),
  ];
}

/** An Excel file, of the old kind when it is named so. */
export async function excelFile(fileName: string, grid: Grid): Promise<Uint8Array<ArrayBuffer>> {
  const { utils, write } = await import('@e965/xlsx');
  const book = utils.book_new(utils.aoa_to_sheet(grid.map((row) => [...row])), 'Лист1');
  // The ending is matched in lower case: "a.xls" gives biff8, while "a.xlsx" and "a.XLS" give
  // xlsx.
  return new Uint8Array(write(book, { type: 'array', bookType: fileName.endsWith('.xls') ? 'biff8' : 'xlsx' }));
}
