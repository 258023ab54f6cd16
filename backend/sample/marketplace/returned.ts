import { shiftDay } from '../calendar';
import type { Inventory, ReturnedBox, ReturnedGroup } from './records';

const GROUPS = 26;
/** The one that has neither document nor batch: there can be no second. */
const NAMELESS = 20;

/** Some came back under a document, some in a batch, some with both. */
export function buildReturned(inventories: readonly Inventory[], now: Date): ReturnedGroup[] {
  return Array.from({ length: GROUPS }, (_, index) => {
    const id = index + 1;
    const lines = inventories[index * 5]?.lines ?? [];
    return {
      id,
      documentNumber: index % 3 === 1 || index === NAMELESS ? null : `ВГ-${310 + index}`,
      batchId: index % 3 === 0 || index === NAMELESS ? null : 40 + index,
      uploadedAt: shiftDay(now, (index - GROUPS) * 4, 10 + (index % 7), 15),
      boxes: boxesOf(
        lines.map((line) => line.boxNumber),
        id,
      ),
    };
  });
}

/** The boxes, and one that stands in no inventory. */
export function boxesOf(boxNumbers: readonly string[], seed: number): ReturnedBox[] {
  return [...new Set(boxNumbers), `90${String(seed).padStart(9, '0')}`].map((boxId, index) => ({
    boxId,
    cargoNumber: '',
    description: '',
    amountRub: 600 + ((seed * 7 + index * 13) % 40) * 75.5,
  }));
}
