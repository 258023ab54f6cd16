/*
 * Shows one order of the stops with its totals, warnings and visits. A single leg without a road
 * makes the whole forecast void: distance, finish and visit times give way to fallback texts, and
 * only the warning about the missing roads is left. The visits carry ids alone, so names,
 * addresses and windows are looked up in the jobs.
 */
import { fixedRu, ruNumber } from '@/lib/format/numbers';
import { jobWindowText } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import styles from './RouteCheckDialog.module.css';
import { formatClockMinutes, formatDurationMinutes, type RouteVariant } from './routeCheck';

interface RouteVariantPanelProps {
  title: string;
  variant: RouteVariant;
  jobs: readonly PickupJob[];
}

/** One order of the stops: how far, how long, and when the driver is where. */
export function RouteVariantPanel({ title, variant, jobs }: RouteVariantPanelProps) {
  const { km, minutes, finish, waiting, unreachable, visits } = variant;
  const isReachable = unreachable === 0;
  const distance = `${fixedRu(km, 1)} км · ${formatDurationMinutes(minutes)}`;
  return (
    <section className={styles.variant} aria-label={title}>
      <h3>{title}</h3>
      <b>{isReachable ? distance : 'Есть недоступные участки'}</b>
      <p>Склад: {isReachable ? `${formatClockMinutes(finish)} · ожидание ${ruNumber(waiting, 0)} мин` : '—'}</p>
      {variantWarnings(variant).map((warning) => (
        <p key={warning} className={styles.warning}>
          {warning}
        </p>
      ))}
      <ol>
        {visits.map(({ id, arrival, departure }) => {
          // The jobs are the live ones, while the visits date from the check. A stop that has left
          // the route since is not found, and its row then has times but no name, address or
          // window.
          const job = jobs.find((one) => one.id === id);
          const times = `${formatClockMinutes(arrival)} → ${formatClockMinutes(departure)}`;
          return (
            <li key={id}>
              <b>{job?.data.senderName}</b>
              <p>{job?.data.address}</p>
              <p>{isReachable ? `${times} · ${job ? jobWindowText(job) : ''}` : 'Нет прогноза'}</p>
            </li>
          );
        })}
      </ol>
    </section>
  );
}

function variantWarnings({ unreachable, lateStops, depotLate, shiftLate }: RouteVariant): string[] {
  if (unreachable > 0) return [`Нет проезда на ${unreachable} участках.`];
  // An entry is a text or, where there is nothing to warn about, the falsy number itself. Minutes
  // are rounded up, so 0.2 is shown as 1 and not as 0.
  const warnings = [
    lateStops && `Опоздание на ${lateStops} точках`,
    depotLate && `Склад закрывается раньше на ${Math.ceil(depotLate)} мин`,
    shiftLate && `Выход за смену на ${Math.ceil(shiftLate)} мин`,
  ];
  // Drops the zeros left over from the conditions above.
  return warnings.filter((warning) => typeof warning === 'string');
}
