/*
 * Fetches one shipment and brings its answer into the row shape used for cargo. The request goes
 * out with the canonical number, then the normalizer settles field spellings, drops values of
 * unexpected types and works out the login's role if the answer lacks it.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { asText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { canonicalCargoNumber } from './cargoNumber';
import { extractCargoDetail, fetchCargoDetail } from './cargoRequests';
import { rowCustomerInn, rowReceiverInn, rowSenderInn } from './parties';
import type { CargoRole, Perevozka } from './perevozka';

/** The shipment of that number as the login may see it; null when there is none. `ownInns` are the login's companies. */
export async function fetchCargoRow(
  auth: AuthRecord,
  number: string,
  ownInns?: readonly string[],
): Promise<Perevozka | null> {
  const { login, password, inn, isRegisteredUser } = auth;
  const answer = await fetchCargoDetail({
    login,
    password,
    number: canonicalCargoNumber(number),
    ...(inn && { inn }),
    ...(isRegisteredUser && { isRegisteredUser }),
  });
  // Passes on the number as the caller wrote it, not the padded form, since it becomes the row's
  // number when the answer has none.
  return normalizeCargoFromDetail(answer, number, ownInns);
}

/** The shipment of a single-cargo answer, with its fields under their usual names; null when the answer holds none. */
export function normalizeCargoFromDetail(
  answer: unknown,
  requestedNumber: string,
  ownInns: readonly string[] = [],
): Perevozka | null {
  const detail = extractCargoDetail(answer);
  if (!detail) return null;
  // The raw fields are spread first so that the cleaned ones below replace them; fields not listed
  // stay as they came. An empty state also falls through to the last status, and a role given by
  // the answer wins over the derived one.
  return {
    ...detail,
    Number: firstText(detail, ['Number', 'number', 'Номер']) || requestedNumber,
    DatePrih: textField(detail, 'DatePrih', 'datePrih'),
    DateVr: textField(detail, 'DateVr', 'dateVr'),
    State: firstText(detail, ['State', 'state']) || lastStatus(detail),
    StateBill: textField(detail, 'StateBill', 'stateBill'),
    Mest: amountField(detail, 'Mest', 'mest'),
    PW: amountField(detail, 'PW', 'pw'),
    W: amountField(detail, 'W', 'w'),
    Value: amountField(detail, 'Value', 'value'),
    Sum: amountField(detail, 'Sum', 'sum'),
    Sender: textField(detail, 'Sender', 'sender'),
    Customer: textField(detail, 'Customer', 'customer'),
    Receiver: textField(detail, 'Receiver', 'receiver'),
    _role: detail._role ?? roleOf(detail, ownInns),
  };
}

/** What the login is to a shipment whose answer doesn't say it. */
function roleOf(detail: WireRecord, ownInns: readonly string[]): CargoRole {
  // An answer without an INN must not match an empty entry among the login's companies.
  const isOwn = (inn: string) => inn !== '' && ownInns.includes(inn);
  // The order decides when the login owns more than one side: customer comes before sender, sender
  // before receiver.
  if (isOwn(rowCustomerInn(detail))) return 'Customer';
  if (isOwn(rowSenderInn(detail))) return 'Sender';
  return isOwn(rowReceiverInn(detail)) ? 'Receiver' : 'Customer';
}

/**
 * Anything but a string becomes undefined instead of being converted, so a sender of ['x'] can't
 * reach code that expects text.
 */
function textField(detail: WireRecord, ...names: string[]): string | undefined {
  const value = firstPresent(detail, names);
  return typeof value === 'string' ? value : undefined;
}

/**
 * Keeps the amount as it was sent: "12,5" stays text and is not parsed here.
 */
function amountField(detail: WireRecord, ...names: string[]): string | number | undefined {
  const value = firstPresent(detail, names);
  return typeof value === 'string' || typeof value === 'number' ? value : undefined;
}

/**
 * Takes the final entry of the list as the current state: "Принята", "Улетела" gives "Улетела". A
 * missing or empty list gives "".
 */
function lastStatus(detail: WireRecord): string {
  const statuses = firstPresent(detail, ['Statuses', 'statuses']);
  const last = Array.isArray(statuses) ? statuses.at(-1) : null;
  return isRecord(last) ? asText(firstPresent(last, ['Status', 'status'])) : '';
}
