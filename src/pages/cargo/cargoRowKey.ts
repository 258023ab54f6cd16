import type { Perevozka } from '@/lib/cargo/perevozka';

/** By what lists tell their shipments apart, and under which favourites are kept: as the row has it, blanks included. */
export const cargoRowKey = (row: Perevozka): string => row.Number ?? '';
