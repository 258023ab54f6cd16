/*
 * Checks how a row yields the partner's code and how the store of parcels deals with repeated,
 * late and refused lookups. The store lives as long as the module and is not emptied between
 * tests, so each test needs a code of its own: "A+1" and "B".
 */
import { afterEach, expect, test, vi } from 'vitest';
import { later } from '@/testing/later';
import { knownParcel, loadWbParcelStatusCached, refreshWbParcelStatus, wbParcelCode } from './parcelStatus';

afterEach(() => vi.unstubAllGlobals());

// Blanks inside a code stay while those around it go, a blank first field gives way to the second,
// and the cargo text counts only from "GA" up to the comma.
test.each([
  [{ inboundBoxShk: ' 20 1 ', shk: '7' }, '20 1'],
  [{ inboundBoxShk: ' ', shk: '7' }, '7'],
  [{ appCargoNumber: 'короб GA12-3x, верх' }, 'GA12-3x'],
  [{ appCargoNumber: '12-3' }, ''],
  // A shipment's parcels as one row.
  [{ inboundBoxShk: '—', shk: '—' }, ''],
])('the partner knows the parcel of %j as "%s"', (row, code) => {
  expect(wbParcelCode(row)).toBe(code);
});

const AUTH = { login: 'seller', password: 'secret' };
const parcel = (lastStatus: string) => Response.json({ lastStatus, perevozka: '123', posilkaSteps: [] });

test('however many rows show a parcel, it is asked for once, and what was asked by hand stands', async () => {
  const first = later<Response>();
  const send = vi.fn<typeof fetch>().mockReturnValueOnce(first.answer).mockResolvedValue(parcel('Доставлена'));
  vi.stubGlobal('fetch', send);
  // The first call stores its entry before it waits, so the second finds the key and returns
  // without a request.
  const loads = [loadWbParcelStatusCached(AUTH, 'A+1'), loadWbParcelStatusCached(AUTH, 'A+1')];
  await refreshWbParcelStatus(AUTH, 'A+1');
  // The answer to the first request comes after the refresh; the forced entry keeps "Упаковано"
  // from replacing "Доставлена".
  first.arrive(parcel('Упаковано'));
  await Promise.all(loads);
  expect(send.mock.calls.map(([address]) => address)).toEqual([
    '/api/wb/trimo-getapi?kind=posilka&code=A%2B1',
    '/api/wb/trimo-getapi?kind=posilka&refresh=1&code=A%2B1',
  ]);
  expect(knownParcel(AUTH, 'A+1')?.status).toMatchObject({ lastStatus: 'Доставлена', perevozka: '000000123' });
  expect(knownParcel({ ...AUTH, login: 'other' }, 'A+1')).toBeUndefined();
});

test('a refused lookup is not repeated until somebody asks by hand', async () => {
  // A new Response for each call, because a body can be read only once.
  const send = vi.fn<typeof fetch>().mockImplementation(async () => Response.json({ error: 'нет' }, { status: 502 }));
  vi.stubGlobal('fetch', send);
  await loadWbParcelStatusCached(AUTH, 'B');
  await loadWbParcelStatusCached(AUTH, 'B');
  expect(send).toHaveBeenCalledOnce();
  await expect(refreshWbParcelStatus(AUTH, 'B')).rejects.toThrow('нет');
  // The refresh failed before it could store anything, so the entry of the first failure remains.
  expect(knownParcel(AUTH, 'B')).toMatchObject({ forced: false, status: { lastStatus: '' } });
});
