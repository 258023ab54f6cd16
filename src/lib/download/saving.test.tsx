import { afterEach, beforeEach, expect, test } from 'vitest';
import { sampleAuth } from '@/testing/render';
import { downloadBase64Document } from './base64Document';
import { downloadDocument } from './documentDownload';
import { blobToBase64, downloadBlobInBrowser } from './saveFile';

interface SavedFile {
  name: string;
  text: Promise<string>;
}

let saved: SavedFile[] = [];

/** Takes what the page hands to the browser's download in place of the disk. */
function catchDownload(event: MouseEvent) {
  if (!(event.target instanceof HTMLAnchorElement) || !event.target.download) return;
  event.preventDefault();
  saved.push({ name: event.target.download, text: fetch(event.target.href).then((file) => file.text()) });
}

beforeEach(() => {
  saved = [];
  document.addEventListener('click', catchDownload, true);
});

afterEach(() => document.removeEventListener('click', catchDownload, true));

test('a document of the back end is saved as it comes', async () => {
  await downloadDocument(sampleAuth('oneCompany'), { metod: 'АктСверки', number: 'АС-534' });
  expect(saved.map(({ name }) => name)).toEqual(['Akt sverki AS-534.html']);
  expect(await saved[0]?.text).toContain('Сальдо на начало');
});

test('bytes are saved under a type that no browser opens, unless the caller names one', async () => {
  const types: string[] = [];
  const watch = (event: MouseEvent) => {
    if (event.target instanceof HTMLAnchorElement) types.push(event.target.href);
  };
  document.addEventListener('click', watch, true);
  downloadBlobInBrowser(new Blob(['a'], { type: 'text/html' }), ' ');
  downloadBlobInBrowser(new Blob(['b']), 'a.csv', { type: 'text/csv' });
  document.removeEventListener('click', watch, true);
  expect(saved.map(({ name }) => name)).toEqual(['download.bin', 'a.csv']);
  const told = await Promise.all(types.map(async (address) => (await (await fetch(address)).blob()).type));
  expect(told).toEqual(['application/octet-stream', 'text/csv']);
});

test('an HTML document becomes a PDF, without running its scripts or restyling the portal', async () => {
  const html = `<html><head><style>body { font-size: 99px }</style></head><body>
    <img src="x" onerror="top.reached = true"><script>top.reached = true</script>
    <table style="width: 1500px"><tr><td>Итого</td></tr></table></body></html>`;
  const restyled: string[] = [];
  const watch = setInterval(() => restyled.push(getComputedStyle(document.body).fontSize), 5);
  const before = getComputedStyle(document.body).fontSize;
  await downloadBase64Document({ data: await blobToBase64(new Blob([html])), name: 'Акт: 5.HTML' });
  clearInterval(watch);

  expect(saved.map(({ name }) => name)).toEqual(['Акт_ 5.pdf']);
  const pdf = (await saved[0]?.text) ?? '';
  expect(pdf.slice(0, 5)).toBe('%PDF-');
  // Wider than the 595 points of A4, so that the table is not cut off.
  expect(Number(/\/MediaBox \[0 0 ([\d.]+)/.exec(pdf)?.[1])).toBeGreaterThan(1100);
  expect(new Set(restyled)).toEqual(new Set([before]));
  expect('reached' in window).toBe(false);
  expect(document.querySelector('iframe')).toBeNull();
});
