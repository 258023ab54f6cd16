/*
 * Checks the helpers that fill placeholders, keep bill numbers in messages and read fields and
 * typed lists.
 */
import { expect, test } from 'vitest';
import { ensureBillNumber, firstNonEmptyField, renderTemplate, splitList } from './templates';

// Filling is a single pass, so the '{driver}' that sender brings in stays unfilled. Only own keys
// count, hence '{constructor}' is left alone.
test.each([
  ['Счет № {Bill_Number} оплачен', 'Счет № 1529 оплачен'],
  ['{sender}{empty}!', '{driver}!'],
  ['{unknown} { bill_number } {bill2}', '{unknown} { bill_number } {bill2}'],
  ['{constructor}', '{constructor}'],
  [undefined, ''],
])('the template %j becomes %j', (template, text) => {
  expect(renderTemplate(template, { bill_number: 1529, sender: '{driver}', driver: 'Лапин', empty: null })).toBe(text);
});

// A dash stands for no number, so the text stays.
test.each([
  ['bill_paid', 'Счёт оплачен', '1529', 'Счет № 1529 по перевозке № 141572 оплачен.'],
  ['bill_paid', 'Оплачен 1529', '1529', 'Оплачен 1529'],
  ['bill_paid', 'Счёт оплачен', '—', 'Счёт оплачен'],
  ['delivered', 'Доставлено', '1529', 'Доставлено'],
])('of %s the text %j with bill %j is sent as %j', (event, text, bill_number, sent) => {
  expect(ensureBillNumber(event, text, { bill_number, cargo_number: '141572' })).toBe(sent);
});

// Zero counts as filled, blanks do not. Spaces inside a name do not split it.
test('reads the first filled field and a typed list', () => {
  expect(firstNonEmptyField({ PlanDate: '  ', DatePlan: 0 }, ['missing', 'PlanDate', 'DatePlan'])).toBe(0);
  expect(splitList('one@a.example, two@a.example;\r\n\nИван Петров ')).toEqual([
    'one@a.example',
    'two@a.example',
    'Иван Петров',
  ]);
  expect(splitList(' ,;\n')).toEqual([]);
});
