import { Button } from '@mantine/core';
import { IconCopy } from '@tabler/icons-react';
import { canDeletePickupJob } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobPending } from '@/lib/pickup/statuses';
import { IconButton } from '@/ui/IconButton';
import { DeleteJobButton } from '../deleteButtons';
import { type PickupAct, usePickupPage } from '../pickupContext';
import { JobCancelControl } from './JobCancelControl';

interface JobActionsProps {
  job: PickupJob;
  /** Sends a command and tells whether it went through. */
  act: PickupAct;
}

/** What a dispatcher can do with a pickup wherever it is listed: as far as its status and the own rights allow. */
export function JobActions({ job, act }: JobActionsProps) {
  const { account, busy, openEditor } = usePickupPage();
  const { id, version, status } = job;
  return (
    <>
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
    </>
  );
}
