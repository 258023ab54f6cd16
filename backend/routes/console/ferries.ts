/*
 * Keeps the list of ferries and fills in vessel data by MMSI. One POST both adds and edits,
 * depending on whether the body has an id. The enrichment route goes over the whole list and
 * merges in what vesselData knows.
 */
import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { vesselData } from '../../sample/ferries';
import type { Sample } from '../../sample/sample';

export default function ferryRoutes({ ferries }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/ferries', (c) => c.json({ ferries: ferries.oldestFirst() }));

  routes.post('/ferries', async (c) => {
    const body = await readBody(c);
    const name = asText(body.name);
    const mmsi = asText(body.mmsi);
    const known = ferries.find(body.id);
    // Only a missing id means a new ferry; an id that matches nothing is refused instead of
    // creating one.
    if (body.id !== undefined && !known) throw new ApiError(404, 'Паром не найден');
    if (!name || !/^\d{9}$/.test(mmsi)) throw new ApiError(400, 'Укажите наименование и MMSI из девяти цифр');
    // The ferry being edited is left out, so it can be renamed under its own number.
    if (ferries.newestFirst().some((other) => other.mmsi === mmsi && other !== known)) {
      throw new ApiError(409, 'Паром с таким MMSI уже есть');
    }
    // Another number is another vessel, of which nothing is known yet.
    const { imo, vessel_type, ...kept } = known ?? { id: ferries.nextId() };
    ferries.save({ ...kept, ...(known?.mmsi === mmsi && { imo, vessel_type }), name, mmsi });
    return c.json({ ok: true });
  });

  routes.delete('/ferries', (c) => {
    const ferry = ferries.find(c.req.query('id'));
    if (!ferry) throw new ApiError(404, 'Паром не найден');
    ferries.remove(ferry.id);
    return c.json({ ok: true });
  });

  routes.post('/ferries-enrich-marinesia', (c) => {
    const all = ferries.newestFirst();
    // Ferries without data are neither saved nor counted: with data for 3 of 5, updated is 3 and
    // total is 5.
    const updated = all.flatMap((ferry) => {
      const data = vesselData(ferry.mmsi);
      return data ? [ferries.save({ ...ferry, ...data })] : [];
    });
    return c.json({ updated: updated.length, total: all.length });
  });

  return routes;
}
