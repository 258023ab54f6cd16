/*
 * Drives the reading lane with a workbook that outlasts its time limit. Both files wait in one
 * queue, so the second is reached only after the first has been given up and its worker ended.
 */
import { CFB } from '@e965/xlsx';
import { expect, test, vi } from 'vitest';
import { workbookBytes } from '@/testing/workbook';
import { readFirstSheet } from './readFirstSheet';

/** A few kilobytes that would be read for hours: each of its links lies over a million cells. */
function endlessWorkbook(): Uint8Array<ArrayBuffer> {
  const zip = CFB.read(workbookBytes([['Чай']]), { type: 'array' });
  const sheet = CFB.find(zip, '/xl/worksheets/sheet1.xml');
  if (!sheet) throw new Error('no sheet');
  // 20 columns by 50,000 rows, 5,000 times over, come to five billion cells.
  const links = '<hyperlink ref="A1:T50000" location="A1"/>'.repeat(5000);
  const text = new TextDecoder().decode(Uint8Array.from(sheet.content));
  const changed = text.replace('</worksheet>', `<hyperlinks>${links}</hyperlinks></worksheet>`);
  sheet.content = [...new TextEncoder().encode(changed)];
  return new Uint8Array(CFB.write(zip, { type: 'array', fileType: 'zip' }));
}

test('a workbook that takes for ever is refused, and the next one is read', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const answers: unknown[] = [];
  const keep = (answer: unknown) => void answers.push(answer);
  void readFirstSheet(new File([endlessWorkbook()], 'УПД.xlsx')).catch(keep);
  const next = readFirstSheet(new File([workbookBytes([['Кофе', 2]])], 'УПД.xlsx'));
  // The limit's timer starts only once the reader has loaded, so the clock moves in steps until
  // the refusal comes. A single jump of 30 seconds could pass before there is a timer.
  while (answers.length === 0) await vi.advanceTimersByTimeAsync(1_000);
  vi.useRealTimers();
  expect(answers).toEqual([new Error('Не удалось прочитать файл')]);
  expect(await next).toEqual([['Кофе', 2]]);
});
