import type { CargoRole, Perevozka } from './perevozka';

/** `all`, `customer`, `sender` or `receiver`; stored choices of other builds pass every row. */
export type RoleFilter = string;

const BY_STRENGTH: readonly CargoRole[] = ['Customer', 'Sender', 'Receiver'];

export function cargoRoles(row: Perevozka): Set<CargoRole> {
  const united = (row._roles ?? []).filter(Boolean);
  if (united.length > 0) return new Set(united);
  return new Set(row._role ? [row._role] : []);
}

export function primaryCargoRole(roles: Iterable<CargoRole>): CargoRole | undefined {
  const held = new Set(roles);
  return BY_STRENGTH.find((role) => held.has(role));
}

export function unionCargoRoles(first: Perevozka, second: Perevozka): CargoRole[] {
  return [...new Set([...cargoRoles(first), ...cargoRoles(second)])];
}

export function cargoRoleLabel(row: Perevozka): string {
  const roles = cargoRoles(row);
  if (roles.has('Customer')) return 'Заказчик';
  return [roles.has('Sender') && 'Отправитель', roles.has('Receiver') && 'Получатель'].filter(Boolean).join(' · ');
}

/** The paying customer sees a shipment as the customer only, even when it also sends or receives it. */
export function matchesRoleFilter(row: Perevozka, filter: RoleFilter): boolean {
  if (filter !== 'customer' && filter !== 'sender' && filter !== 'receiver') return true;
  const roles = cargoRoles(row);
  if (roles.has('Customer')) return filter === 'customer';
  return filter === 'sender' ? roles.has('Sender') : filter === 'receiver' && roles.has('Receiver');
}
