import { useCallback, useState } from 'react';
import { useSearchLoad } from '@/lib/async/useSearchLoad';
import { toggled } from '@/lib/lists/toggled';
import { type CustomerDirectoryEntry, searchCustomerDirectory } from '../customerDirectory';

const NONE: readonly CustomerDirectoryEntry[] = [];
const NOBODY: ReadonlySet<string> = new Set();

/** Customers to choose from, found anew at every letter, and those that are ticked. A tick outlives the search. */
export function useCustomerChoice(token: string) {
  const [search, setSearch] = useState('');
  const [selectedInns, setSelectedInns] = useState(NOBODY);
  const { data, loading, error, reload } = useSearchLoad(
    token ? () => searchCustomerDirectory(token, { q: search, limit: 500 }) : null,
    [token, search],
    search,
  );

  const toggleInnSelection = useCallback((inn: string) => setSelectedInns((old) => toggled(old, inn)), []);
  /** All of them are ticked, or, when they are already, none. */
  const toggleSelectAllInns = useCallback(
    (inns: readonly string[]) =>
      setSelectedInns((old) =>
        areAllSelected(inns, old) ? new Set([...old].filter((inn) => !inns.includes(inn))) : new Set([...old, ...inns]),
      ),
    [],
  );

  return {
    search,
    setSearch,
    customerList: data ?? NONE,
    customerLoading: loading,
    customerError: error,
    fetchCustomers: reload,
    selectedInns,
    toggleInnSelection,
    toggleSelectAllInns,
    /** Takes the ticks of these back. Others may have been set since. */
    deselect: useCallback(
      (done: ReadonlySet<string>) => setSelectedInns((old) => new Set([...old].filter((inn) => !done.has(inn)))),
      [],
    ),
  };
}

export type CustomerChoice = ReturnType<typeof useCustomerChoice>;

export function areAllSelected(inns: readonly string[], selected: ReadonlySet<string>): boolean {
  return inns.length > 0 && inns.every((inn) => selected.has(inn));
}
