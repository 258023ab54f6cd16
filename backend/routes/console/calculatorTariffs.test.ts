/*
 * Checks the calculator's tariff routes through HTTP, mostly by their effect on a quote. One
 * backend serves all the tests, and versions published by one stay in force for the next, so the
 * order of the tests and of the table rows matters. Requests go out through `ask` with a manager's
 * console token; `setOf` reads a set as the console lists it, and `quote` prices one fixed order
 * so that amounts can be compared before and after a change.
 */
import { expect, test } from 'vitest';
import { isRecord, rowsOf } from '@/lib/wire/record';
import { createBackend } from '../../app';
import { issueConsoleToken } from '../../consoleToken';
import { SAMPLE_LOGINS } from '../../sample/logins';

/**
 * The clock stands still at noon Moscow time on 10 March 2026, so `2026-03-10` is today and
 * `2026-03-11` is still to come.
 */
const backend = createBackend({ shipments: 0, now: new Date('2026-03-10T09:00:00Z') });
const headers = {
  Authorization: `Bearer ${issueConsoleToken(SAMPLE_LOGINS.manager.login)}`,
  'Content-Type': 'application/json',
};

async function ask(path: string, json?: object) {
  // A body makes it a POST; without one it is a GET.
  const request = json ? { method: 'POST', headers, body: JSON.stringify(json) } : { headers };
  const response = await backend.request(`/api/${path}`, request);
  const body: unknown = await response.json();
  return { status: response.status, body: isRecord(body) ? body : {} };
}

const TARIFFS = 'admin-quarn-calculator-tariffs';

async function setOf(code: string) {
  // Gives undefined for a set that has no version yet, since the list leaves such sets out.
  return rowsOf((await ask(TARIFFS)).body, ['sets']).find((set) => set.code === code);
}

/** The lines of a quote for a box from an address beyond the ring of Moscow, by their keys. */
async function quote(): Promise<Record<string, unknown>> {
  const { body } = await ask('quarn-calculator/quote', {
    from: { point: { lat: 55.0937, lon: 38.7688 } },
    to: { point: { lat: 54.6893, lon: 20.4361 } },
    places: [{ weightKg: 10, volumeM3: 0.1, lengthCm: 40, widthCm: 50, heightCm: 50, boxRequired: true, boxSize: 'M' }],
    mainlineMode: 'air',
    extraCodes: ['rigid_packaging'],
  });
  return Object.fromEntries(rowsOf(body.quote, ['lines']).map((line) => [line.key, line.amountRub]));
}

test('whatever the structure lacks is added once, and costs as much as before', async () => {
  expect(await setOf('mainline_mow_kgd_air')).toBeUndefined();
  const before = await quote();
  expect(before.mainline).toBe(20 * 185);
  const init = () => ask('admin-quarn-calculator-init', { effective_from: '2026-03-10' });
  // `wasEmpty` is false because other sets had versions before the call; 12 is the number of sets
  // listed after it.
  expect((await init()).body).toEqual({ wasEmpty: false, sets: 12 });
  expect(await setOf('mainline_mow_kgd_air')).toMatchObject({ active_version: { payload: { mode: 'air' } } });
  await init();
  // The second init must not publish the set again, so its history still has a single version.
  expect((await ask(`${TARIFFS}?tariff_set_id=5`)).body.history).toHaveLength(1);
  expect(await quote()).toEqual(before);
});

// Each row gives a set, its new payload, the quote line it affects and the amount expected. With a
// factor of 1000 the box of 0.1 m³ counts as 100 kg, hence 100 × 185. In the last row 10 km at 50
// are added to the city fee of 100, and the distance beyond costs 0, which makes 600. That row
// starts from the 0 left by the row above it.
test.each([
  ['calc_boxes', { sizes: [{ code: 'M', price_rub: 500 }] }, 'boxes', 500],
  ['calc_settings', { volumetric_factor_kg_m3: 1000, mainline_min_chargeable_weight_kg: 20 }, 'mainline', 100 * 185],
  [
    'calc_rigid_packaging',
    { max_height_m: 0.4, pallet_types: [{ length_mm: 600, width_mm: 400, price_per_meter_rub: 1000 }] },
    'rigid_packaging',
    1250 + 400,
  ],
  // No steps at all: nobody fetches for nothing, so the price is to be seen.
  ['pickup_matrix', { cities: { moscow: { tiers: [] } } }, 'pickup', 0],
  [
    'pickup_matrix',
    { cities: { moscow: { tiers: [{ city_fee: 100, distance_rates: [{ max_km: 10, per_km: 50 }, { per_km: 0 }] }] } } },
    'pickup',
    100 + 10 * 50,
  ],
])('a version of %s holds from its day on: %j', async (code, payload, line, amount) => {
  const before = (await quote())[line];
  const set = await setOf(code);
  const save = (effective_from: string) => ask(TARIFFS, { tariff_set_id: set?.id, effective_from, payload });
  // Tomorrow's version is accepted but must leave today's quote alone; only the one saved for
  // today changes it.
  expect((await save('2026-03-11')).status).toBe(200);
  expect((await quote())[line]).toBe(before);
  await save('2026-03-10');
  expect((await quote())[line]).toBe(amount);
  // Guards the row itself: an amount equal to the old one would prove nothing.
  expect(before).not.toBe(amount);
  // The version in force and the newest by date differ here, although today's was saved last.
  expect(await setOf(code)).toMatchObject({
    active_version: { effective_from: '2026-03-10', created_by: SAMPLE_LOGINS.manager.login },
    latest_version: { effective_from: '2026-03-11' },
  });
});

test('a version needs a set, a day and a payload', async () => {
  const version = { tariff_set_id: 1, effective_from: '2026-03-10', payload: {} };
  expect((await ask(TARIFFS, { ...version, tariff_set_id: 99 })).status).toBe(404);
  // The text is shaped like a date, but February has no 31st day.
  expect((await ask(TARIFFS, { ...version, effective_from: '2026-02-31' })).status).toBe(400);
  expect((await ask(TARIFFS, { ...version, payload: null })).status).toBe(400);
});

test('a way whose price was emptied is not sold for nothing', async () => {
  const set = await setOf('mainline_mow_kgd_ferry');
  await ask(TARIFFS, { tariff_set_id: set?.id, effective_from: '2026-03-10', payload: { price_per_kg: 0 } });
  const order = {
    from: { point: { lat: 55.0937, lon: 38.7688 } },
    to: { point: { lat: 54.6893, lon: 20.4361 } },
    places: [{ weightKg: 10 }],
  };
  const quoted = async (mainlineMode: string) =>
    (await ask('quarn-calculator/quote', { ...order, mainlineMode })).status;
  // Only the emptied way is refused; the same order by `auto` is still priced.
  expect([await quoted('ferry'), await quoted('auto')]).toEqual([400, 200]);
});

test('services that were deleted come back with the structure; the others keep their prices', async () => {
  const set = await setOf('calc_extras');
  const insurance = { code: 'insurance', pricing_type: 'percent_of_declared_value', percent: 0.45 };
  // The new version lists insurance alone, which is how the other services get deleted.
  await ask(TARIFFS, { tariff_set_id: set?.id, effective_from: '2026-03-10', payload: { services: [insurance] } });
  const offered = async () => {
    const { options } = (await ask('quarn-calculator/options')).body;
    return rowsOf(options, ['extras']).map(({ code, description }) => [code, description]);
  };
  expect(await offered()).toEqual([['insurance', '0,45 % объявленной стоимости']]);
  await ask('admin-quarn-calculator-init', { effective_from: '2026-03-10' });
  // Services still offered come first with their own prices, and the restored ones follow in the
  // standard order.
  const [kept, ...others] = await offered();
  expect(kept).toEqual(['insurance', '0,45 % объявленной стоимости']);
  expect(others.map(([code]) => code)).toEqual(['rigid_packaging', 'loading', 'return_documents']);
});
