/*
 * Edits a supplier's name and tax number as a pair, with suggestions from the directory. Typing a
 * name opens the list, and choosing an entry fills in both values. Each change reports the whole
 * pair to the parent, which holds the values; this component keeps only whether the list is open
 * and which number it started with.
 */
import { TextInput } from '@mantine/core';
import { useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { filterSupplierOptions } from '@/lib/expenses/supplierOptions';
import { useSupplierOptions } from '@/lib/expenses/useSupplierOptions';
import { SuggestField } from '@/ui/forms/SuggestField';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import styles from './expenses.module.css';

interface Supplier {
  supplierName: string;
  supplierInn: string;
}

interface SupplierFieldProps extends Supplier {
  auth: AuthRecord;
  onChange: (supplier: Supplier) => void;
}

/**
 * With 120 matches the first 50 are listed; typing more of the name narrows them down.
 */
const MOST_SHOWN = 50;

/** Whoever was paid: out of the directory, or typed. */
export function SupplierField({ auth, supplierName, supplierInn, onChange }: SupplierFieldProps) {
  const [open, setOpen] = useState(false);
  // Has no setter on purpose: it stays the number the field was opened with, whatever the prop
  // becomes later.
  const [storedInn] = useState(supplierInn);
  const { options, loading, error, reload } = useSupplierOptions(auth);
  const found = useMemo(
    () => filterSupplierOptions(options, supplierName).slice(0, MOST_SHOWN),
    [options, supplierName],
  );
  return (
    <div className={styles.supplier}>
      <SuggestField
        label="Поставщик услуг (название)"
        placeholder="Название поставщика"
        listLabel="Поставщики"
        query={supplierName}
        onType={(name) => {
          // Opened by typing, not by the mere presence of a name, so a stored draft does not open
          // with suggestions showing.
          setOpen(true);
          // The number of a chosen supplier goes with its name: under another one the wrong company would be paid.
          // Before the directory is there, that may be any number which was not typed here.
          const isChosen =
            options.length > 0
              ? options.some((one) => one.name === supplierName && one.inn === supplierInn)
              : supplierInn === storedInn;
          // Name and number go out in one change, so the new name is never held with the old
          // supplier's number in between.
          onChange({ supplierName: name, supplierInn: isChosen ? '' : supplierInn });
        }}
        suggestions={found}
        keyOf={({ key }) => key}
        textOf={({ name, inn }) => (inn ? `${name} · ${inn}` : name)}
        note={loading ? 'Загрузка…' : ''}
        open={open && (loading || found.length > 0)}
        onClose={() => setOpen(false)}
        onChoose={({ name, inn }) => {
          setOpen(false);
          // Replaces the number even if one was typed before, as it has to belong to the chosen
          // name.
          onChange({ supplierName: name, supplierInn: inn });
        }}
      />
      <TextInput
        label="ИНН поставщика"
        placeholder="ИНН"
        inputMode="numeric"
        value={supplierInn}
        onChange={(event) => onChange({ supplierName, supplierInn: event.currentTarget.value })}
      />
      {error && <InlineErrorAlert message={error} retryText="Повторить" onRetry={reload} />}
    </div>
  );
}
