/*
 * Joins the customers with their terms by `inn` and holds what the toolbar is about to apply. The
 * two lists come from separate hooks; they are joined and sorted first, then marked with what is
 * ticked and being saved. Both tables get the same selection and sort order, and the bulk actions
 * send one change for the whole selection.
 */
import { useMemo, useState } from 'react';
import { useTableSort } from '@/lib/lists/useTableSort';
import { useCustomerChoice } from '../../customerSettings/useCustomerChoice';
import { useCustomerSettings } from '../../customerSettings/useCustomerSettings';
import { withWeekday } from '../../customerSettings/weekdays';
import type { ReportError } from '../../sectionTypes';
import { type PaymentTerms, readDaysToPay, sortTermsRows, type TermsColumn } from './paymentTerms';
import { fetchPaymentCalendar, savePaymentTerms, type TermsChanges } from './paymentTermsApi';

/**
 * Made once, outside the hook, so that its identity does not change with each render.
 */
const API = { load: fetchPaymentCalendar, save: savePaymentTerms };

export type PaymentCalendar = ReturnType<typeof usePaymentCalendar>;

export function usePaymentCalendar(adminToken: string, onError: ReportError) {
  const choice = useCustomerChoice(adminToken);
  const terms = useCustomerSettings<PaymentTerms, TermsChanges>(adminToken, API, onError);
  const [daysInput, setDaysInput] = useState('14');
  const [bulkWeekdays, setBulkWeekdays] = useState<readonly number[]>([]);
  // Both tables follow it.
  const sort = useTableSort<TermsColumn>(null);
  const { column, order } = sort;
  const { customerList, selectedInns } = choice;
  const { items, savingInns, isKnown } = terms;

  // Kept apart from the marks added below: a tick or a save in progress makes new row objects but
  // does not join and sort again.
  const customerRows = useMemo(() => {
    // A customer missing from this map keeps `days_to_pay` undefined, which sorts before a term of
    // 0.
    const termsOf = new Map(items.map((item) => [item.inn, item]));
    const joined = customerList.map((customer) => ({
      ...customer,
      days_to_pay: termsOf.get(customer.inn)?.days_to_pay,
      payment_weekdays: termsOf.get(customer.inn)?.payment_weekdays ?? [],
    }));
    return sortTermsRows(joined, column, order);
  }, [customerList, items, column, order]);
  const itemsSorted = useMemo(() => sortTermsRows(items, column, order), [items, column, order]);

  const applyToTicked = async (changes: TermsChanges) => {
    // `selectedInns` is the set of the render in which the button was pressed, so customers ticked
    // during the save stay ticked. Without success no tick is taken away, and the same customers
    // can be tried again.
    if (await terms.saveAll(selectedInns, changes)) choice.deselect(selectedInns);
  };

  return {
    choice,
    terms,
    sort,
    daysInput,
    setDaysInput,
    bulkWeekdays,
    toggleBulkWeekday: (day: number, isOn: boolean) => setBulkWeekdays((days) => withWeekday(days, day, isOn)),
    customerListSorted: useMemo(
      () =>
        customerRows.map((row) => ({
          ...row,
          selected: selectedInns.has(row.inn),
          saving: savingInns.has(row.inn),
          isKnown,
        })),
      [customerRows, selectedInns, savingInns, isKnown],
    ),
    itemsSorted: useMemo(
      () => itemsSorted.map((item) => ({ ...item, selected: selectedInns.has(item.inn) })),
      [itemsSorted, selectedInns],
    ),
    // The text becomes a number only here: "" gives 0 and "7.9" gives 7.
    applyBulkDays: () => applyToTicked({ days_to_pay: readDaysToPay(daysInput) }),
    applyBulkWeekdays: () => applyToTicked({ payment_weekdays: bulkWeekdays }),
  };
}
