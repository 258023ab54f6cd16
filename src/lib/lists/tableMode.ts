import { useEffect, useState } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { readStored, writeStored } from '@/lib/browser/storage';

/** The stored choice between tables and cards. */
export function readStoredTableMode(key: string): boolean {
  return readStored(key) === 'true';
}

export function hasStoredTableMode(key: string): boolean {
  return readStored(key) !== null;
}

interface TableModeInputs {
  /** The person's choice. */
  tableModeByCustomer: boolean;
  showCustomerColumn: boolean;
  effectiveServiceMode: boolean;
  isDesktopLayout: boolean;
}

/** Phones show cards only, except in service mode. A list of one customer has nothing to group. */
export function deriveTableModeFlags(inputs: TableModeInputs) {
  const canShowTableModeToggle = inputs.isDesktopLayout || inputs.effectiveServiceMode;
  const tableModeEffective = inputs.tableModeByCustomer && canShowTableModeToggle;
  return {
    canShowTableModeToggle,
    tableModeEffective,
    tableModeGroupedByCustomer: tableModeEffective && inputs.showCustomerColumn,
    tableModeFlatDirect: tableModeEffective && !inputs.showCustomerColumn,
  };
}

/** The choice of one screen, kept under `key`. Without a stored one the service mode opens with tables. */
export function useTableMode(key: string, list: Pick<TableModeInputs, 'showCustomerColumn' | 'effectiveServiceMode'>) {
  const isDesktopLayout = !useIsMobile();
  const [tableModeByCustomer, setTableModeByCustomer] = useState(() =>
    hasStoredTableMode(key) ? readStoredTableMode(key) : list.effectiveServiceMode,
  );
  useEffect(() => writeStored(key, String(tableModeByCustomer)), [key, tableModeByCustomer]);
  const flags = deriveTableModeFlags({ ...list, tableModeByCustomer, isDesktopLayout });
  return { ...flags, tableModeByCustomer, setTableModeByCustomer };
}
