/*
 * Shows the groups of one tab, where a row opens to reveal its lines. Columns are built from the
 * tab's list in WB_GROUP_COLUMNS, with a delete column added for those who may upload. Rows,
 * paging, sorting and the open row belong to the section; the table here reports presses back to
 * it through change and lines.toggle. wbRowKey links the parts: the same key identifies a row for
 * opening, for lookup and for the spinner of a running deletion.
 */
import { IconTrash } from '@tabler/icons-react';
import { useMemo } from 'react';
import { WB_HIGHLIGHTED_INVENTORIES } from '@/lib/settings';
import type { WireRecord } from '@/lib/wire/record';
import { IconButton } from '@/ui/IconButton';
import { CellSpinner } from '@/ui/Spinner';
import type { Column } from '@/ui/tables/columns';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import { useWbDeletions } from './changes/wbDeletions';
import { compactInventoryNumber, hasInventorySearch, wbRowKey } from './lines/lineRules';
import { WbLinesTable } from './lines/WbLinesTable';
import styles from './marketplace.module.css';
import type { WbSection } from './useWbSection';
import { isWbFigure, WB_GROUP_COLUMNS } from './wbColumns';
import { formatWbCell } from './wbFormat';
import type { WbTab } from './wbRecords';

/**
 * Compacted in the same way as the row's number in the cell below, so both sides of the comparison
 * have one form.
 */
const HIGHLIGHTED = new Set(WB_HIGHLIGHTED_INVENTORIES.map(compactInventoryNumber));

const DELETE_HINTS = {
  inbound: 'Удаление ведомости',
  returned: 'Удаление группы возврата',
  claims: 'Удаление ревизии претензий',
};

interface WbGroupTableProps {
  section: WbSection;
  tab: Exclude<WbTab, 'summary'>;
}

/** Inventories, returned cargo or claims files; a row opens with its lines. */
export function WbGroupTable({ section, tab }: WbGroupTableProps) {
  const { items, canUpload, view, change, lines } = section;
  const { page, pageSize, inboundSort } = view;
  const { deletion, busyKey, remove } = useWbDeletions(section, tab);
  const columns = useMemo((): readonly Column<WireRecord>[] => {
    // Numbering runs on across pages: with 20 rows a page, page 3 has 40 before it, and its first
    // row shows 41.
    const before = (page - 1) * pageSize;
    const cells = WB_GROUP_COLUMNS[tab].map(([key, title]) => ({
      key,
      title,
      width: key === 'lineNumber' ? 4 : 9,
      // The first column holds what opens the row.
      figures: key !== 'lineNumber' && isWbFigure(key),
      sortBy: tab === 'inbound' || undefined,
      cell: (row: WireRecord, index: number) => {
        if (key === 'lineNumber') return before + index + 1;
        const text = formatWbCell(key, row[key]);
        // The mark is for inventories on the inbound tab; other tabs do not consult the set. It
        // wraps the text of every cell in the row except the line number, which has returned
        // already.
        const stands = tab === 'inbound' && HIGHLIGHTED.has(compactInventoryNumber(row.inventoryNumber));
        return stands ? <mark>{text}</mark> : text;
      },
    }));
    if (!canUpload) return cells;
    const removal: Column<WireRecord> = {
      key: 'delete',
      title: '',
      hint: DELETE_HINTS[tab],
      width: 3.5,
      grow: 0,
      cell: (row) => {
        const { hint, label, isPossible } = deletion(row);
        // wbRowKey can give null. Without the first check, a row lacking a key would equal the
        // idle busyKey of null and show a spinner while nothing is being deleted. One running
        // deletion disables the buttons of all rows, but just its own row spins.
        const isBusy = busyKey !== null && busyKey === wbRowKey(tab, row);
        return (
          // A press on the button, by key too, must not open the row.
          // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps events from the row
          <span onClick={(event) => event.stopPropagation()} onKeyDown={(event) => event.stopPropagation()}>
            <IconButton
              title={hint}
              aria-label={label}
              disabled={busyKey !== null || !isPossible}
              data-one-press
              onClick={() => void remove(row)}
            >
              {isBusy ? <CellSpinner /> : <IconTrash size={18} stroke={1.75} />}
            </IconButton>
          </span>
        );
      },
    };
    return [...cells, removal];
  }, [tab, page, pageSize, canUpload, deletion, busyKey, remove]);

  // Rows without a key share the empty string here, and canPress keeps them from being opened. The
  // memo keeps the function the same until the tab changes.
  const keyOf = useMemo(() => (row: WireRecord) => wbRowKey(tab, row) ?? '', [tab]);
  // Passed on as data-narrowed, for the inbound tab alone.
  const isNarrowed = tab === 'inbound' && hasInventorySearch(view.filters);
  const sort = {
    ...inboundSort,
    press: (column: string) => {
      const turned = inboundSort.order === 'asc' ? 'desc' : 'asc';
      const first = column === 'inventoryNumber' ? 'asc' : 'desc';
      // A second press on the sorted column reverses it; another column starts in its own first
      // direction, whatever the last order was. From inventoryNumber ascending, a press on it
      // gives descending, and a press on a different column also gives descending.
      change({ inboundSort: { column, order: column === inboundSort.column ? turned : first } });
    },
  };
  return (
    <div className={styles.groups} data-narrowed={isNarrowed}>
      <GroupedTable
        label={tab === 'inbound' ? 'Описи' : tab === 'returned' ? 'Возвращенный груз' : 'Претензии'}
        columns={columns}
        rows={items}
        keyOf={keyOf}
        sort={tab === 'inbound' ? sort : undefined}
        openKey={lines.openKey}
        onToggle={(key) => {
          // The table reports a key while the section toggles by row, so the row is looked up
          // among those on show; a key that is no longer there does nothing.
          const row = items.find((one) => keyOf(one) === key);
          if (row) lines.toggle(row);
        }}
        canPress={(row) => wbRowKey(tab, row) !== null}
        content={(row) => <WbLinesTable section={section} row={row} />}
      />
    </div>
  );
}
