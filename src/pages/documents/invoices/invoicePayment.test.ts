/*
 * Checks how the invoice's own status and the payments of its shipment together give the status,
 * the paid part and the balance. Each case names only the fields it cares about, as
 * `toMatchObject` ignores the others.
 */
import { expect, test } from 'vitest';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';
import { invoicePayment } from './invoicePayment';

const NUMBER = '000012345';

test.each<[string, string, WireRecord[], object]>([
  ['nobody knows', '', [], { status: '', balance: undefined }],
  ['it says so itself', 'Оплачен частично', [], { status: 'Оплачен частично', paid: undefined }],
  [
    'its shipment tells the amount',
    'Оплачен частично',
    [{ Number: NUMBER, Sum_paid: 400 }],
    { status: 'Оплачен частично', paid: 400, balance: 600 },
  ],
  [
    'it is cancelled, whatever was paid for its shipment',
    'Отменен',
    [{ Number: NUMBER, Sum_paid: 1000 }],
    { status: 'Отменён', paid: undefined, balance: undefined },
  ],
  ['its shipment has none', '', [{ Number: NUMBER }], { status: 'Не оплачен', paid: 0, balance: 1000 }],
])('how far an invoice is paid: %s', (_, StateBill, shipments, expected) => {
  // The sum is 1000 in each case, and the shipment is named only in the text of `Operation`. With
  // 400 paid for it, 1000 − 400 leaves the balance of 600.
  const invoice = { Sum: 1000, StateBill, List: [{ Operation: `Перевозка ${NUMBER}` }] };
  expect(invoicePayment(invoice, buildPaymentByCargoNumber(shipments))).toMatchObject(expected);
});
