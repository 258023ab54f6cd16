/*
 * Sorts customers into named segments by how recently, how often and for how much they ship.
 * Quartile scorers are first built over the whole customer list, then each customer gets three
 * scores and goes to the first rule that fits. Averages and the order of customers are settled
 * only after all have been placed. Segments without customers don't appear in the result.
 */
import { DAY_MS } from '@/lib/dates/calendar';
import type { CustomerTotals } from './customerAnalytics';

export interface RfmSegment {
  name: string;
  color: string;
  avgSum: number;
  /** Who brings most stands first. */
  customers: { name: string; monetary: number }[];
}

/**
 * Days assumed for a customer without a last date, which puts them among the longest absent.
 */
const NEVER = 999;

/** The first rule that fits: scores from 1 to 4 for recency, frequency and money. */
const SEGMENTS: { name: string; color: string; fits: (r: number, f: number, m: number) => boolean }[] = [
  { name: 'Чемпионы', color: 'var(--q-state-delivered)', fits: (r, f, m) => r >= 3 && f >= 3 && m >= 3 },
  { name: 'Лояльные', color: 'var(--q-share-90)', fits: (r, f) => r >= 3 && f >= 2 },
  { name: 'Новички', color: 'var(--q-party-7)', fits: (r) => r >= 3 },
  { name: 'Перспективные', color: 'var(--q-party-1)', fits: (r, f) => r === 2 && f >= 2 },
  { name: 'Нуждаются во внимании', color: 'var(--q-party-2)', fits: (r) => r === 2 },
  { name: 'Спящие', color: 'var(--q-age-month)', fits: (_, f) => f >= 3 },
  { name: 'Под угрозой', color: 'var(--q-party-8)', fits: (_, _f, m) => m >= 2 },
  { name: 'Потерянные', color: 'var(--q-state-other)', fits: () => true },
];

type Score = (value: number) => number;

/** Scores values against those of all customers, quarter by quarter: 4 for the best. */
function scorer(values: number[], better: 'more' | 'less'): Score {
  const sorted = values.toSorted((one, other) => one - other);
  // For the values 1 to 8 the picks are at indexes 2, 4 and 6, so the quartiles are 3, 5 and 7. An
  // empty list gives 0.
  const quartile = (share: number) => sorted[Math.floor(sorted.length * share)] ?? 0;
  const [q1, q2, q3] = [quartile(0.25), quartile(0.5), quartile(0.75)];
  // Ties go to the better score: if all values are equal, everyone gets 4. For 1 to 8, values up
  // to 3 score 4 here, and 8 alone scores 1.
  if (better === 'less') return (value) => (value <= q1 ? 4 : value <= q2 ? 3 : value <= q3 ? 2 : 1);
  return (value) => (value >= q3 ? 4 : value >= q2 ? 3 : value >= q1 ? 2 : 1);
}

/** Customers by when they last shipped, how often and for how much; the largest segment first. */
export function rfmSegments(customers: readonly CustomerTotals[], now = Date.now()): RfmSegment[] {
  const daysSince = ({ lastReceived }: CustomerTotals) =>
    lastReceived === null ? NEVER : Math.round((now - lastReceived) / DAY_MS);
  // The scorers need every customer's value up front, since a score is relative to the rest and
  // not to a fixed scale.
  const scoreRecency = scorer(customers.map(daysSince), 'less');
  const scoreFrequency = scorer(
    customers.map(({ count }) => count),
    'more',
  );
  const scoreMonetary = scorer(
    customers.map(({ sum }) => sum),
    'more',
  );

  const segments = new Map<string, RfmSegment>();
  for (const customer of customers) {
    const { name, count, sum: monetary } = customer;
    const scores = [scoreRecency(daysSince(customer)), scoreFrequency(count), scoreMonetary(monetary)] as const;
    // Order decides: scores 4, 3, 1 fail the first rule on money and land in the second. The last
    // rule accepts anything, so a rule is found for every customer.
    const rule = SEGMENTS.find(({ fits }) => fits(...scores));
    if (!rule) continue;
    const segment = segments.get(rule.name) ?? { name: rule.name, color: rule.color, avgSum: 0, customers: [] };
    segments.set(rule.name, segment);
    segment.customers.push({ name, monetary });
  }
  for (const segment of segments.values()) {
    // A segment is created only together with its first customer, so the length is at least 1.
    segment.avgSum = segment.customers.reduce((sum, { monetary }) => sum + monetary, 0) / segment.customers.length;
    segment.customers.sort((one, other) => other.monetary - one.monetary);
  }
  return [...segments.values()].sort((one, other) => other.customers.length - one.customers.length);
}
