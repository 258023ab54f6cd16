import { useCallback, useEffect, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { askUser } from '@/lib/browser/ask';
import { chargeableWeight } from '@/lib/calculator/chargeableWeight';
import { useSettledQuote } from '@/lib/calculator/useSettledQuote';
import { isFivePostCustomer } from '@/lib/cargo/fivePost';
import { useFormWork } from '@/lib/forms/formWork';
import { clearUnsavedForm, getUnsavedForm, setUnsavedForm, unsavedFormKey } from '@/lib/forms/unsavedForms';
import { failureText } from '@/lib/http/errorTexts';
import { reloadLists } from '@/lib/lists/useCachedList';
import type { OrderAuthScope } from '@/lib/orders/orderApi';
import { forgetFailedOrder, forgetPlacedOrder, runOrder, useOrderRun } from '@/lib/orders/runningOrders';
import { fetchOrderOptions, fetchOrderQuote } from '../orderClient';
import {
  createOrderForm,
  isOrderFormChanged,
  missingTerm,
  type OrderFormDraft,
  type OrderTerm,
  orderBlockReason,
  orderEmptyHint,
  orderNumberFault,
  orderQuoteRequest,
  orderRoute,
  quotedPlaces,
  resumedOrderForm,
} from './orderForm';
import { submitOrder } from './submitOrder';

/** Longer than the calculator's: here a price also asks the accounting system. */
const TYPING_PAUSE_MS = 700;

export interface OrderFormProps {
  auth: AuthRecord;
  activeInn: string;
  activeCustomerName: string;
  /** Leaves the form; an unfinished one can be gone on with later. */
  onBack: () => void;
  /** The order stands in the accounting system. */
  onSuccess: () => void;
}

export type OrderForm = ReturnType<typeof useOrderForm>;

/** The form of a new order: what is entered, its price, and the order on its way. */
export function useOrderForm(draftKey: string, props: OrderFormProps) {
  const { auth, activeInn, activeCustomerName, onBack, onSuccess } = props;
  const { login, password } = auth;
  const scope = useMemo<OrderAuthScope>(
    () => ({ login, password, inn: activeInn, customerName: activeCustomerName }),
    [login, password, activeInn, activeCustomerName],
  );
  const run = useOrderRun(draftKey);
  const submitting = run?.state === 'running';
  const placedNumber = run?.state === 'placed' ? run.number : null;

  // The tax number of a company may be found only after its form was opened.
  const keyBefore = unsavedFormKey(login, '', activeCustomerName);
  const isFivepostCustomer = isFivePostCustomer(activeInn, activeCustomerName);
  const isPlaced = placedNumber !== null;
  const { form, setForm, isChanged } = useKeptForm({ draftKey, keyBefore, login, isFivepostCustomer, isPlaced });
  // Late answers change the form too, also when its order has just been placed.
  const change = useCallback(
    (update: (old: OrderFormDraft) => OrderFormDraft) => {
      forgetFailedOrder(draftKey);
      setForm(update);
    },
    [draftKey, setForm],
  );

  const price = useOrderPrice(scope, form);
  const { extraCodesOnOffer } = price;
  if (extraCodesOnOffer && form.extraCodes.some((code) => !extraCodesOnOffer.has(code))) {
    // No switch is left that could take it off.
    setForm((old) => ({ ...old, extraCodes: old.extraCodes.filter((code) => extraCodesOnOffer.has(code)) }));
  }
  const { route, cargo, quote } = price;
  const readiness = { form, route, chargeableKg: cargo.ch, quote, quoting: price.quoteAsked };
  const work = useFormWork();
  const blockReason = work.waitText || orderBlockReason(readiness);
  const [attempted, setAttempted] = useState(false);

  /** Gives the field that has to be filled in first. */
  const submit = (): OrderTerm | null => {
    setAttempted(true);
    const current = resumedOrderForm(form);
    setForm(current);
    const reason = work.waitText || orderBlockReason({ ...readiness, form: current });
    const { from, to } = route;
    if (reason || orderNumberFault(current) || !from || !to) {
      forgetFailedOrder(draftKey);
      return missingTerm(current, reason);
    }
    void runOrder(
      draftKey,
      async () => {
        const number = await submitOrder({ scope, form, route: { ...route, from, to }, isFivepostCustomer });
        // The form may have been closed meanwhile.
        clearUnsavedForm(draftKey);
        return number;
      },
      (failure) => {
        // It may have been placed all the same.
        void reloadLists('orders');
        return failureText(failure, 'Ошибка оформления');
      },
    );
    return null;
  };

  return {
    scope,
    form,
    change,
    /** Number and date leave the price as it is, and with it what is said about it. */
    changeTerms: (terms: Partial<Pick<OrderFormDraft, OrderTerm>>) => setForm((old) => ({ ...old, ...terms })),
    isChanged,
    /** Where the parts of the form tell that they still work. */
    reportWork: work.report,
    isFivepostCustomer,
    ...price,
    emptyHint: orderEmptyHint(form, cargo.ch),
    submitting,
    /** What the order waits for. */
    blockReason: submitting ? '' : blockReason,
    /** Why the last press on the button has not brought an order. */
    submitError:
      run?.state === 'failed' ? run.message : attempted && !submitting ? blockReason || orderNumberFault(form) : '',
    submit,
    /** Marked once somebody has tried without it. */
    missingTerm: attempted && !submitting ? missingTerm(form, blockReason) : null,
    placedNumber,
    finish: () => {
      onSuccess();
      forgetPlacedOrder(draftKey);
    },
    deleteDraft: () => {
      if (!askUser('Удалить черновик этой заявки и выбранные файлы?')) return;
      clearUnsavedForm(draftKey);
      forgetFailedOrder(draftKey);
      onBack();
    },
  };
}

interface KeptFormInputs {
  draftKey: string;
  /** A draft under this one goes on under the other. */
  keyBefore: string;
  login: string;
  isFivepostCustomer: boolean;
  isPlaced: boolean;
}

/** The form, kept with its files as long as the application is open, until the order is placed. */
function useKeptForm({ draftKey, keyBefore, login, isFivepostCustomer, isPlaced }: KeptFormInputs) {
  const [start] = useState(() => {
    const draft = (getUnsavedForm(draftKey) ?? getUnsavedForm(keyBefore)) as OrderFormDraft | undefined;
    const form = draft ? resumedOrderForm(draft) : createOrderForm(isFivepostCustomer);
    return { form, isRestored: draft !== undefined };
  });
  const [form, setForm] = useState(start.form);
  const isChanged = !isPlaced && (start.isRestored || isOrderFormChanged(form, start.form));
  useEffect(() => {
    if (keyBefore !== draftKey) clearUnsavedForm(keyBefore);
  }, [keyBefore, draftKey]);
  useEffect(() => {
    if (isChanged) setUnsavedForm(draftKey, login, form);
    else clearUnsavedForm(draftKey);
  }, [isChanged, draftKey, login, form]);
  return { form, setForm, isChanged };
}

function useOrderPrice(scope: OrderAuthScope, form: OrderFormDraft) {
  // The options depend on the charged weight, and that on the factor which comes with them.
  const [volumetricFactor, setVolumetricFactor] = useState(0);
  const cargo = chargeableWeight(quotedPlaces(form.cargo), volumetricFactor);
  const { direction } = form;
  const { data: offer, ...optionsLoad } = useLatestLoad(
    async () => ({ direction, options: await fetchOrderOptions(scope, direction, cargo.ch) }),
    [scope, direction, cargo.ch],
    [scope],
  );
  const options = offer?.options;
  if (options && options.volumetricFactor !== volumetricFactor) setVolumetricFactor(options.volumetricFactor);

  const route = orderRoute(form);
  const price = useSettledQuote(
    orderQuoteRequest(form, route, cargo.ch),
    (request) => fetchOrderQuote(scope, request),
    TYPING_PAUSE_MS,
    [scope],
  );
  const estimates = optionsLoad.error ? [] : (options?.mainlineOptions ?? []);
  return {
    route,
    cargo,
    extras: options?.extras ?? [],
    /** Null until the options of the chosen route are there. */
    extraCodesOnOffer:
      options && offer.direction === direction ? new Set(options.extras.map(({ code }) => code)) : null,
    /** Why there are no extras to choose; the last known ones stay. */
    extrasError: options ? null : optionsLoad.error,
    retryExtras: optionsLoad.reload,
    tariffs: price.quote?.mainlineOptions.length ? price.quote.mainlineOptions : estimates,
    ...price,
  };
}
