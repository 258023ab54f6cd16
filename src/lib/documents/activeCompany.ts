/*
 * Narrows rows to those of one company. Tax numbers decide where both sides have them, otherwise
 * names without their company form and in lower case.
 */
import { innDigits } from '@/lib/cargo/parties';
import { stripCompanyForm } from '@/lib/format/names';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { documentPartyInns } from './documentNumbers';

interface ActiveCompany {
  activeInn?: string;
  activeCustomerName?: string;
}

const PARTY_NAME_KEYS = [
  ['Customer', 'customer'],
  ['Sender', 'sender'],
  ['Receiver', 'receiver'],
];
const nameKey = (name: unknown): string => stripCompanyForm(name).toLowerCase();

/** The rows in which the company is the customer, the sender or the receiver; by name only where tax numbers are missing. */
export function filterByActiveCompany<Row extends WireRecord>(
  rows: readonly Row[],
  { activeInn, activeCustomerName }: ActiveCompany,
): readonly Row[] {
  const inn = innDigits(activeInn);
  const name = nameKey(activeCustomerName);
  // With no company chosen, the very same array comes back.
  if (!inn && !name) return rows;
  return rows.filter((row) => {
    const inns = inn ? documentPartyInns(row) : [];
    if (inns.length > 0) return inns.includes(inn);
    const names = PARTY_NAME_KEYS.map((keys) => firstText(row, keys)).filter(Boolean);
    // With nothing to compare, a row stays if the company has a tax number and goes if it has a
    // name alone.
    return name && names.length > 0 ? names.some((party) => nameKey(party) === name) : inn !== '';
  });
}
