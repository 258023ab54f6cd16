import { FIVEPOST_CUSTOMER_INNS } from '@/lib/settings';
import { innDigits } from './parties';

const PARTNER_INNS = new Set(FIVEPOST_CUSTOMER_INNS.map(innDigits).filter((inn) => inn.length >= 10));

const PARTNER_NAME = /(?:^|[\s(«"'])5\s*[-–]?\s*(?:post|пост)(?![\p{L}\p{N}])|five\s*post/iu;

/** The partner follows its parcels by itself: its customers are shown no history. */
export function isFivePostCustomer(inn: string | null | undefined, customerName: string | null | undefined): boolean {
  return PARTNER_INNS.has(innDigits(inn)) || PARTNER_NAME.test(customerName?.trim() ?? '');
}
