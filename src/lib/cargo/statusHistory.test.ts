/*
 * Checks how answers of many shapes become ordered status steps, how a lone status value becomes
 * text, and which requests the history of one cargo makes. The step cases hand plain objects to
 * the parser; the request cases replace the global fetch and run the real request code. The fake
 * tells the two forms apart by the login in the body and logs each body in a list that the cases
 * share, so answerWith must come before each scenario.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import type { Perevozka } from './perevozka';
import { cargoStatusText, parseStatusSteps } from './statusChain';
import { fetchCargoStatusHistory } from './statusHistory';

const NORTH: Perevozka = {
  Number: '0000-000123',
  CitySender: 'Калининград',
  CityReceiver: 'Москва',
  INN: '3906123456',
};
const labels = (answer: unknown, cargo = NORTH) => parseStatusSteps(answer, cargo).map((step) => step.label);
/**
 * All share one date, so an expected order cannot come from the dates.
 */
const stages = (...names: string[]) => names.map((Stage) => ({ Stage, Date: '2026-03-05' }));

describe('status steps', () => {
  test.each([
    ['Получена  от заказчика', 'Получена в KGD'],
    ['Упакована', 'Измерена'],
    ['Отправлена в аэропорт', 'Загружена в ТС'],
    ['Улетела', 'Отправлена'],
    ['Готова к вручению', 'Прибыла в MSK'],
    ['Поставлена на доставку в месте прибытия', 'Запланирована доставка'],
    ['Таможня', 'Таможня'],
  ])('%j is the step %j', (stage, label) => {
    expect(labels(stages(stage))).toEqual([label]);
  });

  test('follow the chain, unknown ones after it; empty ones are dropped', () => {
    // The chain ranks the known ones 9, 1 and 4; the two unknown stages share rank 10 and keep
    // their order because toSorted is stable.
    const answer = stages('Таможня', 'Доставлена', 'Получена информация', '—', 'Консолидация', '', 'Осмотр');
    expect(labels(answer)).toEqual(['Получена информация', 'Консолидация', 'Доставлена', 'Таможня', 'Осмотр']);
  });

  test.each(['0001-01-01T00:00:00', '01.01.1900', '1.1.1901'])('with the empty date %s are yet to come', (date) => {
    const answer = [...stages('Улетела'), { Stage: 'Доставлена', Date: date }];
    expect(parseStatusSteps(answer, NORTH).map((step) => step.date)).toEqual(['2026-03-05', '']);
  });

  // The third case has no list under a known name and is found by the search: ДатаЭтапа is a date
  // because date words are tried before этап, and ИмяЭтапа gives the title. The fourth yields 0
  // because the search, unlike a list under a known name, needs two steps.
  test.each([
    ['under an envelope', { Response: { Statuses: stages('Улетела', 'Доставлена') } }, 2],
    ['in a record that comes alone in a list', [{ Number: '123', Statuses: stages('Улетела') }], 1],
    [
      'deep inside, under field names of its own',
      { a: { b: { c: [{ ДатаЭтапа: '1', ИмяЭтапа: 'Улетела' }, { Этап: 'Осмотр' }] } } },
      2,
    ],
    ['deep inside, but only one', { a: { b: [{ name: 'Улетела', date: '1' }] } }, 0],
    ['nowhere', { error: 'нет' }, 0],
  ])('are found %s', (_where, answer, count) => {
    expect(labels(answer)).toHaveLength(count);
  });
});

// Улетела is Отправлена in the chain but В пути here. In the third value Name is dropped as an
// object and the blank Код is passed over, so the next plain text decides.
test.each([
  ['Улетела', 'В пути'],
  [[{ Наименование: 'Доставлена' }], 'Доставлена'],
  [{ Name: { Ref: 1 }, Код: '  ', Вид: 'В пути' }, 'В пути'],
  [7, '7'],
  [null, ''],
])('status value %j reads %j', (value, text) => {
  expect(cargoStatusText(value)).toBe(text);
});

describe('the history of one cargo', () => {
  const auth = { login: 'user', password: 'secret', isRegisteredUser: true as const };
  const bodies: unknown[] = [];

  /** Answers the service form with `service` and the account's own form with `own`. */
  function answerWith(own: () => Response, service: () => Response) {
    bodies.length = 0;
    vi.stubGlobal('fetch', async (_path: string, init: { body: string }) => {
      const body = JSON.parse(init.body);
      bodies.push(body);
      // Called anew for each request: a response body can be read only once, and a throw has to
      // happen inside fetch.
      return 'login' in body ? own() : service();
    });
  }
  afterEach(() => vi.unstubAllGlobals());

  const one = () =>
    Response.json({ Statuses: stages('Улетела'), Packages: [{ Package: 'M1' }], data: { Driver: 'Иванов' } });
  const three = () => Response.json({ Statuses: stages('Улетела', 'Доставлена', 'Консолидация') });

  test('is asked again in the service form when it is short, and the longer one counts', async () => {
    answerWith(one, three);
    expect((await fetchCargoStatusHistory(auth, '0000-000123', NORTH)).steps).toHaveLength(3);
    expect(bodies).toEqual([
      { login: 'user', password: 'secret', number: '000000123', inn: '3906123456', isRegisteredUser: true },
      { number: '000000123', inn: '3906123456' },
    ]);
  });

  test('keeps the account’s own answer when the service form knows no more', async () => {
    // One step against one: the service answer must be longer to win, so a tie keeps the account's
    // own.
    answerWith(one, one);
    const history = await fetchCargoStatusHistory(auth, '123', NORTH);
    expect(history).toMatchObject({ nomenclature: [{ Package: 'M1' }], meta: { driver: 'Иванов', autoReg: '' } });
  });

  test('is the reason why there is none, unless the service form knows it', async () => {
    const refused = () => Response.json([{ error: 'Перевозка закрыта' }]);
    answerWith(refused, () => Response.json({ error: '' }));
    // A refusal that comes with a good status is held back until the service form has been asked,
    // and thrown only if that brings no steps.
    await expect(fetchCargoStatusHistory(auth, '123', NORTH)).rejects.toThrow('Перевозка закрыта');
    answerWith(refused, three);
    expect((await fetchCargoStatusHistory(auth, '123', NORTH)).steps).toHaveLength(3);
    answerWith(one, refused);
    expect((await fetchCargoStatusHistory(auth, '123', NORTH)).steps).toHaveLength(1);
  });

  test('is asked for once in the service form alone', async () => {
    answerWith(three, one);
    // The service answer has a single step, which without the option would cause a second request.
    await fetchCargoStatusHistory(auth, '123', NORTH, { forceServiceAuth: true });
    expect(bodies).toHaveLength(1);
  });

  test.each([
    ['the server’s words', () => Response.json({ error: '', details: 'Нет доступа' }, { status: 403 }), 'Нет доступа'],
    ['the status', () => new Response('<html>', { status: 502 }), 'Ошибка 502'],
    ['words for people when a web page comes', () => new Response('<html>'), 'Не удалось загрузить статусы'],
    [
      'the time limit',
      () => {
        throw new DOMException('late', 'TimeoutError');
      },
      'Превышено время ожидания статусов перевозки',
    ],
  ])('fails with %s', async (_what, answer, message) => {
    // A request that fails outright throws before the service form is asked, so the three steps
    // there cannot help.
    answerWith(answer, three);
    await expect(fetchCargoStatusHistory(auth, '123', NORTH)).rejects.toThrow(message);
  });
});
