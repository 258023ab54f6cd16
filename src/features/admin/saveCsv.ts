import { downloadBlobInBrowser } from '@/lib/download/saveFile';

const BYTE_ORDER_MARK = '\uFEFF';

/** Saves a table as "<stem>_<today>.csv". Spreadsheets take the text for UTF-8 only with its mark at the beginning. */
export function saveCsv(stem: string, text: string): void {
  const type = 'text/csv;charset=utf-8';
  const today = new Date().toISOString().slice(0, 10);
  downloadBlobInBrowser(new Blob([BYTE_ORDER_MARK, text]), `${stem}_${today}.csv`, { type, lifetimeMs: 0 });
}
