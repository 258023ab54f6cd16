import type { Perevozka } from '@/lib/cargo/perevozka';

/** By what lists tell their shipments apart. */
export const cargoRowKey = (row: Perevozka): string => row.Number ?? '';
