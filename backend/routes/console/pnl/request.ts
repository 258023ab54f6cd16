import type { Context } from 'hono';
import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../../consoleToken';
import { ApiError } from '../../../request';

type Method = 'GET' | 'POST' | 'PATCH' | 'DELETE';
type PnlContext = Context<ConsoleEnv>;

/** Adds a route under /pnl-; only superadministrators get there. */
export type AddPnlRoute = (
  method: Method,
  path: string,
  answer: (c: PnlContext) => Response | Promise<Response>,
) => void;

/** "YYYY-MM" of a month and a year as they come in queries, bodies and forms. */
export function readMonth({ month, year }: WireRecord): string {
  const [number, full] = [readNumber(month), readNumber(year)];
  if (!number || !full || number < 1 || number > 12) throw new ApiError(400, 'Укажите месяц и год');
  return `${full}-${String(number).padStart(2, '0')}`;
}

/** Every refusal can be seen by writing this word into what is saved. */
export function refuseMarked(...texts: readonly unknown[]): void {
  if (texts.some((text) => asText(text).toLowerCase().includes('отказ'))) {
    throw new ApiError(422, 'Сервер отказал: запись не прошла проверку');
  }
}

/** What of the given values is allowed; anything else is refused. */
export function readChoice<T extends string>(value: unknown, allowed: readonly T[], failure: string): T {
  const found = allowed.find((one) => one === value);
  if (found === undefined) throw new ApiError(400, failure);
  return found;
}
