/*
 * Holds the wording of the customs papers to exact strings, with the clock standing at 21.12.2026
 * so that a text without a date gets a known one. Drafts pass through the update and normalize
 * functions, which spread the date of the "ФТС" mark, and then through the views and line builders
 * that print them. The last tests cover the grouping of declaration numbers while typing and the
 * file names drawn from the same titles.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { defaultCustomsFileName } from './customsFileNames';
import {
  defaultSpecificationDraft,
  instructionCityLine,
  instructionContractLine,
  instructionTitleLine,
  normalizeProformaDraft,
  normalizeSpecificationDraft,
  proformaView,
  resolveInstructionHeader,
  updateSpecificationField,
} from './customsTexts';
import { editTdNumber, maskTdNumberInput, tdNumberDisplay } from './tdNumber';

beforeEach(() => {
  // Months count from 0, so 11 is December. Only `Date` is faked; real timers keep running.
  vi.useFakeTimers({ now: new Date(2026, 11, 21), toFake: ['Date'] });
  return () => vi.useRealTimers();
});

describe('one date governs a paper', () => {
  // The words after the first date are dropped, as the mark is rebuilt from its date alone. In the
  // second case `withField` must first carry 07.04.2026 over to "ФТС", since normalizing reads the
  // date from there.
  test.each([
    ['fts', '02 ФТС № от 05.03.2026 и ещё', '05.03.2026'],
    ['exportPermit', 'ВЫВОЗ РАЗРЕШЕН 07.04.2026', '07.04.2026'],
  ] as const)('also when it is changed in "%s"', (field, value, date) => {
    expect(updateSpecificationField(defaultSpecificationDraft(), field, value)).toMatchObject({
      fts: `02 ФТС № от ${date}`,
      exportPermit: `ВЫВОЗ РАЗРЕШЕН      ${date}`,
      title: `Спецификация №1 от ${date} к CMR б/н от ${date}`,
    });
  });

  test.each([
    ['Спецификация №2 от 01.02.2026 к CMR', 'Спецификация №2 от 21.12.2026 к CMR б/н от 21.12.2026'],
    ['Спецификация №2 от 01.02.2026 к CMR 4511', 'Спецификация №2 от 21.12.2026 к CMR 4511'],
    ['Опись', 'Опись'],
    ['Опись от КГД', 'Опись от 21.12.2026 КГД'],
    [' ', 'Спецификация №1 от 21.12.2026 к CMR б/н от 21.12.2026'],
  ])('a title typed as "%s"', (title, expected) => {
    // Without `fts` the date is today's. A title ending in "к CMR" gets "б/н" and a date, one with
    // 4511 behind it only has its date replaced, and a blank one falls back to the usual title.
    expect(normalizeSpecificationDraft({ title }).title).toBe(expected);
  });

  test('the proforma shows the marks of the goods list and a title of its own', () => {
    const specification = updateSpecificationField(defaultSpecificationDraft(), 'fts', '02 ФТС № от 05.03.2026');
    const stored = normalizeProformaDraft({ title: '' });
    // Only a title that is not given gets the usual words on storing; "" is kept, so that a user
    // can clear the field.
    expect(stored.title).toBe('');
    expect(proformaView(specification, stored)).toMatchObject({
      fts: '02 ФТС № от 05.03.2026',
      title: 'Счет-проформа №1 от 05.03.2026',
    });
  });
});

test('an instruction has usual texts for what is not given', () => {
  const given = { number: '3', date: '05.03.2026', contractNumber: ' ' };
  // Nobody signs a new contract because a year begins.
  vi.setSystemTime(new Date(2027, 0, 11));
  // The blank contract number counts as not given and becomes 01/26, while the given 3 wins over
  // the fallback 1.
  const header = resolveInstructionHeader(normalizeSpecificationDraft({}), 1, given);
  expect([instructionTitleLine(header), instructionCityLine(header), instructionContractLine(header)]).toEqual([
    'ПОРУЧЕНИЕ № 3 от 05.03.2026',
    'г. Калининград · 5 марта 2026 г.',
    'агентскому договору № 01/26 от 01.01.2026',
  ]);
});

test('declaration numbers are grouped while they are typed and when they are shown', () => {
  expect(maskTdNumberInput('1234567890')).toBe('12345678/90');
  expect(maskTdNumberInput('10012020 211226 0001234 9999')).toBe('10012020/211226/0001234');
  expect(tdNumberDisplay('10012020 / 211226 / 0001234')).toBe('10012020/211226/0001234');
  // The middle part is no date.
  expect(tdNumberDisplay('10012020/2112/0001234')).toBe('10012020/000123/4');
  expect(tdNumberDisplay('будет позже')).toBe('');
  // A wrong digit is taken out and the right one typed in its place.
  const full = '10012020/211226/0001234';
  // Taking out the 2 pulls the later digits forward across the slashes. With 3 typed at the caret
  // they move back, and 10012020 has become 10013020.
  expect(editTdNumber(full, '1001020/211226/0001234', 4)).toEqual({ text: '10010202/112260/001234', caret: 4 });
  expect(editTdNumber('10010202/112260/001234', '100130202/112260/001234', 5)).toEqual({
    text: '10013020/211226/0001234',
    caret: 5,
  });
});

test('files without a name of the server are called by their texts, in Latin letters', () => {
  const specification = { ...defaultSpecificationDraft(), headerTd: '10012020/211226/0001234' };
  const draft = { specification, proforma: proformaView(specification, {}) };
  const kinds = ['specification', 'proforma', 'writeoff', 'poruchenie', 'all'] as const;
  // The name for write-off sheets borrows number and date from the title of the specification; the
  // archive is called by `headerTd`, with hyphens for its slashes.
  expect(kinds.map((kind) => defaultCustomsFileName(kind, draft))).toEqual([
    'Spetsifikatsiya No1 ot 21.12.2026 k CMR b-n ot 21.12.2026.xlsx',
    'Schet-proforma No1 ot 21.12.2026.xlsx',
    'Listy spisaniya k spetsifikatsii No1 ot 21.12.2026.xlsx',
    'Poruchenie No1 ot 21.12.2026.xlsx',
    'TD k 10012020-211226-0001234.zip',
  ]);
  expect(defaultCustomsFileName('all', {})).toBe('TD dokumenty.zip');
  const title = 'Спецификация №12 от 03.04.2026 к CMR б/н от 03.04.2026';
  expect(defaultCustomsFileName('writeoff', { specification: { title } })).toContain('No12 ot 03.04.2026');
});
