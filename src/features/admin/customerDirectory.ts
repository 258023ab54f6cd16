import { asText, rowsOf } from '@/lib/wire/record';
import { adminRequest } from './adminRequest';

/** A customer as the accounting system knows it. */
export interface CustomerDirectoryEntry {
  /** The tax number. */
  inn: string;
  customer_name: string;
  /** Empty when there is none. */
  email: string;
}

interface CustomerSearch {
  /** Part of a name or tax number. A single character searches for nothing: the whole list comes. */
  q?: string;
  limit?: number;
}

export async function searchCustomerDirectory(
  token: string,
  { q = '', limit }: CustomerSearch = {},
): Promise<CustomerDirectoryEntry[]> {
  const text = q.trim();
  const isSearch = text.length >= 2;
  const answer = await adminRequest(token, '/api/admin-customers-search', {
    query: { q: isSearch ? text : '', limit: limit ?? (isSearch ? 500 : 2000) },
    failure: 'Ошибка запроса',
  });
  return rowsOf(answer, ['customers']).map((row) => ({
    inn: asText(row.inn),
    customer_name: asText(row.customer_name),
    email: asText(row.email),
  }));
}
