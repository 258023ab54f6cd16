import { useEffect, useEffectEvent } from 'react';
import { pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import { changePickupCache } from '@/lib/pickup/pickupCache';
import type { PickupJob, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import { asText, isRecord } from '@/lib/wire/record';
import { dayCopyKey, readSnapshot } from '../daySnapshot';
import type { PickupRpcRequest } from '../pickupClient';
import type { PickupOutboxItem } from './outbox';

// A mark that the server has accepted is done, whether or not the day can be loaded after it. Asked for it once more, the
// driver would send a second mark about a version that is gone, and all that follows would be refused.

/** The day after this mark. A day that already knows of it stays as it is. */
export function withAcceptedMark(day: PickupSnapshot, mark: PickupRpcRequest): PickupSnapshot {
  const version = Number(mark.version) + 1;
  const isMeant = (record: PickupJob | PickupRoute) => record.id === mark.id && record.version === mark.version;
  const changeRoutes = (isChanged: (route: PickupRoute) => boolean, change: Partial<PickupRoute>) =>
    day.routes.map((route) => (isChanged(route) ? { ...route, ...change } : route));

  if (mark.action === 'start') {
    return { ...day, routes: changeRoutes(isMeant, { status: 'started', version, acknowledged_version: version }) };
  }
  if (mark.action === 'deposit') return { ...day, routes: changeRoutes(isMeant, { status: 'completed', version }) };
  const job = day.jobs.find(isMeant);
  if (!job) return day;
  const done = { ...job, ...stateAfter(job, mark), version };
  return {
    ...day,
    jobs: day.jobs.map((other) => (other === job ? done : other)),
    routes: changeRoutes(({ id }) => id === job.route_id, { hasNewerVersion: true }),
  };
}

function stateAfter(
  { data }: PickupJob,
  { action, note, actual_places, photos }: PickupRpcRequest,
): Partial<PickupJob> {
  if (action === 'arrive') return { status: 'arrived' };
  if (action === 'problem') return { status: 'problem', note: asText(note) };
  const places = Number(actual_places);
  return {
    status: places < pickupJobPlaceCount(data) ? 'partial' : 'picked_up',
    actual_places: places,
    note: asText(note),
    photo_count: Array.isArray(photos) ? photos.length : 0,
  };
}

type OnMark = (mark: PickupRpcRequest) => void;
const openDays = new Set<OnMark>();

/** Tells the day on the screen, also one that was opened while the mark was on its way, and the device's copy. */
export function acceptMark(login: string, { body, context }: PickupOutboxItem): void {
  for (const onMark of openDays) onMark(body);
  if (!context) return;
  const change = (copy: unknown) => (isRecord(copy) ? withAcceptedMark(readSnapshot(copy), body) : copy);
  changePickupCache(dayCopyKey(login, context), change).catch(() => {});
}

export function useAcceptedMarks(onMark: OnMark): void {
  const tell = useEffectEvent(onMark);
  useEffect(() => {
    const listener = (mark: PickupRpcRequest) => tell(mark);
    openDays.add(listener);
    return () => void openDays.delete(listener);
  }, []);
}
