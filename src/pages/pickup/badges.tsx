/*
 * Small pieces that show a pickup's status and number, with the look of a status taken from one
 * table and its words from the shared labels.
 */
import { IconAlertTriangle, IconCircleCheck, IconClock } from '@tabler/icons-react';
import type { PickupJobStatus } from '@/lib/pickup/records';
import { PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';

/**
 * The Record type demands an entry for each known status; those without an Icon show their label
 * alone.
 */
const LOOKS: Record<PickupJobStatus, { tone: BadgeTone; Icon?: typeof IconClock }> = {
  pending: { tone: 'neutral' },
  arrived: { tone: 'info', Icon: IconClock },
  picked_up: { tone: 'success', Icon: IconCircleCheck },
  partial: { tone: 'warning', Icon: IconClock },
  problem: { tone: 'danger', Icon: IconAlertTriangle },
  deposited: { tone: 'success', Icon: IconCircleCheck },
  resolved: { tone: 'success', Icon: IconCircleCheck },
  cancelled: { tone: 'default' },
};

/** A status of a newer back end stands as its code. */
export function PickupJobStatusBadge({ status }: { status: PickupJobStatus }) {
  // The type rules out a missing entry, but data at run time may not: an unknown "lost" gives {},
  // so tone "default", no icon and the text "lost".
  const { tone = 'default', Icon } = LOOKS[status] ?? {};
  return (
    <AppBadge tone={tone}>
      {Icon && <Icon size={14} stroke={2} aria-hidden="true" />}
      {PICKUP_JOB_STATUS_LABELS[status] ?? status}
    </AppBadge>
  );
}

export function PickupJobNumber({ number }: { number: string }) {
  // Blanks count as no number: " 12 " shows «Забор 12», "  " shows nothing.
  return number.trim() ? <b>Забор {number.trim()}</b> : null;
}
