/*
 * Feeds small files made in memory to the reader and compares the rows that come back. They cover
 * old code pages, texts named as workbooks, numbers shown with leading zeros and a sheet beyond
 * the size limit. What matters throughout is whether a cell comes back as a text or as a number.
 */
import { expect, test } from 'vitest';
import { workbookBytes } from '@/testing/workbook';
import { readFirstSheet } from './readFirstSheet';

/** The same bytes with `from` written over by `to`. */
function patched(bytes: Uint8Array, from: readonly number[], to: readonly number[]): Uint8Array<ArrayBuffer> {
  // Without a match this is -1, and the next line fails the test rather than patch the wrong
  // bytes.
  const place = bytes.findIndex((_, start) => from.every((byte, offset) => bytes[start + offset] === byte));
  expect(place).toBeGreaterThan(0);
  const copy = new Uint8Array(bytes);
  copy.set(to, place);
  return copy;
}

test('workbooks of the nineties are read in their own code page', async () => {
  // Nobody writes such files any more: "Mug" becomes "Чай", and the stated code page the Cyrillic one.
  const latin = workbookBytes([['Mug', 2]], 'biff5');
  // The low byte comes first, so 1252 turns into 1251. The four bytes before it stay as they are
  // and only pin down the place.
  const cyrillic = patched(latin, [0x42, 0, 2, 0, 0xe4, 0x04], [0x42, 0, 2, 0, 0xe3, 0x04]);
  const file = new File([patched(cyrillic, [0x4d, 0x75, 0x67], [0xd7, 0xe0, 0xe9])], 'УПД.xls');
  expect(await readFirstSheet(file)).toEqual([['Чай', 2]]);
});

const utf8 = (text: string) => new TextEncoder().encode(text);
/** "Чай" in the code page of old Russian programs. */
const oldPage = (text: string) => Uint8Array.from(text.replace('Чай', '×àé'), (letter) => letter.charCodeAt(0));

test.each([utf8, oldPage])('a web page or a text that calls itself a workbook keeps its texts', async (bytesOf) => {
  // Apart from the first, these would turn into numbers or a date if the reader interpreted them.
  const texts = ['Чай', '1,25', '0000413', '1-2'];
  const cells = texts.map((text) => `<td>${text}</td>`).join('');
  const page = `<html><table><tr>${cells}</tr></table></html>`;
  expect(await readFirstSheet(new File([bytesOf(page)], 'УПД.xls'))).toEqual([texts]);
  expect(await readFirstSheet(new File([bytesOf(texts.join('\t'))], 'УПД.xls'))).toEqual([texts]);
});

test('a number whose cell shows leading zeros is the text that people read', async () => {
  // Only the first is shown as a zero followed by digits alone, "0000412". "0.50" has a point in
  // it, so 0.5 stays a number.
  const rows = [
    [
      { v: 412, t: 'n', z: '0000000' },
      { v: 412, t: 'n' },
      { v: 0.5, t: 'n', z: '0.00' },
    ],
  ];
  expect(await readFirstSheet(new File([workbookBytes(rows)], 'УЛ.xlsx'))).toEqual([['0000412', 412, 0.5]]);
});

test('a cell in the last corner of the sheet stops nobody', async () => {
  const cell = (place: number) => `<Cell ss:Index="${place}"><Data ss:Type="Number">${place}</Data></Cell>`;
  // Two cells span 1,048,576 rows by 16,384 columns, about 17 billion places against a limit of 20
  // million.
  const rows = `<Row>${cell(1)}</Row><Row ss:Index="1048576">${cell(16384)}</Row>`;
  const text = `<?xml version="1.0"?><Workbook xmlns="urn:schemas-microsoft-com:office:spreadsheet"
    xmlns:ss="urn:schemas-microsoft-com:office:spreadsheet"><Worksheet ss:Name="A"><Table>${rows}</Table></Worksheet></Workbook>`;
  await expect(readFirstSheet(new File([text], 'УПД.xls'))).rejects.toThrow('Не удалось прочитать файл');
});
