import { IconCalculator } from '@tabler/icons-react';
import { useEffect, useRef } from 'react';
import { readStrictAmount } from '@/lib/wire/numbers';
import { AmountInput } from '@/ui/forms/AmountInput';
import { IconButton } from '@/ui/IconButton';
import { BillingBreakdown } from './BillingBreakdown';
import styles from './billing.module.css';
import { useBillingDesk } from './billingDesk';
import {
  amountText,
  type BillingJournalRow,
  isBillingDraftStale,
  isTransportNotFoundError,
  shownAmount,
} from './billingRows';

interface AmountProps {
  row: BillingJournalRow;
}

/** Until the invoice is asked for, the amount can be worked out, typed and corrected here. */
export function BillingAmountCell({ row }: AmountProps) {
  return (
    <div className={styles.stack}>
      <BillingBreakdown row={row} />
      {row.status === 'not_issued' ? <OpenAmount row={row} /> : <SettledAmount row={row} />}
    </div>
  );
}

function SettledAmount({ row }: AmountProps) {
  if (row.amount !== null) return <strong>{shownAmount(String(row.amount))}</strong>;
  return isTransportNotFoundError(row) ? 'Нет данных' : '—';
}

function OpenAmount({ row }: AmountProps) {
  const { busy, drafts, editedJob, quote, editAmount } = useBillingDesk();
  const text = amountText(drafts, row);
  const leftByKey = useRef(false);
  const cannotQuote = busy || isBillingDraftStale(drafts, row);
  return (
    <div className={styles.amount}>
      {readStrictAmount(text) !== null && editedJob !== row.jobId ? (
        <button
          type="button"
          className={styles.value}
          title="Изменить сумму"
          aria-label={`Изменить сумму ${row.jobNumber}`}
          aria-description={drafts.has(row.jobId) ? 'Ещё не передана' : undefined}
          data-draft={drafts.has(row.jobId)}
          aria-disabled={busy}
          // biome-ignore lint/a11y/noAutofocus: it takes the place of the field that had the focus
          autoFocus={leftByKey.current}
          onClick={() => !busy && editAmount(row.jobId)}
        >
          {shownAmount(text)}
        </button>
      ) : (
        <AmountField row={row} text={text} onLeave={(byKey) => (leftByKey.current = byKey)} />
      )}
      <IconButton
        title="Рассчитать стоимость забора"
        aria-label={`Рассчитать сумму ${row.jobNumber}`}
        aria-disabled={cannotQuote}
        data-one-press
        onClick={() => !cannotQuote && void quote(row)}
      >
        <IconCalculator size={18} stroke={1.75} />
      </IconButton>
    </div>
  );
}

interface AmountFieldProps extends AmountProps {
  text: string;
  onLeave: (byKey: boolean) => void;
}

function AmountField({ row, text, onLeave }: AmountFieldProps) {
  const { editedJob, editAmount, typeAmount } = useBillingDesk();
  const inputRef = useRef<HTMLInputElement>(null);
  const isEdited = editedJob === row.jobId;
  useEffect(() => {
    // What stands there is to be replaced; whoever has pressed into the field has a place in it already.
    if (!isEdited || document.activeElement === inputRef.current) return;
    inputRef.current?.focus();
    inputRef.current?.select();
  }, [isEdited]);
  const without = row.source.mode === 'manual' ? 'Ввести сумму' : 'Нет расчёта';
  return (
    <AmountInput
      ref={inputRef}
      enterKeyHint="done"
      aria-label={`Сумма ${row.jobNumber}`}
      placeholder={isTransportNotFoundError(row) ? 'Нет данных' : without}
      value={text}
      onChange={(value) => typeAmount(row, value)}
      onFocus={() => {
        onLeave(false);
        editAmount(row.jobId);
      }}
      onBlur={() => editAmount(null)}
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return;
        // The button that comes in place of the field must not be pressed by the same key.
        event.preventDefault();
        // A field without an amount stays, and who left it may be elsewhere when one comes for it.
        onLeave(readStrictAmount(text) !== null);
        event.currentTarget.blur();
      }}
    />
  );
}
