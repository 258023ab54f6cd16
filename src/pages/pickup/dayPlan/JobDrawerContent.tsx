import { useState } from 'react';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPendingOrCancelled } from '@/lib/pickup/statuses';
import { FormError } from '@/ui/forms/FormError';
import { JobActions } from '../job/JobActions';
import { JobBillingCard } from '../job/JobBillingCard';
import { ManualStatusPanel } from '../job/ManualStatusPanel';
import { PickupJobCard } from '../job/PickupJobCard';
import { type PickupAct, usePickupPage } from '../pickupContext';
import styles from './DayPlan.module.css';

/** A pickup with everything that a dispatcher can do about it. */
export function JobDrawerContent({ job, route }: { job: PickupJob; route: PickupRoute | undefined }) {
  const { call, act, busy, error } = usePickupPage();
  // The page's own error line lies behind the card. The editors above say themselves what became of them.
  const [hasFailed, setFailed] = useState(false);
  const actBelow: PickupAct = async (command, title) => {
    setFailed(false);
    const isDone = await act(command, title);
    setFailed(!isDone);
    return isDone;
  };
  return (
    <>
      <PickupJobCard job={job} call={call} dispatcher busy={busy} act={act} />
      <JobBillingCard job={job} busy={busy} act={act} error={error} />
      {/* Its driver can mark nothing any more. */}
      {!route && !isPickupJobPendingOrCancelled(job.status) && (
        <ManualStatusPanel job={job} busy={busy} act={actBelow} />
      )}
      <div className={styles.actions}>
        <JobActions job={job} act={actBelow} />
      </div>
      <FormError>{hasFailed ? error : null}</FormError>
      <p>{route?.name ?? 'Не распределён'}</p>
    </>
  );
}
