import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useTableSort } from '@/lib/lists/useTableSort';
import { type CompanyRow, sortCompanies, withoutEmail } from './companyRows';

type SearchCompanies<Row> = (token: string, search: { q: string }) => Promise<readonly Row[]>;

const NONE: readonly never[] = [];

/** A directory of companies that the back end searches at every letter; what it found is sorted here. */
export function useCompanyDirectory<Row extends CompanyRow>(
  adminToken: string,
  searchCompanies: SearchCompanies<Row>,
  nameColumn: string & keyof Row,
) {
  const [search, setSearch] = useState('');
  const [showOnlyWithoutEmail, setShowOnlyWithoutEmail] = useState(false);
  const sort = useTableSort<string & keyof Row>({ column: nameColumn, order: 'asc' });
  const { data, loading, error, reload } = useLatestLoad(
    () => searchCompanies(adminToken, { q: search }),
    [adminToken, search],
  );
  const list = data ?? NONE;
  const { column, order } = sort;
  const sorted = useMemo(
    () => sortCompanies(showOnlyWithoutEmail ? withoutEmail(list) : list, column ?? nameColumn, order),
    [list, showOnlyWithoutEmail, column, order, nameColumn],
  );
  return {
    search,
    setSearch,
    showOnlyWithoutEmail,
    setShowOnlyWithoutEmail,
    sort,
    loading,
    error,
    reload,
    /** All that was found. */
    list,
    /** What the screen shows of it, in its order. */
    sorted,
  };
}

export type CompanyDirectory<Row extends CompanyRow> = ReturnType<typeof useCompanyDirectory<Row>>;
