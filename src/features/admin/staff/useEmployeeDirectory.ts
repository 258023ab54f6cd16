import type { EndSession, ReportError } from '../sectionTypes';

interface EmployeeDirectoryOptions {
  onLogout: EndSession;
  onError: ReportError;
}

/** What the sections about the staff share; it outlives a change of tab. */
export interface EmployeeDirectory {
  items: readonly unknown[];
  /** Loads the staff; with a month ("YYYY-MM") as it was then. Stays the same as long as the token does. */
  fetch: (month?: string) => void;
  fetchDepartments: () => void;
}

const EMPTY: EmployeeDirectory = { items: [], fetch: () => undefined, fetchDepartments: () => undefined };

/** The staff directory is not there yet. */
export function useEmployeeDirectory(
  _token: string,
  _isSuperAdmin: boolean,
  _options: EmployeeDirectoryOptions,
): EmployeeDirectory {
  return EMPTY;
}
