import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';

/** What the rules of all lists take for texts. The accounting system now and then puts a number or an empty record there. */
const TEXT_FIELDS =
  `Number DateDoc DatePrih DateVr DateArrival State StateBill Customer Sender Receiver INN SenderINN ReceiverINN
  CitySender CityReceiver AutoReg AutoType`.split(/\s+/);

/** The rows of a list's answer, read once when they arrive: these fields are texts, everything else stays as it was sent. */
export function readListRows(answer: unknown, keys?: readonly string[]): WireRecord[] {
  const rows = rowsOf(answer, keys);
  // The rows are fresh from the answer and nobody else's: no need to copy 20,000 of them.
  for (const row of rows) {
    for (const field of TEXT_FIELDS) {
      const value = row[field];
      if (typeof value !== 'string' && value !== undefined && value !== null) row[field] = asText(value);
    }
  }
  return rows;
}
