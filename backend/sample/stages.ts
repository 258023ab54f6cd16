import type { MainlineMode } from '@/lib/calculator/transportModes';

/** The road of a shipment, in order. Those that the receiver collects have no "delivering". */
export const STAGE_KEYS = [
  'announced',
  'received',
  'measured',
  'consolidated',
  'loaded',
  'sent',
  'arrived',
  'delivering',
  'delivered',
] as const;

export type StageKey = (typeof STAGE_KEYS)[number];

export interface Stage {
  key: StageKey;
  at: Date;
}

const STATES: Record<StageKey, string> = {
  announced: 'Получена информация',
  received: 'Получена на складе',
  measured: 'Упакована',
  consolidated: 'Консолидация',
  loaded: 'Загружена',
  sent: 'В пути',
  arrived: 'Готов к выдаче',
  delivering: 'Поставлена на доставку в месте прибытия',
  delivered: 'Доставлена',
};

/** The history words some stages differently from the state of the shipment. */
const HISTORY: Partial<Record<StageKey, string>> = {
  received: 'Получена от заказчика',
  sent: 'Отправлена',
  arrived: 'Готова к вручению',
};

const AIR: Partial<Record<StageKey, string>> = { loaded: 'Отправлена в аэропорт', sent: 'Улетела' };

export function stateText(key: StageKey, transport: MainlineMode): string {
  return (transport === 'air' && AIR[key]) || STATES[key];
}

export function historyText(key: StageKey, transport: MainlineMode): string {
  return (transport === 'air' && AIR[key]) || HISTORY[key] || STATES[key];
}
