/*
 * Checks that NaN survives the way to text and back, distinct from null and from the word "NaN",
 * and that broken JSON gives null.
 */
import { expect, test } from 'vitest';
import { formText, readFormText } from './formText';

test('a form comes back as it was, with the fields whose text is no amount', () => {
  const form = { weight: Number.NaN, places: [{ count: 2, price: null }, { count: Number.NaN }], note: 'NaN' };
  expect(readFormText(formText(form))).toEqual(form);
  expect(formText({ weight: Number.NaN })).not.toBe(formText({ weight: null }));
  expect([readFormText(null), readFormText('{"weight"')]).toEqual([null, null]);
});
