/*
 * Draws one bar for each weekday, split by type of transport, with the count and paid weight below
 * it. The caller owns the mode and supplies the days already counted for it; the buttons merely
 * report a choice through `onMode`. Shipments and deliveries arrive separately, so `ready` decides
 * whether the card is there at all, while the loading flag and the error of the deliveries matter
 * in `issued` mode alone. A failed list of deliveries is reported above the week, which stays if
 * it still has figures.
 */
import { type CSSProperties, memo } from 'react';
import { TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import { formatWhole } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import type { WeekdayLoad } from '../analytics/customerAnalytics';
import text from '../dashboardText.module.css';
import { FailedLoad } from '../FailedLoad';
import { TYPE_COLORS, TypeLegend } from '../TypeLegend';
import styles from './WeekdayLoadCard.module.css';

type Mode = 'received' | 'issued';

interface WeekdayLoadCardProps {
  days: readonly WeekdayLoad[];
  mode: Mode;
  onMode: (mode: Mode) => void;
  /** The shipments of the period are there. */
  ready: boolean;
  /** Deliveries come as a list of their own. */
  deliveriesLoading: boolean;
  deliveriesError: string | null;
  onRetry: () => Promise<void>;
}

/**
 * `as const` keeps each `mode` a literal, so that `onMode(choice.mode)` fits the `Mode` type.
 */
const MODES = [
  {
    mode: 'received',
    label: 'Получено',
    hint: 'По дате прихода (DatePrih) в выбранном периоде',
    note: 'Количество приёмок и платный вес по дню недели даты прихода (в периоде фильтра).',
  },
  {
    mode: 'issued',
    label: 'Выдано',
    hint: 'По фактической дате выдачи / доставки (DateVr и др.) в выбранном периоде',
    note: 'Количество выдач и платный вес по дню недели фактической даты доставки / вручения (в периоде фильтра).',
  },
] as const;

/**
 * The order of the segments within a bar. Each grows by its own count: with ferry 3, auto 1 and
 * air 0 the grow factors are 3, 1 and 0, so air takes no share of the free space.
 */
const STACK: readonly TransportType[] = ['ferry', 'auto', 'air'];

/** Which days of the week are busy. */
export const WeekdayLoadCard = memo(function WeekdayLoadCard(props: WeekdayLoadCardProps) {
  const { days, mode, onMode, ready, deliveriesLoading, deliveriesError, onRetry } = props;
  const isIssued = mode === 'issued';
  // Figures by date of receipt do not depend on the deliveries, so they are shown even while those
  // load.
  const isWaiting = isIssued && deliveriesLoading;
  // For the same reason a failed list of deliveries is kept quiet in `received` mode.
  const failure = isIssued ? deliveriesError : null;
  // Decides what a failure leaves on screen: with figures the week stays under the message,
  // without them it is hidden, so that unknown days are not read as zeros.
  const hasFigures = days.some(({ count }) => count > 0);
  if (!ready) return null;
  // A day with shipments gets a bar of at least 4%, so a share of 1% is drawn as 4% and stays
  // visible; a day with none gets no bar. While deliveries load, bars are left out and both
  // figures become dashes. Places 5 and 6 are styled as days off, which relies on `days` starting
  // with Monday.
  return (
    <Card
      title="Загрузка по дням недели"
      aside={
        // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
        <div className={styles.modes} role="group" aria-label="Что считать">
          {MODES.map((choice) => (
            <button
              key={choice.mode}
              type="button"
              title={choice.hint}
              aria-pressed={choice.mode === mode}
              onClick={() => onMode(choice.mode)}
            >
              {choice.label}
            </button>
          ))}
        </div>
      }
    >
      <p className={text.desc}>{MODES.find((choice) => choice.mode === mode)?.note}</p>
      {failure && <FailedLoad error={failure} hasFigures={hasFigures} onRetry={onRetry} />}
      {(hasFigures || !failure) && (
        <ul className={styles.week} data-stale={isWaiting}>
          {days.map((day, index) => (
            <li key={day.label}>
              <span className={styles.column}>
                {day.count > 0 && !isWaiting && (
                  <span
                    className={styles.bar}
                    style={{ '--share': `${Math.max(day.percent, 4)}%`, '--place': index } as CSSProperties}
                  >
                    {STACK.map((type) => (
                      <span
                        key={type}
                        title={`${TRANSPORT_TYPE_LABELS[type]}: ${day[type]}`}
                        style={{ flexGrow: day[type], background: TYPE_COLORS[type] }}
                      />
                    ))}
                  </span>
                )}
              </span>
              <b className={index > 4 ? styles.dayOff : undefined}>{day.label}</b>
              <span>{isWaiting ? '—' : `${day.count}\u00a0шт`}</span>
              <span>{isWaiting ? '—' : formatWhole(day.pw, 'кг')}</span>
            </li>
          ))}
        </ul>
      )}
      <TypeLegend />
    </Card>
  );
});
