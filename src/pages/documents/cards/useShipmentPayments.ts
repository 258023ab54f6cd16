import { useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { fetchCargoRow } from '@/lib/cargo/cargoDetail';
import { documentInn, invoiceCargoKeys } from '@/lib/documents/documentNumbers';
import { hasCredentials } from '@/lib/lists/listRequest';
import { tellsItsPayment } from '@/lib/payments/invoiceFinance';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';

const NO_NUMBERS: readonly string[] = [];

/** What the shipments of an invoice tell of its payment, for a card that has no list of them behind it. */
export function useShipmentPayments(invoice: WireRecord | null, auth: AuthRecord | null) {
  const numbers = invoice && !tellsItsPayment(invoice) ? invoiceCargoKeys(invoice) : NO_NUMBERS;
  const load = async (account: AuthRecord) => {
    const inn = (invoice && documentInn(invoice)) || account.inn;
    // One that fails fails them all: a payment that is known in part would pass for the whole. Not every number in a line is
    // that of a shipment: such a one tells nothing.
    return Promise.all(
      numbers.map(async (number) => (await fetchCargoRow({ ...account, inn }, number)) ?? { Number: number }),
    );
  };
  const wanted = numbers.length > 0 && hasCredentials(auth);
  const { data: rows, ...state } = useLatestLoad(wanted ? () => load(auth) : null, [
    numbers,
    auth?.login,
    auth?.password,
    auth?.inn,
  ]);
  const payments = useMemo(() => buildPaymentByCargoNumber(rows ?? []), [rows]);
  return { payments, ...state };
}
