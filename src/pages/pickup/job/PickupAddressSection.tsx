/*
 * Draws the place and time part of the pickup form and passes edits up: the place through
 * onChange, the times and loading minutes through patch. It keeps no state. Its one effect fills
 * in the address of a pickup point that is known by reference only, as soon as the loaded list has
 * confirmed coordinates for it, and reports that through onComplete.
 */
import { useEffect } from 'react';
import { pickupPointConfirmedCoords, pickupPointLabel } from '@/lib/orders/pickupPoints';
import type { OrderPlaceState, PlaceChange } from '@/lib/orders/placeState';
import type { PickupJobData } from '@/lib/pickup/records';
import { readPlainNumber } from '@/lib/wire/numbers';
import { OrderPlaceSection } from '@/ui/orders/OrderPlaceSection';
import { FieldHint, FieldRow, LabeledInput } from '../editor/fields';
import type { CustomerPickupPoints } from './useCustomerPickupPoints';

interface PickupAddressSectionProps {
  points: CustomerPickupPoints;
  data: PickupJobData;
  patch: (fields: Partial<PickupJobData>) => void;
  state: OrderPlaceState;
  onChange: (change: PlaceChange) => void;
  /** Takes what the catalogue knows about the pickup point, without anybody having changed something. */
  onComplete: (change: PlaceChange) => void;
}

/** Where the driver goes, and when somebody is there. */
export function PickupAddressSection({ points, data, patch, state, ...changes }: PickupAddressSectionProps) {
  const { onChange, onComplete } = changes;
  const { block, hasCustomer } = points;
  // A stored job may name its pickup point without knowing where it is. The catalogue may know by now.
  const named = state.pvzRef && !state.addr ? block.pvzList.find((point) => point.Ссылка === state.pvzRef) : undefined;
  // The effect ends by itself: once addr is set, named is undefined and the next run returns at
  // once. It depends on onComplete, so a caller that passes a new function on each render makes it
  // run each time until then.
  useEffect(() => {
    const known = named && pickupPointConfirmedCoords(named);
    if (!known) return;
    onComplete((old) => {
      // The state may have moved on since the render that found the point. An address or another
      // point chosen meanwhile wins, and returning the same object leaves the state as it was.
      if (old.addr || old.pvzRef !== named.Ссылка) return old;
      // If the catalogue has coordinates but an empty address text, the text already in the search
      // field serves as the address, so the field isn't blanked.
      const fullAddress = known.fullAddress || old.query;
      const point = { lat: known.latitude, lon: known.longitude };
      const addr = { label: pickupPointLabel(named), fullAddress, point, city: old.city, sourceId: named.Ссылка };
      return { ...old, addr, query: fullAddress };
    });
  }, [named, onComplete]);

  return (
    <>
      {!hasCustomer && (
        <div role="status">
          <FieldHint>Сначала выберите заказчика — адреса ПВЗ фильтруются по его ИНН, как в заявках.</FieldHint>
        </div>
      )}
      <OrderPlaceSection {...block} title="Адрес и время" side="from" state={state} onChange={onChange} courierOnly />
      <FieldRow>
        <LabeledInput
          label="Забрать с"
          type="time"
          required
          value={data.windowFrom}
          onChange={(windowFrom) => patch({ windowFrom })}
        />
        <LabeledInput
          label="Забрать до"
          type="time"
          required
          value={data.windowTo}
          onChange={(windowTo) => patch({ windowTo })}
        />
        <LabeledInput
          label="Погрузка, минут"
          type="number"
          min={0}
          value={data.serviceMinutes}
          onChange={(text) => patch({ serviceMinutes: readPlainNumber(text) ?? undefined })}
        />
      </FieldRow>
    </>
  );
}
