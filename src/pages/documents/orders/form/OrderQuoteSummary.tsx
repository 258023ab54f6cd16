/*
 * Shows the price of an order with the last two fields and the button that sends it. There are two
 * layouts over the same order form: the summary, which holds the fields everywhere and the button
 * on wide screens, and a bar for phones, which holds the button. The `terms` element connects
 * them, so a press in either place can lead to the field that is still missing.
 */
import { Button, Loader, TextInput } from '@mantine/core';
import type { RefObject } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { dayFromToday } from '@/lib/dates/periods';
import { PriceBar } from '@/ui/calculator/PriceBar';
import { QuoteSummary } from '@/ui/calculator/QuoteSummary';
import { FormError } from '@/ui/forms/FormError';
import styles from './orderForm.module.css';
import type { OrderForm } from './useOrderForm';

interface OrderPriceProps {
  orderForm: OrderForm;
  /** Around what is asked last before the order goes out. */
  terms: RefObject<HTMLDivElement | null>;
}

/** The price, and what is asked last before the order goes out. On phones the button stands in the bar. */
export function OrderQuoteSummary({ orderForm, terms }: OrderPriceProps) {
  const { quote, quoteError, quoteAsked, blockReason, submitError } = orderForm;
  // No price, none on its way and no failure: only then does the hint for an empty form appear, so
  // it never stands beside a price or an error.
  const isIdle = !quote && !quoteAsked && !quoteError;
  // A refusal takes the place of the reason that blocks the order, so there is one message at the
  // button and not two.
  return (
    <QuoteSummary
      quote={quote}
      loading={quoteAsked}
      error={quoteError}
      onRetry={orderForm.retryQuote}
      hint={isIdle ? orderForm.emptyHint : undefined}
      note={
        <p className={styles.note}>
          После «Оформить» заявка будет создана в 1С без проведения. Укажите постоянный номер заявки заказчика: при
          повторной попытке используйте тот же номер.
        </p>
      }
    >
      <div ref={terms} className={styles.terms}>
        <OrderTerms orderForm={orderForm} />
      </div>
      {!useIsMobile() && (
        <>
          <div className={styles.refusal}>
            {submitError ? <FormError>{submitError}</FormError> : <p className={styles.note}>{blockReason}</p>}
          </div>
          <OrderButton orderForm={orderForm} terms={terms} />
        </>
      )}
    </QuoteSummary>
  );
}

/** Keeps price and button in reach while a phone scrolls through the form. */
export function OrderPriceBar({ orderForm, terms }: OrderPriceProps) {
  const { quote, quoteError, quoteAsked, blockReason, submitError } = orderForm;
  // The hint is emptied when there is an error, for the same reason. Showing the details scrolls
  // to the section around the terms, and does nothing if that is not on the page.
  return (
    <PriceBar
      quote={quote}
      loading={quoteAsked}
      error={quoteError}
      hint={submitError ? '' : blockReason}
      outcome={<FormError>{submitError}</FormError>}
      onShowDetails={() => terms.current?.closest('section')?.scrollIntoView({ block: 'center' })}
    >
      <OrderButton orderForm={orderForm} terms={terms} />
    </PriceBar>
  );
}

function OrderButton({ orderForm, terms }: OrderPriceProps) {
  const { quoteAsked, submitting, blockReason, submit } = orderForm;
  // Only a running submission disables the button. With a reason against the order it is merely
  // marked as blocked and can still be pressed, because the press is what turns the reason into an
  // error and moves the focus.
  return (
    <Button
      className={styles.submit}
      data-blocked={blockReason !== ''}
      leftSection={(submitting || quoteAsked) && <Loader size="1rem" color="currentColor" />}
      disabled={submitting}
      data-one-press
      onClick={() => {
        // Names the missing field, if there is one. For 'nomerZayavki' the selector becomes
        // `[name="nomerZayavki"]`, so the names of the inputs in `OrderTerms` have to stay the
        // same as the names of the terms.
        const missing = submit();
        if (missing) terms.current?.querySelector<HTMLElement>(`[name="${missing}"]`)?.focus();
      }}
    >
      {submitting ? 'Оформление…' : quoteAsked ? 'Пересчёт…' : 'Оформить'}
    </Button>
  );
}

function OrderTerms({ orderForm: { form, changeTerms, missingTerm } }: { orderForm: OrderForm }) {
  // The error is a plain true or false: it marks the field as invalid, while the words stand at
  // the button. The earliest date is worked out on each render, but `min` does not stop an older
  // value that is already in the field.
  return (
    <>
      <TextInput
        type="date"
        name="dataZabora"
        label="Дата забора"
        min={dayFromToday(0)}
        error={missingTerm === 'dataZabora'}
        value={form.dataZabora}
        onChange={(event) => changeTerms({ dataZabora: event.currentTarget.value })}
      />
      <TextInput
        name="nomerZayavki"
        label="Номер заявки заказчика"
        placeholder="Постоянный номер, до 50 символов"
        required
        maxLength={50}
        autoComplete="off"
        error={missingTerm === 'nomerZayavki'}
        value={form.nomerZayavki}
        onChange={(event) => changeTerms({ nomerZayavki: event.currentTarget.value })}
      />
    </>
  );
}
