/*
 * Checks the verdicts on goods and on whole sendings against the real tables of rules and codes.
 * The first test takes single goods through each way of finding a verdict, the second how the
 * verdicts of several goods become one.
 */
import { expect, test } from 'vitest';
import { parcelSanctionResults, screenSendingSanctions } from './sanctions';

const parcel = (ТМЦ: string, ТНВЭД?: string) => ({ Товары: [{ ТМЦ, ТНВЭД }] });

// "73 18 15" is stripped to 731815 and fits the prefix 73. Code 8413 fits no prefix, so the word
// "болт" decides in spite of it. An empty name counts as given, which keeps the parcel's own name
// out.
test.each([
  ['by the code that came with it', parcel('Что угодно', '73 18 15'), 'sanctioned', '731815', 'tnved'],
  ['by its name when the code is harmless', parcel('БОЛТ насоса', '8413'), 'sanctioned', '8413', 'keyword'],
  ['by the code that its name suggests', parcel('Фанера берёзовая'), 'sanctioned', '44', 'tnved'],
  ['by a code that has to be looked at', parcel('Подшипник', '8482 10'), 'review', '848210', 'tnved'],
  ['harmless by the suggested code', parcel('Насос'), 'clear', '8413', 'tnved'],
  ['unknown to all lists', parcel('Янтарь'), 'review', '', 'none'],
  ['with an empty name, whatever the parcel is called', { ...parcel(''), Name: 'Болт' }, 'review', '', 'none'],
])('goods are judged %s', (_how, goods, verdict, tnvedCode, matchedBy) => {
  expect(parcelSanctionResults(goods)).toMatchObject([{ verdict, tnvedCode, matchedBy }]);
});

test('the gravest goods decide on a sending; one without parcels has to be looked at', () => {
  const verdictOf = (...names: string[]) => screenSendingSanctions({ Посылки: names.map((name) => parcel(name)) });
  expect(verdictOf('Насос', 'Подшипник', 'Цемент')).toMatchObject({ verdict: 'sanctioned', reason: 'цемент' });
  expect(verdictOf('Насос', 'Подшипник').verdict).toBe('review');
  // Two goods in one parcel are judged apart, just as two parcels are.
  const mixed = { Товары: [{ ТМЦ: 'Насос' }, { ТМЦ: 'Цемент' }] };
  expect(screenSendingSanctions({ Посылки: [mixed] })).toMatchObject({ verdict: 'sanctioned', reason: 'цемент' });
  // A clear sending names no code, though its goods had 8413.
  expect(verdictOf('Насос')).toMatchObject({ verdict: 'clear', tnvedCode: '', matchedBy: 'none' });
  expect(screenSendingSanctions({ Посылки: 'нет' })).toMatchObject({
    verdict: 'review',
    reason: 'нет данных по посылкам для проверки',
  });
});
