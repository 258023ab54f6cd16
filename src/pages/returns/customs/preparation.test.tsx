/*
 * Presses the prepare button on the real page in a browser, with one address of the test backend
 * answered by hand. Whether papers were made is read from the "Собрано" line: the same text as
 * before means that the earlier papers still stand, another text that new ones took their place.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { fetchFromBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { QuarnReturnsPage } from '../QuarnReturnsPage';

// Otherwise the spy on `window.fetch` would answer in the next test too.
afterEach(() => vi.restoreAllMocks());

const prepare = page.getByRole('button', { name: 'Подготовить ТД' });
const preparedAt = () => page.getByText(/^Собрано/).element().textContent;

/** Answers one address of the server by hand, the others as usual. */
function answer(path: string, reply: (request: Promise<Response>) => Promise<Response>): void {
  vi.spyOn(window, 'fetch').mockImplementation((input, init) => {
    // The backend is asked even when `reply` ignores the result, as both failing replies below do.
    const request = fetchFromBackend(input, init) ?? Promise.reject(new Error(`No such address: ${input}`));
    return String(input).includes(path) ? reply(request) : request;
  });
}

/** A session whose papers have been prepared before. */
async function openPage(): Promise<void> {
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  await expect.element(page.getByText('Возвраты Москва · в БД')).toBeVisible();
}

test.each([
  ['is gone', async () => Response.json({ error: 'Файл не найден' }, { status: 404 }), 'Файл не найден'],
  ['is out of reach', () => Promise.reject(new TypeError('Failed to fetch')), 'Нет связи с сервером'],
])('while the file of a packing list %s, the rows of older papers do not pass for it', async (_how, fail, reason) => {
  await openPage();
  const before = preparedAt();
  answer('job-file-download', fail);
  await prepare.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent(reason);
  expect(preparedAt()).toBe(before);
});

test('they stand in for a packing list without any file, unless parcels have come since', async () => {
  // Read anew at each request, so changing it later alters what the next opening of the session
  // receives.
  let isShort = true;
  answer('/quarn-returns/job?', async (request) => {
    const job = await (await request).json();
    // The stored write-off now has one row fewer than was prepared, so it cannot stand in for the
    // list.
    if (isShort) job.workbook.tdPrepared.writeoffs[0].rows.pop();
    return Response.json({ ...job, files: [] });
  });
  await openPage();
  const before = preparedAt();
  await prepare.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не удалось загрузить УЛ');
  expect(preparedAt()).toBe(before);

  isShort = false;
  await page.getByRole('button', { name: /^Возвраты Москва/ }).click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await expect.element(page.getByText('Возвраты Москва · в БД')).toBeVisible();
  await prepare.click();
  // Polled, because the click returns before the preparation is done.
  await expect.poll(preparedAt).not.toBe(before);
});
