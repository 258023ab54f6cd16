import { findSheet } from '@/lib/returns/sheets';
import type { ReturnsWorkbook, TdDraft, WriteoffRow } from '@/lib/returns/types';
import { ulNumberOfId } from '@/lib/returns/ulNumbers';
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

/** Each carrier has one contract, for all packing lists that it takes. */
export const contractKey = ({ id }: ReturnsCarrier): string => `carrier-${id}`;

/** For each packing list that an outside carrier takes; their numbers go on from the one that was typed. */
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
  const shared = entries[INSTRUCTION_SHARED_KEY];
  // Older sessions keep it with the packing list that came first then.
  const numbers = [shared, ...carried.map(({ sheetId }) => entries[ulNumberOfId(sheetId)])];
  const base =
    numbers.map((entry) => readWholeNumber(entry?.number)).find((number) => number !== null) ?? first.sheetNumber;

  return carried.map(({ sheetId, ulNumber, carrier, rows, sheetNumber, tdNumber }, index) => {
    const entry = entries[ulNumberOfId(sheetId)];
    const contract = entries[contractKey(carrier)];
    const { number, ...header } = resolveInstructionHeader(specification, sheetNumber, {
      number: String(base + index),
      date: entry?.date,
      contractNumber: contract?.contractNumber || entry?.contractNumber || shared?.contractNumber,
      contractDate: contract?.contractDate || entry?.contractDate || shared?.contractDate,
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
 * The texts for the server, with the heads of the instructions as they are shown: it knows packing lists by their printed
 * numbers, and fills what is left out by rules of its own. The shared one is for the instruction that is fetched.
 */
export function withPrintedNumbers(
  texts: TdDraft,
  instructions: readonly CustomsInstruction[],
  fetched = instructions[0],
): TdDraft {
  const heads = instructions.map((instruction) => [instruction.ulNumber, headOf(instruction)]);
  const shared = fetched ? [[INSTRUCTION_SHARED_KEY, headOf(fetched)]] : [];
  return { ...texts, poruchenie: Object.fromEntries([...heads, ...shared]) };
}

const headOf = ({ assignmentNumber: number, date, contractNumber, contractDate }: CustomsInstruction) => ({
  number,
  date,
  contractNumber,
  contractDate,
});
