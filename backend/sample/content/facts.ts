/*
 * Builds the facts with their state of confirmation and last valid day. Two are written out, one
 * verified in code and one waiting for review without a date; the others come from a table of
 * short rows. Days are counted from `now`.
 */
import { isoDate } from '@/lib/dates/calendar';
import type { ContentFact } from './records';

/**
 * `validDays` may be negative for a fact that has run out: -20 for `service.air` ends it twenty
 * days before `now`.
 */
type Row = readonly [id: string, claim: string, source: string, validDays?: number];

/** Confirmed by the owner of the business. */
const BY_OWNER: readonly Row[] = [
  ['service.route', 'QUARN возит грузы между Москвой и Калининградом в обе стороны.', 'Положение об услугах, раздел 1'],
  ['service.groupage', 'Сборную партию принимают от одного места.', 'Положение об услугах, раздел 2'],
  ['service.full_load', 'Под полную загрузку подают отдельную машину.', 'Положение об услугах, раздел 2'],
  ['service.road', 'Автомобилем груз едет транзитом по суше.', 'Расписание рейсов'],
  ['service.ferry', 'Паром ходит по расписанию круглый год.', 'Расписание рейсов'],
  ['service.air', 'Небольшие срочные партии летят самолётом.', 'Договор с авиакомпанией', -20],
  ['service.door', 'Груз забирают у отправителя и привозят получателю.', 'Положение об услугах, раздел 4'],
];

/** What the company may say of itself, under the names that the pages of the public site refer to. */
export function buildFacts(now: Date): ContentFact[] {
  // Adds whole spans of 24 hours and keeps only the date.
  const dayFromNow = (days: number) => isoDate(new Date(now.getTime() + days * 86_400_000));
  return [
    {
      id: 'product.calculator_scope',
      claim: 'Калькулятор показывает предварительную цену для автомобиля, парома и самолёта.',
      status: 'code_verified',
      valid_until: dayFromNow(60),
      source: 'Проверка калькулятора',
    },
    {
      id: 'service.b2b_only',
      claim: 'QUARN работает только с компаниями, личные посылки не принимает.',
      status: 'needs_review',
      valid_until: '',
      source: 'Ответ отдела продаж',
    },
    ...BY_OWNER.map(([id, claim, source, validDays = 45]): ContentFact => {
      // Rows without a number of days get 45. Every row becomes `owner_confirmed`, so a fact in
      // another state does not belong in the table.
      return { id, claim, status: 'owner_confirmed', valid_until: dayFromNow(validDays), source };
    }),
  ];
}
