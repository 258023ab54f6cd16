import type { WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

type RequestOptions = Omit<Parameters<typeof adminRequest>[2], 'failure'>;

/** `adminRequest`, which leaves the words to the screen where a refusal says nothing itself. */
export function mediaRequest(token: string, path: string, options: RequestOptions = {}): Promise<WireRecord> {
  return adminRequest(token, path, { ...options, failure: '' });
}

/** Goes back as it came, number or text. */
export type RecordId = string | number;
