import { loginKey } from '@/lib/accounts/loginKey';
import type { Sample } from './sample';
import type { Store } from './store';

/** Much is known by the login of its owner: all of it goes along to the new one. Journals keep who it was at the time. */
export function renameLogin(sample: Sample, old: string, login: string): void {
  const { apiKeys, calcDrafts, expenses, legalAcceptances, pickup, push, returns, staff, sverkaRequests } = sample;
  const isOld = (name: string) => loginKey(name) === loginKey(old);
  const passOn = <Field extends string, Row extends { id: string | number } & Record<Field, string>>(
    store: Store<Row>,
    field: Field,
  ) => {
    for (const row of store.oldestFirst()) if (isOld(row[field])) store.save({ ...row, [field]: login });
  };
  passOn(apiKeys, 'login');
  passOn(calcDrafts, 'loginKey');
  passOn(expenses, 'login');
  passOn(legalAcceptances, 'login');
  passOn(push.devices, 'login');
  passOn(push.sent, 'login');
  passOn(returns.jobs, 'ownerLogin');
  passOn(returns.stopWords, 'ownerLogin');
  passOn(staff.employees, 'login');
  passOn(sverkaRequests, 'login');

  const choices = push.owners.find(loginKey(old));
  if (choices) {
    push.owners.remove(choices.id);
    push.owners.save({ ...choices, id: login });
  }
  const renamed = <Driver extends { data: { login: string } }>(driver: Driver): Driver =>
    isOld(driver.data.login) ? { ...driver, data: { ...driver.data, login } } : driver;
  for (const resource of pickup.resources.oldestFirst()) {
    if (resource.kind === 'driver') pickup.resources.save(renamed(resource));
  }
  // Each route keeps a copy of its driver.
  for (const route of pickup.routes.oldestFirst()) {
    const { driver } = route.snapshot;
    if (driver) pickup.routes.save({ ...route, snapshot: { ...route.snapshot, driver: renamed(driver) } });
  }
}
