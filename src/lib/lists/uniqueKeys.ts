/**
 * The keys of a list whose rows may share a number: the second "45128" is "45128#2". A row keeps its key on a refresh as
 * long as its namesakes keep their order.
 */
export function uniqueKeys<Row extends object>(rows: readonly Row[], keyOf: (row: Row) => string) {
  const seen = new Map<string, number>();
  const keys = new Map<Row, string>();
  for (const row of rows) {
    const key = keyOf(row);
    const count = (seen.get(key) ?? 0) + 1;
    seen.set(key, count);
    keys.set(row, count > 1 ? `${key}#${count}` : key);
  }
  return (row: Row): string => keys.get(row) ?? '';
}
