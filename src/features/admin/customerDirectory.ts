import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from './adminRequest';

/** A customer as the accounting system knows it. */
export interface CustomerDirectoryEntry {
  /** The tax number. */
  inn: string;
  customer_name: string;
  /** Empty when there is none. */
  email: string;
}

export interface DirectorySearch {
  /** Part of a name or tax number. A single character searches for nothing: the whole list comes. */
  q?: string;
  limit?: number;
}

/** The search as the back end takes it. `whole` is the limit of a list for which nothing is searched. */
export function directoryQuery({ q = '', limit }: DirectorySearch, whole: number) {
  const text = q.trim();
  return text.length >= 2 ? { q: text, limit: limit ?? 500 } : { q: '', limit: limit ?? whole };
}

export async function searchCustomerDirectory(
  token: string,
  search: DirectorySearch = {},
): Promise<CustomerDirectoryEntry[]> {
  const answer = await adminRequest(token, '/api/admin-customers-search', {
    query: directoryQuery(search, 2000),
    failure: 'Ошибка запроса',
  });
  return rowsOf(answer, ['customers']).map(readCustomer);
}

export function readCustomer({ inn, customer_name, email }: WireRecord): CustomerDirectoryEntry {
  return { inn: asText(inn), customer_name: asText(customer_name), email: asText(email) };
}
