import type { Perevozka } from '@/lib/cargo/perevozka';
import { asText } from '@/lib/wire/record';

/** By what lists tell their shipments apart. */
export const cargoRowKey = (row: Perevozka): string => asText(row.Number);
