/*
 * Builds semicolon-separated text from customer entries and passes it to the shared saver under a
 * fixed name. Values are trimmed before quoting is decided.
 */
import { csvText } from '@/lib/format/csv';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import { saveCsv } from '../../saveCsv';

const HEADER = 'ИНН;Наименование;Email';

/** The file's text: semicolons between the values, quotes only where a value needs them. */
export function customersCsv(entries: readonly CustomerDirectoryEntry[]): string {
  const lines = entries.map(({ inn, customer_name, email }) => [inn, customer_name, email].map(csvValue).join(';'));
  return `${HEADER}\r\n${lines.join('\r\n')}`;
}

function csvValue(value: string): string {
  const text = csvText(value.trim());
  // Inner quotes are doubled, then the whole is wrapped: text А "Б" becomes "А ""Б""".
  return /[;,"\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

export function exportCustomersCsv(entries: readonly CustomerDirectoryEntry[]): void {
  saveCsv('заказчики', customersCsv(entries));
}
