/*
 * Turns filled-in calculator forms into quotes, orders and saved drafts. Except for guests, a
 * handler first finds the login by the request's headers, and its loginKey is the owner under
 * which drafts are saved and looked up. Orders and offers are priced here by priceQuote, whatever
 * price the client shows; a plainly saved draft keeps the quote that the client sent. An order
 * from a login goes to both sample.orders and calcDrafts under the same number, while a guest's
 * request goes to calcDrafts alone.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerCompany } from '@/lib/accounts/types';
import { readCalcQuote } from '@/lib/calculator/records';
import { isoDate } from '@/lib/dates/calendar';
import { isEmail } from '@/lib/format/email';
import { isFullPhone } from '@/lib/format/phone';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { fullAddressOf } from '../sample/addresses';
import { findDraft, readDraftStatus, removeDraft, saveDraft } from '../sample/calcDrafts';
import { ALL_COMPANIES } from '../sample/companies';
import type { Login } from '../sample/logins';
import { offerEmail } from '../sample/offer';
import { type OrderRow, waitingOrder } from '../sample/orders';
import { priceQuote } from '../sample/quote';
import type { Sample } from '../sample/sample';

const PATH = '/quarn-calculator';
/** Longer ones don't exist, and judging them takes time. */
const EMAIL_LENGTH = 254;

/** Orders, offers and drafts of the calculator. */
export default function calculatorOrderRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { calcDrafts } = sample;

  routes.post(`${PATH}/order`, async (c) => {
    const account = signedInByHeaders(sample, c);
    const request = await readBody(c);
    // Pricing and the choice of company come before anything is stored, so an error in either
    // leaves neither an order nor a draft behind.
    const quote = priceQuote(sample, request);
    const customer = orderingCompany(account, request);
    if (!customer) throw new ApiError(400, 'Выберите компанию');
    const order = newOrder(sample.clock(), sample.nextOrderId(), customer, request);
    sample.orders.push(order);
    // The number is read back from the finished order, so the draft saved next carries the same
    // one and the two can be matched later.
    const nomerZayavki = asText(order.row.НомерЗаявки);
    saveDraft(calcDrafts, {
      loginKey: loginKey(account.login),
      title: titleOf(request),
      status: 'new',
      nomerZayavki,
      formState: formOf(request),
      quoteResult: quote,
      documentsOrderJournal: order.row,
    });
    return c.json({ quote, quoteId: quote.quoteId, nomerZayavki });
  });

  routes.post(`${PATH}/guest-order`, async (c) => {
    const request = await readBody(c);
    const email = asText(request.contactEmail);
    if (!isFullPhone(asText(request.contactPhone))) throw new ApiError(400, 'Укажите телефон');
    // The length is tested first, so isEmail never has to judge an overlong text. Exactly 254
    // characters still pass.
    if (email.length > EMAIL_LENGTH || !isEmail(email)) throw new ApiError(400, 'Укажите email');
    const quote = priceQuote(sample, request);
    // Guests draw their ids from the same source as signed-in orders. An id of 12 gives ГС-900012.
    const nomerZayavki = `ГС-${900_000 + sample.nextOrderId()}`;
    // A guest has no login, so the fixed key 'guest' stands as the owner. The form state is kept
    // as the client sent it, whereas a signed-in order rebuilds it with formOf.
    const draft = saveDraft(calcDrafts, {
      loginKey: 'guest',
      title: titleOf(request),
      status: 'new',
      nomerZayavki,
      formState: request.formState,
      quoteResult: quote,
      recipientEmail: email,
    });
    const message = `Заявка ${nomerZayavki} принята.`;
    return c.json({ quote, quoteId: quote.quoteId, nomerZayavki, draftId: draft.id, message });
  });

  routes.post(`${PATH}/preview-quote-email`, async (c) => {
    // The account itself isn't used: the call is there to make the preview require a login.
    signedInByHeaders(sample, c);
    return c.json(offerEmail(priceQuote(sample, await readBody(c))));
  });

  routes.post(`${PATH}/send-quote-email`, async (c) => {
    const owner = loginKey(signedInByHeaders(sample, c).login);
    const request = await readBody(c);
    const email = asText(request.email);
    if (!email.includes('@')) throw new ApiError(400, 'Укажите email получателя');
    // With a draftId, the owner's draft is spread first and the fields below override it, so its
    // title and the other fields not named here survive. Without one, the new draft gets a title
    // made of its route.
    const draft = saveDraft(calcDrafts, {
      ...(request.draftId ? findDraft(calcDrafts, request.draftId, owner) : { title: titleOf(request) }),
      loginKey: owner,
      formState: request.formState,
      quoteResult: priceQuote(sample, request),
      recipientEmail: email,
    });
    return c.json({ draftId: draft.id });
  });

  routes.get(`${PATH}/drafts`, (c) => {
    const owner = loginKey(signedInByHeaders(sample, c).login);
    const { id, scope } = c.req.query();
    if (id) return c.json({ draft: findDraft(calcDrafts, id, owner) });
    const own = calcDrafts.newestFirst().filter((draft) => draft.loginKey === owner);
    // The scope 'saved' leaves out what has already been ordered, since an order saves its draft
    // with the status 'new'. When an id is given, the scope plays no part.
    return c.json({ drafts: scope === 'saved' ? own.filter((draft) => draft.status === 'draft') : own });
  });

  routes.post(`${PATH}/drafts`, async (c) => {
    const owner = loginKey(signedInByHeaders(sample, c).login);
    const { id, title, status, nomerZayavki, formState, quote } = await readBody(c);
    // The order of the spreads decides which value wins. The stored draft comes first; a title or
    // number replaces the stored one only when it isn't empty, because spreading an empty text
    // adds no fields. Owner, status, form and quote are taken anew on each save.
    const draft = saveDraft(calcDrafts, {
      ...(id ? findDraft(calcDrafts, id, owner) : {}),
      ...(asText(title) && { title: asText(title) }),
      ...(asText(nomerZayavki) && { nomerZayavki: asText(nomerZayavki) }),
      loginKey: owner,
      status: readDraftStatus(status),
      formState,
      quoteResult: readCalcQuote(quote),
    });
    return c.json({ draft });
  });

  routes.delete(`${PATH}/drafts`, (c) => {
    const owner = loginKey(signedInByHeaders(sample, c).login);
    // The draft is looked up under its owner before it is removed; managers pass null in the
    // owner's place.
    removeDraft(calcDrafts, findDraft(calcDrafts, c.req.query('id'), owner));
    return c.json({ ok: true });
  });

  return routes;
}

/** The company that the form names, when the login may work for it; otherwise the login's first one. */
function orderingCompany(account: Login, { customerParty }: WireRecord): CustomerCompany | undefined {
  const allowed: readonly CustomerCompany[] = account.accessAllInns ? ALL_COMPANIES : account.companies;
  const inn = isRecord(customerParty) ? asText(customerParty.inn) : '';
  // An INN that is missing or not allowed raises no error: the login's first company is taken
  // instead. Undefined remains only when nothing matches and the login has no companies, and the
  // caller answers that with 400.
  return allowed.find((company) => company.inn === inn) ?? account.companies[0];
}

/**
 * Builds the order without storing it. The customer is also the sender, and an empty pickup day
 * becomes the day of `now`. Places are numbered from 1 in the order of the form, so id 12 with two
 * places gives 900012-1 and 900012-2.
 */
function newOrder(now: Date, id: number, customer: CustomerCompany, request: WireRecord): OrderRow {
  return waitingOrder(now, {
    id,
    customer,
    sender: customer,
    receiverName: isRecord(request.toParty) ? asText(request.toParty.fullName) : '',
    from: fullAddressOf(request.from),
    to: fullAddressOf(request.to),
    pickupDay: asText(request.dataZabora) || isoDate(now),
    row: {
      _legacyTableRows: rowsOf(request.places).map((_place, index) => ({
        n: index + 1,
        idOtpravleniya: `${900_000 + id}-${index + 1}`,
        items: [],
        posylka: `Место ${index + 1}`,
        perevozka: '',
      })),
    },
  });
}

/** The calculator's form has each end of the route with whom the driver meets there. */
function formOf({ from, to, fromParty, toParty, customerParty: _customer, ...form }: WireRecord): WireRecord {
  // A party that isn't a record adds no fields, which leaves the side with its address alone. The
  // address is written last, so it wins over a field `addr` in the party.
  const side = (addr: unknown, party: unknown) => ({ ...(isRecord(party) && party), addr });
  return { ...form, from: side(from, fromParty), to: side(to, toParty) };
}

function titleOf({ from, to }: WireRecord): string {
  return `${fullAddressOf(from)} – ${fullAddressOf(to)}`;
}
