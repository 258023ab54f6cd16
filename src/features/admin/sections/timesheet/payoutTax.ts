import { toHundredths } from '@/lib/format/rounding';
import { type CooperationType, normalizeCooperationType } from '../../staff/employee';
import type { EmployeePayout } from './timesheetMonth';

/** The tax stands on top of the amount, and is 6 % of both together. */
const NET_SHARE = 0.94;

/** Whether somebody has to pay tax on what they get; the type as it is stored. */
export function paysOwnTax(cooperationType: string): boolean {
  const taxed: readonly CooperationType[] = ['ip', 'self_employed'];
  return taxed.includes(normalizeCooperationType(cooperationType));
}

export function payoutTax({ cooperationType, taxAmount }: EmployeePayout): number {
  return paysOwnTax(cooperationType) ? taxAmount : 0;
}

/** What the tax will be once the amount is this; the back end settles it. */
export function previewPayoutTax(cooperationType: CooperationType, amount: number): number {
  return paysOwnTax(cooperationType) ? toHundredths(amount / NET_SHARE - amount) : 0;
}
