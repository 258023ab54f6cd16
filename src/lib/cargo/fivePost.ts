import { innDigits } from './parties';

const env: Record<string, string | undefined> = import.meta.env ?? {};

/** Tax numbers of the parcel-locker partner, apart by commas, semicolons or blanks. Set per deployment. */
const PARTNER_INNS = new Set(
  (env.VITE_FIVEPOST_CUSTOMER_INNS?.trim() || '5027864137')
    .split(/[,;\s]+/)
    .map((inn) => inn.replace(/\D/g, ''))
    .filter((inn) => inn.length >= 10),
);

const PARTNER_NAME = /(?:^|[\s(«"'])5\s*[-–]?\s*(?:post|пост)(?![\p{L}\p{N}])|five\s*post/iu;

/** The partner follows its parcels by itself: its customers are shown no history. */
export function isFivePostCustomer(inn: string | null | undefined, customerName: string | null | undefined): boolean {
  return PARTNER_INNS.has(innDigits(inn)) || PARTNER_NAME.test(customerName?.trim() ?? '');
}
