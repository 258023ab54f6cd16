/*
 * Lets the dispatcher choose the default unloading place, using the same place section as orders
 * do. The customer's points come ready from the parent, and the choice itself is kept there too,
 * so this component only connects the two and explains what is missing.
 */
import { cityLocative } from '@/lib/calculator/transportModes';
import type { OrderPlaceState, PlaceChange } from '@/lib/orders/placeState';
import { OrderPlaceSection } from '@/ui/orders/OrderPlaceSection';
import { FieldHint } from '../editor/fields';
import type { CustomerPickupPoints } from './useCustomerPickupPoints';

interface UnloadPlaceSectionProps {
  points: CustomerPickupPoints;
  state: OrderPlaceState;
  onChange: (change: PlaceChange) => void;
}

/** Where the cargo goes after the pickup. */
export function UnloadPlaceSection({ points: { block, hasCustomer }, state, onChange }: UnloadPlaceSectionProps) {
  // Without a customer the section still appears, with a hint on why pickup points cannot be
  // chosen yet. The block is spread first, so the props written after it win over any of the same
  // name in it.
  return (
    <>
      <FieldHint>
        Куда по умолчанию везём груз после забора. Обычно это склад QUARN в {cityLocative(block.defaultCity)}; можно
        выбрать другой пункт, как в заявках.
      </FieldHint>
      {!hasCustomer && (
        <div role="status">
          <FieldHint>Для выбора ПВЗ укажите заказчика — справочник фильтруется по ИНН.</FieldHint>
        </div>
      )}
      <OrderPlaceSection
        {...block}
        title="Место по умолчанию"
        side="to"
        state={state}
        onChange={onChange}
        courierLabel="Другая точка"
        withoutContact
      />
    </>
  );
}
