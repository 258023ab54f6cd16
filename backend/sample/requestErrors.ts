/*
 * Makes up a journal of failed requests by mixing seeded random picks from a list of common
 * failures with a few rare ones of fixed age. Ages are held in minutes until the end, when sorting
 * settles the ids and the ages become times counted back from now.
 */
import type { WireRecord } from '@/lib/wire/record';
import { createRandom } from './random';

/** A request that failed, as the console's journal shows it. No query and no body: they carry passwords. */
export interface RequestErrorEntry {
  id: number;
  created_at: string;
  method: string;
  /**
   * The HTTP status of the answer; the samples hold only 4xx and 5xx codes.
   */
  status_code: number;
  path: string;
  error_message?: string;
  details?: WireRecord;
}

/**
 * Without the id and time, one failure can serve for many entries, and spreading it last can't
 * overwrite either of them.
 */
type Failure = Omit<RequestErrorEntry, 'id' | 'created_at'>;

const MINUTE_MS = 60_000;

/** What goes wrong every day. */
const USUAL: readonly [Failure, ...Failure[]] = [
  {
    method: 'POST',
    status_code: 401,
    path: '/api/auth-registered-login',
    error_message: 'Неверный email или пароль',
  },
  { method: 'POST', status_code: 401, path: '/api/getcustomers', error_message: 'Неверный логин или пароль' },
  { method: 'GET', status_code: 401, path: '/api/admin-users', error_message: 'Сессия администратора истекла' },
  {
    method: 'POST',
    status_code: 400,
    path: '/api/invoices',
    error_message: 'Укажите период: dateFrom и dateTo',
    details: { dateFrom: '', dateTo: '', serviceMode: false },
  },
  {
    method: 'POST',
    status_code: 403,
    path: '/api/perevozki',
    error_message: 'Нет доступа к этой компании',
    details: { inn: '3906123450' },
  },
  {
    method: 'POST',
    status_code: 404,
    path: '/api/download',
    error_message: 'Документ не найден',
    details: { metod: 'АПП', number: '000001533' },
  },
  {
    method: 'POST',
    status_code: 429,
    path: '/api/verify-admin-access',
    error_message: 'Слишком много попыток. Попробуйте через минуту.',
    details: { attempts: 6, windowSeconds: 60 },
  },
  // A gateway gives no reason.
  { method: 'GET', status_code: 502, path: '/api/companies', details: { upstream: 'accounting', waitedMs: 30_000 } },
  { method: 'POST', status_code: 503, path: '/api/perevozki', details: { upstream: 'accounting', retryAfter: 120 } },
];

/** Each shows something that the others do not; with the hours since then. */
const RARE: readonly (readonly [number, Failure])[] = [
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

/** Those of the last two weeks, the oldest first. */
export function buildRequestErrors(now: Date): RequestErrorEntry[] {
  // The fixed seed repeats the same failures at the same ages on each start; only the times move
  // along with now.
  const random = createRandom(1604);
  // Each entry draws its age first and its failure second; swapping them would change the whole
  // journal. Ages run from 20 minutes to 20,160, which is 14 days.
  const usual = Array.from({ length: 70 }, () => [random.whole(20, 14 * 24 * 60), random.pick(USUAL)] as const);
  // Rare ages are given in hours and converted here, so 90 becomes 5,400 minutes. The larger age
  // sorts first, which puts the oldest entry on top, and ids are given only after that: of the 73
  // entries the oldest is 1 and the newest 73. Entries of equal age keep their order here, as the
  // sort is stable.
  return [...usual, ...RARE.map(([hours, failure]) => [hours * 60, failure] as const)]
    .sort(([one], [other]) => other - one)
    .map(([minutesAgo, failure], index) => ({
      id: index + 1,
      created_at: new Date(now.getTime() - minutesAgo * MINUTE_MS).toISOString(),
      ...failure,
    }));
}
