/*
 * Checks which stage and which stop driverTask names for a route, its stops and the marks waiting
 * on the device. Each row changes only what it is about; route, stops and marks otherwise come
 * from one common base.
 */
import { expect, test } from 'vitest';
import type { PickupJobStatus, PickupRoute } from '@/lib/pickup/records';
import { pickupJob } from '@/testing/pickupJob';
import type { PickupOutboxItem } from '../outbox/outbox';
import { driverTask } from './driverTask';

/**
 * Version and acknowledged version are equal, so the driver has seen the route as it is. The row
 * with version 8 breaks just this and must lead to the acknowledgement.
 */
const ROUTE: PickupRoute = {
  id: 'route',
  name: 'Юг',
  city: 'moscow',
  date: '2026-03-20',
  status: 'started',
  version: 7,
  acknowledged_version: 7,
  driver_id: '',
  vehicle_id: '',
  depot_id: '',
  start_time: '08:00',
  snapshot: {},
};
/**
 * Ids count from 1 and positions from 0: the second status becomes "stop 2" at position 1.
 */
const stops = (...statuses: PickupJobStatus[]) =>
  statuses.map((status, position) => pickupJob({ id: `stop ${position + 1}`, status, position, version: 3 }));
/**
 * The id in the body is what ties a mark to a stop or to the route. Version 3 is that of the
 * stops; a pickup kept after an arrival names 4, since the arrival raises the version by one.
 */
const kept = (action: string, id: string, version = 3): PickupOutboxItem => ({
  id: `${action} ${id}`,
  body: { action, id, version, requestId: `${action} ${id}` },
  title: '',
  context: { address: '', date: '', city: '' },
});
/**
 * The first stop is done, so without further changes the task is at "stop 2".
 */
const open = stops('picked_up', 'pending', 'pending');

test.each([
  { when: 'a stop is ahead', stage: 'on_stop', stop: 'stop 2' },
  {
    when: 'the driver has gone to a later stop first',
    jobs: stops('pending', 'arrived'),
    stage: 'on_stop',
    stop: 'stop 2',
  },
  {
    when: 'the arrival is on the device',
    items: [kept('arrive', 'stop 2')],
    stage: 'on_stop',
    stop: 'stop 2',
    isArrivalKept: true,
  },
  {
    when: 'all marks of a stop are on the device',
    items: [kept('arrive', 'stop 2'), kept('complete', 'stop 2', 4)],
    stage: 'on_stop',
    stop: 'stop 3',
  },
  {
    when: 'only marks on the device are left',
    jobs: stops('pending'),
    items: [kept('problem', 'stop 1')],
    stage: 'sync',
  },
  { when: 'the start is on the device', items: [kept('start', 'route')], stage: 'sync', stop: 'stop 2' },
  { when: 'marks of another route wait', items: [kept('start', 'other')], stage: 'on_stop', stop: 'stop 2' },
  { when: 'the dispatcher has changed the route', route: { version: 8 }, stage: 'ack', stop: 'stop 2' },
  { when: 'every stop is handled', jobs: stops('picked_up', 'problem'), stage: 'deposit' },
  {
    when: 'the cargo is handed in',
    route: { status: 'completed' as const, version: 8 },
    stage: 'completed',
    stop: 'stop 2',
  },
])('the task while $when: $stage', ({ jobs = open, items = [], route, stage, stop, isArrivalKept = false }) => {
  const task = driverTask({ ...ROUTE, ...route }, jobs, items);
  // The stop is reduced to its id. A row that names no stop expects undefined here, so it does
  // check that the task has none.
  expect({ ...task, stop: task.stop?.id }).toMatchObject({ stage, stop, isArrivalKept });
});
