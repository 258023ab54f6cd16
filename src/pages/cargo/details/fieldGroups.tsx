/*
 * Draws the titled sections of a shipment's card, each from the same row. The caller decides
 * through flags such as showCustomer and showCost what the viewer may see; the sections do not
 * look at roles themselves. The money and the courier come ready from cargoCardFigures, and sizes
 * and the pickup cost pass through formatDetailValue. A missing text becomes "-", so a section
 * keeps its shape whatever the row lacks; only the last mile disappears as a whole.
 */
import { IconCube, IconPackages, IconScale, IconWeight } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { isLastMileSelfPickup } from '@/lib/cargo/logistics';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cityCode } from '@/lib/cargo/places';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { paymentStatusColor } from '@/lib/payments/paymentText';
import { asText, firstNonEmptyText } from '@/lib/wire/record';
import { AppBadge } from '@/ui/AppBadge';
import { PaymentStatusBadge, PickupLogisticsBadge } from '@/ui/cargo/badges';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { DetailField, DetailFields } from '@/ui/DetailField';
import styles from './CargoDetailsModal.module.css';
import { CargoPickupPhotoButton } from './CargoPickupPhotoButton';
import { cargoMoney, lastMileCourier } from './cargoCardFigures';
import { formatDetailValue } from './detailValue';

/**
 * The label gives the section an accessible name, which makes it a region that screen readers can
 * list.
 */
function FieldGroup({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section aria-label={title}>
      <h3 className={styles.sectionTitle}>{title}</h3>
      <DetailFields>{children}</DetailFields>
    </section>
  );
}

interface GroupProps {
  item: Perevozka;
}

export function PartiesGroup({ item, showCustomer }: GroupProps & { showCustomer: boolean }) {
  // The order of the names is the order of preference: the first field with a non-empty text wins,
  // so an empty Customer gives way to customer.
  const customer = firstNonEmptyText(item, ['Customer', 'customer', 'Заказчик', 'Contractor', 'Organization']);
  const receiver = firstNonEmptyText(item, ['Receiver', 'receiver']);
  // The dash is chosen after the company form has been stripped, so it also stands in when
  // stripping leaves nothing.
  return (
    <FieldGroup title="Заявка и участники">
      {showCustomer && <DetailField label="Заказчик" value={stripCompanyForm(customer) || '-'} />}
      <DetailField label="Отправитель" value={stripCompanyForm(item.Sender) || '-'} />
      <DetailField label="Получатель" value={stripCompanyForm(receiver) || '-'} />
      <DetailField label="Номер заявки" value={firstNonEmptyText(item, ['ZayavkaNumber', 'zayavkaNumber']) || '-'} />
      <DetailField label="Номер заявки заказчика" value={asText(item.Order) || '-'} />
    </FieldGroup>
  );
}

export function RouteGroup({ item }: GroupProps) {
  // There are only two answers here: whatever is not recognised as self-pickup is shown as
  // delivery, even if the row says nothing about it.
  const isSelfPickup = isLastMileSelfPickup(item);
  // A row can carry DateVr while the shipment is still on its way, so the date is shown as the
  // delivery only once the status says delivered.
  const isDelivered = cargoStatusKey(item.State) === 'delivered';
  return (
    <FieldGroup title="Маршрут и даты">
      <DetailField label="Место отправления" value={cityCode(item.CitySender) || '-'} />
      <DetailField label="Место получения" value={cityCode(item.CityReceiver) || '-'} />
      <DetailField
        label="Последняя миля"
        value={<AppBadge tone={isSelfPickup ? 'success' : 'info'}>{isSelfPickup ? 'Самовывоз' : 'Доставка'}</AppBadge>}
      />
      <DetailField label="Поступление" value={<DateWithWeekday value={item.DatePrih} />} />
      <DetailField label="Плановая дата прибытия на терминал" value={<DateWithWeekday value={item.DateArrival} />} />
      <DetailField label="Доставка" value={isDelivered ? <DateWithWeekday value={item.DateVr} /> : '-'} />
    </FieldGroup>
  );
}

/**
 * The number of places and the chargeable weight are for everybody, the actual weight and the
 * volume for the customer only. Places are passed without a unit and stay as they came, so 0 is
 * shown as 0, while a chargeable weight of 845 becomes 845.00 кг. The volume is in the field named
 * Value.
 */
export function SizeGroup({ item, isCustomer }: GroupProps & { isCustomer: boolean }) {
  return (
    <FieldGroup title="Параметры груза">
      <DetailField label="Мест" value={formatDetailValue(item.Mest)} icon={<IconPackages size={14} stroke={2} />} />
      <DetailField
        label="Плат. вес"
        value={formatDetailValue(item.PW, 'кг')}
        icon={<IconWeight size={14} stroke={2} />}
        highlighted
      />
      {isCustomer && (
        <>
          <DetailField label="Вес" value={formatDetailValue(item.W, 'кг')} icon={<IconScale size={14} stroke={2} />} />
          <DetailField
            label="Объем"
            value={formatDetailValue(item.Value, 'м³')}
            icon={<IconCube size={14} stroke={2} />}
          />
        </>
      )}
    </FieldGroup>
  );
}

/**
 * The photo button needs the flag to be exactly true; a text or a 1 does not bring it up. When
 * showCost is false the cost appears nowhere else by accident, because OtherFields lists
 * PickupCost among its hidden keys; keep it there.
 */
export function PickupGroup({ item, auth, showCost }: GroupProps & { auth: AuthRecord; showCost: boolean }) {
  return (
    <FieldGroup title="Забор груза">
      <DetailField
        label="Заборная логистика"
        value={
          <>
            <PickupLogisticsBadge item={item} />
            {item.pickupHasDriverPhotos === true && <CargoPickupPhotoButton item={item} auth={auth} />}
          </>
        }
      />
      <DetailField label="Номер пикапа" value={asText(item.PickupNumber) || '-'} />
      {showCost && <DetailField label="Стоимость пикапа" value={formatDetailValue(item.PickupCost, '₽')} />}
    </FieldGroup>
  );
}

export function PaymentGroup({ item }: GroupProps) {
  // Both figures come from one calculation, so they agree with the status: a paid bill counts its
  // whole sum as paid, whatever the row's paid field says, and a cancelled one leaves no balance.
  const { paid, balance } = cargoMoney(item);
  // The cost and the balance share the colour of the payment status; the paid amount stays
  // neutral.
  const color = paymentStatusColor(item.StateBill);
  return (
    <FieldGroup title="Оплата">
      <DetailField label="Стоимость" value={formatRub(item.Sum)} textColor={color} />
      <DetailField label="Оплачено" value={formatRub(paid)} />
      <DetailField label="Остаток" value={formatRub(balance)} textColor={color} />
      <DetailField label="Статус Счета" value={<PaymentStatusBadge status={item.StateBill} />} highlighted />
    </FieldGroup>
  );
}

export function LastMileGroup({ item }: GroupProps) {
  const courier = lastMileCourier(item);
  // One known detail is enough for the section. As the phone falls back to DriverTel, a row with
  // nothing but that number still shows it, with dashes for the plate, the make and the driver.
  if (!courier) return null;
  return (
    <FieldGroup title="Последняя миля">
      <DetailField label="Гос номер" value={courier.plate || '-'} />
      <DetailField label="Марка" value={courier.make || '-'} />
      <DetailField label="Экспедитор" value={courier.driver || '-'} />
      <DetailField label="Телефон" value={courier.phone || '-'} />
    </FieldGroup>
  );
}
