import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerCompany } from '@/lib/accounts/types';
import { isoDate } from '@/lib/dates/calendar';
import { inPeriod, type Period } from '../../access';
import { shiftDay } from '../../sample/calendar';
import type { Login } from '../../sample/logins';
import type { Sample } from '../../sample/sample';
import { deliveredDay, receivedDay } from '../../sample/shipments';
import { openSum } from '../customerBalances';
import type { MailingRules, Reason, Recipient } from './records';

/** The Monday of this week is the first day that no longer belongs to the previous one. */
export function previousWeek(now: Date): Period {
  const monday = -((now.getDay() + 6) % 7);
  return { from: isoDate(shiftDay(now, monday - 7)), to: isoDate(shiftDay(now, monday - 1)) };
}

export function periodOf({ periodMode, periodDays }: MailingRules, now: Date): Period {
  if (periodMode === 'prev_week') return previousWeek(now);
  if (periodMode === 'custom_days') {
    return { from: isoDate(shiftDay(now, -periodDays)), to: isoDate(shiftDay(now, -1)) };
  }
  const [year, month] = [now.getFullYear(), now.getMonth()];
  return { from: isoDate(new Date(year, month - 1, 1)), to: isoDate(new Date(year, month, 0)) };
}

/** Staff who see every customer get no summaries. */
export function isCustomersUser({ kind, active, accessAllInns, permissions }: Login): boolean {
  return kind === 'user' && active !== false && !accessAllInns && !permissions?.service_mode;
}

/** One letter for each user, about the first company of theirs that has something to tell. */
export function findRecipients(sample: Sample, rules: MailingRules, period: Period): Recipient[] {
  const events = companyEvents(sample, rules, period);
  return sample.logins
    .newestFirst()
    .filter(isCustomersUser)
    .flatMap(({ login, companies, financialAccess }) => {
      const reasonsOf = ({ inn }: CustomerCompany) =>
        [...(events.get(inn) ?? [])].filter((reason) => reason !== 'unpaid_invoices' || financialAccess !== false);
      const company = companies.find((one) => reasonsOf(one).length > 0);
      return company ? [{ login, company, reasons: reasonsOf(company) }] : [];
    });
}

/** What happened to each company, by its tax number. */
function companyEvents(sample: Sample, { criteria }: MailingRules, period: Period): Map<string, Set<Reason>> {
  const events = new Map<string, Set<Reason>>();
  const note = (reason: Reason, inn: string, day: string) => {
    if (criteria[reason] && inPeriod(day, period)) events.set(inn, (events.get(inn) ?? new Set()).add(reason));
  };
  for (const shipment of sample.shipments) {
    note('acceptance', shipment.customer.inn, receivedDay(shipment));
    note('delivery', shipment.customer.inn, deliveredDay(shipment));
  }
  for (const invoice of sample.invoices) {
    if (openSum(invoice) > 0) note('unpaid_invoices', invoice.customer.inn, invoice.day);
  }
  return events;
}

/** They have switched the summaries off long ago. */
const REFUSERS: ReadonlySet<string> = new Set(['vera@otdel.example', 'own@holding.example']);

/** What a user has said in the profile about letters of this kind. */
export function refusesLetters({ push }: Sample, login: string, event = 'weekly_summary'): boolean {
  const choices = push.owners.find(loginKey(login))?.preferences?.email;
  return choices ? choices[event] === false : REFUSERS.has(login);
}
