/*
 * Shows the fields of a row that no other rule has claimed, each under its raw name, so a field
 * that is new to the row appears without a change here. When nothing is left, not even the empty
 * frame is drawn.
 */
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { DetailField, DetailFields } from '@/ui/DetailField';
import { isBillField, isUpdField } from './cargoCardFigures';
import { formatDetailValue, isEmptyValue } from './detailValue';

/** Fields that the card shows elsewhere or not at all. The letter case counts: "customer" is not among them. */
const CARGO_CARD_HIDDEN_KEYS = new Set(
  `PickupNumber pickupHasDriverPhotos _cacheUpdatedAt PickupCost ZayavkaNumber zayavkaNumber Number DatePrih DateVr
  State Mest PW W Value Sum Sum_paid SumPaid sum_paid sumPaid StateBill Sender Customer Receiver AK DateDoc OG
  TypeOfTranzit TypeOfTransit INN Inn inn SenderINN ReceiverINN PZV_Sender PZV_Receiver PZV_Sender_Id PZV_Receiver_Id
  _role _roles Driver DriverTel AutoType AutoReg DateArrival Order LMAutoReg LMAutoType LMDriver LMDriverTel CitySender
  CityReceiver UPD upd BillNum Bill_Number billnum bill_number Success success Statuses statuses error request_id
  Packages`.split(/\s+/),
);

/** Whatever else the accounting system says about the shipment. */
export function OtherFields({ item }: { item: Perevozka }) {
  // The number 0 is dropped unless the field's name contains "date" in any letter case. A text "0"
  // stays, as the comparison is strict: { Extra: 0 } vanishes, { Extra: '0' } is shown.
  const fields = Object.entries(item).filter(
    ([field, value]) =>
      !CARGO_CARD_HIDDEN_KEYS.has(field) && !isEmptyValue(value) && (value !== 0 || /date/i.test(field)),
  );
  if (fields.length === 0) return null;
  return (
    <DetailFields>
      {fields.map(([field, value]) => {
        // The hidden set holds UPD and upd, BillNum and billnum, but not Upd or BILLNUM. Such
        // spellings get this far and are given a proper label here.
        if (isUpdField(field)) return <DetailField key={field} label="УПД" value={formatCargoNumber(value)} />;
        if (isBillField(field)) return <DetailField key={field} label="Счет" value={formatCargoNumber(value)} />;
        return <DetailField key={field} label={field} value={formatDetailValue(value)} />;
      })}
    </DetailFields>
  );
}
