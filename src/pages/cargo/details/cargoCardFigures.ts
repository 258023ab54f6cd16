import { planDaysForCargo, readMomentMs } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { receiptStepLabel, type StatusStep } from '@/lib/cargo/statusChain';
import { DAY_MS } from '@/lib/dates/calendar';
import { parseAmount } from '@/lib/payments/amounts';
import { cargoPaidAmount } from '@/lib/payments/invoiceFields';
import { paymentStatusKey } from '@/lib/payments/paymentText';
import { asText, firstNonEmptyText } from '@/lib/wire/record';

const HOUR_MS = 3_600_000;

export interface TransitFigures {
  /** From receipt to delivery, or until now; null while nothing has been received. */
  totalHours: number | null;
  /** Null until the shipment is delivered. */
  onTime: boolean | null;
  isLate: (date: string) => boolean;
}

/**
 * What the dated steps tell about the time on the road. Days are counted from step to step, without work schedules, so
 * the list's colour of the same cargo may say otherwise.
 */
export function slaFromStatusSteps(steps: readonly StatusStep[], cargo: Perevozka): TransitFigures {
  const dateOf = (label: string) => readMomentMs(steps.find((step) => step.label === label)?.date);
  const received = dateOf(receiptStepLabel(cargo));
  if (received === null) return { totalHours: null, onTime: null, isLate: () => false };
  const delivered = dateOf('Доставлена');
  const planDays = planDaysForCargo(cargo);
  return {
    totalHours: Math.max(0, Math.round(((delivered ?? Date.now()) - received) / HOUR_MS)),
    onTime: delivered === null ? null : Math.round((delivered - received) / DAY_MS) <= planDays,
    isLate: (date) => (readMomentMs(date) ?? 0) > received + planDays * DAY_MS,
  };
}

export function cargoMoney(cargo: Perevozka): { paid: number; balance: number } {
  const status = paymentStatusKey(cargo.StateBill);
  const sum = parseAmount(cargo.Sum);
  const paid = cargoPaidAmount(cargo);
  if (status === 'paid') return { paid: sum, balance: 0 };
  return { paid, balance: status === 'cancelled' ? 0 : sum - paid };
}

/** The numbers of the shipment's documents; the accounting system varies the letter case of their fields. */
export const isUpdField = (field: string): boolean => field.toLowerCase() === 'upd';
export const isBillField = (field: string): boolean => ['billnum', 'bill_number'].includes(field.toLowerCase());

export function documentNumber(cargo: Perevozka, isItsField: (field: string) => boolean): string {
  return firstNonEmptyText(cargo, Object.keys(cargo).filter(isItsField));
}

/** Who brings the shipment to the receiver; null when nothing is known. */
export function lastMileCourier(cargo: Perevozka) {
  const plate = (asText(cargo.LMAutoReg).split('/')[0] ?? '').trim();
  const make = asText(cargo.LMAutoType);
  const driver = asText(cargo.LMDriver);
  const phone = firstNonEmptyText(cargo, ['LMDriverTel', 'DriverTel']);
  return plate || make || driver || phone ? { plate, make, driver, phone } : null;
}
