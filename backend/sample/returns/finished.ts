/*
 * Turns a processed returns workbook into one that is translated, given carriers and declarations,
 * and ready to print. The sheets are edited first, then a FIX sheet is built from the edited itog
 * sheet and the whole is recomputed. The printable rows are read from that recomputed workbook, so
 * the order of these steps matters. Declaration numbers travel on the packing list sheets, from
 * which the FIX rows and the write-offs pick them up.
 */
import { buildFixSheet, recomputeItogAndFix } from '@/lib/returns/recompute';
import { dataRows, findSheet } from '@/lib/returns/sheets';
import type {
  CustomsCell,
  FixRow,
  ReturnsRow,
  ReturnsSheet,
  ReturnsWorkbook,
  WriteoffSheet,
} from '@/lib/returns/types';
import { asText } from '@/lib/wire/record';
import { russianDay } from '../calendar';
import { translateGoods } from './goods';
import type { Carrier } from './records';

/**
 * Used in turn, one for every 40 rows: counted from 0, rows 15, 55, 95 and 135 get the four
 * colours, and row 175 starts again with the first.
 */
const MARKS = ['#FFF1CC', '#D9EAD2', '#F6DCE6', '#D0E8FF'];

/** What people make of a result until its papers can be printed: translated, with FIX, carriers and declarations. */
export function finishedWorkbook(
  processed: ReturnsWorkbook,
  carriers: readonly Carrier[],
  made: Date,
): ReturnsWorkbook {
  const day = russianDay(made);
  const lists = processed.sheets.filter(({ id }) => id.startsWith('ul-'));
  const edited = processed.sheets.map((sheet): ReturnsSheet => {
    if (sheet.id === 'itog') return { ...sheet, rows: sheet.rows.map(translatedRow) };
    // Found by reference, which works because `lists` was filtered from the same array and holds
    // the same objects. The place also decides the carrier and the declaration number.
    const place = lists.indexOf(sheet);
    if (place < 0) return sheet;
    // Carriers are dealt out in turn: with two of them, the lists at places 0, 1 and 2 get the
    // first, the second and the first again.
    const carrierId = String(carriers[place % carriers.length]?.id);
    return { ...sheet, carrierId, tdNumber: declarationNumber(made, place), tdDate: day };
  });
  // Searched among the edited sheets, not the processed ones, so that FIX is built from rows that
  // already have their translation. Without an itog sheet no FIX sheet is added.
  const itog = findSheet({ ...processed, sheets: edited }, 'itog');
  const sheets = itog ? [...edited, buildFixSheet(itog)] : edited;
  const workbook = recomputeItogAndFix({ ...processed, sheets });
  const marks = {
    productEaeu: 'ТОВАР ЕАЭС',
    exportPermit: `ВЫВОЗ РАЗРЕШЕН      ${day}`,
    zpu: '01 ЗПУ №',
    fts: `02 ФТС № от ${day}`,
  };
  const title = `Спецификация №1 от ${day} к CMR б/н от ${day}`;
  // The header carries the number of place 0, the same one that the first packing list got above.
  const draft = {
    specification: { ...marks, title, headerTd: declarationNumber(made, 0) },
    proforma: { ...marks, title: `Счет-проформа №1 от ${day}` },
  };
  const tdPrepared = {
    preparedAt: made.toISOString(),
    fixRows: fixRows(workbook),
    writeoffs: writeoffs(workbook),
    draft,
  };
  return { ...workbook, tdDraft: draft, tdPrepared };
}

function translatedRow(row: ReturnsRow, index: number): ReturnsRow {
  // A summary row stays as it is, but it still counts in the index by which rows are marked.
  if (row._isSummary) return row;
  const translated = { ...row, translate: translateGoods(asText(row.ulData)) };
  // Somebody has marked the rows to come back to.
  return index % 40 === 15 ? { ...translated, markColor: MARKS[Math.floor(index / 40) % MARKS.length] } : translated;
}

/** 8 digits, the date, 7 digits. */
function declarationNumber(made: Date, place: number): string {
  const [day, month, year = ''] = russianDay(made).split('.');
  // For 16.12.2026 and place 2 this gives 10012020/161226/3000102. The place alone keeps the
  // numbers of one day apart.
  return `10012020/${day}${month}${year.slice(2)}/${3_000_100 + place}`;
}

/**
 * Numbers stay numbers, so that they can still be added up; an amount typed as text, such as "2
 * шт", is passed on as text.
 */
const amount = (value: unknown): CustomsCell => (typeof value === 'number' ? value : asText(value));

const goodsName = (row: ReturnsRow): string => asText(row.translate) || asText(row.ulData);

const listsOf = (workbook: ReturnsWorkbook) => workbook.sheets.filter(({ id }) => id.startsWith('ul-'));

function fixRows(workbook: ReturnsWorkbook): FixRow[] {
  // Keyed by sheet id. A FIX row holds only the bare list number, so the lookup below puts the
  // "ul-" prefix back; a row whose list is not found gets an empty number.
  const declarations = new Map(listsOf(workbook).map(({ id, tdNumber }) => [id, tdNumber ?? '']));
  return dataRows(workbook, 'fix').map((row, index) => ({
    num: index + 1,
    ul: asText(row.ul),
    line: asText(row.line),
    id: asText(row.id),
    parcel: asText(row.parcel),
    name: goodsName(row),
    qty: amount(row.qty),
    weight: amount(row.weight),
    cost: amount(row.cost),
    tdNumber: declarations.get(`ul-${asText(row.ul)}`) ?? '',
    seal: asText(row.seal),
  }));
}

function writeoffs(workbook: ReturnsWorkbook): WriteoffSheet[] {
  // Goods names by parcel, so that write-offs use the translated ones. If a parcel occurs twice,
  // the later row wins; a parcel without a name here falls back to the name in its packing list.
  const names = new Map(dataRows(workbook, 'itog').map((row) => [asText(row.parcel), goodsName(row)]));
  // Each packing list gets a sheet, even if no row of it is in itog. `num` counts the kept rows
  // without gaps, while `rowNum` and `line` keep the row's number in the list: if rows 2 and 5 are
  // kept, they become 1 and 2.
  return listsOf(workbook).map(({ id, name: ulNumber, tdNumber }, place) => ({
    ulNumber,
    tdNumber: tdNumber ?? '',
    sheetNumber: place + 1,
    rows: dataRows(workbook, id)
      .filter((row) => row.inItog === 1)
      .map((row, index) => ({
        num: index + 1,
        ulNumber,
        rowNum: asText(row.rowNum),
        line: asText(row.rowNum),
        id: asText(row.cargoPlace),
        parcel: asText(row.parcel),
        airport: asText(row.airport),
        weight: amount(row.weight),
        volume: amount(row.volume),
        category: asText(row.category) || '<>',
        name: names.get(asText(row.parcel)) || asText(row.name),
        qty: amount(row.qty),
        cost: amount(row.cost),
      })),
  }));
}
