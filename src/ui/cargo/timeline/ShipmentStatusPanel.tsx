/*
 * Draws the status panel of one shipment: a heading with a count, the route picture, the list of
 * steps and the total travel time. ShipmentStatusPanel turns the steps into rows once and hands
 * them down, so the count, the map and the list agree on what is done. PanelBody picks one of four
 * states: loading, error, no steps, or map with list. StepList then scrolls its strip to the last
 * step reached.
 */
import { IconClock } from '@tabler/icons-react';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { StatusStep } from '@/lib/cargo/statusChain';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { RoutePicture, ShipmentRouteMap } from './ShipmentRouteMap';
import styles from './ShipmentStatusPanel.module.css';
import { StatusStepRow } from './StatusStepRow';
import { buildTimelineRows, type TimelineRow } from './timelineRows';

interface ShipmentStatusPanelProps {
  /** Ordered along the chain. */
  steps: readonly Pick<StatusStep, 'label' | 'date'>[];
  fromCity: string;
  toCity: string;
  /**
   * Zero hours are shown as a figure; null or a missing value hides the line.
   */
  totalHours?: number | null;
  loading?: boolean;
  error?: string | null;
  onRetry?: () => void;
  /** Inside another view; otherwise a screen of its own. */
  embedded?: boolean;
  /**
   * The position counts from 0, unlike the row's id, which counts from 1.
   */
  stepOutOfSla?: (position: number) => boolean;
  /** Stands on the step at which the first terminal received the shipment. */
  receiptPhotoControl?: ReactNode;
}

/** Where a shipment is: the route picture and every step with its date. */
export function ShipmentStatusPanel(props: ShipmentStatusPanelProps) {
  const { steps, fromCity, toCity, totalHours, loading = false, embedded = true, stepOutOfSla } = props;
  const rows = buildTimelineRows(steps, stepOutOfSla);
  return (
    <section className={embedded ? styles.panel : `${styles.panel} ${styles.screen}`} aria-label="Статусы перевозки">
      <header className={styles.head}>
        <h3>Статусы перевозки</h3>
        {!loading && rows.length > 0 && (
          <span className={styles.count}>
            {countDone(rows)} / {rows.length} этапов
          </span>
        )}
        <p>
          Маршрут {fromCity} → {toCity}
        </p>
      </header>
      <PanelBody {...props} rows={rows} />
      {typeof totalHours === 'number' && (
        <p className={styles.total}>
          <IconClock size={16} stroke={2} aria-hidden="true" />
          Итого время в пути
          <b>{totalHours}&nbsp;ч</b>
        </p>
      )}
    </section>
  );
}

/**
 * The current step counts as done, and a gap does not. Rows that are completed, upcoming and
 * current give 2, which the map turns into its share of the road.
 */
function countDone(rows: TimelineRow[]): number {
  return rows.filter(({ status }) => status !== 'upcoming').length;
}

function PanelBody(props: ShipmentStatusPanelProps & { rows: TimelineRow[] }) {
  const { rows, fromCity, toCity, loading, error, onRetry, receiptPhotoControl } = props;
  // The order of these checks matters: while loading, an error left from before stays hidden, and
  // an error hides the message about missing data.
  if (loading) {
    return (
      <div className={styles.loading}>
        <RoutePicture />
        <Spinner height="small" label="Загрузка статусов…" />
      </div>
    );
  }
  if (error) {
    return (
      <div className={styles.notice}>
        <InlineErrorAlert message={error} onRetry={onRetry} />
      </div>
    );
  }
  if (rows.length === 0) return <p className={styles.notice}>Нет данных по статусам перевозки</p>;
  return (
    <>
      <ShipmentRouteMap fromCity={fromCity} toCity={toCity} stepCount={countDone(rows)} />
      <StepList rows={rows} photoStep={`Получена в ${fromCity}`} photoControl={receiptPhotoControl} />
    </>
  );
}

interface StepListProps {
  rows: TimelineRow[];
  /**
   * Compared with the row's title letter for letter, so the photo control appears only if the
   * step's label spells the city exactly as fromCity does. The step must also have a date.
   */
  photoStep: string;
  photoControl: ReactNode;
}

function StepList({ rows, photoStep, photoControl }: StepListProps) {
  const list = useRef<HTMLOListElement>(null);
  // The last step reached, even when there is a gap before it, or -1 when nothing has a date yet.
  const lastDone = rows.findLastIndex(({ status }) => status !== 'upcoming');

  // On phones the steps are a strip that scrolls sideways: it opens where the shipment is.
  useLayoutEffect(() => {
    // Children and rows share their indexes because each row renders one list item. For -1 there
    // is no such child, and the strip stays at its start. Running before paint avoids a visible
    // jump, and the dependency on lastDone leaves the reader's own scrolling alone on other
    // renders.
    const step = list.current?.children[lastDone];
    // Going back by one step's width keeps the previous step in view: a step at 360 that is 120
    // wide scrolls the strip to 240. For the first step the target may fall below zero, which the
    // browser treats as the start.
    if (step instanceof HTMLElement) list.current?.scrollTo({ left: step.offsetLeft - step.offsetWidth });
  }, [lastDone]);

  return (
    <ol ref={list} className={styles.steps}>
      {rows.map((row) => (
        <StatusStepRow
          key={row.id}
          row={row}
          photoControl={row.title === photoStep && row.date ? photoControl : undefined}
        />
      ))}
    </ol>
  );
}
