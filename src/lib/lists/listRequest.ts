import type { AuthRecord } from '@/lib/accounts/types';
import { jsonPost } from '@/lib/http/jsonPost';
import { apiRequest } from '@/lib/http/request';
import type { WireRecord } from '@/lib/wire/record';

export interface ListPeriod {
  /** "YYYY-MM-DD", like `dateTo`; both days belong to the period. */
  dateFrom: string;
  dateTo: string;
}

export interface ListChoices {
  /** A list that is not enabled asks for nothing. */
  enabled?: boolean;
  /**
   * The rows of the former period stay until those of the new one are there, also when it fails to load. `stale` tells
   * the screen, which has to say so. Another login, company or service mode starts empty all the same.
   */
  keepRows?: boolean;
}

export function hasCredentials(auth: AuthRecord | null | undefined): auth is AuthRecord {
  return Boolean(auth?.login && auth.password);
}

/** Sends a list request; parameters that are undefined stay out of it. */
export function postListRequest(path: string, auth: AuthRecord, parameters: WireRecord): Promise<unknown> {
  const { login, password, isRegisteredUser } = auth;
  return apiRequest(
    path,
    jsonPost({ login, password, ...parameters, isRegisteredUser: isRegisteredUser || undefined }),
  );
}
