import type { ReactNode } from 'react';
import { readNumber } from '@/lib/wire/numbers';
import styles from './CargoDetailsModal.module.css';

type Unit = 'кг' | 'м³' | '₽';

/** A value of the row as a field shows it: weights and volumes with two decimals, all else as it came, "-" for nothing. */
export function formatDetailValue(value: unknown, unit?: Unit): ReactNode {
  if (isEmptyValue(value)) return '-';
  if (typeof value === 'object') return <pre className={styles.record}>{JSON.stringify(value, null, 2)}</pre>;
  const measure = unit === 'кг' || unit === 'м³' ? readNumber(value) : null;
  const text = measure?.toFixed(2) ?? String(value);
  return unit ? `${text}\u00a0${unit}` : text;
}

export function isEmptyValue(value: unknown): boolean {
  if (value === undefined || value === null) return true;
  return typeof value === 'object' ? Object.keys(value).length === 0 : String(value).trim() === '';
}
