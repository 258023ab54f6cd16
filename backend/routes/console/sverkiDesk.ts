/*
 * Lets superadministrators list the requests for reconciliation acts, mark one as sent and delete
 * one. Changing and deleting share a path and the lookup in find, which answers 404 before
 * anything is written.
 */
import { Hono } from 'hono';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';

/**
 * POST on this path sets the status, DELETE removes the request; both read the id from the body.
 */
const CHANGES = '/admin-sverki-requests-update';

/** The reconciliation acts that customers have ordered. */
export default function sverkiDeskRoutes({ sverkaRequests }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  const find = (id: unknown) => {
    const request = sverkaRequests.find(id);
    if (!request) throw new ApiError(404, 'Заявка не найдена');
    return request;
  };

  routes.get('/admin-sverki-requests', (c) => {
    requireSuperAdmin(c);
    return c.json({ requests: sverkaRequests.newestFirst() });
  });

  routes.post(CHANGES, async (c) => {
    requireSuperAdmin(c);
    const { id, status } = await readBody(c);
    // The one status that can be set from here. It is checked before the lookup, so a wrong status
    // gives 400 even for an unknown id.
    if (status !== 'edo_sent') throw new ApiError(400, 'Неизвестный статус заявки');
    sverkaRequests.save({ ...find(id), status });
    return c.json({ ok: true });
  });

  routes.delete(CHANGES, async (c) => {
    requireSuperAdmin(c);
    sverkaRequests.remove(find((await readBody(c)).id).id);
    return c.json({ ok: true });
  });

  return routes;
}
