import { cityLocative } from '@/lib/calculator/transportModes';
import type { OrderPlaceState, PlaceChange } from '@/lib/orders/placeState';
import { OrderPlaceSection } from '@/ui/orders/OrderPlaceSection';
import styles from './jobEditor.module.css';
import type { CustomerPickupPoints } from './useCustomerPickupPoints';

interface UnloadPlaceSectionProps {
  points: CustomerPickupPoints;
  state: OrderPlaceState;
  onChange: (change: PlaceChange) => void;
}

/** Where the cargo goes after the pickup. */
export function UnloadPlaceSection({ points: { block, hasCustomer }, state, onChange }: UnloadPlaceSectionProps) {
  return (
    <>
      <p className={styles.hint}>
        Куда по умолчанию везём груз после забора. Обычно это склад QUARN в {cityLocative(block.defaultCity)}; можно
        выбрать другой пункт, как в заявках.
      </p>
      {!hasCustomer && (
        <p className={styles.hint} role="status">
          Для выбора ПВЗ укажите заказчика — справочник фильтруется по ИНН.
        </p>
      )}
      <OrderPlaceSection
        {...block}
        title="Место по умолчанию"
        side="to"
        state={state}
        onChange={onChange}
        courierLabel="Другая точка"
      />
    </>
  );
}
