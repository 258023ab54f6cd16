import { loginKey } from '@/lib/accounts/loginKey';
import type { PickupRoute } from '@/lib/pickup/records';
import { asText, type WireRecord } from '@/lib/wire/record';
import { ApiError } from '../../request';
import type { Login } from '../../sample/logins';
import type { ChangeNote } from '../../sample/pickup/changes';
import type { PickupStore, StoredJob } from '../../sample/pickup/records';
import type { Sample } from '../../sample/sample';

/** One action that somebody asked for, with its fields. */
export interface PickupCommand {
  sample: Sample;
  pickup: PickupStore;
  account: Login;
  action: string;
  fields: WireRecord;
}

export type PickupAction = (command: PickupCommand) => WireRecord | Promise<WireRecord>;

export const DONE: WireRecord = { ok: true };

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

export function routeOf({ pickup, fields }: PickupCommand, id = fields.id): PickupRoute {
  const route = pickup.routes.find(id);
  if (!route) throw new ApiError(404, 'Маршрут не найден: возможно, его удалили');
  return route;
}

/** Whoever changes a record has to have seen its last change. */
export function requireVersion(record: { version: number }, seen: unknown): void {
  if (seen !== record.version) {
    throw new ApiError(409, 'Данные уже изменились. Обновите страницу и повторите.');
  }
}

/** The job to be changed, as it was last seen. */
export function seenJob(command: PickupCommand): StoredJob {
  const job = jobOf(command);
  requireVersion(job, command.fields.version);
  return job;
}

export function seenRoute(command: PickupCommand): PickupRoute {
  const route = routeOf(command);
  requireVersion(route, command.fields.version);
  return route;
}

/** For the journal: this action, by this person, now. */
export function noteOf({ sample, account, action, fields }: PickupCommand, more: Partial<ChangeNote> = {}): ChangeNote {
  return { action, actor: account.login, at: sample.clock(), note: asText(fields.note), ...more };
}
