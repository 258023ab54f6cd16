/*
 * Gives a past pickup the state of its billing, chosen by its place among the city's pickups,
 * counted from the newest. Places 0 to 9 each show a different situation, and later ones look up
 * the real invoice of the shipment. The result holds only what differs from an ordinary job, for
 * the caller to lay over it.
 */
import type { PickupJobData } from '@/lib/pickup/records';
import type { InvoiceRow } from '../documents';
import { type Shipment, stageTime } from '../shipments';
import { billingAttempt } from './billingAttempt';
import { type JobBilling, NOT_BILLED, type StoredJob } from './records';

/**
 * data is partial and must be merged into the job's data, not replace it.
 */
interface PastBilling extends Partial<Pick<StoredJob, 'linked_transport_number'>> {
  billing: JobBilling;
  data: Partial<PickupJobData>;
}

/** The newest pickups of a city are one for each turn that billing can take; all before them have their invoice. */
export function pastBilling(
  shipment: Shipment,
  place: number,
  shipments: readonly Shipment[],
  invoices: ReadonlyMap<string, InvoiceRow>,
): PastBilling {
  // From 900 to 1950 in steps of 150: a number with remainder 3 gives 1350.
  const amount = 900 + (Number(shipment.number) % 8) * 150;
  // Five minutes after the cargo was received.
  const billedAt = new Date((stageTime(shipment, 'received')?.getTime() ?? 0) + 5 * 60_000).toISOString();
  // more comes last, so a case can replace any of the defaults.
  const sent = (status: JobBilling['status'], more: Partial<JobBilling> = {}): PastBilling => {
    return { data: {}, billing: { ...NOT_BILLED, status, amount, updatedAt: billedAt, ...more } };
  };
  // Without httpStatus the attempt is recorded as unanswered, with 30 seconds elapsed and no
  // response.
  const asked = (error: string, httpStatus?: number) =>
    billingAttempt({ number: shipment.number, amount, at: billedAt, error, httpStatus });

  switch (place) {
    case 0:
      return sent('not_issued');
    case 1:
      return { data: { customerBillMode: 'manual' }, billing: NOT_BILLED };
    case 2: {
      // Customers are compared as objects, not by their number.
      const others = shipments.filter((other) => other.customer === shipment.customer && other !== shipment);
      // When the customer has no other shipment, the pickup keeps its own as the single match.
      const second = others.at(-1)?.number;
      return sent('not_issued', { matchedTransports: [shipment.number, ...(second ? [second] : [])] });
    }
    case 3:
      // The accounting system has not heard of it yet.
      return {
        linked_transport_number: '000199999',
        data: { cargoNumber: '000199999' },
        billing: NOT_BILLED,
      };
    // The outcome is open: the request went out, but no answer came.
    case 4:
      return sent('uncertain', { unanswered: true, attempts: [asked('Нет ответа за 30 секунд')] });
    case 5:
      return sent('manual', { attempts: [asked('Договор заказчика не найден', 400)] });
    case 6:
      return sent('manual', { attempts: [asked('Счёт уже выставлен', 409)] });
    case 7:
      return sent('sending');
    case 8:
      return sent('transmitted', { attempts: [asked('', 200)] });
    case 9:
      return sent('issued');
    default: {
      const invoice = invoices.get(shipment.bill?.number ?? '');
      // A shipment without a bill, or whose bill has no invoice in the list, stops at transmitted.
      if (!invoice) return sent('transmitted', { attempts: [asked('', 200)] });
      return sent('issued', {
        invoice: { number: invoice.number, date: invoice.day, customer: invoice.customer.name },
        attempts: [asked('', 200)],
      });
    }
  }
}
