export type RowTest<Row> = (row: Row) => boolean;

/** The rows that pass every test; null stands for a filter that is off. */
export function keepRows<Row>(rows: readonly Row[], tests: (RowTest<Row> | null)[]): Row[] {
  const set = tests.filter((test) => test !== null);
  return rows.filter((row) => passesAll(row, set));
}

/** A loop, because a further function for each of 20,000 rows takes longer than most tests. */
function passesAll<Row>(row: Row, tests: readonly RowTest<Row>[]): boolean {
  for (const test of tests) if (!test(row)) return false;
  return true;
}

/** A filter by the chosen keys; none chosen means that it is off. A row without a key (null) then drops out. */
export function oneOf<Row>(
  chosen: ReadonlySet<unknown> | undefined,
  keyOf: (row: Row) => string | null,
): RowTest<Row> | null {
  return chosen?.size ? (row) => chosen.has(keyOf(row)) : null;
}
