/*
 * Drives the calculator's requests against a stubbed `fetch` and checks both ends: what goes out
 * as address, headers and body, and what a screen would finally show. A test queues its answers
 * with `answer`, makes the call, and reads the last request back with `sentBody`. Failures pass
 * through `shownError`, so the error text made from the response and its later rewording for the
 * screen are tested as one path.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { failureText } from '@/lib/http/errorTexts';
import { changeFailureText, isLostAnswer } from '@/lib/http/lostAnswer';
import {
  deleteCalcDraft,
  fetchCalcDrafts,
  fetchCalcOptions,
  fetchCalcQuote,
  fetchPartyByInn,
  fetchWarehouseDistance,
  formatCalcFetchError,
  submitCalcDraftTo1c,
  submitGuestQuarnCalculatorOrder,
} from './client';
import { worded } from './worded';

const auth = { login: 'logist@baltmebel.example', password: 'secret' };
const server = vi.fn<typeof fetch>();

// `mockReset` also drops answers still queued from an earlier test, and returns the mock itself,
// which is then put in place of `fetch`.
beforeEach(() => vi.stubGlobal('fetch', server.mockReset()));
afterEach(() => vi.unstubAllGlobals());

/**
 * Answers are used up in the order they are queued, one for each request.
 */
const answer = (body: unknown, status = 200) => server.mockResolvedValueOnce(Response.json(body, { status }));
const sentBody = () => JSON.parse(String(server.mock.lastCall?.[1]?.body));

async function shownError(request: Promise<unknown>): Promise<string> {
  // A request that unexpectedly succeeds becomes an error with a text of its own, so the
  // comparison fails visibly instead of passing by accident.
  const failure = await request.then(
    () => new Error('the request went through'),
    (reason: unknown) => reason,
  );
  return formatCalcFetchError(failure, 'Ошибка расчёта');
}

// The rows follow the order of precedence. A text from the server wins even at 502, and an empty
// one leads to the fallback. Without a text, 500 stays as it is, while 503 is recognised by its
// number and replaced by a full sentence. The last row is an accepted answer that lacks its
// options.
test.each([
  [{ error: 'Тариф не задан' }, 502, 'Тариф не задан'],
  [{ error: '' }, 400, 'Ошибка расчёта'],
  [{}, 500, 'HTTP 500'],
  [{}, 503, 'Сервис временно недоступен. Попробуйте через минуту.'],
  [{}, 200, 'Пустой ответ опций'],
])('the answer %j with status %i shows "%s"', async (body, status, text) => {
  answer(body, status);
  expect(await shownError(fetchCalcOptions(null, 'mow_kgd', 0))).toBe(text);
});

test('only where a field for the name stands beside it, a failure points there', async () => {
  answer({}, 503);
  expect(await shownError(fetchPartyByInn(auth, '3900000001'))).toBe(
    'Сервис временно недоступен. Попробуйте через минуту или введите наименование вручную.',
  );
  // The server's own reason beats the advice to type the name, even at a status that has such
  // advice.
  answer({ error: 'ИНН не найден' }, 502);
  expect(await shownError(fetchPartyByInn(auth, '3900000001'))).toBe('ИНН не найден');
});

test('a lost connection is worded for people in every browser', async () => {
  // One wording from each browser family; a message missing here would reach the screen in
  // English.
  for (const message of ['Failed to fetch', 'Load failed', 'NetworkError when attempting to fetch resource.']) {
    server.mockRejectedValueOnce(new TypeError(message));
    expect(await shownError(fetchCalcDrafts(auth))).toMatch(/^Не удалось связаться с сервером/);
  }
});

test('guests send no credentials, and no weight while there is none', async () => {
  answer({ options: {} });
  // A weight of 0 must leave `chargeable_kg` out of the address altogether, not send it as 0.
  await fetchCalcOptions(null, 'kgd_mow', 0);
  expect(server).toHaveBeenLastCalledWith('/api/quarn-calculator/options?direction=kgd_mow', {
    method: 'GET',
    headers: { 'Content-Type': 'application/json' },
  });
  answer({ options: {} });
  await fetchCalcOptions(auth, 'mow_kgd', 25.5);
  expect(server).toHaveBeenLastCalledWith('/api/quarn-calculator/options?direction=mow_kgd&chargeable_kg=25.5', {
    method: 'GET',
    headers: { 'Content-Type': 'application/json', 'x-login': auth.login, 'x-password': auth.password },
  });
});

test('figures and tax numbers are read leniently', async () => {
  // A number sent as text is read, while a word and an absent field both become null.
  answer({ km: '12.5', osrmKm: 'нет' });
  expect(await fetchWarehouseDistance(auth, 'moscow', { lat: 55, lon: 37 })).toEqual({
    km: 12.5,
    osrmKm: null,
    dgisKm: null,
  });
  answer({ party: { inn: '3900000001', fullName: 'ООО «Балтмебель»' }, partnerDirectory: { label: 'Партнёр' } });
  // Everything but digits is removed, so "39-0000 0001" is sent as "3900000001".
  await fetchPartyByInn(auth, '39-0000 0001');
  expect(sentBody()).toEqual({ inn: '3900000001' });
});

const order = {
  from: { label: '', fullAddress: 'Москва', point: { lat: 55, lon: 37 }, city: 'moscow' },
  to: { label: '', fullAddress: 'Калининград', point: { lat: 54, lon: 20 }, city: 'kaliningrad' },
  places: [],
  mainlineMode: 'ferry',
  direction: 'mow_kgd',
  declaredValueRub: 0,
  extraCodes: [],
  customerParty: { mode: 'courier', inn: '', companyName: '' },
  fromParty: { mode: 'point', phone: '', fullName: '' },
  toParty: { mode: 'point', phone: '', fullName: '' },
} as const;

test('a quote keeps what only the server understands, so that it can go back with a draft', async () => {
  // `tariffSet` and `tariffId` are not the client's own fields and must come through untouched,
  // while "1 050" is read as the number 1050 and a missing `meta` is filled in.
  answer({ quote: { totalRub: '1 050', lines: [{ key: 'main', amountRub: 1050, tariffId: 7 }], tariffSet: 'A' } });
  expect(await fetchCalcQuote(null, { ...order, places: [], extraCodes: [] })).toMatchObject({
    totalRub: 1050,
    lines: [{ amountRub: 1050, tariffId: 7, meta: { informational: false } }],
    warnings: [],
    tariffSet: 'A',
  });
});

test('a guest order without a message in its answer has one of its own, and may be there also without an answer', async () => {
  // The order number comes as a number and must come out as text. The answer has no `quoteId` of
  // its own, so the one inside the quote is used.
  answer({ quote: { quoteId: 'q-1' }, nomerZayavki: 31877 });
  const contacts = { formState: {}, contactPhone: '+7 (999) 123-45-67', contactEmail: 'a@b.example' };
  const place = () =>
    submitGuestQuarnCalculatorOrder({
      ...order,
      ...contacts,
      places: [],
      extraCodes: [],
      dataZabora: '2026-12-16',
    });
  expect(await place()).toMatchObject({
    nomerZayavki: '31877',
    quoteId: 'q-1',
    message: 'Заявка оформлена. Менеджер с вами свяжется.',
  });
  // An accepted answer without a quote does not prove that no order was placed, so it has to count
  // as a lost answer and not as a refusal.
  answer({});
  expect(isLostAnswer(await place().catch((failure: unknown) => failure))).toBe(true);
});

test('a submission goes the older way only when the newer route is missing', async () => {
  // Both the status 404 and the words about the route are needed before the older way is tried.
  answer({ error: 'API route not found' }, 404);
  answer({ message: 'Готово', nomerZayavki: '0000-031877' });
  expect(await submitCalcDraftTo1c(auth, '5')).toMatchObject({ ok: true, nomerZayavki: '0000-031877' });
  // This is the body of the second request, the one to the older route.
  expect(sentBody()).toEqual({ id: '5', action: 'submit-1c' });

  // Forgets the two calls above, so that the count at the end covers the second submission alone.
  server.mockClear();
  // A bare 404 gives the text "HTTP 404", which does not speak of a route, so no second request
  // may follow.
  answer({}, 404);
  expect(await submitCalcDraftTo1c(auth, '5')).toMatchObject({ ok: false, httpStatus: 404, error: 'HTTP 404' });
  expect(server).toHaveBeenCalledOnce();
});

test('a submission that a web page has answered is not sent', async () => {
  // The status is 200 here, so success must not be judged by the status alone.
  server.mockResolvedValueOnce(new Response('<!doctype html>'));
  const error = 'Не удалось выполнить запрос. Попробуйте позже.';
  expect(await submitCalcDraftTo1c(auth, '5')).toMatchObject({ ok: false, error });
});

test('the reason of the server stays with a change that may have been carried out', async () => {
  // The server answered with a reason, yet at a status after which the deletion may have happened.
  // Both wordings have to warn of that and still end with the reason.
  answer({ error: '1С: контрагент не найден' }, 502);
  const change = worded(deleteCalcDraft(auth, '5'), '', 'Проверьте заявку.');
  const failure: unknown = await change.catch((reason: unknown) => reason);
  expect(failureText(failure)).toBe('Проверьте заявку. Причина: 1С: контрагент не найден');
  expect(changeFailureText(failure)).toMatch(/^Ответ не получен.*контрагент не найден$/);
});
