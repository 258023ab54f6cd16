/*
 * Sums up how well deliveries kept their norm and, on demand, breaks this down by transport type
 * with a table of the late ones. The figures arrive finished; this code grades them, formats them
 * and holds the open state. The progress bar is itself the button that opens the breakdown.
 * Sorting is kept at this level and handed to each table below.
 */
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { memo, type ReactNode, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { TRANSPORT_TYPE_LABELS } from '@/lib/cargo/transport';
import { useTableSort } from '@/lib/lists/useTableSort';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { Card } from '@/ui/Card';
import { AnimatedBarFill } from '../AnimatedFills';
import { TrendMark } from '../charts/Trends';
import text from '../dashboardText.module.css';
import { OutOfSlaTable } from './OutOfSlaTable';
import styles from './SlaMonitorPanel.module.css';
import type { SlaOfType, SlaStats } from './slaStats';

interface SlaMonitorPanelProps {
  /** Stands above the figures when they could not be refreshed. */
  failure: ReactNode;
  auth: AuthRecord;
  useServiceRequest: boolean;
  showSums: boolean;
  /**
   * All types together; the breakdown takes its numbers from `slaByType` instead.
   */
  slaStats: SlaStats;
  /**
   * Sections follow this order, and a type without deliveries still gets its line, just no table.
   */
  slaByType: readonly SlaOfType[];
  /**
   * Null hides the mark, both when there are too few deliveries to tell and when the two halves
   * compared are equal.
   */
  slaTrend: 'up' | 'down' | null;
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/**
 * The non-breaking space keeps the number from being parted from its unit at a line end.
 */
const days = (count: number): string => `${count}\u00a0дн.`;

/** How many deliveries kept their norm, and which did not. */
export const SlaMonitorPanel = memo(function SlaMonitorPanel(props: SlaMonitorPanelProps) {
  // What remains in `table` is `auth`, `showSums` and `onOpenCargo`, spread onto each
  // OutOfSlaTable. A prop added to the panel ends up there too unless it is taken out here.
  const { failure, useServiceRequest, slaStats, slaByType, slaTrend, ...table } = props;
  // The percentage is graded in the markup: 90 and above is good, 70 to 89 fair, anything lower
  // bad. An average delay above 0 is marked bad.
  const { percentOnTime, avgDelay } = slaStats;
  // The tables are mounted only while this is true, so closing the breakdown also forgets which
  // row was open in them.
  const [isOpen, setIsOpen] = useState(false);
  // One order for all the tables: sorting the road deliveries sorts the ferry ones as well. As it
  // lives here and not in a table, it outlasts closing the breakdown.
  const sort = useTableSort(null);
  // Capitalised because JSX would take a lower-case name for an HTML tag.
  const Chevron = isOpen ? IconChevronUp : IconChevronDown;
  return (
    <Card
      title="монитор срока доставки"
      aside={
        slaTrend && (
          <TrendMark
            direction={slaTrend}
            name={slaTrend === 'up' ? 'Динамика SLA улучшается' : 'Динамика SLA ухудшается'}
          />
        )
      }
    >
      <p className={text.desc}>
        Контроль сроков доставки: % выполнения SLA, средний срок и детали по перевозкам вне норматива.
      </p>
      {failure}
      <dl className={styles.figures}>
        <div>
          <dt>В срок</dt>
          <dd>
            <b data-verdict={percentOnTime >= 90 ? 'good' : percentOnTime >= 70 ? 'fair' : 'bad'}>{percentOnTime}%</b>{' '}
            <span className={text.meta}>{`${slaStats.onTime} из ${slaStats.total} перевозок`}</span>
          </dd>
        </div>
        <Figure label="Средняя просрочка" value={avgDelay} verdict={avgDelay > 0 ? 'bad' : undefined} />
        {useServiceRequest && (
          <>
            <Figure label="Мин. дней доставки" value={slaStats.minDays} />
            <Figure label="Макс. дней доставки" value={slaStats.maxDays} />
            <Figure label="Среднее дней доставки" value={slaStats.avgDays} />
          </>
        )}
      </dl>
      <button
        type="button"
        className={styles.toggle}
        aria-expanded={isOpen}
        title={isOpen ? 'Свернуть' : 'Подробности по типу перевозки'}
        onClick={() => setIsOpen(!isOpen)}
      >
        <span className={`${text.track} ${styles.track}`}>
          <AnimatedBarFill widthPercent={percentOnTime} delay={0.08} style={{ background: 'var(--sla-scale)' }} />
        </span>
        <span className={styles.caption}>
          <Chevron size={16} stroke={2} aria-hidden="true" />
          {isOpen ? 'Подробности' : 'Нажмите для разбивки по типу перевозки'}
        </span>
      </button>
      {isOpen &&
        slaByType.map(({ type, stats, late }) => (
          <section key={type} aria-label={TRANSPORT_TYPE_LABELS[type]}>
            <p>
              <b>{TRANSPORT_TYPE_LABELS[type]}</b>{' '}
              {`${stats.percentOnTime}% (${stats.onTime}/${stats.total}), ср. ${days(stats.avgDelay)}`}
            </p>
            {late.length > 0 && (
              <>
                <p className={styles.late}>Перевозки вне SLA:</p>
                <OutOfSlaTable {...table} rows={late} sort={sort} opensRows={type === 'auto'} />
              </>
            )}
          </section>
        ))}
    </Card>
  );
});

/**
 * One term of the list with its value in days. Without a verdict React leaves the data attribute
 * out, so no grade styling applies.
 */
function Figure({ label, value, verdict }: { label: string; value: number; verdict?: 'bad' }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd>
        <b data-verdict={verdict}>{days(value)}</b>
      </dd>
    </div>
  );
}
