/*
 * Answers the calculator's lookups: address hints, geocoding, road distance, options, a company by
 * INN and a price quote. The handlers turn the query or body into typed values and leave the data
 * and the pricing to the sample helpers.
 */
import { Hono } from 'hono';
import { readGeoPoint } from '@/lib/calculator/records';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import { ApiError, readBody } from '../request';
import { answerGeocode, readCity, roadKmFromWarehouse, suggestAddresses } from '../sample/addresses';
import { ALL_COMPANIES } from '../sample/companies';
import { calcOptions, priceQuote, readDirection } from '../sample/quote';
import type { Sample } from '../sample/sample';

/** What the calculator asks while a form is filled in; guests may ask all of it. */
export default function calculatorRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/quarn-calculator/suggest', async (c) => {
    const { q, city } = await readBody(c);
    return c.json({ items: suggestAddresses(asText(q), readCity(city)) });
  });

  routes.post('/quarn-calculator/geocode', async (c) => c.json(answerGeocode(await readBody(c))));

  routes.post('/quarn-calculator/distance', async (c) => {
    const body = await readBody(c);
    const point = readGeoPoint(body);
    // Without a readable point there is nothing to measure to, so the request ends here with 400.
    if (!point) throw new ApiError(400, 'Нет точки на карте');
    const km = roadKmFromWarehouse(readCity(body.city), point);
    // Both route figures come from the one distance: osrmKm repeats it, dgisKm is 3% longer with
    // one decimal. For 12 km, 12 * 10.3 is 123.6, rounded to 124, which gives 12.4.
    return c.json({ km, osrmKm: km, dgisKm: Math.round(km * 10.3) / 10 });
  });

  routes.get('/quarn-calculator/options', (c) => {
    // A weight that readNumber can't read counts as 0 kg, so the options can be asked for before
    // any cargo is entered.
    const chargedKg = readNumber(c.req.query('chargeable_kg')) ?? 0;
    return c.json({ options: calcOptions(sample, readDirection(c.req.query('direction')), chargedKg) });
  });

  routes.post('/quarn-calculator/party-by-inn', async (c) => {
    const { inn } = await readBody(c);
    const company = ALL_COMPANIES.find((entry) => entry.inn === asText(inn));
    if (!company) throw new ApiError(404, 'Организация не найдена');
    // The share must be above 3: a company with exactly 3 is still a new counterparty.
    const hasEdo = company.share > 3;
    return c.json({
      party: { inn: company.inn, fullName: company.name },
      partnerDirectory: hasEdo
        ? { label: 'Партнёр, документы через ЭДО', kind: 'partner', hasEdo }
        : { label: 'Новый контрагент', kind: 'new', hasEdo },
    });
  });

  routes.post('/quarn-calculator/quote', async (c) => {
    return c.json({ quote: priceQuote(sample, await readBody(c)) });
  });

  return routes;
}
