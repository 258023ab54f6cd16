import type { CSSProperties } from 'react';
import { dateOrNone, getDateInfo } from '@/lib/dates/format';
import styles from './DateWithWeekday.module.css';

interface DateWithWeekdayProps {
  value: string | null | undefined;
  omitYear?: boolean;
  className?: string;
  style?: CSSProperties;
}

/** "пн, 14.12.2026", the weekday in red on days off; "-" for an empty date. What is no date stands as it came. */
export function DateWithWeekday({ value, omitYear = false, className = '', style }: DateWithWeekdayProps) {
  const { text, dayShort, isWeekend, isHoliday } = getDateInfo(dateOrNone(value));
  if (!dayShort) {
    return (
      <span className={className} style={style}>
        {text}
      </span>
    );
  }
  return (
    <span className={`${styles.date} ${className}`} style={style}>
      <span className={isWeekend || isHoliday ? styles.dayOff : undefined}>{dayShort}</span>
      {`, ${omitYear ? text.slice(0, 5) : text}`}
    </span>
  );
}
