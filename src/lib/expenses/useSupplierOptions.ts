import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { fetchExpenseSuppliers } from './expenseApi';
import { buildSupplierOptions, type SupplierOption } from './supplierOptions';

const NONE: readonly SupplierOption[] = [];

/** The supplier directory, by names. */
export function useSupplierOptions({ login, password }: AuthRecord) {
  const { data, ...load } = useLatestLoad(async () => {
    return buildSupplierOptions(await fetchExpenseSuppliers({ login, password }));
  }, [login, password]);
  return { options: data ?? NONE, ...load };
}
