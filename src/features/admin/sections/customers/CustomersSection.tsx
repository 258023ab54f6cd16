/*
 * Puts the customer directory on one card: toolbar, refresh messages, the panel of candidates and
 * the table. useCustomersSection holds the state and the actions, and its whole result is spread
 * into the toolbar, so both work on the same directory. The search text of that directory also
 * goes to the panel of candidates, which therefore narrows along with the table. The action column
 * is added here because it depends on the users and on registrations under way.
 */
import { Button } from '@mantine/core';
import { IconDownload } from '@tabler/icons-react';
import { useMemo } from 'react';
import type { Column } from '@/ui/tables/columns';
import { DebugExchangeView } from '../../cacheRefresh/debugExchange';
import { CompanySearch } from '../../companyDirectory/CompanySearch';
import { CompanyTable, companyColumns } from '../../companyDirectory/CompanyTable';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { ActionsInSight } from '../../controls/RowActions';
import { StatusLine } from '../../controls/StatusLine';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import { AutoRegisterPanel } from './AutoRegisterPanel';
import styles from './customers.module.css';
import { type CustomersSectionProps, useCustomersSection } from './useCustomersSection';

/**
 * The fixed part of the columns, made once; the action column is appended inside the component.
 */
const COLUMNS = companyColumns<CustomerDirectoryEntry>('customer_name');

/** The carrier's customers, and which of them have a user of the portal. */
export function CustomersSection(props: CustomersSectionProps) {
  const { usersKnown } = props;
  const section = useCustomersSection(props);
  const { directory, isCustomerRegistered, isRegistering, registerCustomer } = section;
  // The dependencies are what the cell reads. Leaving out isRegistering, for example, would keep a
  // button looking idle during its request.
  const columns = useMemo<readonly Column<CustomerDirectoryEntry>[]>(
    () => [
      ...COLUMNS,
      {
        key: 'actions',
        title: 'Действия',
        width: 13,
        grow: 0,
        // The order of the checks matters. A match with a known user wins; after that, nothing is
        // offered while the users are unknown, since the customer might already have one, or when
        // the e-mail is blank. An e-mail of ' ' is trimmed to nothing and gives an empty cell. A
        // customer without a name is announced by the tax number.
        cell: (customer) => {
          if (isCustomerRegistered(customer)) return <span className={styles.known}>В списке пользователей</span>;
          if (!usersKnown || !customer.email.trim()) return null;
          return (
            <BusyButton
              variant="default"
              size="xs"
              aria-label={`Зарегистрировать ${customer.customer_name || customer.inn}`}
              busy={isRegistering(customer)}
              onClick={() => void registerCustomer(customer)}
            >
              Зарегистрировать
            </BusyButton>
          );
        },
      },
    ],
    [usersKnown, isCustomerRegistered, isRegistering, registerCustomer],
  );
  // The panel gets all props of the section, and `search` is set after the spread so that the
  // directory's text applies.
  return (
    <ConsoleCard
      title="Справочник заказчиков"
      note={
        <>
          Данные из <code>GETAPI?metod=Getcustomers</code> (сервисный логин 1С), кэш обновляется кроном каждые 15 минут.
        </>
      }
      actions={<CustomersToolbar isSuperAdmin={props.isSuperAdmin} {...section} />}
    >
      <StatusLine>{section.refresh.message}</StatusLine>
      <DebugExchangeView {...section.refresh.debug} />
      <AutoRegisterPanel {...props} search={directory.search} />
      <ActionsInSight>
        <CompanyTable label="Заказчики" columns={columns} directory={directory} />
      </ActionsInSight>
    </ConsoleCard>
  );
}

/**
 * Searching and reloading are open to everybody who sees the section; the rest needs a
 * superadministrator. The argument of runCacheRefresh tells a test run (true) from a real refresh
 * (false). Both buttons share one busy flag, so neither can be started while the other runs. The
 * export waits for the list and is disabled when it is empty.
 */
function CustomersToolbar(props: ReturnType<typeof useCustomersSection> & { isSuperAdmin: boolean }) {
  const { isSuperAdmin, directory, refreshList, refresh, runCacheRefresh, handleExport } = props;
  const { loading, list } = directory;
  return (
    <>
      <CompanySearch label="Поиск по ИНН или наименованию" directory={directory} />
      <BusyButton variant="default" busy={loading} onClick={refreshList}>
        Обновить
      </BusyButton>
      {isSuperAdmin && (
        <>
          <BusyButton variant="default" busy={refresh.busy} onClick={() => void runCacheRefresh(true)}>
            Тест Getcustomers
          </BusyButton>
          <BusyButton busy={refresh.busy} onClick={() => void runCacheRefresh(false)}>
            Обновить из 1С
          </BusyButton>
          <Button
            variant="default"
            leftSection={<IconDownload size={16} stroke={2} aria-hidden="true" />}
            aria-label="Выгрузить заказчиков в CSV"
            disabled={loading || list.length === 0}
            onClick={handleExport}
          >
            Выгрузить
          </Button>
        </>
      )}
    </>
  );
}
