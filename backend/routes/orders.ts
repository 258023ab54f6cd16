/*
 * Takes a customer's order from the prices through the submission to its deletion, together with
 * the imported workbooks that may supply its goods. Submitting checks the company and the scope,
 * prices the order, and compares what is ordered with the orders still waiting, so that a
 * repetition returns the existing one. Orders live in `sample.orders`, while imports and the
 * compared requests are kept in the closure of `orderRoutes` and last as long as its routes. An
 * import has to be saved before it can be translated or ordered, and only by the same login.
 */
import { Hono } from 'hono';
import type { CustomerCompany } from '@/lib/accounts/types';
import { cityLabel } from '@/lib/calculator/transportModes';
import { cityCode } from '@/lib/cargo/places';
import { isoDate } from '@/lib/dates/calendar';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { inScope, loginScope, signedIn, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { ALL_COMPANIES } from '../sample/companies';
import type { Login } from '../sample/logins';
import { type OrderRow, waitingOrder } from '../sample/orders';
import { calcOptions, priceQuote, readDirection } from '../sample/quote';
import type { Sample } from '../sample/sample';

const PATH = '/documents';

/** What a customer orders in the portal: prices, the order itself, and the workbooks that it comes from. */
export default function orderRoutes(sample: Sample): Hono {
  const routes = new Hono();
  // A batch id is the position in this list plus one. Entries are only ever appended, as removing
  // one would shift the ids of all later ones.
  const imports: { login: string; rows: WireRecord[] }[] = [];
  /** The same again comes from a customer who has not seen the first answer. */
  const requests = new WeakMap<OrderRow, string>();
  /** Whoever asks finds only the own ones. */
  const findImport = (id: unknown, { login }: Login): WireRecord[] => {
    // A missing or unreadable id becomes index -1, which holds nothing. An unknown import and one
    // of another login thus end in the same 404.
    const found = imports[(readNumber(id) ?? 0) - 1];
    if (found?.login !== login) throw new ApiError(404, 'Импорт не найден');
    return found.rows;
  };

  routes.get(`${PATH}/order-options`, (c) => {
    const { login, password, direction, chargeable_kg } = c.req.query();
    signedIn(sample, { login, password });
    return c.json({ options: calcOptions(sample, readDirection(direction), readNumber(chargeable_kg) ?? 0) });
  });

  routes.post(`${PATH}/order-quote`, async (c) => {
    signedInByHeaders(sample, c);
    return c.json({ quote: priceQuote(sample, await readBody(c)) });
  });

  routes.post(`${PATH}/order-submit`, async (c) => {
    const account = signedInByHeaders(sample, c);
    const order = await readBody(c);
    const customer = ALL_COMPANIES.find(({ inn }) => inn === asText(order.inn));
    if (!customer) throw new ApiError(400, 'Выберите компанию');
    if (!inScope(loginScope(account), customer)) throw new ApiError(403, 'Нет доступа к этой компании');
    const quote = priceQuote(sample, order);
    // The company comes first, so equal orders for two companies remain two orders.
    const request = JSON.stringify([customer.inn, ...whatIsOrdered(order)]);
    // Only a waiting order can be repeated. Once it no longer waits, the same request places a new
    // one.
    const known = sample.orders.find((placed) => placed.row._pendingOrder === true && requests.get(placed) === request);
    // Looked up before anything is placed, so an import that is not found leaves no order behind.
    const importedRows = order.fivepostBatchId ? findImport(order.fivepostBatchId, account) : undefined;
    const placed = known ?? placeOrder(sample, customer, order, importedRows);
    requests.set(placed, request);
    const message = 'Заявка зарегистрирована';
    return c.json({ nomerZayavki: asText(placed.row.НомерЗаявки), quote, emailSent: false, message });
  });

  routes.post(`${PATH}/order-delete`, async (c) => {
    const scope = loginScope(signedInByHeaders(sample, c));
    const { pendingOrderId } = await readBody(c);
    // All three conditions decide together: an order in work, an unknown id and another company's
    // order get the same answer.
    const place = sample.orders.findIndex(
      ({ customer, row }) =>
        row._pendingOrder === true && row._pendingOrderId === pendingOrderId && inScope(scope, customer),
    );
    if (place < 0) throw new ApiError(404, 'Заявка уже обрабатывается, удалить её нельзя');
    const [deleted] = sample.orders.splice(place, 1);
    const { calcDrafts } = sample;
    // Its request, too: the managers would send it all the same.
    const request = calcDrafts.newestFirst().find((draft) => draft.documentsOrderJournal === deleted?.row);
    calcDrafts.remove(request?.id);
    return c.json({ ok: true });
  });

  routes.post(`${PATH}/allocate-sending-ids`, async (c) => {
    signedInByHeaders(sample, c);
    // At most 1000 ids for one call; a missing or negative count gives an empty list.
    const count = Math.min(1000, readNumber((await readBody(c)).count) ?? 0);
    // Each call uses up an order id, which keeps the series apart. With 7 as the next id and a
    // count of 2, the answer is 900007-1 and 900007-2.
    const series = 900_000 + sample.nextOrderId();
    return c.json({ ids: Array.from({ length: count }, (_, index) => `${series}-${index + 1}`) });
  });

  routes.post(`${PATH}/fivepost-save`, async (c) => {
    const { login } = signedInByHeaders(sample, c);
    // Set after the spread, `lineNo` and `itemNameRu` win over uploaded fields of the same name.
    // The Russian name starts as the original, which makes a foreign one count as untranslated.
    const rows = rowsOf((await readBody(c)).rows).map((row, index) => ({
      ...row,
      lineNo: index + 1,
      itemNameRu: row.itemName,
    }));
    // `push` returns the new length, so the first import is number 1; `findImport` subtracts that
    // one again.
    const batchId = imports.push({ login, rows });
    return c.json({ batchId, ...importAnswer(rows), translatedCount: 0 });
  });

  routes.post(`${PATH}/fivepost-translate`, async (c) => {
    const account = signedInByHeaders(sample, c);
    const { batchId } = await readBody(c);
    const rows = findImport(batchId, account);
    const foreign = rows.filter(isForeign);
    // The first time one name is too much for the translator.
    const translated = foreign.length > 1 ? foreign.slice(1) : foreign;
    // Changes the stored rows themselves, so a later order from this batch carries the
    // translations. Of three foreign names, the first call translates two and the second the
    // remaining one.
    for (const row of translated) row.itemNameRu = translate(asText(row.itemName));
    return c.json({ batchId, ...importAnswer(rows), translatedCount: translated.length });
  });

  return routes;
}

/** Of an order from a workbook its goods: each time they are dealt out into other places. */
function whatIsOrdered(order: WireRecord) {
  const { nomerZayavkiKlienta, dataZabora, from, to, mainlineMode, extraCodes, places, attachments } = order;
  // Place ids are left out and the texts sorted, so neither the dealing nor the order of goods
  // matters. `perevozka`, name, quantity and price do; two equal goods remain two entries.
  const goods = rowsOf(order.tableRows).flatMap(({ perevozka, items }) =>
    rowsOf(items).map(({ name, quantity, price }) => JSON.stringify([perevozka, name, quantity, price])),
  );
  // Without goods, the places and attachments tell orders apart, so another weight makes another
  // order.
  const cargo = goods.length > 0 ? goods.sort() : [places, attachments];
  return [nomerZayavkiKlienta, dataZabora, placeOf(from), placeOf(to), mainlineMode, extraCodes, cargo];
}

function placeOrder(
  sample: Sample,
  customer: CustomerCompany,
  order: WireRecord,
  importedRows?: WireRecord[],
): OrderRow {
  const now = sample.clock();
  const [from, to] = [partyOf(order.fromParty), partyOf(order.toParty)];
  // An order without a workbook names the one that was taken off again.
  const tableRows = rowsOf(order.tableRows);
  // The imported rows count only while the order still has table rows. Otherwise the order keeps
  // its own, possibly empty, table.
  const isImported = importedRows !== undefined && tableRows.length > 0;
  const placed = waitingOrder(now, {
    id: sample.nextOrderId(),
    customer,
    sender: from.inn ? from : customer,
    receiverName: to.name || customer.name,
    from: placeOf(order.from),
    to: placeOf(order.to),
    pickupDay: asText(order.dataZabora) || isoDate(now),
    row: {
      НомерЗаявкиКлиента: asText(order.nomerZayavkiKlienta),
      ...(isImported ? { _fivepostRows: importedRows } : { _legacyTableRows: tableRows }),
    },
  });
  sample.orders.push(placed);
  return placed;
}

/** The name of a pickup point may lack the city, by which the journal tells the route. */
function placeOf(address: unknown): string {
  // Anything but a record yields empty fields instead of an exception.
  const { city, fullAddress } = isRecord(address) ? address : {};
  const place = asText(fullAddress);
  // `cityCode` returning the text unchanged means that it recognised no city, so the label of the
  // chosen one is put in front. `whatIsOrdered` compares the result as well, so a changed city
  // counts for such places.
  return cityCode(place) === place ? `${cityLabel(city)}, ${place}` : place;
}

function partyOf(party: unknown): CustomerCompany {
  const { inn, companyName, fullName } = isRecord(party) ? party : {};
  return { inn: asText(inn), name: asText(companyName) || asText(fullName) };
}

/**
 * Needs three Latin letters in a row: "Phone case" is foreign, while a Russian name with a size
 * such as "XL" is not.
 */
const isForeign = ({ itemNameRu }: WireRecord): boolean => /[a-z]{3}/i.test(asText(itemNameRu));

const importAnswer = (rows: readonly WireRecord[]) => ({
  rowCount: rows.length,
  needsTranslationCount: rows.filter(isForeign).length,
  rows,
});

const WORDS: Record<string, string> = { 'Phone case': 'Чехол для телефона', Sneakers: 'Кроссовки', Mug: 'Кружка' };

/**
 * Names match exactly, including case. Every result is in Cyrillic, so a translated row no longer
 * counts as foreign.
 */
const translate = (name: string): string => WORDS[name] ?? 'Товар из каталога';
