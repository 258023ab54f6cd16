/*
 * Serves the pickup points of customers and the lookup of addresses for the order form. Handlers
 * first establish the account; those that deal with stored points also derive from it the scope of
 * companies whose points it may use. The points live in `sample.pickupPoints` as wire records, and
 * confirmed coordinates are written straight into them, so the next list carries them.
 */
import { Hono } from 'hono';
import { type PickupPoint, pickupPointAddressText, readPickupPoints } from '@/lib/orders/pickupPoints';
import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { type CompanyScope, loginScope, signedIn, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { answerGeocode, readCity, suggestAddresses } from '../sample/addresses';
import type { Login } from '../sample/logins';
import type { Sample } from '../sample/sample';

/** Where an order begins and ends: the customers' pickup points, and any other address. */
export default function orderAddressRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/pvz-list', async (c) => {
    const body = await readBody(c);
    // Takes the login from the body, while the other routes here read it from the headers.
    const scope = pointScope(signedIn(sample, body));
    const inn = asText(body.inn);
    if (inn && !mayUse(scope, inn)) throw new ApiError(403, 'Нет доступа к этой компании');
    // A named company narrows the list to its own points; without one, the points of the whole
    // scope are returned.
    const owned = ({ ВладелецИНН }: WireRecord) => (inn ? ВладелецИНН === inn : mayUse(scope, ВладелецИНН));
    return c.json({ pvz: sample.pickupPoints.filter(owned) });
  });

  routes.post('/documents/address-suggest', async (c) => {
    signedInByHeaders(sample, c);
    const { q, city } = await readBody(c);
    return c.json({ items: suggestAddresses(asText(q), readCity(city)) });
  });

  routes.post('/documents/geocode', async (c) => {
    signedInByHeaders(sample, c);
    const body = await readBody(c);
    // An address equal to a pickup point's text is looked up by the address inside the point's
    // name instead. Anything else goes on as it came.
    const named = readPickupPoints(sample.pickupPoints).find((point) => pickupPointAddressText(point) === body.address);
    return c.json(answerGeocode(named ? { ...body, address: addressInName(named) } : body));
  });

  routes.post('/documents/pvz-coords', async (c) => {
    const scope = pointScope(signedInByHeaders(sample, c));
    const { action, pvzRef, ...coords } = await readBody(c);
    const latitude = readNumber(coords.latitude);
    const longitude = readNumber(coords.longitude);
    if (action !== 'save' || latitude === null || longitude === null) throw new ApiError(400, 'Нет координат ПВЗ');
    // The scope is part of the search, so a point of a company outside it gets the same 404 as an
    // unknown one.
    const point = sample.pickupPoints.find(
      ({ Ссылка, ВладелецИНН }) => Ссылка === pvzRef && mayUse(scope, ВладелецИНН),
    );
    if (!point) throw new ApiError(404, 'ПВЗ не найден');
    point.ПодтвержденныеКоординаты = { latitude, longitude, fullAddress: asText(coords.fullAddress) };
    return c.json({ ok: true });
  });

  return routes;
}

/** Whoever plans pickups works with the points of all customers. */
function pointScope(account: Login): CompanyScope {
  return account.permissions?.dispatcher ? 'all' : loginScope(account);
}

/**
 * 'all' has to be tested first: it is a string and has no `has`.
 */
const mayUse = (scope: CompanyScope, inn: unknown) => scope === 'all' || scope.has(asText(inn));

/** "Аптечный склад, ул. Дзержинского, 130": first what stands there, then where. Some names say no more than the first. */
function addressInName({ Наименование }: PickupPoint): string {
  // A name without ", " gives an empty text; further parts are kept: "A, B, C" gives "B, C".
  return Наименование.split(', ').slice(1).join(', ');
}
