import { readStoredJson, writeStored } from '@/lib/browser/storage';
import { isRecord, type WireRecord } from '@/lib/wire/record';

// What was changed about the salaries of a month. It stays in this browser and changes only what the table of saved
// costs shows: salaries themselves come from the timesheet.

const TIMESHEET_OVERRIDES_STORAGE_PREFIX = 'quarn.timesheet_saved_overrides.';

export interface TimesheetRowOverride {
  amount?: number;
  comment?: string;
  hidden?: boolean;
}

/** Of a month, "YYYY-MM". */
export function timesheetOverridesStorageKey(month: string): string {
  return TIMESHEET_OVERRIDES_STORAGE_PREFIX + month;
}

/** By the ids of the rows, as they are stored. */
export function readSalaryOverrides(month: string): WireRecord {
  const stored = readStoredJson(timesheetOverridesStorageKey(month));
  return isRecord(stored) ? stored : {};
}

/** Gives the changes of the month with the new one, whether or not the browser could keep them. */
export function saveSalaryOverride(
  month: string,
  overrides: WireRecord,
  rowId: string,
  change: TimesheetRowOverride,
): WireRecord {
  const old = overrides[rowId];
  const changed = { ...overrides, [rowId]: { ...(isRecord(old) && old), ...change } };
  writeStored(timesheetOverridesStorageKey(month), JSON.stringify(changed));
  return changed;
}
