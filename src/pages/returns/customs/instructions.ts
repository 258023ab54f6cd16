import { isUlSheet } from '@/lib/returns/columns';
import { findSheet } from '@/lib/returns/sheets';
import type { ReturnsWorkbook, TdDraft, WriteoffRow } from '@/lib/returns/types';
import { ulNumberOfId, ulSheetNumberAndDate } from '@/lib/returns/ulNumbers';
import { isOwnCompanyCarrier, type ReturnsCarrier } from './carriers';
import { INSTRUCTION_SHARED_KEY, normalizeSpecificationDraft, resolveInstructionHeader } from './customsTexts';
import { buildWriteoffSheets, type ListWriteoff } from './prepareCustoms';

/** For the carrier of one packing list ("поручение"). */
export interface CustomsInstruction {
  /** Of the packing list. */
  sheetId: string;
  /** As printed. */
  ulNumber: string;
  carrier: ReturnsCarrier;
  rows: WriteoffRow[];
  assignmentNumber: string;
  date: string;
  contractNumber: string;
  contractDate: string;
  /** Number of the write-off sheet. */
  writeoffNumber: number;
  tdNumber: string;
}

/** The whole number at the start of a text. */
export function readWholeNumber(text: string | undefined): number | null {
  const number = Number.parseInt(text ?? '', 10);
  return Number.isNaN(number) ? null : number;
}

type Carriers = ReadonlyMap<string, ReturnsCarrier>;

const carrierOf = (workbook: ReturnsWorkbook, carriers: Carriers, { sheetId }: ListWriteoff) =>
  carriers.get(findSheet(workbook, sheetId)?.carrierId ?? '');

/** The packing lists for which nobody has chosen a carrier, as printed. */
export const uncarriedUls = (workbook: ReturnsWorkbook, carriers: Carriers, writeoffs: readonly ListWriteoff[]) =>
  writeoffs.filter((writeoff) => !carrierOf(workbook, carriers, writeoff)).map(({ ulNumber }) => ulNumber);

/** For each packing list that an outside carrier takes; their numbers go on from that of the first. */
export function buildInstructions(
  workbook: ReturnsWorkbook,
  carriers: Carriers,
  draft: TdDraft,
  writeoffs = buildWriteoffSheets(workbook),
): CustomsInstruction[] {
  const carried = writeoffs.flatMap((writeoff) => {
    const carrier = carrierOf(workbook, carriers, writeoff);
    return carrier && !isOwnCompanyCarrier(carrier) ? { ...writeoff, carrier } : [];
  });
  const [first] = carried;
  if (!first) return [];

  const texts = workbook.tdPrepared?.draft;
  const specification = normalizeSpecificationDraft(draft.specification ?? texts?.specification ?? {});
  const entries = draft.poruchenie ?? texts?.poruchenie ?? {};
  const firstEntry = entries[ulNumberOfId(first.sheetId)];
  const shared = entries[INSTRUCTION_SHARED_KEY];
  const base = readWholeNumber(firstEntry?.number) ?? readWholeNumber(shared?.number) ?? first.sheetNumber;

  return carried.map(({ sheetId, ulNumber, carrier, rows, sheetNumber, tdNumber }, index) => {
    const entry = entries[ulNumberOfId(sheetId)];
    const { number, ...header } = resolveInstructionHeader(specification, sheetNumber, {
      number: String(base + index),
      date: entry?.date,
      contractNumber: entry?.contractNumber || firstEntry?.contractNumber || shared?.contractNumber,
      contractDate: entry?.contractDate || firstEntry?.contractDate || shared?.contractDate,
    });
    return {
      sheetId,
      ulNumber,
      carrier,
      rows,
      assignmentNumber: number,
      ...header,
      writeoffNumber: sheetNumber,
      tdNumber,
    };
  });
}

/**
 * The texts for the server, which knows packing lists by their printed numbers. Here the texts of instructions are kept by
 * the number in the list's id, which nobody changes.
 */
export function withPrintedNumbers(texts: TdDraft, { sheets }: ReturnsWorkbook): TdDraft {
  const { poruchenie } = texts;
  if (!poruchenie) return texts;
  const printed = new Map(
    sheets.filter(isUlSheet).map((sheet) => [ulNumberOfId(sheet.id), ulSheetNumberAndDate(sheet)]),
  );
  const entries = Object.entries(poruchenie).flatMap(([number, entry]) => {
    const key = number === INSTRUCTION_SHARED_KEY ? number : printed.get(number)?.ulNumber;
    return key === undefined ? [] : [[key, entry] as const];
  });
  return { ...texts, poruchenie: Object.fromEntries(entries) };
}
