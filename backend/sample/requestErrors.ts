import type { WireRecord } from '@/lib/wire/record';

/** A request that failed, as the console's journal shows it. No query and no body: they carry passwords. */
export interface RequestErrorEntry {
  id: number;
  created_at: string;
  method: string;
  status_code: number;
  path: string;
  error_message?: string;
  details?: WireRecord;
}

const HOUR_MS = 3_600_000;

const PAST: readonly [number, Omit<RequestErrorEntry, 'id' | 'created_at'>][] = [
  [200, { method: 'POST', status_code: 401, path: '/api/getcustomers', error_message: 'Неверный логин или пароль' }],
  [
    90,
    {
      method: 'POST',
      status_code: 499,
      path: '/api/perevozki',
      error_message: 'Клиент закрыл соединение',
      details: { waitedMs: 60_000, dateFrom: '2026-01-01', dateTo: '2026-12-31', serviceMode: true },
    },
  ],
  [
    40,
    {
      method: 'POST',
      status_code: 500,
      path: '/api/download',
      error_message: 'Внутренняя ошибка сервера',
      details: {
        metod: 'СЧЕТ',
        number: '000001529',
        upstream: 'accounting',
        answer: 'Поле объекта не обнаружено (НомерДокумента). '.repeat(12).trim(),
      },
    },
  ],
  [3, { method: 'GET', status_code: 500, path: '/api/admin-media-program', details: {} }],
];

/** Those of the last days, the oldest first. */
export function buildRequestErrors(now: Date): RequestErrorEntry[] {
  return PAST.map(([hoursAgo, entry], place) => ({
    id: place + 1,
    created_at: new Date(now.getTime() - hoursAgo * HOUR_MS).toISOString(),
    ...entry,
  }));
}
