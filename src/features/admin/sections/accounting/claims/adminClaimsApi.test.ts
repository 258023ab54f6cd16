/*
 * Feeds canned answers through a stubbed `fetch` and checks the text with which a failed claim
 * decision is rejected.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { postAdminClaimUpdate } from './adminClaimsApi';

afterEach(() => vi.unstubAllGlobals());

// Status 200 alone proves nothing: a web page instead of JSON must reject too, with the caller's
// own words.
test.each([
  [200, '<!doctype html><title>Портал</title>', 'Решение не сохранено'],
  [413, '<h1>Too large</h1>', 'Файл или запрос слишком большой (лимит размера)'],
  [502, '<h1>Bad gateway</h1>', 'Ошибка 502'],
  [409, '{"error":"Уже решена"}', 'Уже решена'],
  [500, '', 'Решение не сохранено'],
])('a decision answered with %i and %j is not stored, and says "%s"', async (status, body, text) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status }));
  const decision = { action: 'delete', claimId: 7 } as const;
  await expect(postAdminClaimUpdate('t', decision, 'Решение не сохранено')).rejects.toThrow(text);
});
