import type { WireRecord } from '@/lib/wire/record';
import { dayText, midnightText, russianDay, shiftDay } from './calendar';
import { amountText, placeName, serialOf, updNumber } from './cargoRow';
import { COMPANIES, type Company } from './companies';
import { type Bill, type BillState, invoiceNumber, type Shipment, stageTime } from './shipments';

/** A row with what a request selects it by. */
export interface DocumentRow {
  day: string;
  customer: Company;
  row: WireRecord;
}

export interface InvoiceRow extends DocumentRow {
  number: string;
  state: BillState;
}

/** Statuses of the exchange operator, in the spellings that really come. */
const SIGNED = ['RecipientResponseStatusSigned', 'recipient_response_status_signed', 'With recipient signature'];
const OPEN = ['WaitingForRecipientSignature', 'Waiting for recipient signature'];
const REFUSED = ['RecipientResponseStatusRejected', 'RecipientSignatureRequestRejected'];

function edoStatus(serial: number, paid: boolean): string {
  const list = serial % 19 === 0 ? REFUSED : paid || serial % 3 === 0 ? SIGNED : OPEN;
  return list[serial % list.length] ?? '';
}

function edoFields(serial: number, sent: boolean, paid: boolean): WireRecord {
  return {
    DDRecipientResponseStatus_Raspiska: edoStatus(serial, paid),
    // The operator calls an invoice that needs no answer "not acceptable".
    DDRecipientResponseStatus_bill: serial % 4 === 0 ? edoStatus(serial, paid) : 'RecipientResponseStatusNotAcceptable',
    ...(sent && {
      DDRecipientResponseStatus_APP: edoStatus(serial + 1, paid),
      DDRecipientResponseStatus_UPD: edoStatus(serial + 2, paid),
    }),
  };
}

function transportLine(shipment: Shipment): WireRecord {
  const received = stageTime(shipment, 'received');
  const road = `${placeName(shipment, 'from')} – ${placeName(shipment, 'to')}`;
  return {
    Operation: `Перевозка ${shipment.number}${received ? ` от ${russianDay(received)}` : ''}, ${road}`,
    Quantity: 1,
    Price: shipment.sum,
    Sum: shipment.sum,
  };
}

/** The accounting system tells what is paid in one of four ways: a balance, a paid sum, a text, or not at all. */
function paymentFields(sum: number, { state, paidShare }: Bill, serial: number): WireRecord {
  const paid = Math.round(sum * paidShare);
  switch (serial % 4) {
    case 0:
      return { StateBill: state, Balance: amountText(sum - paid) };
    case 1:
      return { Status: state, SumPaid: paid };
    case 2:
      return { StateBill: state };
    default:
      // The state of the shipment stands in the general field; the payment has to be read from the shipment.
      return { State: 'Доставлена' };
  }
}

export function buildInvoices(shipments: readonly Shipment[], now: Date): InvoiceRow[] {
  const byBill = new Map<Bill, Shipment[]>();
  for (const shipment of shipments) {
    if (shipment.bill) byBill.set(shipment.bill, [...(byBill.get(shipment.bill) ?? []), shipment]);
  }
  const invoices = [...byBill].flatMap(([bill, covered]) => {
    const [first] = covered;
    const date = first && stageTime(first, 'measured');
    if (!date) return [];
    const { customer } = first;
    const serial = serialOf(first);
    const sum = covered.reduce((total, shipment) => total + shipment.sum, 0);
    const sent = covered.every((shipment) => stageTime(shipment, 'sent') !== null);
    const row = {
      Number: bill.number,
      DateDoc: midnightText(date),
      Customer: customer.name,
      INN: customer.inn,
      SumDoc: serial % 5 === 0 ? amountText(sum) : sum,
      ...paymentFields(sum, bill, serial),
      ...edoFields(serial, sent, bill.paidShare === 1),
      List: covered.map(transportLine),
    };
    return [{ number: bill.number, state: bill.state, day: dayText(date), customer, row }];
  });
  return [...invoices, storageInvoice(now)].sort((a, b) => (a.day < b.day ? -1 : a.day > b.day ? 1 : 0));
}

/** An invoice that names no shipment. */
function storageInvoice(now: Date): InvoiceRow {
  const date = shiftDay(now, -2);
  const customer = COMPANIES.yantar;
  const number = invoiceNumber(-70);
  const row = {
    Number: number,
    DateDoc: midnightText(date),
    Customer: customer.name,
    INN: customer.inn,
    SumDoc: 3600,
    StateBill: 'Не оплачен',
    List: [{ Operation: 'Хранение на складе, 6 дней', Quantity: 6, Price: 600, Sum: 3600 }],
  };
  return { number, state: 'Не оплачен', day: dayText(date), customer, row };
}

export function buildActs(shipments: readonly Shipment[]): DocumentRow[] {
  return shipments.flatMap((shipment) => {
    const { customer, bill, sum } = shipment;
    const date = stageTime(shipment, 'sent');
    if (!date || !bill) return [];
    const row = {
      Number: updNumber(shipment),
      DateDoc: midnightText(date),
      Invoice: bill.number,
      Customer: customer.name,
      INN: customer.inn,
      SumDoc: sum,
      List: [transportLine(shipment)],
    };
    return [{ day: dayText(date), customer, row }];
  });
}
