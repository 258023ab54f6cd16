import type { WireRecord } from '@/lib/wire/record';

export type TransportType = 'ferry' | 'auto' | 'air';

export const TRANSPORT_TYPE_LABELS: Record<TransportType, string> = { ferry: 'Паром', auto: 'Авто', air: 'Авиа' };

/** The colour that stands for a type in every chart and legend. */
export const TRANSPORT_TYPE_COLORS: Record<TransportType, string> = {
  auto: 'var(--q-transport-auto)',
  ferry: 'var(--q-transport-ferry)',
  air: 'var(--q-transport-air)',
};

export function isTruthyFlag(value: unknown): boolean {
  return value === true || value === 'true' || value === '1' || value === 1;
}

export function hasFerryFlag(row: WireRecord): boolean {
  return isTruthyFlag(row.AK);
}

/** Never `air`: only callers that know the mode say so. */
export function cargoTransportType(row: WireRecord | null | undefined): TransportType {
  return row && hasFerryFlag(row) ? 'ferry' : 'auto';
}

export function transportTypeLabel(type: TransportType): string {
  return TRANSPORT_TYPE_LABELS[type];
}
