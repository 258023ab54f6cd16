import { Button } from '@mantine/core';
import { IconCopy } from '@tabler/icons-react';
import { useState } from 'react';
import { canDeletePickupJob } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPending } from '@/lib/pickup/statuses';
import { FormError } from '@/ui/FormError';
import { IconButton } from '@/ui/IconButton';
import { DeleteJobButton } from '../deleteButtons';
import { JobBillingCard } from '../job/JobBillingCard';
import { JobCancelControl } from '../job/JobCancelControl';
import { PickupJobCard } from '../job/PickupJobCard';
import { type PickupAct, usePickupPage } from '../pickupContext';
import styles from './DayPlan.module.css';

/** A pickup with everything that a dispatcher can do about it. */
export function JobDrawerContent({ job, route }: { job: PickupJob; route: PickupRoute | undefined }) {
  const { account, call, act, busy, error, openEditor } = usePickupPage();
  const { id, version, status } = job;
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
      <div className={styles.actions}>
        {isPickupJobPending(status) && (
          <Button variant="default" onClick={() => openEditor({ kind: 'job', job })}>
            Изменить
          </Button>
        )}
        <JobCancelControl
          job={job}
          busy={busy}
          onConfirm={(reason) => void actBelow({ action: 'cancel', id, version, note: reason }, 'Забор отменён')}
        />
        <IconButton title="Копировать забор" onClick={() => openEditor({ kind: 'job', copyFrom: job })}>
          <IconCopy size={20} stroke={1.75} />
        </IconButton>
        {canDeletePickupJob(status, account.permissions) && <DeleteJobButton job={job} busy={busy} act={actBelow} />}
      </div>
      <FormError>{hasFailed ? error : null}</FormError>
      <p>{route?.name ?? 'Не распределён'}</p>
    </>
  );
}
