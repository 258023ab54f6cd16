/*
 * Shows a pickup job read-only, either as a short block for long lists or as a fuller one with
 * customer, order numbers and series. PickupJobSummary chooses between the two by its compact
 * flag, and both build their figures with the same helpers, so window, place count and weight read
 * alike in either form.
 */
import { ruNumber } from '@/lib/format/numbers';
import { jobWindowText, pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import { PickupJobNumber, PickupJobStatusBadge } from '../badges';
import { pickupMapRouteLink } from '../mapLinks';
import styles from './PickupJobSummary.module.css';

/**
 * Only null becomes a dash. A weight of 0 is still formatted as a number, so "not known" and
 * "zero" stay apart. The non-breaking space keeps the unit on the same line as its figure.
 */
export const weightText = (weight: number | null): string => `${weight === null ? '—' : ruNumber(weight, 1)}\u00a0кг`;
export const volumeText = (volume: number | null): string => `${volume === null ? '—' : ruNumber(volume, 3)}\u00a0м³`;

/** A job in two lines, for long lists. */
export function PickupJobCompactSummary({ job }: { job: PickupJob }) {
  const { data } = job;
  return (
    <div className={styles.summary}>
      <PickupJobNumber number={job.job_number} />
      <p className={styles.head}>
        <PickupJobStatusBadge status={job.status} />
        {`${jobWindowText(job)} · ${pickupJobPlaceCount(data)}\u00a0м · ${weightText(data.weightKg)}`}
        <a href={pickupMapRouteLink(data)} target="_blank" rel="noreferrer" aria-label="Маршрут на карте">
          ↗
        </a>
      </p>
      <b>{data.senderName}</b>
      <p className={styles.address} title={data.address}>
        {data.address}
      </p>
    </div>
  );
}

export function PickupJobSummary({ job, compact = false }: { job: PickupJob; compact?: boolean }) {
  if (compact) return <PickupJobCompactSummary job={job} />;
  const { data } = job;
  // The customer entry is always there, with a dash for an empty name; the two numbers drop out
  // when empty, through filter(Boolean) below. With no name, request 15 and no cargo number the
  // line reads "Заказчик: — · Заявка 15", with no stray separator.
  const customer = [
    `Заказчик: ${data.customerName || '—'}`,
    data.zayavkaNumber && `Заявка ${data.zayavkaNumber}`,
    data.cargoNumber && `Перевозка ${data.cargoNumber}`,
  ];
  // The default place and the series appear only when they are filled in. The series id is cut to
  // its first 8 characters, which is enough to see by eye which jobs belong together but is not
  // the full key.
  return (
    <div className={styles.summary}>
      <PickupJobNumber number={job.job_number} />
      <p>{`${jobWindowText(job)} · ${pickupJobPlaceCount(data)} мест · ${weightText(data.weightKg)}`}</p>
      <h3>{data.senderName}</h3>
      <p>{data.address}</p>
      {data.defaultPlaceAddress && <p>Место по умолчанию: {data.defaultPlaceAddress}</p>}
      {data.scheduleGroupId && <p>Серия по графику · {data.scheduleGroupId.slice(0, 8)}…</p>}
      <p>{customer.filter(Boolean).join(' · ')}</p>
    </div>
  );
}
