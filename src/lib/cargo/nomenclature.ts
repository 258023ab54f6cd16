/*
 * Finds the list of packages or goods in an answer or a row and turns it into one text for
 * searching. The answer is unwrapped first, then its body and the containers in it are tried in
 * turn until one yields a list. The texts of that list's rows are joined with spaces, and an
 * answer without such a list gives an empty text.
 */
import { asText, firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';
import { containersOf, HISTORY_KEYS, unwrapSingleRecord } from './statusChain';

const NOMENCLATURE_KEYS =
  `Packages Nomenclature Goods CargoNomenclature ПринятыйГруз Номенклатура TablePart CargoItems Items
  GoodsList Nomenklatura`.split(/\s+/);
const PACKAGE_KEYS = ['Package', 'package', 'Barcode', 'barcode', 'Штрихкод', 'НомерМеста', 'PlaceNumber'];
const GOODS_KEYS = 'SKUs skus SKU sku Nomenclature Номенклатура Goods Товар Name Наименование'.split(' ');

/** The packages and goods that a single-cargo answer or a row carries. */
export function extractNomenclatureRows(answer: unknown): WireRecord[] {
  const body = unwrapSingleRecord(answer);
  if (!isRecord(body)) return [];
  for (const record of [body, ...containersOf(body)]) {
    const rows = nomenclatureOf(record);
    if (rows) return rows;
  }
  return [];
}

/**
 * Known names go first, in the order of their list; null tells the caller to try the next record.
 */
function nomenclatureOf(record: WireRecord): WireRecord[] | null {
  for (const key of NOMENCLATURE_KEYS) {
    const rows = recordList(record[key]);
    if (rows) return rows;
  }
  // Otherwise the first list of records under any name counts, except a history, whose status
  // names would end up in the search text.
  for (const key in record) {
    const rows = HISTORY_KEYS.includes(key) ? null : recordList(record[key]);
    if (rows) return rows;
  }
  return null;
}

/**
 * The first entry decides: an empty list, or one that starts with a text, gives null and the
 * search goes on. Later entries that are no records are dropped.
 */
function recordList(value: unknown): WireRecord[] | null {
  return Array.isArray(value) && isRecord(value[0]) ? value.filter(isRecord) : null;
}

/** Barcodes and goods names in one text for searching. */
export function packagesSearchText(rows: WireRecord[]): string {
  return rows
    .flatMap((row) => [asText(firstPresent(row, PACKAGE_KEYS)), goodsText(firstPresent(row, GOODS_KEYS))])
    .filter(Boolean)
    .join(' ');
}

function goodsText(goods: unknown): string {
  return Array.isArray(goods) ? goods.map(goodText).filter(Boolean).join(' ') : goodText(goods);
}

/** One kind of goods: a plain text, or a record with its name. */
export function goodText(good: unknown): string {
  return asText(isRecord(good) ? firstPresent(good, ['SKU', 'sku', 'Name', 'Номенклатура']) : good);
}

export function nomenclatureSearchText(answerOrRow: unknown): string {
  return packagesSearchText(extractNomenclatureRows(answerOrRow));
}
