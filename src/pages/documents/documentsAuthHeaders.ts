import type { AuthRecord } from '@/lib/accounts/types';
import { credentialHeaders } from '@/lib/http/request';

/** The headers that sign a documents call; the company's tax number goes along when the credentials name one. */
export function documentsAuthHeaders(auth: AuthRecord, extra: Record<string, string> = {}): Record<string, string> {
  const inn = auth.inn?.trim();
  return { ...credentialHeaders(auth), ...extra, ...(inn && { 'x-inn': inn }) };
}
