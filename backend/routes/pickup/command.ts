import { loginKey } from '@/lib/accounts/loginKey';
import type { PickupRoute } from '@/lib/pickup/records';
import { asText, type WireRecord } from '@/lib/wire/record';
import { ApiError } from '../../request';
import type { Login } from '../../sample/logins';
import type { PickupStore, StoredJob } from '../../sample/pickup/records';
import type { Sample } from '../../sample/sample';

/** One action that somebody asked for, with its fields. */
export interface PickupCommand {
  sample: Sample;
  pickup: PickupStore;
  account: Login;
  fields: WireRecord;
}

export type PickupAction = (command: PickupCommand) => WireRecord | Promise<WireRecord>;

/** Staff in service mode look at everything. */
export function seesEverything({ permissions }: Login): boolean {
  return permissions?.dispatcher === true || permissions?.service_mode === true;
}

export function isOwnRoute(route: PickupRoute | undefined, account: Login): boolean {
  return route !== undefined && loginKey(route.snapshot.driver?.data.login ?? '') === loginKey(account.login);
}

export function jobOf({ pickup, fields }: PickupCommand): StoredJob {
  const job = pickup.jobs.find(fields.id);
  if (!job) throw new ApiError(404, 'Забор не найден: возможно, его удалили');
  return job;
}

export function routeOf({ pickup, fields }: PickupCommand): PickupRoute {
  const route = pickup.routes.find(fields.id);
  if (!route) throw new ApiError(404, 'Маршрут не найден: возможно, его удалили');
  return route;
}

/** Whoever changes a record has to have seen its last change. */
export function requireVersion(record: { version: number }, seen: unknown): void {
  if (Number(asText(seen) || Number.NaN) !== record.version) {
    throw new ApiError(409, 'Данные уже изменились. Обновите страницу и повторите.');
  }
}
