const rules = new Intl.PluralRules('ru');

/** The form that goes with the count: `pluralForm(2, 'рейс', 'рейса', 'рейсов')` is "рейса". */
export function pluralForm(count: number, one: string, few: string, many: string): string {
  const rule = rules.select(count);
  if (rule === 'one') return one;
  // "2,5 рейса": a fraction takes the same form as 2 to 4.
  return rule === 'many' ? many : few;
}
