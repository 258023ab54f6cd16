/*
 * Decides by order of checks what stands with the table. An error comes first, even when older
 * rows remain, and the alert is then told that they are stale. Rows without an error need nothing
 * here.
 */
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import type { WbSection } from './useWbSection';

const EMPTY_SUMMARY =
  'Нет данных. Нужна активная ревизия претензий (ШК в файле), «Описи» для сопоставления по ШК и при необходимости «Возвращенный груз». Нажмите «Обновить» — пересчёт сводной.';

/** What stands above the table, or in its place. */
export function WbListState({ section: { error, loading, items, view, reload } }: { section: WbSection }) {
  if (error) {
    return (
      <InlineErrorAlert
        message="Не удалось загрузить данные Wildberries."
        details={error}
        stale={items.length > 0}
        onRetry={reload}
        busy={loading}
      />
    );
  }
  // This stands before the loading check so that a reload over existing rows puts no spinner above
  // them.
  if (items.length > 0) return null;
  if (loading) return <Spinner height="small" label="Загрузка..." />;
  return <p>{view.tab === 'summary' ? EMPTY_SUMMARY : 'Нет данных'}</p>;
}
