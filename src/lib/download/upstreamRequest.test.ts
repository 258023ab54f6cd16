import { expect, test } from 'vitest';
import { buildClientCurl, buildUpstreamFileRequest, maskCredentials } from './upstreamRequest';

test.each([
  ["--header 'Auth: Basic a@b.test:it'\\''s' \\\n  --next", "--header 'Auth: Basic ***' \\\n  --next"],
  ['-H "authorization: Bearer abc.def" -H "Accept: */*"', '-H "authorization: Bearer ***" -H "Accept: */*"'],
  ['{"Authorization": "Basic YTpi", "number": "1"}', '{"Authorization": "Basic ***", "number": "1"}'],
  ['{"login":"a","password":"pa\\"ss"}', '{"login":"a","password":"***"}'],
  ['> Authorization: Basic YTpi\n> Host: a', '> Authorization: Basic ***\n> Host: a'],
  ['http://user:p@ss@1c.test:8080/x', 'http://***@1c.test:8080/x'],
  ['-H "Authorization: Bearer <adminToken>"', '-H "Authorization: Bearer <adminToken>"'],
  ['Автор: Иванов, https://1c.test:443/a@b', 'Автор: Иванов, https://1c.test:443/a@b'],
])('masks %j', (text, masked) => {
  expect(maskCredentials(text)).toBe(masked);
  expect(maskCredentials(masked)).toBe(masked);
});

test('the command lines can be pasted into a shell as they stand', () => {
  const { auth_mode, upstream_curl } = buildUpstreamFileRequest({ metod: 'Счет', number: "1'2", inn: ' 7701 ' });
  expect(auth_mode).toBe('service');
  const [address, account] = upstream_curl.split(' \\\n');
  expect(address).toMatch(/GetFile\?metod=%D0%A1%D1%87%D0%B5%D1%82&Number=1%272&INN=7701'$/);
  expect(account).toBe("  --header 'Auth: Basic <PEREVOZKI_SERVICE_LOGIN>:<PEREVOZKI_SERVICE_PASSWORD>'");
  expect(maskCredentials(upstream_curl)).toBe(upstream_curl);
  expect(buildClientCurl('/api/download', { number: "1'2" }).split('\n').at(-1)).toBe(
    `  --data '{"number":"1'\\''2"}'`,
  );
});
