/*
 * Two toolbar pieces that draw the state of useCustomerChoice and keep none of their own. Typing
 * goes through setSearch and already starts a search; Enter and the button only repeat the load.
 */
import { Button } from '@mantine/core';
import { SearchInput } from '@/ui/forms/SearchInput';
import { BusyButton } from '../controls/BusyButton';
import styles from './customerSettings.module.css';
import { areAllSelected, type CustomerChoice } from './useCustomerChoice';

export function CustomerSearch({ search, setSearch, customerLoading, fetchCustomers }: CustomerChoice) {
  return (
    <>
      <SearchInput
        className={styles.search}
        label="Поиск заказчиков"
        placeholder="Поиск по ИНН или наименованию..."
        value={search}
        onChange={setSearch}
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

/**
 * Works on the listed numbers alone: with A and B listed and A and C ticked, a press ticks B too,
 * and the next leaves C.
 */
export function SelectAllButton({ inns, choice }: SelectAllButtonProps) {
  return (
    <Button variant="default" disabled={inns.length === 0} onClick={() => choice.toggleSelectAllInns(inns)}>
      {areAllSelected(inns, choice.selectedInns) ? 'Снять выделение' : 'Выделить все'}
    </Button>
  );
}
