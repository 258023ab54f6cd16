import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { fetchFromBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { QuarnReturnsPage } from './QuarnReturnsPage';

/** Answers one address of the server by hand, the others as usual. */
function answer(path: string, reply: (request: () => Promise<Response>) => Promise<Response>): void {
  vi.spyOn(window, 'fetch').mockImplementation((input, init) => {
    const request = () => fetchFromBackend(input, init) ?? Promise.reject(new Error(`No such address: ${input}`));
    return String(input).includes(path) ? reply(request) : request();
  });
}

const session = (title: string) => page.getByRole('button', { name: new RegExp(`^${title}`) });
const status = (text: string) => page.getByRole('status').filter({ hasText: text });

test('of two sessions opened in a row only the second is shown, also when the first answers last', async () => {
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  const { answer: isAnswered, arrive } = later();
  let held = 0;
  let isLate = false;
  answer('/quarn-returns/job?', async (request) => {
    const response = await request();
    if (held++ > 0) return response;
    await isAnswered;
    isLate = true;
    return response;
  });
  await session('Возвраты Самара').click();
  await session('Возвраты Казань').click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  arrive();
  await expect.poll(() => isLate).toBe(true);
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await expect.element(status('Возвраты Самара')).not.toBeInTheDocument();
});

test('a word that the server takes late does not land in a session opened meanwhile', async () => {
  await renderPart(<QuarnReturnsPage auth={sampleAuth('returns')} />);
  await expect.element(status('Возвраты Москва · в БД')).toBeVisible();
  const { answer: isAnswered, arrive } = later();
  let isKept = false;
  answer('/quarn-returns/stop-words', async (request) => {
    await isAnswered;
    const response = await request();
    isKept = response.ok;
    return response;
  });
  const tab = page.getByRole('toolbar', { name: 'Листы' }).getByRole('button', { name: 'STOP' });
  await tab.click();
  await page.getByPlaceholder('Наименование…').fill('Самокат');
  await page.getByRole('button', { name: 'Добавить STOP' }).click();
  await session('Возвраты Казань').click();
  await expect.element(status('Возвраты Казань · в БД')).toBeVisible();
  await tab.click();
  arrive();
  await expect.poll(() => isKept).toBe(true);
  // The next word of this session comes after it.
  await page.getByPlaceholder('Наименование…').fill('Зонт');
  await page.getByRole('button', { name: 'Добавить STOP' }).click();
  // It stands last, where only a reader who goes there has it drawn.
  const box = page.getByRole('table', { name: 'Лист «STOP»' }).element().closest('[data-scroll-box]');
  const wordsAtEnd = () => {
    box?.scrollIntoView({ block: 'end' });
    box?.scrollTo(0, box.scrollHeight);
    return box?.textContent;
  };
  await expect.poll(wordsAtEnd).toContain('Зонт');
  await expect.element(page.getByRole('row', { name: /Самокат/ })).not.toBeInTheDocument();
});
