import { refreshFix } from '@/lib/returns/recompute';
import { assignItogRowIds, itogRowKeyCandidates, returnsRowKey, withCells } from '@/lib/returns/rowKeys';
import { dataRows, withRows } from '@/lib/returns/sheets';
import { dropSummaryRows } from '@/lib/returns/summaryRows';
import { hasCyrillicText, hasLatinText, isCyrillicOnly } from '@/lib/returns/textFlags';
import type { ReturnsRow, ReturnsWorkbook } from '@/lib/returns/types';
import { asText } from '@/lib/wire/record';

export interface TranslationItem {
  rowKey: string;
  text: string;
}

/** The descriptions with Latin letters, translated already or not. */
export function collectTranslationItems(itogRows: readonly ReturnsRow[]): TranslationItem[] {
  return assignItogRowIds(dropSummaryRows(itogRows))
    .map((row) => ({ rowKey: returnsRowKey(row), text: asText(row.ulData) }))
    .filter(({ text }) => hasLatinText(text));
}

/** Whether an answer of the service is a translation, and not the text itself or something in another alphabet. */
export function isAcceptableTranslation(source: string, translation: string): boolean {
  const from = source.trim();
  const to = translation.trim();
  if (!to) return false;
  if (hasLatinText(from)) return hasCyrillicText(to) || to.toLowerCase() !== from.toLowerCase();
  return to === from || (isCyrillicOnly(from) && isCyrillicOnly(to));
}

/** Puts new texts into "Перевод"; rows without one stay as they are. */
function translateRows(workbook: ReturnsWorkbook, textOf: (row: ReturnsRow) => string | undefined): ReturnsWorkbook {
  const rows = assignItogRowIds(dataRows(workbook, 'itog'));
  const translated = rows.map((row) => {
    const translate = textOf(row);
    return translate && translate !== asText(row.translate) ? withCells(row, { translate }) : row;
  });
  if (translated.every((row, index) => row === rows[index])) return workbook;
  return refreshFix(withRows(workbook, 'itog', translated));
}

/** A Russian description is its own translation. */
function russianText(row: ReturnsRow): string | undefined {
  const text = asText(row.ulData);
  return isCyrillicOnly(text) ? text : undefined;
}

export function fillCyrillicTranslations(workbook: ReturnsWorkbook): { workbook: ReturnsWorkbook; changed: boolean } {
  const filled = translateRows(workbook, russianText);
  return { workbook: filled, changed: filled !== workbook };
}

/** Lays translations over itog, each found by any key of its row. */
export function applyItogTranslations(
  workbook: ReturnsWorkbook,
  translations: ReadonlyMap<string, string>,
): ReturnsWorkbook {
  if (!translations.size) return workbook;
  return translateRows(workbook, (row) => {
    const key = itogRowKeyCandidates(row).find((candidate) => translations.get(candidate)?.trim());
    const answer = key && translations.get(key)?.trim();
    const isGood = answer && isAcceptableTranslation(asText(row.ulData), answer);
    return russianText(row) ?? (isGood ? answer : undefined);
  });
}
