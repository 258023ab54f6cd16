import { isoDate } from '@/lib/dates/calendar';
import type { WireRecord } from '@/lib/wire/record';
import { midnightText, russianDay, shiftDay } from './calendar';
import { amountText, placeName, serialOf, updNumber } from './cargoRow';
import { COMPANIES, type Company } from './companies';
import { type Bill, type BillState, currentStage, invoiceNumber, type Shipment, stageTime } from './shipments';
import { stateText } from './stages';

/** A row with what a request selects it by. */
export interface DocumentRow {
  day: string;
  customer: Company;
  row: WireRecord;
}

export interface InvoiceRow extends DocumentRow {
  number: string;
  state: BillState;
  /** From 0 to 1; null where the bank can't be told what is due. */
  paidShare: number | null;
}

/** Statuses of the exchange operator, in the spellings that really come. */
const SIGNED = ['RecipientResponseStatusSigned', 'recipient_response_status_signed', 'With recipient signature'];
const OPEN = ['WaitingForRecipientSignature', 'Waiting for recipient signature'];
const REFUSED = ['RecipientResponseStatusRejected', 'RecipientSignatureRequestRejected'];
/** Newer than every list of them. */
const UNKNOWN = ['RoamingDeliveryPending'];

function edoStatuses(serial: number, paid: boolean): readonly string[] {
  if (serial % 19 === 0) return REFUSED;
  if (serial % 41 === 0) return UNKNOWN;
  return paid || serial % 3 === 0 ? SIGNED : OPEN;
}

function edoStatus(serial: number, paid: boolean): string {
  const statuses = edoStatuses(serial, paid);
  return statuses[serial % statuses.length] ?? '';
}

function edoFields(serial: number, sent: boolean, paid: boolean): WireRecord {
  return {
    DDRecipientResponseStatus_Raspiska: edoStatus(serial, paid),
    // The operator calls an invoice that needs no answer "not acceptable".
    DDRecipientResponseStatus_bill: serial % 4 === 0 ? edoStatus(serial, paid) : 'RecipientResponseStatusNotAcceptable',
    ...(sent && {
      // Some acts have yet to enter the exchange.
      DDRecipientResponseStatus_APP: serial % 17 === 4 ? '' : edoStatus(serial + 1, paid),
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

/** Only some papers name the places themselves. */
function roadFields(shipment: Shipment): WireRecord {
  if (serialOf(shipment) % 3 !== 0) return {};
  return {
    CitySender: placeName(shipment, 'from'),
    CityReceiver: placeName(shipment, 'to'),
  };
}

/** The accounting system tells what is paid in one of four ways: a balance, a paid sum, a text, or not at all. */
function paymentFields(sum: number, { state, paidShare }: Bill, shipment: Shipment): WireRecord {
  const paid = Math.round(sum * paidShare);
  switch (serialOf(shipment) % 4) {
    case 0:
      return { StateBill: state, Balance: amountText(sum - paid) };
    case 1:
      return { Status: state, SumPaid: paid };
    case 2:
      return { StateBill: state };
    default:
      // The state of the shipment stands in the general field; the payment has to be read from the shipment.
      return { State: stateText(currentStage(shipment), shipment.transport) };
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
      AK: first.transport === 'ferry',
      ...roadFields(first),
      SumDoc: serial % 5 === 0 ? amountText(sum) : sum,
      ...paymentFields(sum, bill, first),
      ...edoFields(serial, sent, bill.paidShare === 1),
      List: covered.map(transportLine),
    };
    return [{ ...bill, day: isoDate(date), customer, row }];
  });
  return [...invoices, ...storageInvoices(now)].sort((a, b) => (a.day < b.day ? -1 : a.day > b.day ? 1 : 0));
}

/** Invoices that name no shipment. The last two got one number by mistake. */
function storageInvoices(now: Date): InvoiceRow[] {
  return [
    storageInvoice(invoiceNumber(-70), shiftDay(now, -2), 6),
    storageInvoice(invoiceNumber(-71), shiftDay(now, -3), 4),
    storageInvoice(invoiceNumber(-71), shiftDay(now, -3), 9),
  ];
}

function storageInvoice(number: string, date: Date, days: number): InvoiceRow {
  const customer = COMPANIES.yantar;
  const sum = days * 600;
  const row = {
    Number: number,
    DateDoc: midnightText(date),
    Customer: customer.name,
    INN: customer.inn,
    SumDoc: sum,
    StateBill: 'Не оплачен',
    List: [{ Operation: `Хранение на складе, суток: ${days}`, Quantity: days, Price: 600, Sum: sum }],
  };
  return { number, state: 'Не оплачен', paidShare: null, day: isoDate(date), customer, row };
}

export function buildActs(shipments: readonly Shipment[]): DocumentRow[] {
  return shipments.flatMap((shipment) => {
    const { customer, bill, sum } = shipment;
    const date = stageTime(shipment, 'sent');
    if (!date || !bill) return [];
    const row = {
      Number: updNumber(shipment),
      DateDoc: midnightText(date),
      // Sometimes typed by hand, without the zeros.
      Invoice: serialOf(shipment) % 10 === 4 ? bill.number.replace('0000-0', '') : bill.number,
      Customer: customer.name,
      INN: customer.inn,
      AK: shipment.transport === 'ferry',
      ...roadFields(shipment),
      SumDoc: sum,
      List: [transportLine(shipment)],
    };
    return [{ day: isoDate(date), customer, row }];
  });
}
