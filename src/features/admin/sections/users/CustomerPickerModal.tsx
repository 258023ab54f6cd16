/*
 * Lets an administrator search the customer directory and take several customers in one go. The
 * typed text is reduced to a query, the query is delayed, and the delayed value starts a load;
 * rows are shown only when the answer belongs to the current query. A press on a row hands the
 * customer to the caller and records its tax number here, which feeds the check marks and the
 * count. The dialog stays open until the caller reacts to onClose.
 */
import { Button } from '@mantine/core';
import { IconCheck } from '@tabler/icons-react';
import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { SearchInput } from '@/ui/forms/SearchInput';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import styles from './customerFields.module.css';

const SEARCH_DELAY_MS = 300;
const TITLE = 'Подбор заказчика';
/**
 * One shared list, so that found stays the same object from render to render while there is
 * nothing to show, and the keys are not computed again.
 */
const NONE: readonly CustomerDirectoryEntry[] = [];

interface CustomerPickerProps {
  onClose: () => void;
  onSelect: (customer: CustomerDirectoryEntry) => void;
  fetchCustomers: (text: string) => Promise<CustomerDirectoryEntry[]>;
}

/** Takes one customer after another out of the directory, until it is closed. */
export function CustomerPickerModal({ isOpen, ...picker }: CustomerPickerProps & { isOpen: boolean }) {
  // Closing unmounts the inner component, so the next opening starts with an empty search and a
  // count of zero.
  return isOpen && <CustomerPicker {...picker} />;
}

function CustomerPicker({ onClose, onSelect, fetchCustomers }: CustomerPickerProps) {
  const [text, setText] = useState('');
  // Holds tax numbers, so a customer pressed twice is handed to onSelect twice but counted once.
  const [added, setAdded] = useState<ReadonlySet<string>>(new Set());
  const typed = text.trim();
  // A single character searches for nothing: the whole directory comes, and at once.
  const query = typed.length >= 2 ? typed : '';
  // "ткач" waits 300 ms after the last change; "т" becomes the empty query and waits 0 ms.
  const asked = useDebouncedValue(query, query ? SEARCH_DELAY_MS : 0);
  const { data, loading, error, reload } = useLatestLoad(() => fetchCustomers(asked), [asked]);
  // What was found for another text must not be taken for an answer to this one.
  const isSearching = loading || asked !== query;
  // An error hides the rows as well, so older results never stand beside the message of a failed
  // search.
  const found = isSearching || error ? NONE : (data ?? NONE);
  const keyOf = useMemo(() => uniqueKeys(found, ({ inn }) => inn), [found]);
  // The cells read added when they draw the check mark, so the columns must be rebuilt whenever it
  // changes.
  const columns = useMemo(() => pickerColumns(added), [added]);

  const select = (customer: CustomerDirectoryEntry) => {
    onSelect(customer);
    // Makes a new set instead of adding to the old one: React and the memo of the columns compare
    // by reference and would miss a change made in place.
    setAdded((known) => new Set(known).add(customer.inn));
  };

  return (
    <ModalDialog title={TITLE} className={styles.picker} onClose={onClose}>
      <DialogHead title={TITLE} onClose={onClose} />
      <SearchInput
        className={styles.search}
        label="Поиск по ИНН или наименованию"
        placeholder="Поиск по ИНН или наименованию"
        autoFocus
        value={text}
        onChange={setText}
      />
      <div className={styles.found}>
        <ListStateView
          loading={isSearching}
          error={error}
          onRetry={reload}
          hasRows={found.length > 0}
          emptyText={emptyText(query)}
        />
        {found.length > 0 && (
          <DataTable
            label="Заказчики"
            columns={columns}
            rows={found}
            keyOf={keyOf}
            box="100%"
            narrow="columns"
            onPress={select}
          />
        )}
      </div>
      <div className={styles.pickerEnd}>
        <p role="status">{added.size > 0 && `Добавлено: ${added.size}`}</p>
        <Button variant="default" onClick={onClose}>
          Закрыть
        </Button>
      </div>
    </ModalDialog>
  );
}

/**
 * Gets the query, not the typed text. After a single character the whole directory was asked for,
 * so no rows then means an empty directory and not a failed match.
 */
function emptyText(query: string): string {
  return query ? 'Нет совпадений' : 'Справочник пуст. Проверьте крон refresh-cache и таблицу cache_customers.';
}

function pickerColumns(added: ReadonlySet<string>): Column<CustomerDirectoryEntry>[] {
  // The number is the place in the current result, from 1, and so changes with each search.
  return [
    { key: 'number', title: 'N', width: 3, grow: 0, cell: (_, index) => index + 1 },
    {
      key: 'customer',
      title: 'Заказчик',
      width: 12,
      // The button is for the keyboard; its click is the row's.
      cell: ({ inn, customer_name, email }) => (
        <button type="button" className={styles.customer}>
          <span>
            <b>{inn}</b> · {customer_name}
            {email && <span className={styles.email}> · {email}</span>}
          </span>
          {added.has(inn) && <IconCheck size={20} stroke={2} role="img" aria-label="добавлен" />}
        </button>
      ),
    },
  ];
}
