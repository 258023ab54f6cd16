import { useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import type { CustomerGroup } from '@/lib/documents/documentTotals';
import { stripCompanyForm } from '@/lib/format/names';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import type { WireRecord } from '@/lib/wire/record';
import type { ColumnSort } from '@/ui/tables/columns';
import { DataTable, type DataTableProps } from '@/ui/tables/DataTable';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import { customerColumns } from './documentColumns';
import { documentNumber } from './documentRows';

/** Tooltip of the heads that sort. */
export const SORT_HINT = 'Сортировка';

interface DocumentRowsTableProps
  extends Pick<DataTableProps<WireRecord>, 'label' | 'columns' | 'narrow' | 'motionEnabled'> {
  rows: readonly WireRecord[];
  /** Without one the heads do not sort. */
  sort?: ColumnSort;
  onOpen: (row: WireRecord) => void;
  /** Tooltip of the rows. */
  openHint: string;
}

/** Papers one by one, in the order in which they come. */
export function DocumentRowsTable({ rows, onOpen, openHint, narrow = 'columns', ...table }: DocumentRowsTableProps) {
  const isMobile = useIsMobile();
  // Several papers may share a number.
  const keyOf = useMemo(() => uniqueKeys(rows, documentNumber), [rows]);
  return (
    <DataTable
      {...table}
      rows={rows}
      keyOf={keyOf}
      narrow={narrow}
      sortHint={SORT_HINT}
      sortMarks={isMobile ? 'none' : 'sorted'}
      onPress={onOpen}
      pressHint={openHint}
    />
  );
}

interface CustomerDocumentsTableProps extends Omit<DocumentRowsTableProps, 'rows' | 'sort'> {
  /** In display order. */
  groups: readonly CustomerGroup[];
  /** Head of the number of papers. */
  count: { title: string; short?: string };
  /** Tooltip of a closed customer. */
  groupHint: string;
  showSums: boolean;
  tableSort: ColumnSort;
  expandedCustomer: string | null;
  onExpandCustomer: (customer: string | null) => void;
  /** Order of the papers of one customer, and what brings them into it. */
  innerSort: ColumnSort;
  sortRows: (rows: readonly WireRecord[]) => readonly WireRecord[];
}

const customerOf = ({ customer }: CustomerGroup): string => customer;

/** A line for each customer, one of whom can be opened to the papers. */
export function CustomerDocumentsTable(props: CustomerDocumentsTableProps) {
  const { label, groups, count, groupHint, showSums, tableSort, expandedCustomer, onExpandCustomer, ...inner } = props;
  const { motionEnabled } = inner;
  const isMobile = useIsMobile();
  const columns = useMemo(() => customerColumns({ isMobile, showSums, count }), [isMobile, showSums, count]);
  return (
    <GroupedTable
      label={label}
      columns={columns}
      rows={groups}
      keyOf={customerOf}
      narrow="columns"
      totals="below"
      sort={tableSort}
      sortHint={SORT_HINT}
      openKey={expandedCustomer}
      onToggle={(customer) => onExpandCustomer(customer === expandedCustomer ? null : customer)}
      openHint={groupHint}
      closeHint="Свернуть"
      content={(group) => <CustomerRows {...inner} group={group} />}
      motionEnabled={motionEnabled}
    />
  );
}

interface CustomerRowsProps
  extends Pick<CustomerDocumentsTableProps, 'columns' | 'innerSort' | 'sortRows' | 'onOpen' | 'openHint'> {
  group: CustomerGroup;
}

function CustomerRows({ group, innerSort, sortRows, columns, onOpen, openHint }: CustomerRowsProps) {
  const rows = useMemo(() => sortRows(group.items), [sortRows, group.items]);
  return (
    <DocumentRowsTable
      label={stripCompanyForm(group.customer)}
      columns={columns}
      rows={rows}
      sort={innerSort}
      onOpen={onOpen}
      openHint={openHint}
    />
  );
}
