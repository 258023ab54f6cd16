/*
 * Joins the choice of customers with their saved schedules and keeps the drafts of the toolbar.
 * Customers and schedules are loaded apart and meet by `inn` in `customerListSorted`, which the
 * editable table draws. Single edits go from that table straight to `schedules.saveOne`, while
 * bulk edits go through `applyBulkSchedule` here.
 */
import { useMemo, useState } from 'react';
import type { CustomerWorkSchedule } from '@/lib/cargo/deliveryTime';
import { USUAL_SCHEDULE } from '@/lib/cargo/workSchedules';
import { useCustomerChoice } from '../../customerSettings/useCustomerChoice';
import { useCustomerSettings } from '../../customerSettings/useCustomerSettings';
import { withWeekday } from '../../customerSettings/weekdays';
import type { ReportError } from '../../sectionTypes';
import { fetchWorkSchedules, type ScheduleChanges, saveWorkSchedule } from './workScheduleApi';

/**
 * Defined once outside the hook, so that `useCustomerSettings` gets the same object on each
 * render.
 */
const API = { load: fetchWorkSchedules, save: saveWorkSchedule };

export type WorkSchedule = ReturnType<typeof useWorkSchedule>;

export function useWorkSchedule(adminToken: string, onError: ReportError) {
  const choice = useCustomerChoice(adminToken);
  const schedules = useCustomerSettings<CustomerWorkSchedule, ScheduleChanges>(adminToken, API, onError);
  const [bulkWeekdays, setBulkWeekdays] = useState<number[]>([]);
  const [bulkStart, setBulkStart] = useState('');
  const [bulkEnd, setBulkEnd] = useState('');
  const { customerList, selectedInns } = choice;
  const { items, savingInns, isKnown } = schedules;

  // Keeps the order of `customerList`. The customer is spread after the schedule, so its own
  // fields win where both have one; without a saved schedule the usual one fills in.
  const customerListSorted = useMemo(() => {
    const scheduleOf = new Map(items.map((item) => [item.inn, item]));
    return customerList.map((customer) => ({
      ...(scheduleOf.get(customer.inn) ?? USUAL_SCHEDULE),
      ...customer,
      selected: selectedInns.has(customer.inn),
      saving: savingInns.has(customer.inn),
      isKnown,
    }));
  }, [customerList, items, selectedInns, savingInns, isKnown]);

  return {
    choice,
    schedules,
    customerListSorted,
    bulkWeekdays,
    // Works from the latest days, so two quick toggles do not undo each other.
    toggleBulkWeekday: (day: number, isOn: boolean) => setBulkWeekdays((days) => withWeekday(days, day, isOn)),
    bulkStart,
    setBulkStart,
    bulkEnd,
    setBulkEnd,
    applyBulkSchedule: async () => {
      // Only what is set gets in: with days [6] and both times empty this is { days_of_week: [6]
      // }. Those days replace the customers' days and are not added to them.
      const changes: ScheduleChanges = {
        ...(bulkWeekdays.length > 0 && { days_of_week: bulkWeekdays }),
        ...(bulkStart && { work_start: bulkStart }),
        ...(bulkEnd && { work_end: bulkEnd }),
      };
      if (Object.keys(changes).length === 0) {
        onError('Выберите дни недели и/или укажите часы работы');
      } else if (await schedules.saveAll(selectedInns, changes)) {
        // The ticks go only after a successful save; after a failure they stay for another
        // attempt. The days and times stay in the toolbar either way.
        choice.deselect(selectedInns);
      }
    },
  };
}
