import { Button } from '@mantine/core';
import { IconCopy } from '@tabler/icons-react';
import { canDeletePickupJob } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobPending, isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { IconButton } from '@/ui/IconButton';
import { PickupJobStatusBadge } from '../badges';
import { DeleteJobButton } from '../deleteButtons';
import { JobCancelControl } from '../job/JobCancelControl';
import { PickupJobSummary } from '../job/PickupJobSummary';
import { usePickupPage } from '../pickupContext';
import styles from './RouteWorkspace.module.css';

/** What still has to be put on a route. */
export function UnassignedJobs() {
  const { snapshot } = usePickupPage();
  const jobs = snapshot.jobs.filter((job) => !job.route_id && job.status !== 'cancelled');
  return (
    <section className={styles.unassigned} aria-labelledby="unassigned">
      <h2 id="unassigned">Не распределено · {jobs.length}</h2>
      {jobs.map((job) => (
        <UnassignedJob key={job.id} job={job} />
      ))}
    </section>
  );
}

function UnassignedJob({ job }: { job: PickupJob }) {
  const { account, route, busy, act, openEditor, isCompact } = usePickupPage();
  const { id, version, status } = job;
  const canTake = route && !isPickupRouteCompleted(route.status);
  return (
    <article className={styles.job}>
      {!isCompact && <PickupJobStatusBadge status={status} />}
      <PickupJobSummary job={job} compact={isCompact} />
      <div className={styles.actions}>
        {canTake && (
          <Button
            disabled={busy}
            onClick={() => void act({ action: 'assign', id, version, route_id: route.id }, 'Забор добавлен в маршрут')}
          >
            В «{route.name}» →
          </Button>
        )}
        {isPickupJobPending(status) && (
          <Button variant="default" onClick={() => openEditor({ kind: 'job', job })}>
            Изменить
          </Button>
        )}
        <JobCancelControl
          job={job}
          busy={busy}
          onConfirm={(reason) => void act({ action: 'cancel', id, version, note: reason }, 'Забор отменён')}
        />
        <IconButton title="Копировать забор" onClick={() => openEditor({ kind: 'job', copyFrom: job })}>
          <IconCopy size={20} stroke={1.75} />
        </IconButton>
        {canDeletePickupJob(status, account.permissions) && <DeleteJobButton job={job} busy={busy} act={act} />}
      </div>
    </article>
  );
}
