/** The companies whose tax number or name holds the text; all of them without one. */
export function findCompanies<Row extends { inn: string }>(
  rows: readonly Row[],
  nameOf: (row: Row) => string,
  query = '',
): Row[] {
  const text = query.trim().toLowerCase();
  return rows.filter((row) => row.inn.includes(text) || nameOf(row).toLowerCase().includes(text));
}
