import { isRecord } from '@/lib/wire/record';
import type { Perevozka } from './perevozka';
import { cargoRoles } from './roles';

/** Money is for the paying customer, and only for people with access to the company's finances (`showSums`). */
export function seesCargoMoney(cargo: Perevozka, showSums: boolean): boolean {
  return showSums && cargoRoles(cargo).has('Customer');
}

// The accounting system adds fields without notice, so that no list of names would be complete. These words do not mean
// money: summary, consumer, payer, longitude.
const MONEY_FIELD =
  /(?<!con)sum(?!mar)|cost|price|paid|pay(?!er)|amount|balance|debt|сумм|стоимост|цена|опла[тч]|остаток|долг(?!от)/i;
const PAYMENT_STATUS_FIELD = /^(?:stat(?:e|us)bill|billstat(?:e|us)|статуссч[её]та)$/i;

/** A copy without amounts of money and payment statuses, also in the records and lists inside. */
export function withoutMoney<T>(value: T): T;
export function withoutMoney(value: unknown): unknown {
  if (Array.isArray(value)) return value.map((entry) => withoutMoney(entry));
  if (!isRecord(value)) return value;
  const fields = Object.entries(value).filter(([name]) => !MONEY_FIELD.test(name) && !PAYMENT_STATUS_FIELD.test(name));
  return Object.fromEntries(fields.map(([name, field]) => [name, withoutMoney(field)]));
}
