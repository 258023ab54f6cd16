/*
 * Draws one month as a grid of days under Monday-first headings, with the shade of a day growing
 * with its count. The card keeps no month of its own: the arrows work out a neighbouring month and
 * hand it to `onMonth`, and the parent passes back the new month and its heatmap.
 */
import { IconArrowLeft, IconArrowRight } from '@tabler/icons-react';
import { type CSSProperties, memo } from 'react';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { type CalendarMonth, monthOf } from '@/lib/dates/periods';
import { formatWhole } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import { IconButton } from '@/ui/IconButton';
import type { LoadHeatmap } from '../analytics/customerAnalytics';
import text from '../dashboardText.module.css';
import styles from './LoadCalendarCard.module.css';

interface LoadCalendarCardProps {
  heatmap: LoadHeatmap;
  month: CalendarMonth;
  /** The months that the period touches. */
  range: { first: CalendarMonth; last: CalendarMonth } | null;
  onMonth: (month: CalendarMonth) => void;
}

const WEEKDAYS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];
/**
 * Makes months comparable across years: December 2024 gives 24300 and January 2025 gives 24301.
 * The arrows compare these numbers to stop at the ends of `range`.
 */
const monthNumber = ({ year, month }: CalendarMonth): number => year * 12 + month;

function turned({ year, month }: CalendarMonth, by: number): CalendarMonth {
  // `month` counts from 1 and `Date` from 0, hence the minus one. `Date` carries the year over:
  // December 2024 turned by 1 is month index 12 of 2024, which is January 2025.
  return monthOf(new Date(year, month - 1 + by, 1));
}

/** How much came in on each day of a month: the brighter, the more. */
export const LoadCalendarCard = memo(function LoadCalendarCard(props: LoadCalendarCardProps) {
  const { heatmap, month, range, onMonth } = props;
  const { cells, maxCount } = heatmap;
  // `getDay` counts from Sunday as 0, the grid from Monday. A month starting on Saturday gives (6
  // + 6) % 7 = 5, so day 1 goes to column 6 and the later days follow it.
  const emptyDays = (new Date(month.year, month.month - 1, 1).getDay() + 6) % 7;
  const name = `${MONTH_NAMES[month.month - 1]?.slice(0, 3).toLowerCase()} ${month.year}`;
  return (
    <Card
      title="Календарь загрузки"
      aside={
        <div className={styles.months}>
          <IconButton
            title="Предыдущий месяц"
            disabled={!range || monthNumber(month) <= monthNumber(range.first)}
            onClick={() => onMonth(turned(month, -1))}
          >
            <IconArrowLeft size={20} stroke={1.75} />
          </IconButton>
          <b aria-live="polite">{name}</b>
          <IconButton
            title="Следующий месяц"
            disabled={!range || monthNumber(month) >= monthNumber(range.last)}
            onClick={() => onMonth(turned(month, 1))}
          >
            <IconArrowRight size={20} stroke={1.75} />
          </IconButton>
        </div>
      }
    >
      <p className={text.desc}>
        Интенсивность приёмок по дням месяца. Чем ярче ячейка — тем больше грузов принято в этот день.
      </p>
      <div className={styles.grid}>
        {WEEKDAYS.map((day) => (
          <span key={day} className={text.meta}>
            {day}
          </span>
        ))}
        {cells.map(({ key, day, count, pw }) => (
          <span
            key={key}
            className={styles.day}
            title={`${key}: ${count} грузов, ${formatWhole(pw, 'кг')}`}
            data-busy={count > 0}
            style={
              {
                '--strength': `${12 + (count / maxCount) * 55}%`,
                gridColumnStart: day === 1 ? emptyDays + 1 : undefined,
              } as CSSProperties
            }
          >
            {day}
            {count > 0 && <small>{count}</small>}
          </span>
        ))}
      </div>
    </Card>
  );
});
