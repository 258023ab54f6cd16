/*
 * Shows the places of a cargo in a foldable list where a press on a row ticks or unticks it.
 * Items, ticks and loading state come in with `goods`, and only the folding is kept here, so
 * closing the list loses no ticks. A press calls `toggle` with the key of the row, and the changed
 * `tickedKeys` come back to redraw the checkboxes.
 */
import { useMemo, useState } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './AcceptedGoods.module.css';
import type { ClaimCargoItem } from './claimForm';
import type { CargoGoods } from './useCargoGoods';

/**
 * The same key that `tickedKeys` holds; row and tick must agree on it.
 */
const keyOf = (item: ClaimCargoItem) => item.key;

/** The places of the cargo, to tick those that the claim is about; folded until asked for. */
export function AcceptedGoods({ goods }: { goods: CargoGoods }) {
  const [isOpen, setIsOpen] = useState(false);
  // Counts the chosen places, not the loaded items, and stays in view while the list is folded.
  const count = goods.places.length;
  return (
    <div className={styles.goods}>
      <button type="button" className={styles.toggle} aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        <span>{isOpen ? '▼' : '▶'} Номенклатура принятого груза</span>
        {count > 0 && <span className={styles.count}>Выбрано: {count}</span>}
      </button>
      {isOpen && <GoodsList goods={goods} />}
    </div>
  );
}

function GoodsList({ goods }: { goods: CargoGoods }) {
  const { items, loading, error, retry, tickedKeys, toggle } = goods;
  const isMobile = useIsMobile();
  // The tick cell reads `tickedKeys`, so the columns must be rebuilt with them; otherwise the
  // checkboxes would go on showing the ticks of the first render.
  const columns = useMemo<Column<ClaimCargoItem>[]>(
    () => [
      {
        key: 'tick',
        title: '#',
        width: 2.5,
        grow: 0,
        cell: ({ key, barcode, name }) => (
          // The whole row takes the press.
          <input
            type="checkbox"
            className={styles.tick}
            checked={tickedKeys.has(key)}
            readOnly
            aria-label={barcode || name}
          />
        ),
      },
      { key: 'barcode', title: 'Штрихкод', width: 8, only: 'wide', cell: ({ barcode }) => barcode || '—' },
      { key: 'name', title: 'Номенклатура', width: 12, cell: GoodsNames },
      {
        key: 'cost',
        title: 'Объявленная стоимость',
        width: 7,
        figures: true,
        only: 'wide',
        cell: ({ declaredCost }) => declaredCost,
      },
    ],
    [tickedKeys],
  );
  // Loading and failure come before the check for no items, or the text about missing data would
  // show while the answer is still awaited or has failed.
  if (loading) return <Spinner height="small" label="Загрузка номенклатуры..." />;
  if (error) return <InlineErrorAlert message={error} onRetry={retry} retryText="Повторить" />;
  if (items.length === 0) return <p>Для выбранной перевозки нет данных по номенклатуре принятого груза.</p>;
  return (
    <DataTable
      label="Номенклатура принятого груза"
      columns={columns}
      rows={items}
      keyOf={keyOf}
      // On phones a box within the form would catch the finger that scrolls the form.
      box={isMobile ? undefined : '20rem'}
      narrow="columns"
      onPress={({ key }) => toggle(key)}
    />
  );
}

/** On phones all that is known of a place stands in one column. */
function GoodsNames({ name, barcode, declaredCost }: ClaimCargoItem) {
  // A dash stands for an unknown cost and is left out here, while a missing barcode is named in
  // words.
  return (
    <div className={styles.names}>
      {name}
      <small>
        {barcode || 'Без штрихкода'}
        {declaredCost !== '—' && ` · ${declaredCost}`}
      </small>
    </div>
  );
}
