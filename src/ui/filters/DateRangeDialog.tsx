/*
 * Lets a person choose a start and an end date in a modal dialog. While closed it renders nothing,
 * so each opening mounts a new form that starts from the given dates. The form edits its own
 * draft, and the caller sees it through `onApply` once the checks on submit have passed; closing
 * the dialog drops the draft.
 */
import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { getTodayDate } from '@/lib/dates/periods';
import { DialogHead } from '../layers/DialogHead';
import { ModalDialog } from '../layers/ModalDialog';
import styles from './DateRangeDialog.module.css';

interface DateRangeFormProps {
  dateFrom: string;
  dateTo: string;
  onApply: (dateFrom: string, dateTo: string) => void;
  onClose: () => void;
  onReset?: () => void;
  resetLabel?: string;
  /** Over the two fields, in place of "Дата начала:" and "Дата окончания:". */
  labels?: readonly [from: string, to: string];
  /** Takes a start after the end, too. */
  anyOrder?: boolean;
}

interface DateRangeDialogProps extends DateRangeFormProps {
  isOpen: boolean;
  title?: string;
}

export function DateRangeDialog({ isOpen, title = 'Произвольный диапазон', ...form }: DateRangeDialogProps) {
  if (!isOpen) return null;
  return (
    <ModalDialog title={title} onClose={form.onClose}>
      <DialogHead title={title} onClose={form.onClose} />
      {/* New dates from outside replace what was typed. */}
      <DateRangeForm key={`${form.dateFrom} ${form.dateTo}`} {...form} />
    </ModalDialog>
  );
}

function DateRangeForm({
  onApply,
  onClose,
  onReset,
  resetLabel = 'По умолчанию',
  labels = ['Дата начала:', 'Дата окончания:'],
  anyOrder = false,
  ...given
}: DateRangeFormProps) {
  // The given dates are read at mount only; later ones get in because the dialog changes the
  // form's `key`.
  const [dateFrom, setDateFrom] = useState(given.dateFrom);
  const [dateTo, setDateTo] = useState(given.dateTo);
  const isMobile = useIsMobile();

  const apply = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // Date inputs give year, month and day with leading zeros, so comparing text compares dates:
    // '2026-05-20' to '2026-05-01' stops here and the dialog stays open, unless `anyOrder` is set.
    // Equal dates pass as a range of one day.
    if (!dateFrom || !dateTo || (dateFrom > dateTo && !anyOrder)) return;
    onApply(dateFrom, dateTo);
    onClose();
  };

  return (
    <form className={styles.form} onSubmit={apply}>
      <div className={styles.pair}>
        <DateField label={labels[0]} max={anyOrder ? undefined : dateTo} value={dateFrom} onChange={setDateFrom} />
        <DateField label={labels[1]} min={anyOrder ? undefined : dateFrom} value={dateTo} onChange={setDateTo} />
      </div>
      <div className={styles.buttons}>
        {isMobile && (
          <Button
            variant="default"
            onClick={() => {
              // Fills the draft only; the range still has to be submitted.
              setDateFrom(getTodayDate());
              setDateTo(getTodayDate());
            }}
          >
            Сегодня
          </Button>
        )}
        {onReset && (
          <Button
            variant="default"
            onClick={() => {
              // Closes without `onApply`, so dates typed before the reset are lost.
              onReset();
              onClose();
            }}
          >
            {resetLabel}
          </Button>
        )}
        <Button type="submit">Применить</Button>
      </div>
    </form>
  );
}

interface DateFieldProps {
  label: string;
  value: string;
  min?: string;
  max?: string;
  onChange: (value: string) => void;
}

/**
 * The accessible name goes without the final colon: 'Дата начала:' is announced, and found by
 * label, as 'Дата начала'.
 */
function DateField({ label, onChange, ...field }: DateFieldProps) {
  return (
    <TextInput
      type="date"
      label={label}
      aria-label={label.replace(/:$/, '')}
      required
      withAsterisk={false}
      onChange={(event) => onChange(event.currentTarget.value)}
      {...field}
    />
  );
}
