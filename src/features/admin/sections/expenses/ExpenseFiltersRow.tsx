/*
 * Draws the row of filters above the expense requests. The choices of each filter are gathered
 * from the requests themselves, and what is picked goes back to the desk through `setFilter`,
 * which owns the selection. `useOneOpen` is shared by all the menus, so that opening one closes
 * another.
 */
import { ChoiceFilter, useOneOpen } from '@/ui/filters/ChoiceFilter';
import { FilterBar } from '@/ui/filters/FilterBar';
import { monthName } from '@/ui/forms/MonthField';
import { type ExpenseFilter, expenseFilterOptions } from './expenseFilters';
import { adminExpenseStatusLabel } from './expenseStatuses';
import styles from './expenses.module.css';
import type { ExpenseDesk } from './useAdminExpenseRequests';

/**
 * The order here is the order on the screen. The first of each pair is the key used in `filters`
 * and `setFilter`.
 */
const FILTERS = [
  ['period', 'Дата (период)'],
  ['department', 'Подразделение'],
  ['category', 'Статья'],
  ['vehicle', 'ТС'],
  ['employee', 'Сотрудник'],
  ['supplier', 'Поставщик услуг'],
  ['status', 'Действия'],
] as const;

/** A longer list is searched. */
const SHORT_LIST = 12;

export function ExpenseFiltersRow({ requests, filters, setFilter, isAccounting }: ExpenseDesk) {
  const { menu } = useOneOpen<ExpenseFilter>();
  return (
    <div className={styles.filters}>
      <FilterBar>
        {FILTERS.map(([filter, label]) => {
          // The option keeps the raw value and only its label is translated, so the filter
          // compares what the requests hold. Twelve options show no search field, thirteen do.
          const options = expenseFilterOptions(requests, filter, filters[filter]).map((value) => ({
            value,
            label: labelOf(filter, value, isAccounting),
          }));
          return (
            <ChoiceFilter
              key={filter}
              {...menu(filter)}
              label={label}
              options={options}
              search={options.length > SHORT_LIST ? 'Поиск' : undefined}
              selected={filters[filter]}
              onChange={(value) => setFilter(filter, value)}
            />
          );
        })}
      </FilterBar>
    </div>
  );
}

/**
 * Periods and statuses are stored as codes and need words; the other filters hold text that is
 * shown as it is.
 */
function labelOf(filter: ExpenseFilter, value: string, isAccounting: boolean): string {
  if (filter === 'period') return monthName(value);
  return filter === 'status' ? adminExpenseStatusLabel(value, isAccounting) : value;
}
