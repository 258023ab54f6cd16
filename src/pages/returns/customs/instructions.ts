import type { ReturnsWorkbook, TdDraft, WriteoffRow } from '@/lib/returns/types';
import { ulNumberOfId } from '@/lib/returns/ulNumbers';
import { isOwnCompanyCarrier, type ReturnsCarrier } from './carriers';
import { INSTRUCTION_SHARED_KEY, normalizeSpecificationDraft, resolveInstructionHeader } from './customsTexts';
import { ulNumberForms } from './goodsNames';
import { buildWriteoffSheets, restoreWriteoffSheets } from './prepareCustoms';

/** For the carrier of one packing list ("поручение"). */
export interface CustomsInstruction {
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

/** For each packing list that an outside carrier takes; their numbers go on from that of the first. */
export function buildInstructions(
  workbook: ReturnsWorkbook,
  carriers: ReadonlyMap<string, ReturnsCarrier>,
  draft: TdDraft,
  current = buildWriteoffSheets(workbook),
): CustomsInstruction[] {
  const writeoffs = current.length > 0 ? current : restoreWriteoffSheets(workbook);
  const sheets = new Map(workbook.sheets.map((sheet) => [ulNumberOfId(sheet.id), sheet]));
  const carried = writeoffs.flatMap((writeoff) => {
    const sheet = ulNumberForms(writeoff.ulNumber)
      .map((form) => sheets.get(form))
      .find(Boolean);
    const carrier = carriers.get(sheet?.carrierId ?? '');
    return carrier && !isOwnCompanyCarrier(carrier) ? { ...writeoff, carrier } : [];
  });
  const [first] = carried;
  if (!first) return [];

  const texts = workbook.tdPrepared?.draft;
  const specification = normalizeSpecificationDraft(draft.specification ?? texts?.specification ?? {});
  const entries = draft.poruchenie ?? texts?.poruchenie ?? {};
  const firstEntry = entries[first.ulNumber];
  const shared = entries[INSTRUCTION_SHARED_KEY];
  const base = readWholeNumber(firstEntry?.number) ?? readWholeNumber(shared?.number) ?? first.sheetNumber;

  return carried.map(({ ulNumber, carrier, rows, sheetNumber, tdNumber }, index) => {
    const entry = entries[ulNumber];
    const { number, ...header } = resolveInstructionHeader(specification, sheetNumber, {
      number: String(base + index),
      date: entry?.date,
      contractNumber: entry?.contractNumber || firstEntry?.contractNumber || shared?.contractNumber,
      contractDate: entry?.contractDate || firstEntry?.contractDate || shared?.contractDate,
    });
    return {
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
