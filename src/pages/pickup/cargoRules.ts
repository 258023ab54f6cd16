import { formatWhole, ruNumber } from '@/lib/format/numbers';
import type { PickupJob, PickupJobData, VehicleResource } from '@/lib/pickup/records';

type Jobs = readonly Pick<PickupJob, 'data'>[];

export function pickupJobPlaceCount({ places }: Pick<PickupJobData, 'places'>): number {
  return places.reduce((sum, { count }) => sum + count, 0);
}

const total = (jobs: Jobs, field: 'weightKg' | 'volumeM3'): number =>
  jobs.reduce((sum, { data }) => sum + (data[field] ?? 0), 0);

const isOver = (load: number, capacity: string | undefined): boolean => Boolean(capacity) && load > Number(capacity);

/** More than the vehicle takes. An empty capacity is no limit. */
export function pickupOverloadWarnings(jobs: Jobs, vehicle?: VehicleResource): string[] {
  const { capacityKg, capacityM3 } = vehicle?.data ?? {};
  return [
    ...(isOver(total(jobs, 'weightKg'), capacityKg) ? ['Превышена грузоподъёмность автомобиля.'] : []),
    ...(isOver(total(jobs, 'volumeM3'), capacityM3) ? ['Превышен объём автомобиля.'] : []),
  ];
}

export function pickupCapacityWarnings(jobs: Jobs, vehicle?: VehicleResource): string[] {
  const isKnown = jobs.every(({ data }) => data.weightKg !== null && data.volumeM3 !== null);
  const unknown = isKnown ? [] : ['Не у всех грузов указан вес и объём — вместимость проверена не полностью.'];
  return [...unknown, ...pickupOverloadWarnings(jobs, vehicle)];
}

/** "12 мест · 340 кг · 1,5 м³": what the jobs take up together. */
export function pickupCargoTotals(jobs: Jobs): string {
  const places = jobs.reduce((sum, { data }) => sum + pickupJobPlaceCount(data), 0);
  const volume = `${ruNumber(total(jobs, 'volumeM3'), 2)}\u00a0м³`;
  return [formatWhole(places, 'мест'), formatWhole(total(jobs, 'weightKg'), 'кг'), volume].join(' · ');
}
