/*
 * Shows suppliers through a search rather than as one whole list, so it uses the company
 * directory's hook and table inside the common card. The hook's state is shared by the search
 * field, the table and the reload button. Refreshing from the accounting system is a separate
 * step, followed by a reload when it succeeds.
 */
import type { SupplierDirectoryEntry } from '@/lib/expenses/suppliers';
import { consoleCommand } from '../../cacheRefresh/debugExchange';
import { useCacheRefresh } from '../../cacheRefresh/useCacheRefresh';
import { CompanySearch } from '../../companyDirectory/CompanySearch';
import { CompanyTable, companyColumns } from '../../companyDirectory/CompanyTable';
import { useCompanyDirectory } from '../../companyDirectory/useCompanyDirectory';
import { DirectoryCard } from './DirectoryCard';
import { searchSupplierDirectory } from './directoriesApi';

/**
 * Used twice, for the refresh itself and for the example command shown with it, so the two can't
 * drift apart.
 */
const REFRESH_PATH = '/api/admin-refresh-suppliers-cache';
const COLUMNS = companyColumns<SupplierDirectoryEntry>('supplier_name');

interface SuppliersDirectoryProps {
  adminToken: string;
  isSuperAdmin: boolean;
}

/**
 * Without `isSuperAdmin` no refresh handler is passed, and the card then leaves that button out.
 */
export function SuppliersDirectory({ adminToken, isSuperAdmin }: SuppliersDirectoryProps) {
  const directory = useCompanyDirectory(adminToken, searchSupplierDirectory, 'supplier_name');
  const refresh = useCacheRefresh(adminToken, { path: REFRESH_PATH, countField: 'suppliers_count' });
  const refreshFromAccounting = async () => {
    const done = await refresh.run({
      fallbackRequest: consoleCommand(REFRESH_PATH),
      failureText: 'Не удалось обновить справочник поставщиков',
    });
    // After a failed refresh the rows stay as they are.
    if (done) directory.reload();
  };
  return (
    <DirectoryCard
      title="Справочник поставщиков"
      note="Данные загружаются из `GETALLKontragents` и обновляются кроном каждые 15 минут."
      filters={<CompanySearch label="Поиск поставщиков по ИНН или наименованию" directory={directory} />}
      loading={directory.loading}
      onReload={() => {
        // A plain reload first removes the message of an earlier refresh, which would otherwise
        // seem to speak of this one.
        refresh.clearMessage();
        directory.reload();
      }}
      refresh={refresh}
      onRefresh={isSuperAdmin ? () => void refreshFromAccounting() : undefined}
    >
      <CompanyTable label="Поставщики" columns={COLUMNS} directory={directory} />
    </DirectoryCard>
  );
}
