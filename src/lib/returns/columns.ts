/*
 * Sets which columns the sheets of a returns workbook have, in what order and under what headings.
 * A layout is a list of pairs: the key names a cell of the row, the label heads its column.
 * Layouts are looked up by sheet id, and the packing lists share one.
 */
import type { ReturnsSheet, SheetColumn } from './types';

/**
 * The order of the literal becomes the order of the columns. A key that looks like a whole number
 * would break this, as JavaScript lists such keys first.
 */
const columns = (labels: Record<string, string>): readonly SheetColumn[] =>
  Object.entries(labels).map(([key, label]) => ({ key, label }));

/** The sheet for the customs papers. */
export const FIX_COLUMNS = columns({
  num: 'номер',
  ul: 'УЛ',
  line: 'строка',
  id: 'ID',
  parcel: 'Номер посылки',
  ulData: 'Данные УЛ',
  translate: 'Перевод',
  qty: 'Кол-во',
  weight: 'Вес',
  cost: 'Стоимость',
  seal: 'Номер пломбы (места)',
  ulPlaces: 'Общее кол-во мест по УЛ',
  stop: 'STOP',
  chars: 'символов',
  control: 'Контрольное число',
});

export const ITOG_COLUMNS = [
  ...FIX_COLUMNS,
  ...columns({
    englishOnly: 'Только латиница',
    au585: 'AU585 или AG925',
    digitsOnly: 'Только цифры в F',
    pinkList: 'Розовый список',
  }),
];

export const KGD_COLUMNS = columns({
  num: 'номер',
  ul: 'УЛ',
  line: 'Строка',
  parcel: 'посылка',
  dupCount: 'Повторов',
});

export const PLOMBY_COLUMNS = columns({ parcel: 'Номер посылки', cargoPlace: 'Грузовое место' });

export const STOP_SHEET_COLUMNS = columns({ word: 'Наименование', matchMode: 'Совпадение', result: 'Результат' });

/**
 * The two mirror columns repeat headings from the left, so they need keys of their own.
 */
export const UL_SHEET_COLUMNS = columns({
  rowNum: 'Номер п/п',
  cargoPlace: 'Грузовое место',
  parcel: 'Номер посылки',
  airport: 'Пункт назначения',
  weight: 'Вес факт.',
  volume: 'Объем факт.',
  category: 'Категория',
  name: 'Наименование',
  qty: 'кол-во',
  cost: 'Стоимость',
  mark: 'отметка',
  rowNumMirror: 'Номер п/п',
  cargoMirror: 'Грузовое место',
  inItog: 'В итоге',
});

/** Carries the customs data in the saved form; never shown. */
export const RETURNS_META_SHEET_ID = '__workbook_meta__';

export const STOP_MATCH_MODE_LABELS = { exact: 'Точное совпадение', partial: 'Частичное совпадение' } as const;

const COLUMNS_BY_SHEET: Record<string, readonly SheetColumn[]> = {
  itog: ITOG_COLUMNS,
  kgd: KGD_COLUMNS,
  plomby: PLOMBY_COLUMNS,
  stop: STOP_SHEET_COLUMNS,
  fix: FIX_COLUMNS,
};

export const isUlSheet = ({ id }: Pick<ReturnsSheet, 'id'>): boolean => id.startsWith('ul-');

/** The fixed columns of a sheet; none for an unknown one. */
export function columnsForSheet(sheet: Pick<ReturnsSheet, 'id'>): readonly SheetColumn[] {
  // The prefix goes first, since packing lists have no entry in the table. An id such as
  // "__workbook_meta__" ends at the empty list.
  return isUlSheet(sheet) ? UL_SHEET_COLUMNS : (COLUMNS_BY_SHEET[sheet.id] ?? []);
}
