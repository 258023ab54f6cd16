/*
 * Draws one step of the timeline as a list item with an icon, a title and a date. The row's status
 * picks the icon first, and the title is matched against a table of patterns only for a step that
 * is still to come. A photo control, when given, replaces the icon altogether.
 */
import {
  type Icon,
  IconBuildingWarehouse,
  IconCheck,
  IconCircleCheck,
  IconClock,
  IconInfoCircle,
  IconPackages,
  IconRulerMeasure,
  IconTransferIn,
  IconTruckDelivery,
} from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import styles from './StatusStepRow.module.css';
import type { TimelineRow } from './timelineRows';

/**
 * The first match wins, so order counts where a title fits two patterns. The patterns are in lower
 * case because the title is lowered before the test.
 */
const TITLE_ICONS: readonly [RegExp, Icon][] = [
  [/информация/, IconInfoCircle],
  [/^получена в/, IconBuildingWarehouse],
  [/измерен/, IconRulerMeasure],
  [/консолидац/, IconPackages],
  [/загружена/, IconTransferIn],
  [/отправлен/, IconTruckDelivery],
  [/^прибыла в/, IconTransferIn],
  [/запланирован/, IconTruckDelivery],
  [/доставлен/, IconCircleCheck],
];

export function statusTitleIcon(title: string): Icon {
  const text = title.toLowerCase();
  // A title that fits no pattern gets the clock.
  return TITLE_ICONS.find(([pattern]) => pattern.test(text))?.[1] ?? IconClock;
}

export function StatusStepIcon({ row }: { row: TimelineRow }) {
  if (row.status === 'completed') return <IconCheck size={16} stroke={2.75} aria-hidden="true" />;
  // The current step shows the truck whatever its title says, so "Измерена" has the ruler while
  // upcoming and the truck once the shipment is there.
  const StepIcon = row.status === 'current' ? IconTruckDelivery : statusTitleIcon(row.title);
  return <StepIcon size={16} stroke={1.75} aria-hidden="true" />;
}

interface StatusStepRowProps {
  row: TimelineRow;
  /** Stands in place of the icon. */
  photoControl?: ReactNode;
}

export function StatusStepRow({ row, photoControl }: StatusStepRowProps) {
  return (
    <li
      className={styles.step}
      data-status={row.status}
      data-late={row.outOfSla}
      aria-current={row.status === 'current' ? 'step' : undefined}
      style={{ animationDelay: `${row.id * 40}ms` }}
    >
      <span className={styles.icon}>{photoControl || <StatusStepIcon row={row} />}</span>
      <span className={styles.title}>{row.title}</span>
      {row.date ? <DateWithWeekday value={row.date} className={styles.date} /> : <span className={styles.date}>—</span>}
    </li>
  );
}
