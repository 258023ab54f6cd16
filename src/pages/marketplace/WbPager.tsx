/*
 * Shows the record count, the page size choice and the buttons for the neighbouring pages. Every
 * choice goes to the section through change, which supplies the new page and size in return. The
 * count comes from the caller, while the number of pages comes from the section.
 */
import { Button, NativeSelect } from '@mantine/core';
import { fixedRu } from '@/lib/format/numbers';
import styles from './marketplace.module.css';
import type { WbSection } from './useWbSection';
import { parseWbNumber } from './wbFormat';

interface WbPagerProps {
  section: WbSection;
  /** Fewer than the back end has, where the rows of a shipment are merged. */
  rowCount: number;
}

export function WbPager({ section, rowCount }: WbPagerProps) {
  const { view, change, pages, loading, error, items } = section;
  // With 1000 in force on another tab the sizes are 20, 50, 100 and 1000; the Set keeps a size
  // that is already listed from appearing twice.
  const { tab, page, pageSize } = view;
  // The size chosen for the summary stays in force elsewhere, and has to be seen to be changed.
  const sizes = [...new Set([20, 50, 100, ...(tab === 'summary' ? [1000] : []), pageSize])];
  // An empty list counts as known once loading has ended without an error, so zero records can be
  // told from a failed request.
  const isKnown = items.length > 0 || (!loading && !error);
  const found = `Страница ${page} из ${pages} • записей: ${rowCount}`;
  // Covers the loaded page, not the whole result, and an amount that cannot be parsed adds 0. Only
  // the returned tab shows it.
  const sum = items.reduce((total, row) => total + (parseWbNumber(row.totalAmountRub) ?? 0), 0);
  return (
    <div className={styles.pager}>
      <p role="status">
        {loading ? 'Загрузка количества записей…' : isKnown ? found : 'Количество записей неизвестно'}
        {tab === 'returned' && ` • Сумма на странице: ${isKnown ? fixedRu(sum, 2) : '—'} ₽`}
      </p>
      <NativeSelect
        aria-label="Записей на странице"
        value={pageSize}
        data={sizes.map((size) => ({ value: String(size), label: String(size) }))}
        onChange={(event) => change({ pageSize: Number(event.currentTarget.value) })}
      />
      <Button variant="default" disabled={page <= 1} onClick={() => change({ page: page - 1 })}>
        Назад
      </Button>
      <Button variant="default" disabled={page >= pages} onClick={() => change({ page: page + 1 })}>
        Далее
      </Button>
    </div>
  );
}
