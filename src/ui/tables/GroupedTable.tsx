import { type ReactNode, useMemo } from 'react';
import { DataTable, type DataTableProps } from './DataTable';

interface GroupedTableProps<Group> extends Omit<DataTableProps<Group>, 'opening' | 'onPress' | 'pressHint'> {
  /** The open group, by `keyOf`, or none. */
  openKey: string | null;
  onToggle: (key: string) => void;
  /** What belongs to a group, mostly a table of its own. */
  content: (group: Group) => ReactNode;
  /** Tooltip of a closed group. */
  openHint?: string;
  /** Tooltip of the open one. */
  closeHint?: string;
}

/** A line for each group, of which one is open. */
export function GroupedTable<Group>(props: GroupedTableProps<Group>) {
  const { openKey, onToggle, content, openHint, closeHint, ...table } = props;
  const openKeys = useMemo(() => new Set(openKey === null ? [] : [openKey]), [openKey]);
  return <DataTable {...table} opening={{ openKeys, toggle: onToggle, content, hint: openHint, closeHint }} />;
}
