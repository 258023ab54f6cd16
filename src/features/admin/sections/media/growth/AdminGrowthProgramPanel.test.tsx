/*
 * Drives the growth programme panel in a browser page by its roles and labels, against the test
 * back end. Where a test needs a certain task or view, the address is set before the render.
 * Several tests hold back or replace answers of `fetch` to fix the order in which loads and saves
 * end, so their steps cannot be rearranged freely. A colleague's save goes through the API
 * directly, and the rendered panel learns of it only from the server.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import context from '/docs/SEO_AEO_GEO.md?raw';
import plan from '/docs/seo-aeo-geo-content-factory-2026-09-30.md?raw';
import { AdminGrowthProgramPanel } from './AdminGrowthProgramPanel';
import { fetchMediaProgram, saveGrowthTask } from './growthApi';
import { taskDraft } from './growthDrafts';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const COLLEAGUE = issueConsoleToken(SAMPLE_LOGINS.manager.login);

const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * A locator looks its element up at each use, so it can be shared by the tests and stays valid
 * when the region is closed and opened again.
 */
const detail = page.getByRole('region', { name: 'Детали задачи' });
const tab = (name: string) => page.getByRole('navigation', { name: 'Разделы программы' }).getByRole('button', { name });

/**
 * Changes the query without a page load or a new history entry. Call it before the render, so that
 * the panel starts there.
 */
function openAt(query: string): void {
  history.replaceState(null, '', `?${query}`);
}

/** Another administrator notes something on a task. */
async function saveAsColleague(id: string, notes: string): Promise<void> {
  // The draft is made from a fresh load, so this save builds on the server's present task, while
  // the panel still builds on its earlier one. An unknown id saves nothing.
  const task = (await fetchMediaProgram(COLLEAGUE)).tasks.find((other) => other.id === id);
  if (task) await saveGrowthTask(COLLEAGUE, { ...taskDraft(task), notes });
}

test('edits outlive other tasks, other views and a prolonged session, and meet what a colleague has saved', async () => {
  openAt('program_task=T06');
  const screen = await renderPart(<AdminGrowthProgramPanel adminToken={TOKEN} />);
  await detail.getByLabelText('Заметки').fill('Моя заметка');
  await button(/T08/).click();
  // T08 opens with its own empty notes: the draft of T06 must not leak into another task.
  await expect.element(detail.getByLabelText('Заметки')).toHaveValue('');
  await tab('История').click();
  // The same login with another token. The panel stays mounted and only its prop changes, which
  // must not cost the draft.
  await screen.rerender(<AdminGrowthProgramPanel adminToken={issueConsoleToken(SAMPLE_LOGINS.admin.login, 60_000)} />);
  await tab('Карта программы').click();
  await button(/T06/).click();
  await expect.element(detail.getByLabelText('Заметки')).toHaveValue('Моя заметка');
  await expect.element(detail).toHaveTextContent('Есть несохранённые изменения');

  // This lands after the panel's load, so the panel's own save is now out of date and has to be
  // refused.
  await saveAsColleague('T06', 'Заметка коллеги');
  await detail.getByRole('button', { name: 'Сохранить' }).click();
  await expect.element(detail).toHaveTextContent('Запись уже изменил другой администратор.');
  // The pattern also fixes the order, the server's text before the draft, and allows for blanks
  // between the elements.
  await expect.element(detail).toHaveTextContent(/Сейчас на сервере\s*Заметка коллеги\s*Ваш черновик\s*Моя заметка/);
  await expect.element(detail.getByRole('button', { name: 'Сохранить' })).toBeDisabled();
  // Dropping the draft must show the colleague's text, not the one that was loaded at first.
  await detail.getByRole('button', { name: 'Отменить правки' }).click();
  await expect.element(detail.getByLabelText('Заметки')).toHaveValue('Заметка коллеги');
});

test('a done task needs evidence, and a load begun before its save does not bring the old one back', async () => {
  openAt('program_task=T08');
  await renderPart(<AdminGrowthProgramPanel adminToken={TOKEN} />);
  await detail.getByLabelText('Статус').selectOptions('Готово');
  // This press must not save: the evidence is still empty, and the focus goes to its field.
  await detail.getByRole('button', { name: 'Сохранить' }).click();
  const evidence = detail.getByLabelText('Подтверждение результата · обязательно');
  await expect.element(evidence).toHaveFocus();
  await evidence.fill('Отчёт проверки');

  // The old answer is on its way while the task is saved.
  const old = await fetch('/api/admin-media-program', { headers: { Authorization: `Bearer ${TOKEN}` } });
  // `answer` stays pending until `arrive` is called. Only the next request gets it; those after it
  // go through to the real `fetch`.
  const { answer, arrive } = later<Response>();
  const requests = vi.spyOn(window, 'fetch').mockReturnValueOnce(answer);
  await button('Обновить программу').click();
  // The refresh must have taken the held answer before the save starts, or the save would receive
  // it instead.
  await expect.poll(() => requests.mock.calls.length).toBe(1);
  await detail.getByRole('button', { name: 'Сохранить' }).click();
  await expect.element(detail).toHaveTextContent('Сохранено на сервере');
  arrive(old);
  // The body counts as used once the panel reads the late answer. Without this wait the checks
  // below could pass before it had arrived.
  await expect.poll(() => old.bodyUsed).toBe(true);
  await tab('История').click();
  await expect.element(button('Разметка вопросов на всех страницах ответов')).toBeVisible();
  await expect.element(page.getByRole('region', { name: 'Показатели программы' })).toHaveTextContent('3 / 16');
  requests.mockRestore();
});

test('a channel keeps a web address only', async () => {
  openAt('media_view=channels');
  await renderPart(<AdminGrowthProgramPanel adminToken={TOKEN} />);
  const channel = page.getByRole('region', { name: 'YouTube' });
  const address = channel.getByLabelText('Адрес канала');
  // A well-formed address, so that it is the scheme that gets refused and not the syntax.
  await address.fill('ftp://video.example');
  await channel.getByRole('button', { name: 'Сохранить' }).click();
  await expect.element(channel.getByRole('alert')).toHaveTextContent('Укажите полный адрес с https:// или http://');
  await address.fill('https://video.example/quarn');
  await channel.getByRole('button', { name: 'Сохранить' }).click();
  await expect.element(channel).toHaveTextContent('Сохранено на сервере');
  await expect.element(channel.getByRole('link')).toHaveAttribute('href', 'https://video.example/quarn');
  // `query` answers at once with null, without waiting for a link. The address saved for one
  // channel must not show up at another.
  expect(page.getByRole('region', { name: 'VK' }).getByRole('link').query()).toBeNull();
});

test('without a storage everything can be read, and both documents are saved without a request', async () => {
  // Loaded before `fetch` is replaced, so the mocked answer is the real programme with only the
  // storage fields changed.
  const program = await fetchMediaProgram(TOKEN);
  // Each call builds a new response, because a body can be read only once.
  const requests = vi
    .spyOn(window, 'fetch')
    .mockImplementation(async () => Response.json({ ...program, storage_ready: false, setup_message: 'Ждём базу' }));
  const files: [string, Blob][] = [];
  const made: Blob[] = [];
  // Catches the files on their way out: this mock keeps each blob, and the mocked click pairs the
  // link's `download` name with the latest one. The pairs are right as long as a link is clicked
  // before the next blob is made. No real download starts.
  vi.spyOn(URL, 'createObjectURL').mockImplementation((file) => {
    if (file instanceof Blob) made.push(file);
    return 'blob:file';
  });
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    files.push([this.download, made.at(-1) ?? new Blob()]);
  });
  await renderPart(<AdminGrowthProgramPanel adminToken={TOKEN} />);
  await expect.element(page.getByText('Ждём базу')).toBeVisible();
  await button('Скачать контекст').click();
  await button('Полный план программы').click();
  expect(await Promise.all(files.map(async ([name, file]) => [name, await file.text()]))).toEqual([
    ['SEO_AEO_GEO.md', context],
    ['seo-aeo-geo-content-factory-2026-09-30.md', plan],
  ]);
  // The one request is the load of the programme; the two documents added none.
  expect(requests).toHaveBeenCalledTimes(1);
  await button(/Подтвердить факты о компании Отдел/).click();
  await expect.element(detail.getByLabelText('Заметки')).toBeDisabled();
  await expect.element(detail).toHaveTextContent('Доступен просмотр.');
  vi.restoreAllMocks();
});

test('a failed load says so, and later ones leave the programme on the screen', async () => {
  const failing = vi.spyOn(window, 'fetch').mockResolvedValue(Response.json({ error: 'База занята' }, { status: 503 }));
  await renderPart(<AdminGrowthProgramPanel adminToken={TOKEN} />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('База занята');
  // The real `fetch` has to be back before the retry, or that would fail as well.
  failing.mockRestore();
  await button('Повторить').click();
  await expect.element(page.getByText('В фокусе команды')).toBeVisible();

  // Keeps the refresh pending, so that the disabled button and the programme behind it can be seen
  // together.
  const arrive = holdAnswers('admin-media-program');
  await button('Обновить программу').click();
  await expect.element(button('Обновить программу')).toBeDisabled();
  await expect.element(page.getByText('В фокусе команды')).toBeVisible();
  arrive();
  await expect.element(button('Обновить программу')).toBeEnabled();
});

test('a save that failed while another view was open says so when its task is opened again', async () => {
  openAt('program_task=T06');
  await renderPart(<AdminGrowthProgramPanel adminToken={TOKEN} />);
  await detail.getByLabelText('Заметки').fill('Моя заметка');
  // Set only after the load and the typing, so that it is the save that fails.
  useBackend({ failing: ['/api/admin-media-program'] });
  const answer = holdAnswers('media-program');
  await detail.getByRole('button', { name: 'Сохранить' }).click();
  // Leaves the task while its save is still held, so the failure arrives with no field on the
  // screen to show it.
  await tab('История').click();
  answer();
  await tab('Задачи').click();
  // An enabled field tells that the save has ended; the draft and the reason must both still be
  // there.
  await expect.element(detail.getByLabelText('Заметки')).toBeEnabled();
  await expect.element(detail.getByLabelText('Заметки')).toHaveValue('Моя заметка');
  await expect.element(detail.getByRole('alert')).toBeVisible();
});
