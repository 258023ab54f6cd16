/*
 * Checks how the administrator's requests are built and how their answers are read, with `fetch`
 * replaced by a fixed answer. The same helper serves the customer search and the document
 * download.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { adminRequest, buildAdminQuery, isExpired } from './adminRequest';
import { searchCustomerDirectory } from './customerDirectory';
import { requestDocumentDownload } from './requestDocumentDownload';

afterEach(() => void vi.unstubAllGlobals());

/** Every request gets this answer. */
function answer(body: unknown, status = 200) {
  // The unused parameters give the recorded calls their types, so the tests can read the path and
  // headers.
  const fetch = vi.fn(async (_path: string, _init: RequestInit) => Response.json(body, { status }));
  vi.stubGlobal('fetch', fetch);
  return fetch;
}

test('a query leaves out what is not given', () => {
  // Zero is a given value and stays; only undefined and empty text drop out.
  expect(buildAdminQuery({ limit: 0, q: 'два слова', action: '', from: undefined })).toBe(
    '?limit=0&q=%D0%B4%D0%B2%D0%B0+%D1%81%D0%BB%D0%BE%D0%B2%D0%B0',
  );
  expect(buildAdminQuery({ q: '' })).toBe('');
});

test('an answer that is no object is an empty one, and only a refused token ends the session', async () => {
  const fetch = answer(['list']);
  expect(await adminRequest('secret', '/api/x', { failure: 'Ошибка' })).toEqual({});
  expect(fetch.mock.lastCall?.[1].headers).toEqual({ Authorization: 'Bearer secret' });
  for (const status of [401, 403]) {
    answer({}, status);
    const failure = await adminRequest('secret', '/api/x', { failure: 'Ошибка' }).catch((thrown: unknown) => thrown);
    expect(failure).toMatchObject({ message: 'Ошибка', status });
    expect(isExpired(failure)).toBe(status === 401);
  }
});

// The text is trimmed first. One letter counts as no search and asks for 2000 customers, while
// «39» is sent with a limit of 500 unless the caller names one.
test.each([
  [{}, 'q=&limit=2000'],
  [{ q: ' я ' }, 'q=&limit=2000'],
  [{ q: ' 39 ' }, 'q=39&limit=500'],
  [{ q: '39', limit: 200 }, 'q=39&limit=200'],
])('customers are searched by %j with %s', async (search, query) => {
  // A numeric `inn` must come out as text, and null as an empty string.
  const fetch = answer({ customers: [{ inn: 3906204178, customer_name: 'Янтарь', email: null }] });
  expect(await searchCustomerDirectory('', search)).toEqual([
    { inn: '3906204178', customer_name: 'Янтарь', email: '' },
  ]);
  expect(fetch.mock.lastCall?.[0]).toBe(`/api/admin-customers-search?${query}`);
});

// A blank `error` gives way to `message`, and a filled one goes before it. A successful status
// without a document is a failure too.
test.each([
  [404, { error: ' ', message: 'Нет файла' }, 'Нет файла'],
  [404, { error: 'Нет акта', message: 'Нет файла' }, 'Нет акта'],
  [500, null, 'Не удалось получить документ'],
  [200, { name: 'Акт.pdf' }, 'Документ не найден'],
])('a document that comes as %i %j is missing: %s', async (status, body, text) => {
  answer(body, status);
  await expect(requestDocumentDownload('', { metod: 'АктСверки', number: '1' })).rejects.toThrow(text);
});
