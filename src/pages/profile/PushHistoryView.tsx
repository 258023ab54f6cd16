/*
 * Loads the latest notifications of one login and shows them as a table whose rows open the
 * shipment they speak of. The loader turns a reported error into a thrown one, the load hook hands
 * data, error and loading state to the component, and ListStateView covers what is not rows:
 * waiting, failure with a retry, and an empty history. The table is drawn only when there is at
 * least one row.
 */
import type { ReactNode } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { formatShortDateTime } from '@/lib/dates/format';
import { fetchPushHistory, type PushHistoryItem } from '@/lib/push/pushClient';
import { EmptyNote } from '@/ui/EmptyNote';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './profile.module.css';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

/**
 * Two layouts in one list: the three 'wide' columns show time, title and text side by side, while
 * the single 'narrow' one stacks the same three in one cell. A new field has to be added to both.
 */
const COLUMNS: readonly Column<PushHistoryItem>[] = [
  { key: 'createdAt', title: 'Когда', width: 9, grow: 0, only: 'wide', cell: timeOf },
  { key: 'title', title: 'Уведомление', width: 12, only: 'wide', cell: titleOf },
  { key: 'body', title: 'Текст', width: 24, only: 'wide', cell: (item) => item.body },
  {
    key: 'whole',
    title: 'Уведомление',
    only: 'narrow',
    cell: (item) => (
      <span className={styles.push}>
        <strong>{titleOf(item)}</strong>
        <time>{timeOf(item)}</time>
        <span>{item.body}</span>
      </span>
    ),
  },
];
const keyOf = (item: PushHistoryItem) => item.id;

type PushHistoryViewProps = Pick<ProfileViewProps, 'title' | 'account' | 'onBack' | 'onOpenCargo'>;

export function PushHistoryView({ title, account: { login }, onBack, onOpenCargo }: PushHistoryViewProps) {
  // The login is the dependency, so another account gets its own history.
  const { data, error, loading, reload } = useLatestLoad(() => loadHistory(login), [login]);
  // Null means nothing has been loaded, which differs from a loaded empty list; both count as
  // having no rows.
  const hasRows = data !== null && data.length > 0;
  return (
    <ViewFrame title={title} onBack={onBack}>
      <ListStateView
        loading={loading}
        error={error}
        onRetry={reload}
        hasRows={hasRows}
        emptyText={
          <EmptyNote
            title="Уведомлений пока не было"
            hint="Здесь появится всё, что мы пришлём на ваш телефон: статусы перевозок, счета и сводки."
          />
        }
      />
      {hasRows && (
        <DataTable
          label={title}
          columns={COLUMNS}
          rows={data}
          keyOf={keyOf}
          narrow="columns"
          onPress={onOpenCargo && (({ cargoNumber }) => onOpenCargo(cargoNumber))}
          canPress={({ cargoNumber }) => cargoNumber !== ''}
        />
      )}
    </ViewFrame>
  );
}

function timeOf(item: PushHistoryItem): string {
  return formatShortDateTime(item.createdAt);
}

/** The button is for the keyboard; its click is the row's. */
function titleOf({ title, cargoNumber }: PushHistoryItem): ReactNode {
  // An empty cargo number gives plain text, in step with canPress, which refuses such rows. The
  // button has no handler of its own: its click bubbles up to the row.
  return cargoNumber ? <button type="button">{title}</button> : title;
}

async function loadHistory(login: string): Promise<PushHistoryItem[]> {
  const { items, error } = await fetchPushHistory(login, { limit: 50 });
  // The client reports failure in a field of its answer. Throwing keeps a failed load from passing
  // for an empty history.
  if (error) throw new Error(error);
  return items;
}
