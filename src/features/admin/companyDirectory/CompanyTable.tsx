/*
 * Shows a directory's rows in a sortable table, with the loading, failure and empty states around
 * it. Filtering and sorting have already happened in the directory, so the table draws `sorted` as
 * it comes, and `list` only supplies the total.
 */
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { DirectoryTable } from '../controls/DirectoryTable';
import styles from './companyDirectory.module.css';
import type { CompanyRow } from './companyRows';
import type { CompanyDirectory } from './useCompanyDirectory';

/** Tax number, name and e-mail; made once. */
export function companyColumns<Row extends CompanyRow>(nameColumn: string & keyof Row): Column<Row>[] {
  // Used twice under one key, so sorting by tax number works the same in the wide and the narrow
  // layout.
  const inn: Column<Row> = { key: 'inn', title: 'ИНН', width: 9, grow: 0, sortBy: true, cell: ({ inn }) => inn || '—' };
  return [
    { ...inn, only: 'wide' },
    { key: nameColumn, title: 'Наименование', width: 18, sortBy: true, cell: (row) => String(row[nameColumn]) || '—' },
    // The first column heads a phone's card.
    { ...inn, only: 'narrow' },
    {
      key: 'email',
      title: 'Email',
      width: 16,
      sortBy: true,
      cell: ({ email }) => <span className={styles.email}>{email || '—'}</span>,
    },
  ];
}

interface CompanyTableProps<Row extends CompanyRow> {
  label: string;
  columns: readonly Column<Row>[];
  directory: CompanyDirectory<Row>;
}

/**
 * With 3 of 10 rows left by the filter the count reads "3 (из 10)". The table stays even when the
 * filter hides all ten, because the total decides.
 */
export function CompanyTable<Row extends CompanyRow>({ label, columns, directory }: CompanyTableProps<Row>) {
  const { search, sort, sorted, list, loading, error, reload } = directory;
  // A tax number may be empty, so keys are worked out over all the rows together.
  const keyOf = useMemo(() => uniqueKeys(sorted, ({ inn }) => inn), [sorted]);
  return (
    <DirectoryTable
      loading={loading}
      error={error}
      onRetry={reload}
      empty={search.trim().length >= 2 ? 'Нет совпадений' : 'Справочник пуст'}
      shown={sorted.length}
      total={list.length}
    >
      <DataTable
        label={label}
        columns={columns}
        rows={sorted}
        keyOf={keyOf}
        box="60vh"
        sort={sort}
        sortMarks="all"
        sortHint="Нажмите для сортировки"
      />
    </DirectoryTable>
  );
}
