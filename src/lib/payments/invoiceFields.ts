/*
 * Reads amounts and payment wording out of invoice and cargo rows whose fields go by several
 * names, Russian or English. The loops walk their key lists in order, so the order of a list is
 * its precedence. A total missing from the invoice is added up from its lines, while a missing
 * balance or strict amount is null, which callers can tell from 0.
 */
import { sumOf } from '@/lib/lists/sumOf';
import { readPlainNumber } from '@/lib/wire/numbers';
import { firstNonEmptyText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { parseAmount, parseStrictAmount } from './amounts';
import { isCargoStateText, isPaymentStatusText } from './paymentText';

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
    // Zero and negative totals are passed over, so { Sum: '0', Total: '12,5' } gives 12.5.
    if (sum > 0) return sum;
  }
  return invoiceLinesSum(invoice);
}

export function invoiceLinesSum(invoice: WireRecord): number {
  const lines = firstPresent(invoice, ['List', 'list', 'Строки', 'Items', 'items']);
  // Entries that are not records are dropped, and anything but an array counts as no lines.
  return Array.isArray(lines) ? sumOf(lines.filter(isRecord), lineSum) : 0;
}

function lineSum(line: WireRecord): number {
  const sum = parseAmount(firstPresent(line, ['Sum', 'sum', 'Сумма', 'Amount', 'СуммаСтроки']));
  if (sum > 0) return sum;
  const quantity = parseAmount(firstPresent(line, ['Quantity', 'quantity', 'Количество', 'Qty']));
  const price = parseAmount(firstPresent(line, ['Price', 'price', 'Цена']));
  // Qty 2 at '150,5' makes 301 when the line's own sum is 0. Unless both factors are above zero
  // the line adds nothing, so a lone sum of -10 does not lower the total.
  return quantity > 0 && price > 0 ? quantity * price : 0;
}

/** What the invoice itself says is still due, 0 when more was paid; null when it says nothing readable. */
export function invoiceExplicitBalance(invoice: WireRecord): number | null {
  for (const key of INVOICE_BALANCE_KEYS) {
    const balance = readPlainNumber(invoice[key]);
    // A 0 ends the search here, unlike in invoiceSum, and -0.5 becomes 0.
    if (balance !== null) return Math.max(0, balance);
  }
  return null;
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

/** What the invoice itself says of its payment; "" when it says nothing. */
export function paymentStatusSourceText(invoice: WireRecord): string {
  const billStatus = firstNonEmptyText(invoice, BILL_STATUS_KEYS);
  if (billStatus) return billStatus;
  for (const key of GENERAL_STATUS_KEYS) {
    const status = firstText(invoice, [key]);
    // "Доставлен частично" passes the first test as partial; the second keeps it from being read
    // as a payment.
    if (isPaymentStatusText(status) && !isCargoStateText(status)) return status;
  }
  return '';
}
