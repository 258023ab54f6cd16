/*
 * Adds up the cargo of pickups, sets it against a vehicle's capacity and words the result for the
 * screen. The sums come from pickupLoad, so totals, comparisons and warnings agree with each
 * other. Unknown weights count as zero there, which is why the capacity warnings also say when the
 * check was incomplete.
 */
import { fixedRu, formatWhole, ruNumber } from '@/lib/format/numbers';
import { pickupJobPlaceCount } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupJobData, VehicleResource } from '@/lib/pickup/records';

/** "9 мест (Паллета: 2, Короб: 7)" */
export function pickupPlacesText(data: Pick<PickupJobData, 'places'>): string {
  // Places without a kind are left out of the brackets, though the total before them still comes
  // from the whole list.
  const kinds = data.places.flatMap(({ kind, count }) => (kind ? `${kind}: ${count}` : []));
  return formatWhole(pickupJobPlaceCount(data), 'мест') + (kinds.length > 0 ? ` (${kinds.join(', ')})` : '');
}

type Jobs = readonly Pick<PickupJob, 'data'>[];

/** What the jobs take up together; an unknown weight or volume counts as nothing. */
export function pickupLoad(jobs: Jobs) {
  // Weights of 120.5, null and 220 give 340.5.
  const total = (size: (data: PickupJobData) => number | null) =>
    jobs.reduce((sum, { data }) => sum + (size(data) ?? 0), 0);
  return {
    places: total(pickupJobPlaceCount),
    weightKg: total(({ weightKg }) => weightKg),
    volumeM3: total(({ volumeM3 }) => volumeM3),
  };
}

/**
 * Capacities are text. An exact fit is allowed: 1500 against "1500" is not over. "0" is not empty,
 * so it is a real limit that any positive load exceeds.
 */
const isOver = (load: number, capacity: string | undefined): boolean => Boolean(capacity) && load > Number(capacity);

/** More than the vehicle takes. An empty capacity is no limit. */
export function pickupOverloadWarnings(jobs: Jobs, vehicle?: VehicleResource): string[] {
  const load = pickupLoad(jobs);
  const { capacityKg, capacityM3 } = vehicle?.data ?? {};
  return [
    ...(isOver(load.weightKg, capacityKg) ? ['Превышена грузоподъёмность автомобиля.'] : []),
    ...(isOver(load.volumeM3, capacityM3) ? ['Превышен объём автомобиля.'] : []),
  ];
}

/**
 * The note about unknown sizes comes first and is separate from overload, so a caller can block on
 * the one and merely show the other. An empty list has nothing unknown.
 */
export function pickupCapacityWarnings(jobs: Jobs, vehicle?: VehicleResource): string[] {
  const isKnown = jobs.every(({ data }) => data.weightKg !== null && data.volumeM3 !== null);
  const unknown = isKnown ? [] : ['Не у всех грузов указан вес и объём — вместимость проверена не полностью.'];
  return [...unknown, ...pickupOverloadWarnings(jobs, vehicle)];
}

/** "12 мест · 340,5 кг · 1,50 м³" */
export function pickupCargoTotals(jobs: Jobs): string {
  const { places, weightKg, volumeM3 } = pickupLoad(jobs);
  // The no-break spaces keep each unit on the line of its number.
  return `${formatWhole(places, 'мест')} · ${fixedRu(weightKg, 1)}\u00a0кг · ${fixedRu(volumeM3, 2)}\u00a0м³`;
}

/** "340 / 1500 кг" and "1,50 / — м³": the load beside what the vehicle takes. */
export function loadBesideCapacity(jobs: Jobs, vehicle?: VehicleResource) {
  const { weightKg, volumeM3 } = pickupLoad(jobs);
  const { capacityKg, capacityM3 } = vehicle?.data ?? {};
  return {
    weight: `${ruNumber(weightKg, 1)} / ${capacityKg || '—'}\u00a0кг`,
    volume: `${fixedRu(volumeM3, 2)} / ${capacityM3 || '—'}\u00a0м³`,
  };
}
