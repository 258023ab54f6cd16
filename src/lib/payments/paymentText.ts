import { rememberTexts } from '@/lib/wire/remember';

/** How far an invoice is paid. Texts of the accounting system and sums are both reduced to these. */
export type PaymentStatusKey = 'paid' | 'partial' | 'unpaid' | 'cancelled' | 'unknown';

export const PAYMENT_STATUS_LABELS: Record<'all' | PaymentStatusKey, string> = {
  all: 'Все',
  paid: 'Оплачен',
  unpaid: 'Не оплачен',
  partial: 'Частично',
  cancelled: 'Отменён',
  unknown: 'Не указан',
};

/** How lists word it; nothing for what nobody knows. */
export const PAYMENT_STATUS_TEXTS: Record<PaymentStatusKey, string> = {
  paid: 'Оплачен',
  partial: 'Оплачен частично',
  unpaid: 'Не оплачен',
  cancelled: 'Отменён',
  unknown: '',
};

// "Не оплачен" contains "оплачен", and "unpaid" contains "paid": the order of the tests matters everywhere below.
const UNPAID = /не\s*оплач[её]н|unpaid|ожидает|pending/;
const CANCELLED = /отмен[её]н|аннулирован|cancell?ed/;
const PARTIAL = /частичн|partial/;
const PAID = /оплач[её]н|paid/;

export function classifyPaymentText(text: string | null | undefined): PaymentStatusKey {
  const lower = text?.toLowerCase() ?? '';
  if (UNPAID.test(lower)) return 'unpaid';
  if (CANCELLED.test(lower)) return 'cancelled';
  if (PARTIAL.test(lower)) return 'partial';
  return PAID.test(lower) ? 'paid' : 'unknown';
}

const readPaymentStatus = rememberTexts(classifyPaymentText);

/** `classifyPaymentText` for a field of a row, which may hold anything. */
export function paymentStatusKey(value: unknown): PaymentStatusKey {
  return typeof value === 'string' ? readPaymentStatus(value) : 'unknown';
}

/** "Оплачен частично" takes the colour of a paid invoice; only a bare "Частично" is pending. */
export function paymentStatusColor(text: string | null | undefined): string {
  const lower = text?.toLowerCase() ?? '';
  if (UNPAID.test(lower)) return 'var(--q-late)';
  if (PAID.test(lower)) return 'var(--q-success-text)';
  return PARTIAL.test(lower) ? 'var(--q-warning-text)' : 'var(--q-text)';
}

/** The tone of the badge that shows a status as lists word it. */
export function paymentBadgeColors(text: string | null | undefined): 'success' | 'warning' | 'danger' | 'default' {
  if (text === 'Оплачен') return 'success';
  if (text === 'Оплачен частично') return 'warning';
  return text === 'Не оплачен' ? 'danger' : 'default';
}

export function isPaymentStatusText(text: string): boolean {
  return classifyPaymentText(text) !== 'unknown';
}

/** A general status field may hold the state of the cargo instead of the payment. */
export function isCargoStateText(text: string): boolean {
  const lower = text.toLowerCase();
  return (
    !/оплач|paid|ожидает|pending/.test(lower) &&
    /достав|пути|транзит|отправ|готов|принят|получена|аэропорт|улетел|выдач|склад/.test(lower)
  );
}

/** One wording for lists; a cancelled invoice keeps its own. "не" has to begin a word: "Изменен" says nothing of money. */
export function normalizePaymentStatusText(text: string): string {
  const lower = text.toLowerCase();
  if (classifyPaymentText(text) === 'cancelled') return text;
  if (lower.includes('частично')) return 'Оплачен частично';
  if (/(?<!\p{L})не/u.test(lower)) return 'Не оплачен';
  return lower.includes('оплачен') ? 'Оплачен' : text;
}

/** Sums come from separate documents and may differ by less than a kopeck. */
const TOLERANCE = 0.009;

/** What the sums say; "" when they say nothing. */
export function paymentStatusFromSums(text: string, sum: number, paid: number, balance: number): string {
  if (!Number.isFinite(sum) || sum <= 0 || !Number.isFinite(paid) || !Number.isFinite(balance)) return '';
  if (CANCELLED.test(text.toLowerCase())) return 'Отменён';
  if (balance <= TOLERANCE) return 'Оплачен';
  return paid > TOLERANCE ? 'Оплачен частично' : 'Не оплачен';
}
