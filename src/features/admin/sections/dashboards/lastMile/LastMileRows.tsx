/*
 * Draws the expandable lines of the last-mile report: single vehicle-days, and cards that gather
 * the days of one vehicle or one driver. Both kinds of day line end in the same row, which adds
 * the trips table once it is open. What is open is not kept here: it lives in the `lines` object
 * that the caller passes down, asked and toggled by key.
 */
import { IconChevronRight } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { AppBadge } from '@/ui/AppBadge';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { AccruedVehicleDay } from './driverMatching';
import { LastMileTripsTable } from './LastMileTripsTable';
import styles from './lastMile.module.css';
import type { LastMileGroup } from './lastMileGroups';
import { NO_TEXT, vehicleDayKey } from './lastMileReport';
import type { OpenLines } from './useOpenLines';
import { driverText, formatRubPerKgRatio, formatWorkInterval, joinWritten, vehicleText } from './vehicleDayTexts';

interface DayRowProps {
  day: AccruedVehicleDay;
  lines: OpenLines;
}

/** A vehicle under its date. */
export function LastMileVehicleDayRow({ day, lines }: DayRowProps) {
  // The title already holds the vehicle, which leaves the note for the driver and his phone.
  const note = joinWritten(driverText(day.driver), day.driverTel);
  return <DayRow day={day} lines={lines} title={vehicleText(day)} note={note} />;
}

interface GroupDayRowProps extends DayRowProps {
  /** Of the two, the one that the group is not. */
  shown: 'vehicle' | 'driver';
}

/** A date under its vehicle or driver. */
export function LastMileGroupDayRow({ day, lines, shown }: GroupDayRowProps) {
  // The card's heading names one side, so its days name the other: 'driver' in a vehicle's card,
  // 'vehicle' in a driver's.
  const note = shown === 'vehicle' ? vehicleText(day) : driverText(day.driver);
  return <DayRow day={day} lines={lines} title={<DateWithWeekday value={day.date} />} note={note} />;
}

interface DayRowContent extends DayRowProps {
  title: ReactNode;
  note: string;
}

function DayRow({ day, lines, title, note }: DayRowContent) {
  // Date, vehicle and driver together, as in "2026-03-05|А123ВС|Ершов П.А.", so two drivers of one
  // vehicle on one day open separately.
  const key = vehicleDayKey(day);
  const isOpen = lines.isOpen(key);
  // The accrual is the driver's pay for the whole day, not this vehicle's share. With 3000 earned
  // and two vehicles carrying 100 kg and 500 kg, the lines show 30.00 and 6.00 per kg.
  const { timesheetAccrual, timesheetMatched, totals } = day;
  return (
    <div className={styles.day}>
      <button type="button" className={styles.line} aria-expanded={isOpen} onClick={() => lines.toggle(key)}>
        <LineName title={title} note={note} />
        <span className={styles.facts}>
          <span className={styles.span}>{formatWorkInterval(day)}</span>
          <TimesheetAccrualPill amount={timesheetAccrual} matched={timesheetMatched} />
          <CostPerKgPill accrual={timesheetAccrual} pw={totals.pw} />
          <AppBadge
            className={styles.load}
          >{`${formatWhole(totals.tripCount)} ходок · ${formatWhole(totals.pw, 'кг')} PW`}</AppBadge>
        </span>
      </button>
      {isOpen && (
        <div className={styles.trips}>
          <LastMileTripsTable day={day} />
        </div>
      )}
    </div>
  );
}

/**
 * Returns a fragment, so the icon and the name become direct children of the button. The icon is
 * hidden from screen readers because `aria-expanded` already tells the state.
 */
function LineName({ title, note }: { title: ReactNode; note: string }) {
  return (
    <>
      <IconChevronRight size={16} stroke={2} aria-hidden="true" />
      <span className={styles.name}>
        <strong>{title}</strong>
        <span className={styles.note}>{note}</span>
      </span>
    </>
  );
}

interface LastMileGroupCardProps {
  group: LastMileGroup;
  /** What its days name. */
  shown: 'vehicle' | 'driver';
  lines: OpenLines;
}

export function LastMileGroupCard({ group, shown, lines }: LastMileGroupCardProps) {
  // The price of a kilogram comes from the sums, not from an average of the days: 3000 for 100 kg
  // and 2000 for 400 kg give 5000 / 500 = 10.00. The totals carry no matched flag, so a card
  // without any timesheet match shows 0 roubles, not a dash.
  const { key, label, subtitle, days, totals } = group;
  const isOpen = lines.isOpen(key);
  return (
    <section className={`q-card ${styles.card}`}>
      <h3>
        <button type="button" className={styles.line} aria-expanded={isOpen} onClick={() => lines.toggle(key)}>
          <LineName title={label} note={subtitle} />
          <span className={styles.facts}>
            <span className={styles.accrual}>{`табель: ${formatWhole(totals.timesheetAccrual, '₽')}`}</span>
            <span>{`1 кг: ${formatRubPerKgRatio(totals.timesheetAccrual, totals.pw)}`}</span>
            <span
              className={styles.load}
            >{`${totals.dayCount} дн. · ${formatWhole(totals.tripCount)} ходок · ${formatWhole(totals.pw, 'кг')} PW`}</span>
          </span>
        </button>
      </h3>
      {isOpen &&
        days.map((day) => <LastMileGroupDayRow key={vehicleDayKey(day)} day={day} shown={shown} lines={lines} />)}
    </section>
  );
}

/**
 * Takes `matched` apart from the amount because 0 has two causes: an employee who was found but
 * earned nothing shows "0 ₽", a driver who was not found shows a dash.
 */
export function TimesheetAccrualPill({ amount, matched }: { amount: number; matched: boolean }) {
  if (!matched) return <span title="Не найдено в табеле">табель: —</span>;
  return (
    <AppBadge tone="success" title="Начисление из табеля за день">
      {`табель: ${formatWhole(amount, '₽')}`}
    </AppBadge>
  );
}

export function CostPerKgPill({ accrual, pw }: { accrual: number; pw: number }) {
  const text = formatRubPerKgRatio(accrual, pw);
  // Without pay or weight there is no ratio, and the pill is left out. An unmatched driver has an
  // accrual of 0, so his line gets the dash above and no price.
  if (text === NO_TEXT) return null;
  return (
    <AppBadge tone="info" title="Начисление табеля ÷ платный вес за период">
      {`1 кг: ${text}`}
    </AppBadge>
  );
}
