/*
 * Keeps a checklist for search visibility and a register of paid placements. Each has its own
 * store, created with these routes and shared by their handlers, so edits show in later reads.
 * Checklist items can only be updated, whereas placements can also be added and deleted. The
 * summary of the checklist is worked out anew on each read.
 */
import { Hono } from 'hono';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { buildAdPlacements } from '../../sample/adPlacements';
import type { Sample } from '../../sample/sample';
import { buildSeoChecklist } from '../../sample/seoChecklist';
import { createStore } from '../../sample/store';

/** What is done so that people find the company, and what is paid for it. */
export default function mediaRoutes({ now }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const checklist = createStore(buildSeoChecklist);
  const placements = createStore(() => buildAdPlacements(now));

  routes.get('/admin-media-seo-checklist', (c) => {
    const items = checklist.oldestFirst();
    // Done is derived from this list, so done and pending always add up to total.
    const pending = items.filter(({ is_done }) => !is_done);
    return c.json({
      items,
      summary: {
        done: items.length - pending.length,
        total: items.length,
        pending: pending.length,
        pending_owner_actions: pending.map(({ id, title, owner_action }) => ({ id, title, owner_action })),
      },
    });
  });

  routes.patch('/admin-media-seo-checklist', async (c) => {
    const { checklist_id, is_done, notes } = await readBody(c);
    const item = checklist.find(checklist_id);
    if (!item) throw new ApiError(404, 'Такого пункта нет');
    // Only a literal true marks the item as done. Notes change only when a string is sent: an
    // empty one clears them, a missing one leaves them as they were.
    checklist.save({ ...item, is_done: is_done === true, ...(typeof notes === 'string' && { notes }) });
    return c.json({ ok: true });
  });

  routes.get('/admin-media-ad-placements', (c) => c.json({ placements: placements.newestFirst() }));

  routes.post('/admin-media-ad-placements', async (c) => {
    const body = await readBody(c);
    const partner_name = asText(body.partner_name);
    if (!partner_name) throw new ApiError(400, 'Укажите партнёра / площадку');
    const [start_date, end_date] = [asText(body.start_date), asText(body.end_date)];
    // The comparison is one of text, which follows the calendar for dates written as YYYY-MM-DD.
    // It applies only when both ends are given, and a placement of a single day passes.
    if (start_date && end_date && end_date < start_date) throw new ApiError(400, 'Размещение кончается раньше начала');
    placements.save({
      id: placements.nextId(),
      placement_type: asText(body.placement_type),
      partner_name,
      platform: asText(body.platform),
      contact: asText(body.contact),
      description: asText(body.description),
      cost_amount: readNumber(body.cost_amount),
      cost_currency: '₽',
      start_date,
      end_date,
      url: asText(body.url),
      utm_campaign: asText(body.utm_campaign),
      status: asText(body.status),
    });
    return c.json({ ok: true }, 201);
  });

  // Shared by PATCH and DELETE. It throws before either reaches the store, so an entry deleted
  // meanwhile is reported and not created again by the save.
  function findPlacement(id: unknown) {
    const placement = placements.find(id);
    if (!placement) throw new ApiError(404, 'Запись не найдена: возможно, её удалили');
    return placement;
  }

  routes.patch('/admin-media-ad-placements', async (c) => {
    const { id, status } = await readBody(c);
    // Everything but the status is carried over from the stored placement, so other fields in the
    // body have no effect.
    placements.save({ ...findPlacement(id), status: asText(status) });
    return c.json({ ok: true });
  });

  routes.delete('/admin-media-ad-placements', (c) => {
    placements.remove(findPlacement(c.req.query('id')).id);
    return c.json({ ok: true });
  });

  return routes;
}
