/*
 * Draws a pickup route's status as a badge; tone, icon and label are looked up by the status.
 */
import { IconCircleCheck, IconSteeringWheel } from '@tabler/icons-react';
import type { PickupRouteStatus } from '@/lib/pickup/records';
import { PICKUP_ROUTE_STATUS_LABELS } from '@/lib/pickup/statuses';
import { AppBadge, type BadgeTone } from '../AppBadge';

const TONES: Record<PickupRouteStatus, BadgeTone> = {
  draft: 'neutral',
  published: 'info',
  started: 'warning',
  completed: 'success',
};
/**
 * Partial, because a draft or published route has no icon: the lookup gives undefined and the
 * badge holds its label alone. `TONES` is a full Record, so a new status without a tone fails type
 * checking.
 */
const ICONS: Partial<Record<PickupRouteStatus, typeof IconCircleCheck>> = {
  started: IconSteeringWheel,
  completed: IconCircleCheck,
};

/** Empty for a status that is none of the four. */
export function PickupRouteStatusBadge({ status }: { status: PickupRouteStatus }) {
  const Icon = ICONS[status];
  return (
    <AppBadge tone={TONES[status]}>
      {Icon && <Icon size={14} stroke={2} aria-hidden="true" />}
      {PICKUP_ROUTE_STATUS_LABELS[status]}
    </AppBadge>
  );
}
