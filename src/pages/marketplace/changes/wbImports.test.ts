/*
 * Runs importWbFiles against a stubbed fetch that gives out prepared responses. Each response
 * stands for one file, named by its place from 1.csv on, so the expected messages can be matched
 * to the answers by number. Covered are the counts, the rebuild flag and the wording of failures.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { importWbFiles } from './wbImports';

// Otherwise the stubbed fetch would stay in place for later tests.
afterEach(() => vi.unstubAllGlobals());

const AUTH = { login: 'wb_admin', password: 'secret' };

function importInto(answers: readonly Response[]) {
  const send = vi.fn<typeof fetch>();
  // Answers are used up in the order of the calls, which fits the files because they are sent one
  // at a time.
  for (const answer of answers) send.mockResolvedValueOnce(answer);
  vi.stubGlobal('fetch', send);
  const files = answers.map((_, place) => new File(['x'], `${place + 1}.csv`));
  return importWbFiles(AUTH, 'inbound', files, 'append');
}

test('a refused file stops no other, and each says why in the words of whoever answered', async () => {
  const result = await importInto([
    Response.json({ summaryRebuildAsync: true }),
    new Response('<h1>Too large</h1>', { status: 413 }),
    Response.json({ error: ' Нет колонки ', request_id: 'r-7' }, { status: 422 }),
    new Response('<h1>Bad\n\n gateway</h1>', { status: 502 }),
    Response.json({}, { status: 500 }),
    new Response('<!doctype html><title>Портал</title>'),
  ]);
  // Six files less five failures leave one done; the rebuild flag comes from the first answer.
  expect(result).toMatchObject({ done: 1, rebuild: true });
  // The blanks around the error text are trimmed, the line breaks of the 502 page shrink to one
  // blank, and the page of the last answer is not quoted because its status is below 400.
  expect(result.message?.split('\n')).toEqual([
    'Готово: 1 из 6. Ошибки:',
    expect.stringMatching(/^«2\.csv»: 413 — тело запроса слишком большое/),
    '«3.csv»: Нет колонки [r-7]',
    '«4.csv»: <h1>Bad gateway</h1>',
    '«5.csv»: HTTP 500',
    '«6.csv»: Не удалось выполнить запрос. Попробуйте позже.',
  ]);
});

test('without a single success nothing is said to be done; without a failure there is nothing to tell', async () => {
  expect(await importInto([Response.json({}, { status: 500 })])).toEqual({
    done: 0,
    rebuild: false,
    message: '«1.csv»: HTTP 500',
  });
  // Success without summaryRebuildAsync leaves rebuild false.
  expect(await importInto([Response.json({})])).toEqual({ done: 1, rebuild: false, message: null });
});
