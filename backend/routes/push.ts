import { Hono } from 'hono';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { inScope, loginScope } from '../access';
import { ApiError, readBody } from '../request';
import { findLogin, type Login } from '../sample/logins';
import type { Sample } from '../sample/sample';
import { historyText } from '../sample/stages';

/** Push calls carry the login alone, without a password. */
export default function pushRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const preferences = new Map<string, { push: WireRecord; email: WireRecord }>();

  function ownerOf(login: unknown): Login {
    const owner = findLogin(sample.logins, asText(login));
    if (!owner) throw new ApiError(404, 'Логин не найден');
    return owner;
  }

  routes.get('/webpush-preferences', (c) => {
    return c.json(preferences.get(ownerOf(c.req.query('login')).login) ?? { push: {}, email: {} });
  });

  routes.post('/webpush-preferences', async (c) => {
    const { login, preferences: wanted } = await readBody(c);
    if (!isRecord(wanted)) throw new ApiError(400, 'Нет настроек уведомлений');
    const { push, email } = wanted;
    preferences.set(ownerOf(login).login, { push: isRecord(push) ? push : {}, email: isRecord(email) ? email : {} });
    return c.json({ ok: true });
  });

  routes.post('/fcm-subscribe', async (c) => {
    const { login, token } = await readBody(c);
    ownerOf(login);
    if (!asText(token)) throw new ApiError(400, 'Нет токена устройства');
    return c.json({ ok: true });
  });

  routes.post('/fcm-unsubscribe', (c) => c.json({ ok: true }));

  routes.post('/push-selected-inn', async (c) => {
    const { login, inn } = await readBody(c);
    ownerOf(login);
    return c.json({ push_inns: [asText(inn)] });
  });

  routes.get('/push-history', (c) => {
    const scope = loginScope(ownerOf(c.req.query('login')));
    const limit = Math.min(Number(c.req.query('limit')) || 50, 200);
    const items = sample.shipments
      .filter((shipment) => inScope(scope, shipment.customer))
      .flatMap((shipment) => shipment.stages.map((stage) => ({ shipment, stage })))
      .sort((a, b) => b.stage.at.getTime() - a.stage.at.getTime())
      .slice(0, limit)
      .map(({ shipment, stage }) => ({
        id: `${shipment.number}-${stage.key}`,
        createdAt: stage.at.toISOString(),
        title: `Перевозка ${Number(shipment.number)}`,
        body: historyText(stage.key, shipment.transport),
        cargoNumber: shipment.number,
      }));
    return c.json({ items });
  });

  return routes;
}
