import { asText } from '@/lib/wire/record';
import { FIX_COLUMNS } from './columns';
import { normalizeUlSheets } from './normalize';
import { assignItogRowIds, itogControlNumber, withCells } from './rowKeys';
import { FIX_SORT_KEYS, sortSheetRows } from './sheetSorting';
import { findSheet, withRows } from './sheets';
import { stopJudge } from './stopWords';
import { dropSummaryRows } from './summaryRows';
import { itogTextFlags } from './textFlags';
import type { ReturnsRow, ReturnsSheet, ReturnsWorkbook } from './types';

/**
 * How many places each packing list has in itog, by its number: every cargo place once, and every row without one.
 * Rows of no packing list share the empty number.
 */
export function placesPerUl(itogRows: readonly ReturnsRow[]): Map<string, number> {
  const places = new Map<string, Set<unknown>>();
  for (const row of itogRows) {
    const ul = asText(row.ul);
    const ofList = places.get(ul) ?? new Set();
    places.set(ul, ofList.add(asText(row.id) || row));
  }
  return new Map(Array.from(places, ([ul, ofList]) => [ul, ofList.size]));
}

/** Works out the columns of itog that follow from the others. */
export function deriveItogColumns(rows: readonly ReturnsRow[], judge: (description: unknown) => string): ReturnsRow[] {
  const places = placesPerUl(rows);
  const derived = rows.map((row, index) =>
    withCells(row, {
      num: index + 1,
      ulPlaces: places.get(asText(row.ul)) ?? 0,
      stop: judge(row.ulData),
      chars: String(row.ulData ?? '').length,
      ...itogTextFlags(row.ulData),
    }),
  );
  return assignItogRowIds(derived);
}

/** A repeat of a parcel without a translation takes that of the same goods' last row. */
function shareTranslations(rows: readonly ReturnsRow[]): ReturnsRow[] {
  const goodsOf = (row: ReturnsRow) => `${itogControlNumber(row)}\n${asText(row.ulData)}`;
  const translations = new Map(rows.filter(itogControlNumber).map((row) => [goodsOf(row), asText(row.translate)]));
  return rows.map((row) =>
    asText(row.translate) ? row : withCells(row, { translate: translations.get(goodsOf(row)) ?? '' }),
  );
}

/** Brings itog and the marks of the packing lists up to date. Due after every change of itog or of the STOP words. */
export function recomputeItogSheet(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const itog = findSheet(workbook, 'itog');
  if (!itog) return workbook;
  const rows = deriveItogColumns(
    shareTranslations(dropSummaryRows(itog.rows)),
    stopJudge(findSheet(workbook, 'stop')?.rows),
  );
  return normalizeUlSheets({
    ...withRows(workbook, 'itog', rows),
    itogControlKeys: new Set(rows.map((row) => asText(row.control)).filter(Boolean)),
  });
}

/** The rows of itog themselves, by packing list and line; FIX shows fewer of their columns. */
export function buildFixSheet(itog: ReturnsSheet): ReturnsSheet {
  const rows = sortSheetRows(dropSummaryRows(itog.rows), FIX_SORT_KEYS);
  return { id: 'fix', name: 'FIX', columns: FIX_COLUMNS, rows };
}

/** Lets FIX follow itog, if there is one. */
export function refreshFix(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const itog = findSheet(workbook, 'itog');
  if (!itog || !findSheet(workbook, 'fix')) return workbook;
  return { ...workbook, sheets: workbook.sheets.map((sheet) => (sheet.id === 'fix' ? buildFixSheet(itog) : sheet)) };
}

export function recomputeItogAndFix(workbook: ReturnsWorkbook): ReturnsWorkbook {
  return refreshFix(recomputeItogSheet(workbook));
}
