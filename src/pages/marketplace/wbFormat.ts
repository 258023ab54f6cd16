import { fixedRu } from '@/lib/format/numbers';
import { readPlainNumber } from '@/lib/wire/numbers';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';

/** A number as it comes or as people type it; null for a text that is none. */
export const parseWbNumber = readPlainNumber;

/** "1 234,50"; a text that holds no number as it is. */
export function formatWbMoney(value: unknown): string {
  const number = parseWbNumber(value);
  return number === null ? asText(value) : fixedRu(number, 2);
}

const MONEY = new Set(['totalPriceRub', 'priceRub', 'priceRubAfterReturn', 'totalAmountRub', 'claimPriceRub']);
const DATES = new Set(['inventoryCreatedAt', 'createdAt', 'documentDate', 'uploadedAt']);

/** A cell of the groups and of an inventory's lines. */
export function formatWbCell(key: string, value: unknown): string {
  if (value === undefined || value === null) return '';
  if (MONEY.has(key)) return formatWbMoney(value);
  if (DATES.has(key)) return /^\d{4}-\d{2}-\d{2}/.exec(String(value))?.[0] ?? String(value);
  if (key === 'isActive') return value === true ? 'Да' : '';
  return String(value);
}

/** Filled by the import of the logistics. */
const LOGISTICS = new Set(
  'lvOtchetDostavki lvOtpavkaAp lvDataInfo lvDataUpakovano lvDataKonsolidirovano lvDataUletelo lvDataKVrucheniyu lvDataDostavleno'.split(
    ' ',
  ),
);
/** Of the inventory line that matches the claim. */
const FROM_INVENTORY = new Set([
  'inventoryNumber',
  'inboundRowNumber',
  'inboundBoxShk',
  'inboundTitle',
  'inboundPriceRub',
]);

const orDash = (text: string): string => text || '—';

/** Also merged rows say it in both ways. */
export function isWbTrue(value: unknown): boolean {
  return value === true || value === 'true';
}

export function formatWbSummaryCell(key: string, row: WireRecord): string {
  const value = row[key];
  if (key === 'shk') return orDash(asText(value) || asText(row.inboundShk));
  if (key === 'isReturned') return isWbTrue(value) ? 'Да' : 'Нет';
  if (key === 'claimRowNumber') return orDash(asText(value));
  if (key === 'claimPriceRub') return orDash(formatWbMoney(value));
  if (LOGISTICS.has(key)) return orDash(asText(value));
  if (!FROM_INVENTORY.has(key)) return formatWbCell(key, value);
  if (row.hasInbound !== true) return key === 'inventoryNumber' ? 'нет в описях' : '—';
  return key === 'inboundPriceRub' ? formatWbMoney(value) : orDash(asText(value));
}

const NO_DATA = 'нет данных';

export function formatWbReturnedMatchCell(key: string, value: unknown): string {
  if (key === 'inboundPriceRub') {
    const price = parseWbNumber(value);
    return price === null ? NO_DATA : fixedRu(price, 2);
  }
  const isMatched = ['inboundTitle', 'inboundRowNumber', 'inboundInventoryNumber'].includes(key);
  return isMatched && !asText(value) ? NO_DATA : formatWbCell(key, value);
}

export function normalizeWbHeader(header: string): string {
  return header.toLowerCase().replace(/\s+/g, ' ').trim();
}

/** The cell under the first of the accepted headings that the file has. */
export function wbColumnValue(cells: WireRecord, headings: readonly string[]): string {
  for (const heading of headings) {
    const found = Object.entries(cells).find(([key]) => normalizeWbHeader(key) === normalizeWbHeader(heading));
    if (found) return asText(found[1]);
  }
  return '';
}

/** The cells of a claims file's line, by their headings. */
export function wbClaimCells(line: WireRecord): WireRecord {
  const cells = line.allColumns ?? line.all_columns;
  return isRecord(cells) ? cells : {};
}

const BARCODE_HEADINGS = ['штрихкод', 'шк', 'баркод', 'barcode'];

export function wbClaimLineBarcode(line: WireRecord): string {
  return asText(line.shk) || wbColumnValue(wbClaimCells(line), BARCODE_HEADINGS);
}
