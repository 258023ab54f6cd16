import { Button, Loader, TextInput } from '@mantine/core';
import { dayFromToday } from '@/lib/dates/periods';
import { QuoteSummary } from '@/ui/calculator/QuoteSummary';
import { FormError } from '@/ui/FormError';
import { useFocusKeptWhile } from '@/ui/useFocusKeptWhile';
import styles from './orderForm.module.css';
import type { OrderForm } from './useOrderForm';

/** The price, and what is asked last before the order goes out. */
export function OrderQuoteSummary({ orderForm }: { orderForm: OrderForm }) {
  const { quote, quoteError, quoteAsked, submitting, blockReason, submitError } = orderForm;
  const isIdle = !quote && !quoteAsked && !quoteError;
  useFocusKeptWhile(submitting);
  return (
    <QuoteSummary
      quote={quote}
      loading={quoteAsked}
      error={quoteError}
      onRetry={orderForm.retryQuote}
      hint={isIdle ? orderForm.emptyHint : undefined}
      terms={<OrderTerms orderForm={orderForm} />}
    >
      {submitError ? <FormError>{submitError}</FormError> : blockReason && <p className={styles.note}>{blockReason}</p>}
      <Button
        className={styles.submit}
        data-blocked={blockReason !== ''}
        leftSection={(submitting || quoteAsked) && <Loader size="1rem" color="currentColor" />}
        disabled={submitting}
        data-one-press
        onClick={orderForm.submit}
      >
        {submitting ? 'Оформление…' : quoteAsked ? 'Пересчёт…' : 'Оформить'}
      </Button>
    </QuoteSummary>
  );
}

function OrderTerms({ orderForm: { form, changeTerms } }: { orderForm: OrderForm }) {
  return (
    <>
      <TextInput
        type="date"
        label="Дата забора"
        min={dayFromToday(0)}
        value={form.dataZabora}
        onChange={(event) => changeTerms({ dataZabora: event.currentTarget.value })}
      />
      <TextInput
        label="Номер заявки заказчика"
        placeholder="Постоянный номер, до 50 символов"
        required
        maxLength={50}
        autoComplete="off"
        value={form.nomerZayavki}
        onChange={(event) => changeTerms({ nomerZayavki: event.currentTarget.value })}
      />
      <p className={styles.note}>
        После «Оформить» заявка будет создана в 1С без проведения. Укажите постоянный номер заявки заказчика: при
        повторной попытке используйте тот же номер.
      </p>
    </>
  );
}
