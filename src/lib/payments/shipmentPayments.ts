import { type CargoNumberMap, mapByCargoNumber } from '@/lib/documents/cargoLookups';
import { documentNumbersEqual, invoiceCargoKeys } from '@/lib/documents/documentNumbers';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { cargoPaidAmount } from './invoiceFields';
import { paymentStatusKey } from './paymentText';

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

/**
 * What the invoice's shipments tell of it: a shipment may have several, and names the one that its payment belongs to. Null
 * while nobody knows: one of them isn't there, or they mean other invoices.
 */
export function paymentsOfInvoice(
  invoice: WireRecord,
  payments: ShipmentPayments | null | undefined,
): readonly ShipmentPayment[] | null {
  const keys = invoiceCargoKeys(invoice);
  const number = firstText(invoice, ['Number', 'number', 'Номер', 'N']);
  const known = keys.flatMap((key) => payments?.get(key) ?? []);
  const own = known.filter(({ billNumber }) => documentNumbersEqual(billNumber, number));
  if (known.length < keys.length) {
    // One that names the invoice knows its state, if not the amounts of all. A contract's number is waited for in vain.
    const isStateKnown = own.some(({ stateBill }) => paymentStatusKey(stateBill) !== 'unknown');
    return isStateKnown ? own.map((payment) => ({ ...payment, paid: 0 })) : null;
  }
  const unnamed = known.filter(({ billNumber }) => !billNumber);
  return own.length === 0 && unnamed.length < known.length ? null : [...own, ...unnamed];
}
