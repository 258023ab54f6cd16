import { asText, firstText, type WireRecord } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

export type CargoStatusKey = 'in_transit' | 'ready' | 'delivering' | 'delivered';

/** Choices of the status filter, in the order in which it offers them. */
export const CARGO_STATUS_FILTER_LABELS: Record<'all' | CargoStatusKey | 'favorites', string> = {
  all: 'Все',
  in_transit: 'В пути',
  ready: 'Готов к выдаче',
  delivering: 'На доставке',
  delivered: 'Доставлено',
  favorites: 'Избранные',
};

/** The accounting system's wording with the two air stages put into plain words. */
export function normalizeCargoStatusText(status: unknown): string {
  const text = asText(status);
  const lower = text.toLowerCase();
  if (lower === 'отправлена в аэропорт') return 'Отправлена';
  return lower === 'улетела' ? 'В пути' : text;
}

export function cargoStatusDisplay(status: unknown): string {
  const text = normalizeCargoStatusText(status);
  if (!text) return '-';
  return text.toLowerCase().includes('поставлена на доставку') ? 'На доставке' : text;
}

const readStatusKey = rememberTexts((status): CargoStatusKey | 'all' => {
  const text = cargoStatusDisplay(status).toLowerCase();
  if (text.includes('доставлен') || text.includes('заверш')) return 'delivered';
  if (text.includes('пути') || text.includes('отправлен')) return 'in_transit';
  if (text.includes('готов')) return 'ready';
  return text.includes('доставке') ? 'delivering' : 'all';
});

/** States such as "Консолидация" have no key and drop out under any status filter. */
export function cargoStatusKey(status: unknown): CargoStatusKey | 'all' {
  return readStatusKey(asText(status));
}

const readsInfoReceived = rememberTexts((status) => /получена/i.test(status) && /информация/i.test(status));

/** The shipment is only announced; lists hide it. */
export function isInfoReceivedStatus(status: unknown): boolean {
  return readsInfoReceived(asText(status));
}

const WAITING_ORDER = 'Ожидает обработки';

export function orderRowStatusText(order: WireRecord | null | undefined): string {
  if (!order) return '—';
  const status = firstText(order, ['Статус', 'State', 'state', 'Status', 'status', 'Состояние']);
  if (status) return status;
  const waits = [order.Комментарий, order.Comment].some((comment) => asText(comment).includes(WAITING_ORDER));
  return waits || order._pendingOrder === true ? WAITING_ORDER : '—';
}
