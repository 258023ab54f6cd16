/*
 * Shows the controls that choose what the timesheet displays: department, month and a search text.
 * It keeps no state: each value comes from the Timesheet object, and each change goes back through
 * its setters, which leads to a new render.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { IconSearch } from '@tabler/icons-react';
import { getCurrentMonthYm } from '@/lib/dates/periods';
import { MonthField } from '@/ui/forms/MonthField';
import styles from './timesheet.module.css';
import { ALL_DEPARTMENTS } from './timesheetGroups';
import type { Timesheet } from './useTimesheet';

/**
 * Used for the line above the filter and for its first option, so that both read the same.
 */
const ALL_DEPARTMENTS_TEXT = 'Все подразделения';

/** Which month is shown, and whose. */
export function TimesheetToolbar(ts: Timesheet) {
  // ALL_DEPARTMENTS is the value that means no filter and is never shown itself. Departments use
  // their name as value and label alike, so that value must differ from every department's name.
  const { timesheetDepartmentFilter: department, setTimesheetMonth } = ts;
  return (
    <>
      <p>
        Подразделение: <b>{department === ALL_DEPARTMENTS ? ALL_DEPARTMENTS_TEXT : department}</b>
      </p>
      <div className={styles.toolbar}>
        <NativeSelect
          label="Фильтр подразделения табеля"
          value={department}
          data={[
            { value: ALL_DEPARTMENTS, label: ALL_DEPARTMENTS_TEXT },
            ...ts.timesheetDepartmentOptions.map((name) => ({ value: name, label: name })),
          ]}
          onChange={(event) => ts.setTimesheetDepartmentFilter(event.currentTarget.value)}
        />
        <MonthField label="Месяц табеля" value={ts.timesheetMonth} onChange={setTimesheetMonth} />
        <Button variant="default" px="sm" title="Текущий месяц" onClick={() => setTimesheetMonth(getCurrentMonthYm())}>
          Сегодня
        </Button>
        <Button variant="default" px="sm" disabled={ts.isStaffLoading} onClick={ts.refresh}>
          Обновить
        </Button>
      </div>
      <TextInput
        type="search"
        className={styles.search}
        leftSection={<IconSearch size={20} stroke={1.75} />}
        placeholder="Поиск по сотруднику: ФИО, должность, логин"
        aria-label="Поиск по сотруднику"
        autoComplete="off"
        value={ts.timesheetSearch}
        onChange={(event) => ts.setTimesheetSearch(event.currentTarget.value)}
      />
    </>
  );
}
