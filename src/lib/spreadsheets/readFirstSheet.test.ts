import { expect, test } from 'vitest';
import { workbookBytes } from '@/testing/workbook';
import { readFirstSheet } from './readFirstSheet';

/** The same bytes with `from` written over by `to`. */
function patched(bytes: Uint8Array, from: readonly number[], to: readonly number[]): Uint8Array<ArrayBuffer> {
  const place = bytes.findIndex((_, start) => from.every((byte, offset) => bytes[start + offset] === byte));
  expect(place).toBeGreaterThan(0);
  const copy = new Uint8Array(bytes);
  copy.set(to, place);
  return copy;
}

test('workbooks of the nineties are read in their own code page', async () => {
  // Nobody writes such files any more: "Mug" becomes "Чай", and the stated code page the Cyrillic one.
  const latin = workbookBytes([['Mug', 2]], 'biff5');
  const cyrillic = patched(latin, [0x42, 0, 2, 0, 0xe4, 0x04], [0x42, 0, 2, 0, 0xe3, 0x04]);
  const file = new File([patched(cyrillic, [0x4d, 0x75, 0x67], [0xd7, 0xe0, 0xe9])], 'УПД.xls');
  expect(await readFirstSheet(file)).toEqual([['Чай', 2]]);
});
