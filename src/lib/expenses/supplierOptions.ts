import { comparableText } from '@/lib/wire/searchText';
import type { SupplierDirectoryEntry } from './suppliers';

export interface SupplierOption {
  key: string;
  /** Digits; "" when nobody knows it. */
  inn: string;
  name: string;
}

const oneLine = (text: string): string => text.replace(/\s+/g, ' ').trim();
const digitsOf = (text: string): string => text.replace(/\D/g, '');

/** The directory by names. Entries that differ only in capitals or in "ё" are one. */
export function buildSupplierOptions(suppliers: readonly Omit<SupplierDirectoryEntry, 'email'>[]): SupplierOption[] {
  const options = new Map<string, SupplierOption>();
  for (const supplier of suppliers) {
    const inn = digitsOf(supplier.inn);
    const name = oneLine(supplier.supplier_name) || inn;
    const key = `${inn}|${comparableText(name)}`;
    if (name && !options.has(key)) options.set(key, { key, inn, name });
  }
  return [...options.values()].sort((one, other) => one.name.localeCompare(other.name, 'ru'));
}

export function filterSupplierOptions(options: readonly SupplierOption[], search: string): readonly SupplierOption[] {
  const text = comparableText(search.trim());
  return text ? options.filter(({ name, inn }) => comparableText(`${name} ${inn}`).includes(text)) : options;
}

/** The entry that a supplier of a form is: by number and name, else by the number alone. */
export function findSupplierOption(
  options: readonly SupplierOption[],
  supplier: { inn: string; name: string },
): SupplierOption | undefined {
  const inn = digitsOf(supplier.inn);
  const name = oneLine(supplier.name).toLocaleLowerCase('ru');
  const isSameName = (option: SupplierOption) => option.name.toLocaleLowerCase('ru') === name;
  if (!inn) return undefined;
  return options.find((option) => option.inn === inn && isSameName(option)) ?? options.find((one) => one.inn === inn);
}
