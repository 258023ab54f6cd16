/*
 * Mounts useNomenclatureSearch in a small component and checks which shipments it asks the back
 * end about, in which order, and what it reports meanwhile. A spy on window.fetch records the
 * number in each request and can hold the answers back or fail them, while the hook's results are
 * read from the attributes and text of one output element. What the hook learns is kept in its
 * module and outlives a test, so the tests use different shipment numbers; a number used twice
 * would count as already known.
 */
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { useNomenclatureSearch } from './useNomenclatureSearch';

/** The first one has not been handed over: nobody knows its goods. */
const ROWS: Perevozka[] = [
  SPECIAL_CARGO.announced,
  ...Array.from({ length: 99 }, (_, index) => `000118${100 + index}`),
].map((number) => ({ Number: number }));
const auth = sampleAuth('staff');

// Puts window.fetch back, so that the next test captures the real function as its send and not the
// former spy.
afterEach(() => {
  vi.restoreAllMocks();
});

function Search({ text, items = ROWS }: { text: string; items?: Perevozka[] }) {
  // React leaves out an attribute whose value is undefined, so a search that missed nothing has no
  // data-missing at all.
  const { searchByNumber, loading, pending, missing } = useNomenclatureSearch({
    items,
    searchText: text,
    auth,
    useServiceRequest: true,
  });
  return (
    <output data-loading={loading} data-pending={pending} data-missing={missing}>
      {[...searchByNumber.keys()].join(' ')}
    </output>
  );
}

test('goods are asked for after a pause, 4 shipments at a time and 80 at most; the next search asks for the others', async () => {
  const asked: string[] = [];
  let running = 0;
  let mostAtOnce = 0;
  const connection = later();
  // Taken before the spy is installed; calling window.fetch inside the mock would call the mock
  // again.
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    asked.push(JSON.parse(String(init?.body)).number);
    running += 1;
    mostAtOnce = Math.max(mostAtOnce, running);
    await connection.answer;
    return send(input, init).finally(() => {
      running -= 1;
    });
  });
  const found = page.getByRole('status');

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { rerender } = await renderPart(<Search text="ч" />);
  await rerender(<Search text="ча" />);
  await rerender(<Search text="чай" />);
  // One letter is below the shortest search, and the two longer texts are still in their pause,
  // which cannot end while setTimeout is faked.
  expect(asked).toEqual([]);
  vi.runAllTimers();
  vi.useRealTimers();
  await expect.element(found).toHaveAttribute('data-loading', 'true');
  connection.arrive();
  await expect.element(found).toHaveTextContent('118100 118101');
  // ROWS holds 100 shipments, so the first 80 are the announced one and 000118100 to 000118178; 20
  // stay unasked, hence tooMany.
  expect(asked).toEqual(ROWS.slice(0, 80).map((row) => row.Number));
  expect(mostAtOnce).toBe(4);
  await expect.element(found).toHaveAttribute('data-missing', 'tooMany');

  await rerender(<Search text="чайник" />);
  await expect.element(found).toHaveTextContent('118198');
  // The one without goods has been asked for.
  await expect.element(found).not.toHaveAttribute('data-missing');
  // The 20 shipments never asked for come first, then the announced one, which had no goods the
  // first time: 21 requests.
  expect(asked.slice(80)).toEqual([...ROWS.slice(80), ROWS[0]].map((row) => row?.Number));
});

test('a refresh with the same shipments lets the search go on, others are searched anew', async () => {
  const asked = vi.fn();
  const connection = later();
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    asked(JSON.parse(String(init?.body)).number);
    await connection.answer;
    return send(input, init);
  });
  const found = page.getByRole('status');
  const rows = (first: number) => [0, 1, 2, 3].map((place) => ({ Number: `000117${first + place}` }));
  const { rerender } = await renderPart(<Search text="кофе" items={rows(101)} />);
  await expect.poll(() => asked.mock.calls.length).toBe(4);
  // New row objects with the same numbers give the same shipments text, so the effect does not
  // restart and the four held requests stay the only ones.
  await rerender(<Search text="кофе" items={rows(101)} />);
  await expect.element(found).toHaveAttribute('data-loading', 'true');
  connection.arrive();
  await expect.element(found).toHaveAttribute('data-pending', 'false');
  expect(asked).toHaveBeenCalledTimes(4);

  await rerender(<Search text="кофе" items={rows(201)} />);
  await expect.element(found).toHaveAttribute('data-pending', 'true');
});

test('goods that the back end could not tell are missing until a search has got them', async () => {
  const items = [{ Number: '000118200' }, { Number: '000118201' }];
  let isDown = true;
  const send = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) =>
    isDown && String(init?.body).includes('118201') ? new Response('', { status: 503 }) : send(input, init),
  );
  const found = page.getByRole('status');
  const { rerender } = await renderPart(<Search text="плед" items={items} />);
  // A 503 marks the search as failed but does not put the shipment among those without goods, so
  // it keeps its turn for the next text.
  await expect.element(found).toHaveAttribute('data-missing', 'failed');
  isDown = false;
  await rerender(<Search text="пледы" items={items} />);
  await expect.element(found).toHaveTextContent('118201');
  await expect.element(found).not.toHaveAttribute('data-missing');
});
