import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetchDocumentWithDebug } from './documentDownload';

const send = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.stubGlobal('fetch', send);
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetAllMocks();
});

const auth = { login: 'a@b.test', password: "qwe'rty", inn: '7701' };
const answer = (status: number, body: unknown) =>
  new Response(typeof body === 'string' ? body : JSON.stringify(body), { status });

test.each([
  [404, { error: 'File not found' }, 'Файл не найден'],
  [404, {}, 'Документ не найден'],
  [400, { error: 'file not found' }, 'file not found'],
  [403, { message: ' Нет доступа ', error: 'forbidden' }, 'Нет доступа'],
  [409, {}, 'Не удалось получить документ'],
  [502, { message: 'upstream' }, 'Ошибка сервера'],
  [504, '<html>', 'Ошибка сервера (таймаут)'],
  [200, '<html>', 'Некорректный ответ API'],
  [200, { data: 'QQ==' }, 'Документ не найден'],
  [200, { data: '!', name: 'a.pdf' }, 'Не удалось расшифровать документ'],
])('an answer %i with %j is refused with "%s"', async (status, body, error) => {
  send.mockResolvedValue(answer(status, body));
  expect(await fetchDocumentWithDebug(auth, { metod: 'Счет', number: '000123456' })).toMatchObject({
    ok: false,
    status,
    error,
    debug: { ok: false, httpStatus: status },
  });
});

test('a lost connection is told in Russian', async () => {
  send.mockRejectedValue(new TypeError('Failed to fetch'));
  expect(await fetchDocumentWithDebug(auth, { metod: 'ЭР', number: '1' })).toMatchObject({
    status: 0,
    error: 'Нет связи с сервером. Проверьте интернет и повторите.',
    debug: { error: 'network', message: 'Failed to fetch' },
  });
});

test('a document arrives under a Latin name, asked for with the company of the account', async () => {
  send.mockResolvedValue(answer(200, { data: 'JVBERg', name: 'Счёт_Щ-0001.pdf' }));
  const result = await fetchDocumentWithDebug(auth, { metod: 'Счет', number: '1', inn: '9999', dateDoc: '' });
  expect(result).toMatchObject({ ok: true, fileName: 'Schet_Shch-0001.pdf', isHtml: false });
  expect(result.blob?.type).toBe('application/pdf');
  expect(await result.blob?.text()).toBe('%PDF');
  const body = JSON.parse(String(send.mock.calls[0]?.[1]?.body));
  expect(body).toEqual({ login: 'a@b.test', password: "qwe'rty", metod: 'Счет', number: '1', inn: '7701' });
});

test('without credentials only the request is sent', async () => {
  send.mockResolvedValue(answer(404, {}));
  const request = { metod: 'Договор', number: '5', dateDog: '2026-03-05T00:00:00', inn: '7701' };
  await fetchDocumentWithDebug(null, request);
  expect(JSON.parse(String(send.mock.calls[0]?.[1]?.body))).toEqual(request);
});

test('the record of the exchange shows no credential, whoever wrote it', async () => {
  const told = {
    upstream_curl: "curl 'https://root:secret@1c.test/' --header 'Auth: Basic boss@firm.test:secret'",
    upstream_url: '',
    headers: [{ Authorization: 'Basic secret' }],
  };
  send.mockResolvedValue(answer(500, { error: 'Сбой', debug: told }));
  const { debug } = await fetchDocumentWithDebug(auth, { metod: 'АПП', number: '000123456' });
  expect(debug).toMatchObject({
    auth_mode: 'quarn',
    error: 'Сбой',
    client_body: { login: 'a@b.test', password: '***' },
    upstream_curl: "curl 'https://***@1c.test/' --header 'Auth: Basic ***'",
    upstream_url: expect.stringContaining('GetFile?metod=%D0%90%D0%9F%D0%9F&Number=000123456'),
  });
  expect(JSON.stringify(debug)).not.toMatch(/secret|rty/);
});
