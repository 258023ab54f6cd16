import type { AuthRecord } from '@/lib/accounts/types';
import { type ListPeriod, postListRequest } from './listRequest';

/** What the back end can fetch anew from the accounting system. */
export type RefreshKind = 'perevozki' | 'invoices' | 'acts' | 'orders' | 'sendings';

interface ServiceRefresh extends ListPeriod {
  auth: AuthRecord;
  kinds: readonly RefreshKind[];
}

/** Lists come from the back end's copy. In service mode this brings the copy up to date; load the list after it. */
export async function serviceRefreshFrom1c({ auth, ...refresh }: ServiceRefresh): Promise<void> {
  await postListRequest('/api/service-refresh', auth, { serviceMode: true, ...refresh });
}

const KINDS_OF_SECTION: Record<string, RefreshKind[]> = {
  ЭДО: ['invoices', 'perevozki'],
  Счета: ['invoices', 'perevozki'],
  УПД: ['invoices', 'perevozki', 'acts'],
  Заявки: ['orders'],
  Отправки: ['sendings', 'perevozki'],
};

/** What a section of the documents shows; nothing for sections that the accounting system does not feed. */
export function refreshKindsForDocSection(section: string): readonly RefreshKind[] {
  return KINDS_OF_SECTION[section] ?? [];
}
