import { useEffect, useEffectEvent } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useWindowEvent } from '@/lib/browser/events';
import { innDigits, rowInn } from '@/lib/cargo/parties';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRoles } from '@/lib/cargo/roles';
import type { DateRange } from '@/lib/dates/periods';
import { SERVICE_REFRESH_EVENT, usePullRefreshListener } from '@/lib/filters/events';
import { useCargoListForAccounts } from '@/lib/lists/cargoLists';
import { serviceRefreshFrom1c } from '@/lib/lists/serviceRefresh';
import { asText } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';

export interface CargoSource {
  /** The selected accounts. The first one signs every request that is made for one account. */
  auths: AuthRecord[];
  apiDateRange: DateRange;
  useServiceRequest: boolean;
  roleCustomer: boolean;
  roleSender: boolean;
  roleReceiver: boolean;
}

interface CargoPerevozkiOptions extends CargoSource {
  /** Is told how the accounting system names the active company. */
  onCustomerDetected?: (name: string) => void;
}

/** Measuring begins here: the list has all it needs to draw. */
const markRowsGiven = rememberObjects((_rows: readonly Perevozka[]) => performance.mark('rows-given'));

/** The shipments of the period, of all selected accounts and roles. */
export function useCargoPerevozki({ onCustomerDetected, ...source }: CargoPerevozkiOptions) {
  const { auths, apiDateRange, useServiceRequest } = source;
  const { dateFrom, dateTo } = apiDateRange;
  const primaryAuth = auths[0] ?? null;
  const list = useCargoListForAccounts({ ...source, dateFrom, dateTo, keepRows: true });
  const { items, error, loading, stale, mutate: mutatePerevozki } = list;
  if (items.length > 0) markRowsGiven(items);

  const refresh = async () => {
    if (useServiceRequest && primaryAuth) {
      // The list is loaded anew whether or not the accounting system answers.
      await serviceRefreshFrom1c({ auth: primaryAuth, dateFrom, dateTo, kinds: ['perevozki'] }).catch(() => {});
    }
    await mutatePerevozki();
  };
  useWindowEvent(SERVICE_REFRESH_EVENT, () => void refresh());
  usePullRefreshListener(refresh);

  const reportCustomer = useEffectEvent(() => {
    // While a new list loads, the rows may still be those of another company.
    const [auth, ...others] = auths;
    if (!auth || others.length > 0 || useServiceRequest || loading) return;
    const name = activeCompanyName(items, auth.inn);
    if (name) onCustomerDetected?.(name);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each answer
  useEffect(reportCustomer, [items, loading]);

  return { primaryAuth, items, error, loading, stale, mutatePerevozki };
}

/** Of somebody who only sends or receives, the rows name strangers as customers. */
export function activeCompanyName(rows: readonly Perevozka[], activeInn = ''): string {
  const own = rows.find((row) => {
    const inn = innDigits(rowInn(row));
    return (
      asText(row.Customer) && cargoRoles(row).has('Customer') && (!activeInn || !inn || inn === innDigits(activeInn))
    );
  });
  return asText(own?.Customer);
}
