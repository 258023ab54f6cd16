import { sumOf } from '@/lib/lists/sumOf';
import type { DailyAccrualIndex } from '../payroll/payrollMath';
import { type AccruedVehicleDay, withTimesheetAccrual } from './driverMatching';
import { type LastMileReport, NO_TEXT } from './lastMileReport';
import { driverText, writtenText } from './vehicleDayTexts';

export interface LastMileDate {
  /** "YYYY-MM-DD" */
  date: string;
  rows: readonly AccruedVehicleDay[];
}

export interface LastMileGroupTotals {
  dayCount: number;
  tripCount: number;
  /** Paid weight, kg. */
  pw: number;
  /** Roubles. What a driver earned on a day counts again with every vehicle of that day. */
  timesheetAccrual: number;
}

/** The days of one vehicle or of one driver. */
export interface LastMileGroup {
  key: string;
  label: string;
  subtitle: string;
  /** Newest first. */
  days: readonly AccruedVehicleDay[];
  totals: LastMileGroupTotals;
}

/** In the order of the report. */
function accruedRowsBy(
  { rows }: LastMileReport,
  index: DailyAccrualIndex | null,
  keyOf: (row: AccruedVehicleDay) => string,
): Map<string, AccruedVehicleDay[]> {
  const groups = new Map<string, AccruedVehicleDay[]>();
  for (const row of rows) {
    const accrued = withTimesheetAccrual(row, index);
    const key = keyOf(accrued);
    const group = groups.get(key);
    if (group) group.push(accrued);
    else groups.set(key, [accrued]);
  }
  return groups;
}

/** Newest first. */
export function groupLastMileRowsByDate(report: LastMileReport, index: DailyAccrualIndex | null): LastMileDate[] {
  return [...accruedRowsBy(report, index, ({ date }) => date)]
    .map(([date, rows]) => ({ date, rows }))
    .sort((one, other) => other.date.localeCompare(one.date));
}

export function groupVehicleDaysByVehicle(report: LastMileReport, index: DailyAccrualIndex | null): LastMileGroup[] {
  return groupsOf(
    accruedRowsBy(report, index, ({ vehicleKey }) => vehicleKey),
    (key, { autoReg, autoType }) => ({
      label: writtenText(autoReg) || key,
      subtitle: writtenText(autoType) || 'Тип не указан',
    }),
  );
}

export function groupVehicleDaysByDriver(report: LastMileReport, index: DailyAccrualIndex | null): LastMileGroup[] {
  return groupsOf(
    accruedRowsBy(
      report,
      index,
      ({ driver, driverTel, vehicleKey }) => writtenText(driver, driverTel) || `unknown-${vehicleKey}`,
    ),
    (_key, { driver, driverTel, timesheetEmployeeName }) => ({
      label: driverText(driver),
      subtitle: writtenText(driverTel, timesheetEmployeeName) || NO_TEXT,
    }),
  );
}

/** Named by their newest day; the largest paid weight first. */
function groupsOf(
  rowsByKey: ReadonlyMap<string, AccruedVehicleDay[]>,
  nameOf: (key: string, newest: AccruedVehicleDay) => Pick<LastMileGroup, 'label' | 'subtitle'>,
): LastMileGroup[] {
  return [...rowsByKey]
    .flatMap(([key, days]) => {
      const [newest] = days;
      return newest ? [{ key, ...nameOf(key, newest), days, totals: summarizeLastMileRows(days) }] : [];
    })
    .sort((one, other) => other.totals.pw - one.totals.pw);
}

export function summarizeLastMileRows(days: readonly AccruedVehicleDay[]): LastMileGroupTotals {
  return {
    dayCount: days.length,
    tripCount: sumOf(days, ({ totals }) => totals.tripCount),
    pw: sumOf(days, ({ totals }) => totals.pw),
    timesheetAccrual: sumOf(days, ({ timesheetAccrual }) => timesheetAccrual),
  };
}

/** What the report's drivers earned, each day once, however many vehicles a driver had. */
export function lastMileTimesheetTotal(dates: readonly LastMileDate[]): number {
  return sumOf(dates, ({ rows }) => {
    // One employee may be written in two ways.
    const byDriver = new Map(
      rows.map(({ driver, timesheetEmployeeName, timesheetAccrual }) => [
        timesheetEmployeeName ?? driver,
        timesheetAccrual,
      ]),
    );
    return sumOf([...byDriver.values()], (amount) => amount);
  });
}
