import { sortBy } from '@/lib/lists/sorting';
import { mergeTdDrafts } from '@/lib/returns/customsMerge';
import { earlierWriteoffRows } from '@/lib/returns/preparedWriteoffs';
import { ulRowInItog } from '@/lib/returns/rowKeys';
import { FIX_SORT_KEYS, sortSheetRows } from '@/lib/returns/sheetSorting';
import { dataRows } from '@/lib/returns/sheets';
import { dropSummaryRows } from '@/lib/returns/summaryRows';
import type {
  CustomsCell,
  FixRow,
  ReturnsSheet,
  ReturnsWorkbook,
  TdDraft,
  TdPrepared,
  WriteoffRow,
  WriteoffSheet,
} from '@/lib/returns/types';
import {
  bareUlNumber,
  isNamedUl,
  isUnreadUl,
  ulNumberOfId,
  ulNumbersInUse,
  ulSheetNumberAndDate,
} from '@/lib/returns/ulNumbers';
import { asText } from '@/lib/wire/record';
import { defaultSpecificationDraft, fieldDate, normalizeSpecificationDraft, proformaView } from './customsTexts';
import { buildGoodsNameIndex, findGoodsName, goodsName, ulNumberForms } from './goodsNames';
import { ruDay } from './ruDates';

// What the customs papers list, worked out of the workbook.

export interface IncludedUlSheet {
  sheet: ReturnsSheet;
  /** As printed. Itog, and all that is looked up, goes by the number in the sheet's id. */
  ulNumber: string;
}

/** The packing lists that take part in the customs papers, in the order of their numbers. */
export function listIncludedUlSheets(workbook: ReturnsWorkbook): IncludedUlSheet[] {
  const { itogControlKeys, excludedUlNumbers } = workbook;
  const inUse = ulNumbersInUse(workbook);
  const included = workbook.sheets.flatMap((sheet) => {
    const idNumber = ulNumberOfId(sheet.id);
    if (!idNumber || excludedUlNumbers.has(idNumber)) return [];
    const takesPart =
      isNamedUl(idNumber, inUse) ||
      dropSummaryRows(sheet.rows).some((row) => ulRowInItog(row, idNumber, itogControlKeys));
    return takesPart ? { sheet, ulNumber: ulSheetNumberAndDate(sheet).ulNumber } : [];
  });
  return sortBy(included, ({ ulNumber }) => ulNumber, 'asc', { numericRuns: true });
}

/** What is missing before the papers can be drawn up. */
export function checkTdPreparation(workbook: ReturnsWorkbook): string[] {
  const hasFix = dataRows(workbook, 'fix').length > 0;
  return [
    ...(hasFix ? [] : ['Создайте лист FIX (кнопка «Создать FIX» на вкладке итог).']),
    ...listIncludedUlSheets(workbook)
      .filter(({ sheet }) => !sheet.tdNumber?.trim())
      .map(({ ulNumber }) => `Укажите номер ТД для УЛ ${ulNumber}.`),
  ];
}

export function firstTdNumber(workbook: ReturnsWorkbook): string {
  for (const { sheet } of listIncludedUlSheets(workbook)) {
    const number = sheet.tdNumber?.trim();
    if (number) return number;
  }
  return '';
}

function customsCell(value: unknown): CustomsCell {
  if (typeof value === 'number') return value;
  return typeof value === 'boolean' ? Number(value) : String(value ?? '');
}

/** Of the packing list that itog calls so; nothing when there is no such list. */
function tdNumberFinder(workbook: ReturnsWorkbook): (ul: string) => string | undefined {
  const tdNumbers = new Map<string, string>();
  for (const { id, tdNumber } of workbook.sheets) {
    for (const form of ulNumberForms(ulNumberOfId(id))) tdNumbers.set(form, tdNumber?.trim() ?? '');
  }
  return (ul) => tdNumbers.get(bareUlNumber(ul)) ?? tdNumbers.get(ul);
}

export function buildFixRows(workbook: ReturnsWorkbook): FixRow[] {
  const tdNumberOf = tdNumberFinder(workbook);
  return sortSheetRows(dataRows(workbook, 'fix'), FIX_SORT_KEYS).map((row, index) => {
    const ul = asText(row.ul);
    return {
      num: index + 1,
      ul,
      line: asText(row.line),
      id: asText(row.id),
      parcel: asText(row.parcel),
      name: goodsName(row),
      qty: customsCell(row.qty),
      weight: customsCell(row.weight),
      cost: customsCell(row.cost),
      tdNumber: tdNumberOf(ul) ?? asText(row.tdNumber),
      seal: asText(row.seal),
    };
  });
}

const BY_ROW_NUMBER = [{ key: 'rowNum', dir: 'asc' }] as const;

/** The rows of a packing list that went into itog. */
export function buildWriteoffRows(
  workbook: ReturnsWorkbook,
  sheet: ReturnsSheet,
  ulNumber: string,
  names = buildGoodsNameIndex(workbook),
): WriteoffRow[] {
  const idNumber = ulNumberOfId(sheet.id);
  const rows = dropSummaryRows(sheet.rows).filter((row) => ulRowInItog(row, idNumber, workbook.itogControlKeys));
  return sortSheetRows(rows, BY_ROW_NUMBER).map((row, index) => {
    const [rowNum, parcel] = [asText(row.rowNum), asText(row.parcel)];
    return {
      num: index + 1,
      ulNumber,
      rowNum,
      line: rowNum,
      id: asText(row.cargoPlace),
      parcel,
      airport: asText(row.airport),
      weight: customsCell(row.weight),
      volume: customsCell(row.volume),
      category: asText(row.category) || '<>',
      name: findGoodsName(names, idNumber, rowNum, parcel) || goodsName(row) || asText(row.name),
      qty: customsCell(row.qty),
      cost: customsCell(row.cost),
    };
  });
}

/** A write-off with its packing list. */
export interface ListWriteoff extends WriteoffSheet {
  /** Of the list's sheet. */
  sheetId: string;
}

/**
 * One for each packing list that takes part, by its rows as they are now. While these are not loaded, those of the last
 * preparation stand in, without the parcels that itog has lost since. A list without any rows keeps its number, which
 * leaves a gap.
 */
export function buildWriteoffSheets(workbook: ReturnsWorkbook): ListWriteoff[] {
  const names = buildGoodsNameIndex(workbook);
  const earlier = earlierWriteoffRows(workbook);
  const earlierRows = ({ id }: ReturnsSheet): WriteoffRow[] =>
    earlier(id).rows.map((row, index) => ({
      ...row,
      num: index + 1,
      name: findGoodsName(names, ulNumberOfId(id), row.rowNum, row.parcel) || row.name,
    }));
  return listIncludedUlSheets(workbook)
    .map(({ sheet, ulNumber }, index) => ({
      sheetId: sheet.id,
      ulNumber,
      tdNumber: (sheet.tdNumber ?? '').trim(),
      sheetNumber: index + 1,
      rows: isUnreadUl(sheet) ? earlierRows(sheet) : buildWriteoffRows(workbook, sheet, ulNumber, names),
    }))
    .filter(({ rows }) => rows.length > 0);
}

/** The declaration in the head of the goods list. One that was a packing list's follows its correction; any other was typed. */
function headerTdNumber(workbook: ReturnsWorkbook, headerTd: string | undefined): string {
  const ofList = workbook.tdPrepared?.fixRows.find(({ tdNumber }) => tdNumber === headerTd);
  return (ofList ? tdNumberFinder(workbook)(ofList.ul) : headerTd) || firstTdNumber(workbook);
}

/** What was typed stays. Only the day on which the papers were last drawn up gives way to today. */
function preparedDraft(workbook: ReturnsWorkbook): TdDraft {
  const { tdDraft, tdPrepared } = workbook;
  const { specification: typed = {}, proforma = {} } = mergeTdDrafts(tdPrepared?.draft, tdDraft) ?? {};
  const isLastDay = tdPrepared && fieldDate('fts', typed.fts) === ruDay(new Date(tdPrepared.preparedAt));
  const specification = normalizeSpecificationDraft({
    ...defaultSpecificationDraft(),
    ...typed,
    fts: isLastDay ? undefined : typed.fts,
    headerTd: headerTdNumber(workbook, typed.headerTd?.trim()),
  });
  return { specification, proforma: proformaView(specification, proforma) };
}

const listedParcels = (writeoffs: readonly WriteoffSheet[]): string =>
  writeoffs
    .flatMap(({ ulNumber, rows }) => rows.map(({ parcel }) => `${ulNumber} ${parcel}`))
    .sort()
    .join();

/** Whether the papers would list anything else now than when they were drawn up. */
export function isOutdated(
  workbook: ReturnsWorkbook,
  { fixRows, writeoffs }: TdPrepared,
  writeoffsNow: readonly WriteoffSheet[] = buildWriteoffSheets(workbook),
): boolean {
  const now = buildFixRows(workbook);
  const isSame = (row: FixRow, place: number) =>
    Object.entries(row).every(([field, value]) => value === fixRows[place]?.[field as keyof FixRow]);
  if (fixRows.length === 0) return false;
  return (
    now.length !== fixRows.length || !now.every(isSame) || listedParcels(writeoffsNow) !== listedParcels(writeoffs)
  );
}

/** Fails with all that is missing, a line for each. */
export function prepareCustomsData(workbook: ReturnsWorkbook): TdPrepared {
  const faults = checkTdPreparation(workbook);
  if (faults.length > 0) throw new Error(faults.join('\n'));

  return {
    preparedAt: new Date().toISOString(),
    fixRows: buildFixRows(workbook),
    writeoffs: buildWriteoffSheets(workbook).map(({ sheetId: _, ...writeoff }) => writeoff),
    draft: preparedDraft(workbook),
  };
}
