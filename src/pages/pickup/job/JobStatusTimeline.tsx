/*
 * Loads the history of a job, turns it into timeline entries and lists them with their times.
 * Loading, failure and an empty history each have their own message, and the photo gallery stands
 * above them independently of that load.
 */
import { useLatestLoad } from '@/lib/async/latest';
import { formatCityDateTime } from '@/lib/pickup/cityTime';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import type { PickupCall } from '../pickupClient';
import { JobPhotoGallery } from './JobPhotoGallery';
import styles from './JobStatusTimeline.module.css';
import { buildJobTimeline } from './jobTimeline';

interface JobStatusTimelineProps {
  id: string;
  /** Every change of the job loads its history anew. */
  version: number;
  call: PickupCall;
  photoCount: number;
}

/** What happened at the stop and when, with the driver's photos. */
export function JobStatusTimeline({ id, version, call, photoCount }: JobStatusTimelineProps) {
  // `version` is not part of the request; it is listed so that a changed job fetches its history
  // again.
  const { data, loading, error, reload } = useLatestLoad(
    async () => buildJobTimeline(await call({ action: 'job_history', id })),
    [id, version, call],
  );
  // The gallery's key closes it when another job is shown, while a new version of the same job
  // leaves it open. Times are fixed to Moscow to agree with the caption below.
  return (
    <section className={styles.timeline} aria-label="История статусов забора">
      {photoCount > 0 && <JobPhotoGallery key={id} id={id} count={photoCount} call={call} />}
      {error && <InlineErrorAlert message={error} retryText="Повторить" onRetry={reload} />}
      {loading && <p role="status">Загрузка истории…</p>}
      {data?.length === 0 && <p>Прибытие на точку ещё не зафиксировано.</p>}
      {data && data.length > 0 && (
        <ol>
          {data.map((entry) => (
            <li key={entry.id}>
              <b>{entry.label}</b>
              <time dateTime={entry.date}>{formatCityDateTime(entry.date, 'Europe/Moscow', true)}</time>
            </li>
          ))}
        </ol>
      )}
      <small>Дата и время по Москве (МСК)</small>
    </section>
  );
}
