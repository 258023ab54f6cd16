/*
 * Lists the jobs of the day's snapshot that pass the "unassigned" filter, each as a card with its
 * actions. The cards take the selected route and the act function from the page context, not from
 * the list. Assigning sends the job's id and version along with the route's id. Nothing is removed
 * from the list here: a card goes when a snapshot comes in which its job no longer passes the
 * filter.
 */
import { Button } from '@mantine/core';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobPending, isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { PickupJobStatusBadge } from '../badges';
import { matchesJobListFilter } from '../dayPlan/dayPlanFilters';
import { JobActions } from '../job/JobActions';
import { PickupJobSummary } from '../job/PickupJobSummary';
import { usePickupPage } from '../pickupContext';
import { useFocusKeptWithin } from '../useFocusKeptWithin';
import styles from './RouteWorkspace.module.css';

/** What still has to be put on a route. */
export function UnassignedJobs() {
  const { snapshot } = usePickupPage();
  const jobs = snapshot.jobs.filter((job) => matchesJobListFilter(job, 'unassigned'));
  return (
    <section className={styles.unassigned} aria-labelledby="unassigned" {...useFocusKeptWithin('h2')}>
      {/* Takes the focus of a pickup that has gone: another one's button would put that on the route, too. */}
      <h2 id="unassigned" tabIndex={-1}>
        Не распределено · {jobs.length}
      </h2>
      {jobs.map((job) => (
        <UnassignedJob key={job.id} job={job} />
      ))}
    </section>
  );
}

function UnassignedJob({ job }: { job: PickupJob }) {
  const { route, busy, act, isCompact } = usePickupPage();
  const { id, version, status } = job;
  // The job must still be pending and the selected route not completed. With no route selected the
  // value is falsy and the button is left out, so route.id and route.name are read only when there
  // is a route.
  const canTake = isPickupJobPending(status) && route && !isPickupRouteCompleted(route.status);
  return (
    <article className={`q-card ${styles.job}`}>
      {!isCompact && <PickupJobStatusBadge status={status} />}
      <PickupJobSummary job={job} compact={isCompact} />
      <div className={styles.actions}>
        {canTake && (
          <Button
            disabled={busy}
            data-one-press
            onClick={() => void act({ action: 'assign', id, version, route_id: route.id }, 'Забор добавлен в маршрут')}
          >
            В «{route.name}» →
          </Button>
        )}
        <JobActions job={job} act={act} />
      </div>
    </article>
  );
}
