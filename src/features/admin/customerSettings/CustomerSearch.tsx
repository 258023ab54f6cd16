import { Button, TextInput } from '@mantine/core';
import { IconSearch } from '@tabler/icons-react';
import { BusyButton } from '../controls/BusyButton';
import styles from './customerSettings.module.css';
import { areAllSelected, type CustomerChoice } from './useCustomerChoice';

export function CustomerSearch({ search, setSearch, customerLoading, fetchCustomers }: CustomerChoice) {
  return (
    <>
      <TextInput
        type="search"
        className={styles.search}
        leftSection={<IconSearch size={20} stroke={1.75} />}
        placeholder="Поиск по ИНН или наименованию..."
        aria-label="Поиск заказчиков"
        autoComplete="off"
        value={search}
        onChange={(event) => setSearch(event.currentTarget.value)}
        onKeyDown={(event) => event.key === 'Enter' && fetchCustomers()}
      />
      <BusyButton variant="default" busy={customerLoading} onClick={fetchCustomers}>
        Найти
      </BusyButton>
    </>
  );
}

interface SelectAllButtonProps {
  inns: readonly string[];
  choice: CustomerChoice;
}

export function SelectAllButton({ inns, choice }: SelectAllButtonProps) {
  return (
    <Button variant="default" disabled={inns.length === 0} onClick={() => choice.toggleSelectAllInns(inns)}>
      {areAllSelected(inns, choice.selectedInns) ? 'Снять выделение' : 'Выделить все'}
    </Button>
  );
}
