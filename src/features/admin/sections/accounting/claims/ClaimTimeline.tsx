import { formatShortDateTime } from '@/lib/dates/format';
import { AppBadge } from '@/ui/AppBadge';
import type { AdminClaimEvent } from './adminClaimsApi';
import styles from './claimCard.module.css';
import { claimEventLabel, claimStatusLabel, claimTimelineTone } from './claimLooks';

const MOST_EVENTS = 20;

/** The latest events first. */
export function ClaimTimeline({ events }: { events: readonly AdminClaimEvent[] }) {
  return (
    <section>
      <h3>Хронология</h3>
      {events.length === 0 && <p className={styles.second}>Событий пока нет</p>}
      <ol className={styles.events}>
        {events
          .slice(-MOST_EVENTS)
          .reverse()
          .map(({ id, eventType, toStatus, createdAt }) => (
            <li key={id}>
              <time dateTime={createdAt}>{formatShortDateTime(createdAt)}</time>
              <AppBadge tone="info">{claimEventLabel(eventType)}</AppBadge>
              {toStatus && <AppBadge tone={claimTimelineTone(toStatus)}>{claimStatusLabel(toStatus)}</AppBadge>}
            </li>
          ))}
      </ol>
    </section>
  );
}
