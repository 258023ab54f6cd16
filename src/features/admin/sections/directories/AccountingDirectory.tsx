import { useMemo } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { useCacheRefresh } from '../../cacheRefresh/useCacheRefresh';
import { DirectoryTable } from '../../controls/DirectoryTable';
import { DirectoryCard } from './DirectoryCard';

/** One of the lists: how it is read, and how the back end is told to copy it anew. */
export interface AccountingList<Row> {
  title: string;
  note: string;
  load: (token: string) => Promise<readonly Row[]>;
  refreshPath: string;
  /** The field of the refresh's answer with the number of records. */
  countField: string;
  refreshFailure: string;
  /** Shown where the refresh doesn't tell what was asked. Without it nothing is shown of what was said. */
  exampleRequest?: string;
  idOf: (row: Row) => string;
}

interface AccountingDirectoryProps<Row> {
  adminToken: string;
  list: AccountingList<Row>;
  columns: readonly Column<Row>[];
  downloadError?: string | null;
}

const NONE: readonly never[] = [];

/** A list to read, in the order in which the accounting system has it. */
export function AccountingDirectory<Row extends object>(props: AccountingDirectoryProps<Row>) {
  const { adminToken, list, columns, downloadError } = props;
  // A renewed session is no reason to take the list from under its reader.
  const { data, loading, error, reload } = useLatestLoad(() => list.load(adminToken), [list]);
  const refresh = useCacheRefresh(adminToken, { path: list.refreshPath, countField: list.countField });
  const rows = data ?? NONE;
  const keyOf = useMemo(() => uniqueKeys(rows, list.idOf), [rows, list]);
  const refreshFromAccounting = async () => {
    const { refreshFailure, exampleRequest } = list;
    if (await refresh.run({ fallbackRequest: exampleRequest, failureText: refreshFailure })) reload();
  };
  return (
    <DirectoryCard
      title={list.title}
      note={list.note}
      loading={loading}
      onReload={reload}
      refresh={refresh}
      onRefresh={() => void refreshFromAccounting()}
      downloadError={downloadError}
    >
      <DirectoryTable loading={loading} error={error} onRetry={reload} empty="Справочник пуст" shown={rows.length}>
        <DataTable label={list.title} columns={columns} rows={rows} keyOf={keyOf} box="60vh" />
      </DirectoryTable>
    </DirectoryCard>
  );
}
