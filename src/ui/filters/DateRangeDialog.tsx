import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { getTodayDate } from '@/lib/dates/periods';
import { DialogHead } from '../DialogHead';
import { ModalDialog } from '../ModalDialog';
import styles from './DateRangeDialog.module.css';

interface DateRangeFormProps {
  dateFrom: string;
  dateTo: string;
  onApply: (dateFrom: string, dateTo: string) => void;
  onClose: () => void;
  onReset?: () => void;
  resetLabel?: string;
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

function DateRangeForm({ onApply, onClose, onReset, resetLabel = 'По умолчанию', ...given }: DateRangeFormProps) {
  const [dateFrom, setDateFrom] = useState(given.dateFrom);
  const [dateTo, setDateTo] = useState(given.dateTo);
  const isMobile = useIsMobile();

  const apply = (event: FormEvent) => {
    event.preventDefault();
    if (!dateFrom || !dateTo || dateFrom > dateTo) return;
    onApply(dateFrom, dateTo);
    onClose();
  };

  return (
    <form className={styles.form} onSubmit={apply}>
      <div className={styles.pair}>
        <TextInput
          type="date"
          label="Дата начала:"
          aria-label="Дата начала"
          required
          withAsterisk={false}
          max={dateTo}
          value={dateFrom}
          onChange={(event) => setDateFrom(event.currentTarget.value)}
        />
        <TextInput
          type="date"
          label="Дата окончания:"
          aria-label="Дата окончания"
          required
          withAsterisk={false}
          min={dateFrom}
          value={dateTo}
          onChange={(event) => setDateTo(event.currentTarget.value)}
        />
      </div>
      <div className={styles.buttons}>
        {isMobile && (
          <Button
            variant="default"
            onClick={() => {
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
