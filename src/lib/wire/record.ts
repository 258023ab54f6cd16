/** A row as the back end sends it: one field may come under many spellings. */
export type WireRecord = Record<string, unknown>;

export function isRecord(value: unknown): value is WireRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The first field that is neither absent nor null. An empty text counts as present. */
export function firstPresent(row: WireRecord, keys: readonly string[]): unknown {
  for (const key of keys) {
    const value = row[key];
    if (value !== undefined && value !== null) return value;
  }
  return undefined;
}

/** `firstPresent` as trimmed text; "" when there is none. */
export function firstText(row: WireRecord, keys: readonly string[]): string {
  return asText(firstPresent(row, keys));
}

/** The first field whose trimmed text is not empty; "" when there is none. */
export function firstNonEmptyText(row: WireRecord, keys: readonly string[]): string {
  for (const key of keys) {
    const text = asText(row[key]);
    if (text) return text;
  }
  return '';
}

/** Trimmed text of a plain value; "" for nothing and for records. */
export function asText(value: unknown): string {
  return value === undefined || value === null || typeof value === 'object' ? '' : String(value).trim();
}

/** An id as it came, number or text: it goes back like that. */
export function readId(id: unknown): number | string {
  return typeof id === 'number' ? id : asText(id);
}

/** The texts of a list, without empty ones. */
export function textsOf(list: unknown): string[] {
  return Array.isArray(list) ? list.map(asText).filter(Boolean) : [];
}

/** The rows of an answer that is a list, or an object with the list under one of the keys. */
export function rowsOf(answer: unknown, keys: readonly string[] = ['items']): WireRecord[] {
  const list = Array.isArray(answer) ? answer : isRecord(answer) ? firstPresent(answer, keys) : null;
  return Array.isArray(list) ? list.filter(isRecord) : [];
}
