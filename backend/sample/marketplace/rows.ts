/*
 * Turns marketplace records into the flat rows of an answer, with dates as text and sums worked
 * out from the lines. The functions keep no state: the caller first collects the returned box
 * numbers or the result of sentBoxes, then passes that lookup in for each row, so the stores
 * aren't searched again.
 */
import type { WireRecord } from '@/lib/wire/record';
import { timeText } from '../calendar';
import type { ClaimsRevision, Inventory, InventoryLine, Marketplace, ReturnedGroup } from './records';

/**
 * An unknown amount counts as zero, and so does an empty list.
 */
const total = (amounts: readonly (number | null)[]): number =>
  amounts.reduce<number>((sum, next) => sum + (next ?? 0), 0);

export function inventoryRow({ id, createdAt, lines }: Inventory): WireRecord {
  return {
    inventoryNumber: id,
    inventoryCreatedAt: timeText(createdAt),
    boxCount: new Set(lines.map((line) => line.boxNumber)).size,
    totalPriceRub: total(lines.map((line) => line.priceRub)),
  };
}

export function inventoryLine(
  { id, createdAt }: Inventory,
  line: InventoryLine,
  returned: ReadonlySet<string>,
): WireRecord {
  // A return is noted by box, so one returned box sets the price after return to 0 for all its
  // lines.
  const isReturned = returned.has(line.boxNumber);
  return {
    ...line,
    inventoryNumber: id,
    inventoryCreatedAt: timeText(createdAt),
    isReturned: isReturned ? 'Да' : '',
    priceRubAfterReturn: isReturned ? 0 : line.priceRub,
  };
}

/** What the inventories say about a returned box, by its number. */
export type SentBoxes = ReadonlyMap<string, WireRecord>;

export function sentBoxes({ inventories }: Marketplace): SentBoxes {
  const boxes = new Map<string, WireRecord>();
  for (const { id, lines } of inventories.newestFirst()) {
    for (const { boxNumber, rowNumber, description, priceRub } of lines) {
      // Inventories come newest first, so the first entry kept is that of the newest inventory
      // naming the box. Within it, the first line of the box stands for the whole box, price
      // included.
      if (boxes.has(boxNumber)) continue;
      boxes.set(boxNumber, {
        inboundInventoryNumber: id,
        inboundRowNumber: rowNumber,
        inboundTitle: description,
        inboundPriceRub: priceRub,
      });
    }
  }
  return boxes;
}

/**
 * Boxes are counted as matched when an inventory names them. A group made from nine lines has
 * three such boxes and one unknown, so boxCount is 4 and matchedCount 3.
 */
export function returnedRow(
  { documentNumber, batchId, uploadedAt, boxes }: ReturnedGroup,
  sent: SentBoxes,
): WireRecord {
  return {
    documentNumber,
    batchId,
    uploadedAt: timeText(uploadedAt),
    boxCount: boxes.length,
    matchedCount: boxes.filter(({ boxId }) => sent.has(boxId)).length,
    totalAmountRub: total(boxes.map(({ amountRub }) => amountRub)),
  };
}

export function claimsRow({ id, sourceFilename, uploadedAt, lines }: ClaimsRevision, isActive: boolean): WireRecord {
  return {
    revisionId: id,
    revisionNumber: id,
    sourceFilename,
    uploadedAt: timeText(uploadedAt),
    isActive,
    itemCount: lines.length,
    totalAmountRub: total(lines.map((line) => line.priceRub)).toFixed(2),
  };
}
