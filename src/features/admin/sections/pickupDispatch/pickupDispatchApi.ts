import type { CityKey } from '@/lib/calculator/transportModes';
import type { PickupRoute, PickupRouteStatus } from '@/lib/pickup/records';
import { isPickupRouteStatus } from '@/lib/pickup/statuses';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

export interface AdminPickupRouteRow extends Pick<PickupRoute, 'id' | 'name' | 'version' | 'start_time'> {
  /** Null for one that nobody here knows. */
  status: PickupRouteStatus | null;
  driverName: string;
  vehiclePlate: string;
  /** How many of its pickups are done. */
  collectedCount: number;
  jobCount: number;
}

const postPickupDispatch = (token: string, json: object): Promise<WireRecord> =>
  adminRequest(token, '/api/admin-pickup-dispatch', { json, failure: 'Ошибка запроса диспетчеризации' });

export async function fetchDispatchRoutes(token: string, city: CityKey, date: string): Promise<AdminPickupRouteRow[]> {
  const answer = await postPickupDispatch(token, { action: 'snapshot', city, date });
  return rowsOf(answer, ['routes']).map((row) => ({
    id: asText(row.id),
    name: asText(row.name),
    status: isPickupRouteStatus(row.status) ? row.status : null,
    version: readNumber(row.version) ?? 0,
    start_time: asText(row.start_time),
    driverName: asText(row.driverName),
    vehiclePlate: asText(row.vehiclePlate),
    collectedCount: readNumber(row.collectedCount) ?? 0,
    jobCount: readNumber(row.jobCount) ?? 0,
  }));
}

/** Its pickups stay in the journal of their day. A route that has changed since it was loaded is not deleted. */
export async function deleteDispatchRoute(token: string, { id, version }: AdminPickupRouteRow): Promise<void> {
  await postPickupDispatch(token, { action: 'delete_route', id, version });
}
