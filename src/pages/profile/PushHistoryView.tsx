import { IconChevronRight } from '@tabler/icons-react';
import { useLatestLoad } from '@/lib/async/latest';
import { formatDateTime } from '@/lib/dates/format';
import { fetchPushHistory, type PushHistoryItem } from '@/lib/push/pushClient';
import { EmptyNote } from '@/ui/EmptyNote';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import styles from './profile.module.css';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

const SHOWN_ITEMS = 50;

type PushHistoryViewProps = Pick<ProfileViewProps, 'title' | 'account' | 'onBack' | 'onOpenCargo'>;

export function PushHistoryView({ title, account: { login }, onBack, onOpenCargo }: PushHistoryViewProps) {
  const { data, error, loading, reload } = useLatestLoad(async () => {
    const history = await fetchPushHistory(login, { limit: SHOWN_ITEMS });
    if (history.error) throw new Error(history.error);
    return { login, items: history.items };
  }, [login]);
  const items = data?.login === login ? data.items : null;
  return (
    <ViewFrame title={title} onBack={onBack}>
      {error && <InlineErrorAlert message={error} stale={Boolean(items?.length)} busy={loading} onRetry={reload} />}
      {!items && loading && <Spinner label="Загрузка…" />}
      {items?.length === 0 && (
        <EmptyNote
          title="Уведомлений пока не было"
          hint="Здесь появится всё, что мы пришлём на ваш телефон: статусы перевозок, счета и сводки."
        />
      )}
      {items && items.length > 0 && (
        <ul className={`${styles.card} ${styles.rows}`}>
          {items.map((item) => (
            <li key={item.id}>
              {item.cargoNumber ? (
                <button type="button" className={styles.row} onClick={() => onOpenCargo(item.cargoNumber)}>
                  <PushText item={item} />
                  <IconChevronRight size={16} stroke={2} aria-hidden="true" className={styles.chevron} />
                </button>
              ) : (
                <div className={styles.row}>
                  <PushText item={item} />
                </div>
              )}
            </li>
          ))}
        </ul>
      )}
    </ViewFrame>
  );
}

function PushText({ item }: { item: PushHistoryItem }) {
  return (
    <span className={styles.text}>
      <span className={styles.title}>{item.title}</span>
      <span>{item.body}</span>
      <time className={styles.state}>{formatDateTime(item.createdAt)}</time>
    </span>
  );
}
