import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import {
  companyScope,
  inPeriod,
  inScope,
  readPeriod,
  requirePermission,
  signedIn,
  signedInToAccounting,
} from '../access';
import { readBody } from '../request';
import type { Sample } from '../sample/sample';
import { sendingRow } from '../sample/sendings';
import type { Vehicle } from '../sample/vehicles';

export default function sendingRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/sendings', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    const rows = sample.sendings
      .filter((sending) => inPeriod(sending.day, period))
      .flatMap((sending) => {
        // A vehicle carries the parcels of many customers; each sees the own ones.
        const own = sending.shipments.filter(({ customer, sender }) => inScope(scope, customer, sender));
        return sendingRow(sending, own) ?? [];
      });
    return c.json({ items: rows });
  });

  routes.post('/cargo-transport-filter', async (c) => {
    const body = await readBody(c);
    // This request has no mark for portal users.
    const scope = companyScope(sample, body, signedIn(sample, body));
    const period = readPeriod(body);
    const cargoNumbers = sample.sendings
      .filter((sending) => inPeriod(sending.day, period) && isVehicle(sending.vehicle, asText(body.vehicle)))
      .flatMap((sending) => sending.shipments)
      .filter(({ customer }) => inScope(scope, customer))
      .map((shipment) => shipment.number);
    return c.json({ cargoNumbers });
  });

  /** The sample is always fresh; what counts is who may ask. */
  routes.post('/service-refresh', async (c) => {
    requirePermission(signedInToAccounting(sample, await readBody(c)), 'service_mode');
    return c.json({ ok: true });
  });

  return routes;
}

/** People and lists write one vehicle with and without its make, blanks and slashes. */
function isVehicle(vehicle: Vehicle | null, text: string): boolean {
  const wanted = compact(text);
  return vehicle !== null && wanted !== '' && wanted.endsWith(compact(vehicle.plate));
}

function compact(text: string): string {
  return text.toUpperCase().replace(/[^\p{L}\d]/gu, '');
}
