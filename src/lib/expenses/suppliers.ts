import { asText, rowsOf } from '@/lib/wire/record';

/** A company that the carrier pays, as the accounting system knows it. */
export interface SupplierDirectoryEntry {
  /** The tax number. */
  inn: string;
  supplier_name: string;
  /** Empty when there is none. */
  email: string;
}

export function readSuppliers(answer: unknown): SupplierDirectoryEntry[] {
  return rowsOf(answer, ['suppliers']).map((supplier) => ({
    inn: asText(supplier.inn),
    supplier_name: asText(supplier.supplier_name),
    email: asText(supplier.email),
  }));
}
