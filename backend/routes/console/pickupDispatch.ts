/*
 * Answers one POST path and branches on the `action` in its body: `snapshot` lists a city's routes
 * for a day with how far each has been collected, `delete_route` removes a completed one. Both
 * work on the pickup store of the given sample. A delete must carry the version that the list has
 * shown, so a caller reads the list first.
 */
import { Hono } from 'hono';
import { isPickupJobCollected } from '@/lib/pickup/statuses';
import { asText } from '@/lib/wire/record';
import { DAY } from '../../access';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { deleteRoute, stopsOf } from '../../sample/pickup/changes';
import type { Sample } from '../../sample/sample';

/** The routes that dispatchers plan and drivers drive, for a look from above. */
export default function pickupDispatchRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.post('/admin-pickup-dispatch', async (c) => {
    requireSuperAdmin(c);
    const { action, ...body } = await readBody(c);
    const { pickup, clock } = sample;

    if (action === 'snapshot') {
      const date = asText(body.date);
      if (!DAY.test(date)) throw new ApiError(400, 'Укажите дату');
      const ofDay = pickup.routes.newestFirst().filter((route) => route.city === body.city && route.date === date);
      return c.json({
        routes: ofDay
          .sort((one, other) => one.start_time.localeCompare(other.start_time))
          .map(({ id, name, status, version, start_time, snapshot }) => {
            // Cancelled stops leave both counts: five stops, one of them cancelled and two
            // collected, read as 2 of 4.
            const stops = stopsOf(pickup, id).filter((job) => job.status !== 'cancelled');
            return {
              id,
              name,
              status,
              version,
              start_time,
              driverName: snapshot.driver?.name ?? '',
              vehiclePlate: snapshot.vehicle?.data.plate ?? '',
              collectedCount: stops.filter((job) => isPickupJobCollected(job.status)).length,
              jobCount: stops.length,
            };
          }),
      });
    }
    if (action !== 'delete_route') throw new ApiError(400, 'Неизвестная команда');

    const route = pickup.routes.find(body.id);
    if (!route) throw new ApiError(404, 'Маршрут не найден: возможно, его удалили');
    // Checked before the status, so a caller with an outdated list is told to refresh it rather
    // than argued with about a status it has not seen. A body without a version is refused the
    // same way.
    if (route.version !== body.version) {
      throw new ApiError(409, 'Маршрут изменился. Обновите список и повторите.');
    }
    if (route.status !== 'completed') throw new ApiError(409, 'Удалить можно только завершённый маршрут');
    deleteRoute(pickup, route, { action, actor: c.get('administrator').login, at: clock() });
    return c.json({ ok: true });
  });

  return routes;
}
