/*
 * Gives the console something to try calls and translations against, answering from this process.
 * Created calls are collected in an array that belongs to one set of routes, and 'get' reads from
 * that same array. Translations go through translate one text at a time, and the rest of the
 * answers are fixed values.
 */
import { Hono } from 'hono';
import { asText, isRecord, textsOf, type WireRecord } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { translate } from '../../sample/integrations';
import type { Sample } from '../../sample/sample';

/** The article before the name of goods on a parcel. */
const ARTICLE = /^\d{4}\s+/;

/** Passes test requests on to the services for calls and translations, whose keys only the back end has. */
export default function serviceSandboxRoutes({ clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  // Calls are added and not taken out, so the list lives as long as these routes and its length
  // can serve for the next id.
  const calls: WireRecord[] = [];

  routes.get('/admin-zvonobot-sandbox', (c) => c.json({ configured: true, keyHint: 'zb…7f2' }));

  routes.post('/admin-zvonobot-sandbox', async (c) => {
    const body = await readBody(c);
    const payload = isRecord(body.payload) ? body.payload : {};
    switch (body.action) {
      case 'create': {
        // Exactly eleven digits pass; a number written with a plus sign or brackets is refused.
        if (!/^\d{11}$/.test(asText(payload.phone))) {
          // The service words its refusals itself.
          return c.json({ status: 'error', data: { message: 'Неверный номер телефона' } }, 422);
        }
        // Ids count up from the base: the first call gets 7301000, the second 7301001. createdAt
        // stands after the payload, so the clock wins over a time sent along.
        const call = { id: 7_301_000 + calls.length, status: 'planned', ...payload, createdAt: clock().toISOString() };
        calls.push(call);
        return c.json({ status: 'success', data: call });
      }
      case 'get': {
        const wanted = Array.isArray(payload.apiCallIdList) ? payload.apiCallIdList : [];
        // includes compares strictly, so ids have to come as numbers: the text "7301000" finds
        // nothing. Unknown ids are left out of the answer.
        return c.json({ status: 'success', data: calls.filter(({ id }) => wanted.includes(id)) });
      }
      case 'userInfo':
        return c.json({ status: 'success', data: { balance: 1840.5, currency: 'RUB' } });
      case 'getPhones':
        return c.json({ status: 'success', data: [{ phone: '70000000101', verified: true }] });
      case 'getAvailableLanguages':
        return c.json({ status: 'success', data: ['ru-RU', 'en-US'] });
      default:
        throw new ApiError(400, 'Неизвестное действие');
    }
  });

  routes.get('/admin-yandex-translate-sandbox', (c) =>
    c.json({ yandexConfigured: true, yandexKeyHint: 'AQVN…k4', folderIdConfigured: false, folderIdHint: '' }),
  );

  routes.post('/admin-yandex-translate-sandbox', async (c) => {
    const { mode, texts } = await readBody(c);
    const sources = textsOf(texts);
    if (sources.length === 0) throw new ApiError(400, 'Нет текста для перевода');
    const translations = sources.map((source) => {
      // In this mode the article is set aside and put back untouched: of "4821 Socks" just "Socks"
      // is translated, and "4821 " goes in front again. Otherwise the article is empty and
      // slice(0) passes the whole text.
      const article = mode === 'fivepost' ? (ARTICLE.exec(source)?.[0] ?? '') : '';
      return { source, translated: article + translate(source.slice(article.length)) };
    });
    return c.json({ mode, provider: 'yandex', translations });
  });

  return routes;
}
