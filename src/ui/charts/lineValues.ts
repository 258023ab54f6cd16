export type Side = 'left' | 'right';
export type Format = (value: number) => string;

/** A value of a line in words, "—" where the line has a gap. */
export const wordValue = (value: number | null | undefined, format: Format): string =>
  value === null || value === undefined ? '—' : format(value);
