import { type CargoNumberMap, lookupByCargoNumber, mapByCargoNumber } from '@/lib/documents/cargoLookups';
import { cargoNumbersInText } from '@/lib/documents/documentNumbers';
import { sumOf } from '@/lib/lists/sumOf';
import { firstNonEmptyText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { parseAmount, parseStrictAmount } from './amounts';
import { isCargoStateText, isPaymentStatusText } from './paymentText';

/** Names the shipment that an invoice covers. */
export type CargoNumberGetter = (invoice: WireRecord) => string | null;

const BILL_STATUS_KEYS = `StateBill stateBill StatusBill statusBill PaymentStatus paymentStatus PayStatus payStatus
  BillStatus billStatus StatePay СтатусСчета СтатусОплаты`.split(/\s+/);
const GENERAL_STATUS_KEYS = ['Status', 'State', 'state', 'Статус', 'status'];
const INVOICE_SUM_KEYS =
  `Sum sum Сумма Amount SumDoc SumInvoice SumBill СуммаДокумента СуммаСчета СуммаСчёта Total TotalSum
  SumTotal DocumentSum СуммаСНДС SumWithVAT`.split(/\s+/);
const INVOICE_BALANCE_KEYS =
  `Balance balance SumBalance sumBalance Debt SumDebt sumDebt Остаток Remainder remainder Rest Saldo
  СуммаОстаток SumRemainder`.split(/\s+/);

/** The invoice's total in roubles; without one, that of its lines. */
export function invoiceSum(invoice: WireRecord): number {
  for (const key of INVOICE_SUM_KEYS) {
    const sum = parseAmount(invoice[key]);
    if (sum > 0) return sum;
  }
  return invoiceLinesSum(invoice);
}

export function invoiceLinesSum(invoice: WireRecord): number {
  const lines = firstPresent(invoice, ['List', 'list', 'Строки', 'Items', 'items']);
  return Array.isArray(lines) ? sumOf(lines.filter(isRecord), lineSum) : 0;
}

function lineSum(line: WireRecord): number {
  const sum = parseAmount(firstPresent(line, ['Sum', 'sum', 'Сумма', 'Amount', 'СуммаСтроки']));
  if (sum > 0) return sum;
  const quantity = parseAmount(firstPresent(line, ['Quantity', 'quantity', 'Количество', 'Qty']));
  const price = parseAmount(firstPresent(line, ['Price', 'price', 'Цена']));
  return quantity > 0 && price > 0 ? quantity * price : 0;
}

/** What the invoice itself says is still due; null when it says nothing readable. */
export function invoiceExplicitBalance(invoice: WireRecord): number | null {
  return firstStrictAmount(invoice, INVOICE_BALANCE_KEYS);
}

/** The first field that is one whole amount. */
export function firstStrictAmount(row: WireRecord, keys: readonly string[]): number | null {
  for (const key of keys) {
    const amount = parseStrictAmount(row[key]);
    if (amount !== null) return amount;
  }
  return null;
}

export function cargoPaidAmount(cargo: WireRecord): number {
  return parseAmount(firstPresent(cargo, ['Sum_paid', 'SumPaid', 'sum_paid', 'sumPaid']));
}

export function buildPaidByCargoNumber(cargoRows: readonly WireRecord[]): Map<string, number> {
  return mapByCargoNumber(cargoRows, (cargo) => {
    const paid = cargoPaidAmount(cargo);
    return paid > 0 ? paid : undefined;
  });
}

export function buildStateBillByNumber(cargoRows: readonly WireRecord[]): Map<string, string> {
  return mapByCargoNumber(
    cargoRows,
    (cargo) => firstText(cargo, ['StateBill', 'stateBill', 'StatusBill']) || undefined,
  );
}

export function paidForCargo(paidByNumber: CargoNumberMap<number> | null | undefined, number: unknown): number {
  return lookupByCargoNumber(paidByNumber, number) ?? 0;
}

export function stateBillForCargo(
  stateBillByNumber: CargoNumberMap<string> | null | undefined,
  number: unknown,
): string {
  return lookupByCargoNumber(stateBillByNumber, number) ?? '';
}

/** The text that tells how far the invoice is paid: its own, else that of its shipment; "" when neither has one. */
export function paymentStatusSourceText(
  invoice: WireRecord,
  stateBillByNumber?: CargoNumberMap<string> | null,
  getCargoNumber?: CargoNumberGetter | null,
): string {
  const billStatus = firstNonEmptyText(invoice, BILL_STATUS_KEYS);
  if (billStatus) return billStatus;
  for (const key of GENERAL_STATUS_KEYS) {
    const status = firstText(invoice, [key]);
    if (isPaymentStatusText(status) && !isCargoStateText(status)) return status;
  }
  return getCargoNumber ? stateBillForCargo(stateBillByNumber, getCargoNumber(invoice)) : '';
}

/** The first cargo number in the lines' wording, with its zeros; null when none names one. */
export function invoiceCargoNumber(invoice: WireRecord): string | null {
  const lines = Array.isArray(invoice.List) ? invoice.List.filter(isRecord) : [];
  for (const line of lines) {
    const [number] = cargoNumbersInText(firstNonEmptyText(line, ['Operation', 'Name']));
    if (number) return number;
  }
  return null;
}
