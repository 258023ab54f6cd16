/*
 * Checks that what is saved in one area of an in-memory sample shows up in the answers of the
 * routes built on it. Each test makes a sample of its own, saves records straight into its stores
 * and then calls the routes through `request`, without a running server. Tests therefore share no
 * data and can run in any order.
 */
import { expect, test } from 'vitest';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import blogRoutes from '../routes/blog';
import calculatorRoutes from '../routes/calculator';
import cargoRoutes from '../routes/cargo';
import legalRoutes from '../routes/legal';
import signInRoutes from '../routes/signIn';
import { COMPANIES } from './companies';
import { SAMPLE_LOGINS } from './logins';
import { createSample } from './sample';

// What one area stores, the others answer.

async function answerOf(response: Response | Promise<Response>): Promise<WireRecord> {
  // The inner await covers both kinds of argument, a response and a promise of one. An answer that
  // is not a record becomes an empty one, so that a test fails at its expectation and not while
  // reading a property.
  const answer: unknown = await (await response).json();
  return isRecord(answer) ? answer : {};
}

const post = (body: object, headers?: Record<string, string>) => ({
  method: 'POST',
  body: JSON.stringify(body),
  headers,
});

test('somebody who is registered later can sign in and sees the own cargo', async () => {
  // Months count from 0, so this is 16 December 2026, the last day of the period asked for below.
  // The 100 shipments are there so that the company has cargo to be found.
  const sample = createSample(new Date(2026, 11, 16), 100);
  const { inn, name } = COMPANIES.yantar;
  const login = {
    login: 'New@portal.example',
    password: 'new',
    companies: [{ inn, name }],
    permissions: { cargo: true },
  };
  sample.logins.save({ id: sample.logins.nextId(), kind: 'user', ...login });

  // Written in lower case, though the login was saved with a capital N: signing in and listing
  // cargo both have to work regardless of case.
  const credentials = { login: 'new@portal.example', password: 'new' };
  const signIn = post({ email: credentials.login, password: credentials.password });
  const { user } = await answerOf(signInRoutes(sample).request('/auth-registered-login', signIn));
  expect(user).toMatchObject({ inn, permissions: { cargo: true } });
  const list = post({ ...credentials, isRegisteredUser: true, dateFrom: '2026-01-01', dateTo: '2026-12-16' });
  const rows = rowsOf(await answerOf(cargoRoutes(sample).request('/perevozki', list)));
  // Comparing sets demands two things at once: no row of another company, and at least one row,
  // since an empty list would give an empty set.
  expect(new Set(rows.map((row) => row.INN))).toEqual(new Set([inn]));
});

test('a new legal text is public at once and has to be accepted again', async () => {
  const sample = createSample(new Date(), 0);
  const routes = legalRoutes(sample);
  const { login, password } = SAMPLE_LOGINS.oneCompany;
  const headers = { 'x-login': login, 'x-password': password };
  // A function, because the status has to be asked for afresh before and after the new offer is
  // saved.
  const pending = async () => (await answerOf(routes.request('/legal-status', { headers }))).pending;

  // Everything is accepted first; otherwise an offer that was pending from the start would make
  // the last expectation pass without proving anything.
  await routes.request('/legal-accept', post({}, headers));
  expect(await pending()).toEqual({ offer: false, consent: false, any: false });
  const offer = { id: 'offer-5', version_label: '5', body_text: 'Новая оферта' };
  sample.legal.save({ ...offer, document_type: 'offer', published_at: sample.now.toISOString() });
  expect(await answerOf(routes.request('/legal-public'))).toMatchObject({ offer, consent: { id: 'consent-4' } });
  // The consent stays accepted, as only the offer got a new version.
  expect(await pending()).toEqual({ offer: true, consent: false, any: true });
});

test('a new article leads the blog', async () => {
  const sample = createSample(new Date(), 0);
  const article = { slug: 'new', title: 'Новая', meta_description: 'Кратко', body_markdown: 'Текст' };
  sample.articles.save({ id: sample.articles.nextId(), ...article });
  const { articles } = await answerOf(blogRoutes(sample).request('/public-blog'));
  // The whole list is compared in order, so the new article must come first although it was saved
  // last, and the others must keep their sequence.
  expect(rowsOf(articles).map((row) => row.slug)).toEqual([
    'new',
    'parom-ili-avto',
    'kak-upakovat-gruz',
    'dokumenty-cherez-edo',
  ]);
  expect(await answerOf(blogRoutes(sample).request('/public-blog?slug=new'))).toEqual({ article });
});

// The two moments are a minute apart, on either side of midnight in Moscow: 20:59 UTC is 23:59 on
// the 16th, so the price of 10 still holds, and 21:00 UTC begins the 17th with the price of 20.
test.each([
  ['before', '2026-12-16T20:59:00Z', 10],
  // Three hours ahead of Greenwich it is the 17th already.
  ['from', '2026-12-16T21:00:00Z', 20],
])('a quote goes by the tariff in force, %s the day of the next one', async (_, now, pricePerKg) => {
  const sample = createSample(new Date(now), 0);
  const publish = (effective_from: string, price_per_kg: number) => {
    const payload = { price_per_kg, delivery_days: 5 };
    // The code names the same direction and mode as the request below; a tariff for another route
    // would not bear on this quote.
    sample.tariffs.save({ id: sample.tariffs.nextId(), code: 'mainline_mow_kgd_auto', effective_from, payload });
  };
  // The order in which they were written does not matter.
  publish('2026-12-17', 20);
  publish('2026-12-01', 10);

  const place = { fullAddress: 'Склад', point: { lat: 55.77, lon: 37.6 } };
  const request = { from: place, to: place, direction: 'mow_kgd', mainlineMode: 'auto', places: [{ weightKg: 100 }] };
  const { quote } = await answerOf(calculatorRoutes(sample).request('/quarn-calculator/quote', post(request)));
  const mainline = isRecord(quote) ? rowsOf(quote.lines).find((line) => line.key === 'mainline') : null;
  // For 100 kg the line must come to 1000 before the change and 2000 after it. If the line is
  // missing, the amount is undefined and the test fails.
  expect(mainline?.amountRub).toBe(100 * pricePerKg);
});
