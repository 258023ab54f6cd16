import { type CargoNumberMap, mapByCargoNumber } from '@/lib/documents/cargoLookups';
import { documentNumbersEqual, invoiceCargoKeys } from '@/lib/documents/documentNumbers';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { cargoPaidAmount } from './invoiceFields';

/** Where a shipment names its invoice. */
export const BILL_NUMBER_KEYS = ['BillNum', 'Bill_Number', 'billnum', 'bill_number'];

/** What a shipment tells of the payment of its invoice. */
export interface ShipmentPayment {
  /** The invoice that it means; "" when it names none. */
  billNumber: string;
  paid: number;
  stateBill: string;
}

export type ShipmentPayments = CargoNumberMap<ShipmentPayment>;

export function buildPaymentByCargoNumber(cargoRows: readonly WireRecord[]): ShipmentPayments {
  return mapByCargoNumber(cargoRows, (cargo) => ({
    billNumber: firstText(cargo, BILL_NUMBER_KEYS),
    paid: cargoPaidAmount(cargo),
    stateBill: firstText(cargo, ['StateBill', 'stateBill', 'StatusBill']),
  }));
}

const NONE: readonly ShipmentPayment[] = [];

/**
 * What the invoice's shipments tell of it: a shipment may have several, and names the one that its payment belongs to. Null
 * while nobody knows: one of them isn't there, or all of them mean other invoices.
 */
export function paymentsOfInvoice(
  invoice: WireRecord,
  payments: ShipmentPayments | null | undefined,
): readonly ShipmentPayment[] | null {
  const keys = invoiceCargoKeys(invoice);
  if (keys.length === 0) return NONE;
  const known = keys.flatMap((key) => payments?.get(key) ?? NONE);
  const number = firstText(invoice, ['Number', 'number', 'Номер', 'N']);
  const own = known.filter(({ billNumber }) => !billNumber || documentNumbersEqual(billNumber, number));
  return own.length > 0 && known.length === keys.length ? own : null;
}
