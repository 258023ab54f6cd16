import { utils, write } from '@e965/xlsx';

/** A workbook as accounting programs write it: of today, or of the old binary kind. */
export function workbookBytes(rows: readonly (readonly unknown[])[], bookType: 'xlsx' | 'biff8' | 'biff5' = 'xlsx') {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet([...rows].map((row) => [...row])), 'Лист1');
  return new Uint8Array(write(book, { type: 'array', bookType }));
}
