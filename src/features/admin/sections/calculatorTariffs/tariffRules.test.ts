/*
 * Checks the rules by which a set gets its mode, direction and payload, how rates by distance are
 * edited, and what note a chosen start date brings. The first tables call the model directly,
 * while the notes run through `readTariffSet` and `setOnDay` before `inForceNote`, as the version
 * in force depends on the day. Today is fixed at 10 March 2026 there, so the results don't move
 * with the clock.
 */
import { describe, expect, test } from 'vitest';
import { bandRange, bandRate, bandTemplate, withBandRate } from './distanceBands';
import { inForceNote } from './inForce';
import { currentTariffPayload, readTariffSet, setOnDay, tariffSetDirection, tariffSetMode } from './tariffModel';

// The rows go down the order of precedence: a mode named in the payload, then a mark at the end or
// in the middle of the code, in either case of letters, then the ferry.
test.each([
  ['mainline_x', { mode: 'Авиа' }, 'air'],
  ['mainline_kgd_mow_air', { mode: '' }, 'air'],
  ['mainline_air_kgd_mow', null, 'air'],
  ['MAINLINE_MOW_KGD_AUTO', null, 'auto'],
  ['mainline_mow_kgd', null, 'ferry'],
  // A mode that nobody knows is no reason to look at the code.
  ['mainline_mow_kgd_auto', { mode: 'поезд' }, 'ferry'],
])('the mode of %s with %j is %s', (code, payload, mode) => {
  expect(tariffSetMode({ code }, payload)).toBe(mode);
});

// Each row takes away one more source: the payload, then the set's field, then only the code is
// left, here in capitals.
test.each([
  [{ direction: 'kgd_mow' }, 'mow_kgd', 'kgd_mow'],
  [{ direction: 'на юг' }, 'kgd_mow', 'kgd_mow'],
  [null, '', 'kgd_mow'],
])('the payload %j and the set "%s" lead to %s', (payload, direction, expected) => {
  expect(tariffSetDirection({ code: 'mainline_KGD_MOW_auto', direction }, payload)).toBe(expected);
});

test('a version without a payload gives way to the latest one', () => {
  const versions = { active_version: { payload: null }, latest_version: { payload: { services: [] } } };
  expect(currentTariffPayload(readTariffSet(versions))).toEqual({ services: [] });
  expect(currentTariffPayload(readTariffSet({}))).toBeNull();
});

describe('distance bands', () => {
  // The rates come out as 50, 45 and 40, and the last band is open.
  const banded = [30, 60, null].map((max_km, index) => ({ max_km, per_km: 50 - index * 5 }));
  const tiers = [{ per_km: 40 }, { per_km: 50, distance_rates: banded }];
  const template = bandTemplate(tiers);

  test('are those of the first step that has any', () => {
    expect(template.map((_, band) => bandRange(template, band))).toEqual(['1–30 км', '31–60 км', 'Свыше 60 км']);
    expect(bandTemplate([{ per_km: 40 }, { distance_rates: [] }])).toEqual([]);
  });

  test('come to a step without any with its first own rate', () => {
    // The defaults and the check below only satisfy the type checker, which sees array items as
    // possibly undefined.
    const [plain = {}] = tiers;
    const [first, second] = template;
    if (!first || !second) throw new Error('no bands');
    // Only the second band was typed. The other two start from the step's own 40, so the edit
    // changes no price besides the one meant.
    const edited = withBandRate(plain, template, second, 35);
    expect(edited.distance_rates?.map(({ max_km, per_km }) => [max_km, per_km])).toEqual([
      [30, 40],
      [60, 35],
      [null, 40],
    ]);
    // `per_km` goes with the first band, which is still 40 here; the next edit sets that band to 0
    // and `per_km` follows.
    expect(edited.per_km).toBe(40);
    // A typed 0 is a price and must not fall back to an older rate, and the second band keeps its
    // 35.
    const free = withBandRate(edited, template, first, 0);
    expect([free.per_km, bandRate(free, second)]).toEqual([0, 35]);
  });
});

const version = (effective_from: string) => ({ id: 1, effective_from, payload: {} });
// The columns are the typed date, the start of the active version, the start of the latest one and
// the note. In the expected texts the dot before "г" stands for whichever blank the date format
// puts there.
test.each([
  ['', '2026-01-01', '2026-01-01', /^Выберите дату/],
  ['2026-03-10', '2026-01-01', '2026-01-01', /^Вступит в силу сразу после сохранения\.$/],
  ['2026-03-10', '2026-03-10T00:00:00.000Z', '2026-03-10T00:00:00.000Z', /^Вступит в силу сразу после сохранения\.$/],
  ['2026-03-11', '2026-01-01', '2026-01-01', /^Вступит в силу 11 марта 2026.г\., до этого цены прежние\.$/],
  // Nobody would notice that nothing has changed.
  ['2026-02-01', '2026-03-01', '2026-03-01', /^Сегодняшние цены не изменятся: их версия от 1 марта 2026.г\. новее\.$/],
  // The page was opened before the planned version began.
  ['2026-03-09', '2026-01-01', '2026-03-10', /^Сегодняшние цены не изменятся: их версия от 10 марта/],
  ['2026-03-10', '2026-01-01', '2026-04-01', /сразу.* С 1 апреля 2026.г\. её сменит уже сохранённая версия\.$/],
  ['2026-04-01', '2026-01-01', '2026-04-01', /до этого цены прежние\.$/],
])('a version from "%s" beside those from %s and %s', (date, active, latest, note) => {
  const set = readTariffSet({ active_version: version(active), latest_version: version(latest) });
  // `setOnDay` matters for the row with 10 March as the latest start: that version becomes the
  // active one, so a date of 9 March is older and changes nothing today.
  expect(inForceNote(date, setOnDay(set, '2026-03-10'), '2026-03-10')).toMatch(note);
});
