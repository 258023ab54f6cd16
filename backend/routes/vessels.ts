import { Hono } from 'hono';
import { ApiError } from '../request';

/** Stands for the ships' own reports: a vessel is expected some hours from now, the same ones for the same vessel. */
export default function vesselRoutes(): Hono {
  const routes = new Hono();
  routes.get('/marinesia-ship', (c) => {
    const mmsi = c.req.query('mmsi')?.replace(/\D/g, '') ?? '';
    if (mmsi.length !== 9) throw new ApiError(400, 'Укажите MMSI из девяти цифр');
    const hours = 6 + (Number(mmsi) % 60);
    const eta = new Date(Date.now() + hours * 3_600_000).toISOString();
    return c.json({ vessel: { mmsi, eta } });
  });
  return routes;
}
