/*
 * Drives the media section in a browser against the test backend: which part opens, what happens
 * to unsaved work, and how late or failed answers are dealt with. Most tests open a part or a plan
 * through the helpers, then hold, fail or watch requests before the click that sends them. The
 * order matters: a hold or a failure set after the click could come too late. Changes by a
 * colleague are made by calling the editor's API directly, past the page.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers, holdRequests, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { changeContentPlan, fetchContentPlan } from './editor/contentEditorApi';
import { MediaSection } from './MediaSection';
import { readMediaSubsection } from './useMediaSubsection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/** As after "Продолжить": of the same administrator, but another text. */
const NEXT_TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login, 3_600_000);

/**
 * A string must match the whole name; otherwise "Медиаплан" would also find "Добавить в
 * медиаплан". The helper for the parts matches loosely, but looks inside the navigation alone.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const part = (name: string) =>
  page.getByRole('navigation', { name: 'Разделы медиа' }).getByRole('button', { name }).click();
const failure = page.getByRole('alert');

/** What has been sent since, read at the time of asking. */
function watchRequests() {
  const requests = vi.spyOn(window, 'fetch');
  // GET stands before the spread, so a method given in init replaces it. A request without a body
  // yields null.
  return (method = 'GET') =>
    requests.mock.calls
      .map(([address, init]) => ({ address: String(address), method: 'GET', ...init }))
      .filter((request) => request.method === method)
      .map(({ address, body }) => ({ address, body: body ? JSON.parse(String(body)) : null }));
}

async function openPart(name: string) {
  const screen = await renderPart(<MediaSection adminToken={TOKEN} />);
  await part(name);
  return screen;
}

/**
 * Returns once the sources and the queue are visible, so that a test does not type into an editor
 * that is still loading.
 */
async function openPlan(name: RegExp) {
  const screen = await openPart('Медиаплан');
  await button(name).click();
  await expect.element(page.getByText('Источники и очередь', { exact: true })).toBeVisible();
  return screen;
}

afterEach(() => vi.restoreAllMocks());

// The columns are the address, the stored part and the part expected. In the last two cases 'news'
// is no part that can be opened: in the address it gives way to the storage, in the storage to the
// programme.
test.each([
  ['the address before the storage', '?media_section=ads', 'checklist', 'ads'],
  ['a link into the programme', '?program_task=T03', 'ads', 'program'],
  ['the storage', '?media_section=news', 'mediaplan', 'mediaplan'],
  ['the programme, when nothing names a part', '', 'news', 'program'],
])('opens %s', (_, address, stored, expected) => {
  history.replaceState(null, '', `/admin${address}`);
  localStorage.setItem('quarn.admin.media.section', stored);
  expect(readMediaSubsection()).toBe(expected);
});

test('another part takes the place of the programme in the address', async () => {
  history.replaceState(null, '', '/admin?media_view=map&program_task=T03');
  await openPart('SEO чек-лист');
  // The whole query is compared, which proves that both media_view and program_task are gone.
  expect(location.search).toBe('?media_section=checklist');
  expect(localStorage.getItem('quarn.admin.media.section')).toBe('checklist');
});

test('what is being written survives a renewed session and a look at another part', async () => {
  const screen = await openPlan(/Негабарит на пароме/);
  const text = page.getByLabelText('Текст (Markdown)');
  await text.fill('Новый текст ');
  const sent = watchRequests();
  // The token is another text, but the selected plan is the same. MediaPlan loads a record by the
  // selection and not by the token, so the editor with its text must stay mounted.
  await screen.rerender(<MediaSection adminToken={NEXT_TOKEN} />);
  await part('SEO чек-лист');
  // Waits until the other part is really drawn; going back at once would prove nothing about a
  // hidden editor.
  await expect.element(page.getByText('Прогресс: 4/9 · осталось 5')).toBeVisible();
  expect(hasUnsavedWork()).toBe(true);
  await part('Медиаплан');
  await expect.element(text).toHaveValue('Новый текст ');

  await button('Сохранить черновик').click();
  await expect.element(page.getByText('Рабочая версия 2.')).toBeVisible();
  await expect.element(text).toHaveValue('Новый текст ');
  expect(hasUnsavedWork()).toBe(false);
  // An array must match in length too, so this is also the proof of a single PATCH. It names
  // revision 1, the one the editor had loaded, and the answer brings revision 2.
  expect(sent('PATCH')).toMatchObject([
    { body: { action: 'save', expected_revision: 1, body_markdown: 'Новый текст ' } },
  ]);
});

test('a note on a task waits while one of its tools is looked at', async () => {
  history.replaceState(null, '', '/admin?program_task=T06');
  await renderPart(<MediaSection adminToken={TOKEN} />);
  const task = page.getByRole('region', { name: 'Детали задачи' });
  await task.getByLabelText('Заметки').fill('Спросить Анну');
  await task.getByRole('button', { name: 'Медиаплан' }).click();
  await expect.element(page.getByText('Запланированные материалы')).toBeVisible();
  // The task has left the address by now, yet the way back must restore both T06 and the note.
  expect(location.search).toBe('?media_section=mediaplan');
  expect(hasUnsavedWork()).toBe(true);
  await part('SEO / AEO / GEO');
  await expect.element(task.getByLabelText('Заметки')).toHaveValue('Спросить Анну');
  expect(new URLSearchParams(location.search).get('program_task')).toBe('T06');
});

test('only the plan that was chosen last opens', async () => {
  await openPart('Медиаплан');
  await expect.element(button(/Негабарит на пароме/)).toBeVisible();
  // Plan 5 is the first of the two clicked. Its answer is held back until the second plan is on
  // the screen, and must then change nothing.
  const answer = holdAnswers('id=5');
  await button(/Негабарит на пароме/).click();
  await button(/Как упаковать груз/).click();
  await expect.element(page.getByLabelText('Адрес статьи')).toHaveValue('kak-upakovat-gruz');
  answer();
  await expect.element(page.getByText('Источники и очередь', { exact: true })).toBeVisible();
  // The same check as before the release: the late record of plan 5 must not have replaced the
  // address of this article.
  await expect.element(page.getByLabelText('Адрес статьи')).toHaveValue('kak-upakovat-gruz');
});

// Nothing has been opened before, so `opened` and `selected` in MediaPlan are both null and no
// editor holds work. That is the case in which openNew may open the created plan by itself.
test('a new plan opens at once; one without a subject is not sent', async () => {
  await openPart('Медиаплан');
  await button('Добавить в медиаплан').click();
  await expect.element(failure).toHaveTextContent('Укажите тему материала');
  await page.getByLabelText('Тема', { exact: true }).fill('Зимние рейсы');
  await button('Дзен').click();
  await userEvent.keyboard('{Tab}');
  await button('Добавить в медиаплан').click();
  await expect.element(page.getByRole('region', { name: 'Зимние рейсы' })).toHaveTextContent('Рабочая версия 1.');
  expect(failure.query()).toBeNull();
  // The channel was chosen in the form; the ticked box in the editor shows that it was saved with
  // the plan.
  await expect.element(page.getByRole('checkbox', { name: 'Дзен' })).toBeChecked();
  await expect.element(page.getByLabelText('Тема', { exact: true })).toHaveValue('');
});

test('a tick in the checklist counts, and goes when it could not be saved', async () => {
  await openPart('SEO чек-лист');
  const item = page.getByRole('button', { name: 'Сделано: Статья о сроках' });
  await item.click();
  await expect.element(page.getByText('Прогресс: 5/9 · осталось 4')).toBeVisible();
  await expect.element(item).toHaveAttribute('aria-pressed', 'true');
  // What was given as its documentation is no address.
  const unsafe = page.getByRole('listitem').filter({ hasText: 'javascript:' });
  // The row must be there first, since a missing row would have no link either.
  await expect.element(unsafe).toBeVisible();
  expect(unsafe.getByRole('link').query()).toBeNull();

  useBackend({ failing: ['/api/admin-media-seo'] });
  // This click would take the tick away. The save is refused, so the item must end up pressed
  // again.
  await item.click();
  await expect.element(failure).toBeVisible();
  await expect.element(item).toHaveAttribute('aria-pressed', 'true');
});

test('what could not be loaded comes with the next try, the editor of a plan too', async () => {
  useBackend({ failing: ['/api/admin-content'] });
  await openPart('Медиаплан');
  await expect.element(failure).toBeVisible();
  // The backend works again before the retry, which must load the list without the part being
  // opened anew.
  useBackend({});
  await button('Повторить').click();
  await button(/Негабарит на пароме/).click();
  await expect.element(page.getByText('Источники и очередь', { exact: true })).toBeVisible();

  // Its record arrives, and nothing of what the editor asks for after it.
  const answers = window.fetch;
  let asked = 0;
  const requests = vi.spyOn(window, 'fetch').mockImplementation((address, init) => {
    // The counter moves only for addresses of plan 3, because && stops at the first false. Request
    // one, the record, passes; request two is rejected as a lost connection would be; later ones
    // pass again.
    if (String(address).includes('editor?id=3') && ++asked === 2)
      return Promise.reject(new TypeError('Failed to fetch'));
    // The fetch kept from before the spy. Calling window.fetch here would enter this mock again
    // without end.
    return answers(address, init);
  });
  await button(/Паром или авто/).click();
  await expect.element(failure).toBeVisible();
  requests.mockRestore();
  await button('Повторить').click();
  await expect.element(page.getByText(/^Рабочая версия 3\./)).toBeVisible();
  expect(failure.query()).toBeNull();
});

// Spaces between thousands are dropped and a comma is the decimal sign. An empty field is sent as
// null, not as 0.
test.each([
  ['15 000', 15_000],
  ['1000,50', 1000.5],
  ['', null],
])('a budget written as "%s" is sent as %s', async (typed, sent) => {
  await openPart('Реклама и интеграции');
  const requests = watchRequests();
  await page.getByLabelText('Партнёр / блогер / площадка *').fill('Радио «Берег»');
  // A wrong amount first: it must be explained at the field. The single POST expected below shows
  // that this attempt sent nothing.
  await page.getByLabelText('Бюджет ₽').fill('15 тыс');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByLabelText('Бюджет ₽')).toHaveAccessibleDescription('Нужно число от 0');
  await page.getByLabelText('Бюджет ₽').fill(typed);
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Блогер / инфлюенсер · Радио «Берег»')).toBeVisible();
  expect(requests('POST')).toMatchObject([{ body: { cost_amount: sent, status: 'planned', contact: '' } }]);
  await expect.element(page.getByLabelText('Бюджет ₽')).toHaveValue('');
});

test('a placement changes its status, and goes only after a question', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await openPart('Реклама и интеграции');
  const row = page.getByRole('listitem').filter({ hasText: 'Щит у терминала' });
  await row.getByRole('combobox').selectOptions('active');
  await expect.element(row).toHaveTextContent('Наружная реклама · Активно · 62 500,5 ₽');
  await row.getByRole('button').click();
  expect(ask).toHaveBeenCalledWith('Удалить запись?');
  // After a "no" the removal returns before its request, so the row is still there.
  await expect.element(row).toBeVisible();
  ask.mockReturnValue(true);
  await row.getByRole('button').click();
  await expect.poll(() => row.query()).toBeNull();
  // Whoever works by key goes on from the list.
  await expect.element(page.getByRole('listitem').first()).toBeVisible();
  // Polled, because the focus need not move in the same moment as the row goes. The list can take
  // it through its tabIndex of -1.
  await expect.poll(() => document.activeElement?.tagName).toBe('UL');
});

test('a new plan does not take the place of a text that is being written', async () => {
  await openPlan(/Негабарит на пароме/);
  await page.getByLabelText('Тема', { exact: true }).fill('Зимние рейсы');
  // The answer to the form is held, so the text below is begun after the form was sent. When the
  // answer comes, openNew asks isHeld, which reads a ref and therefore knows of that text,
  // although the callback itself dates from the time of sending.
  const answer = holdAnswers('admin-content-editor');
  await button('Добавить в медиаплан').click();
  const text = page.getByLabelText('Текст (Markdown)');
  await text.fill('Новый текст');
  answer();
  await expect.element(button(/Зимние рейсы/)).toBeVisible();
  await expect.element(text).toHaveValue('Новый текст');
  await expect.element(page.getByRole('region', { name: /Негабарит на пароме/ })).toBeVisible();
});

test('a plan that cannot be loaded leaves the open one on the screen', async () => {
  await openPlan(/Негабарит на пароме/);
  const text = page.getByLabelText('Текст (Markdown)');
  await text.fill('Новый текст');
  useBackend({ failing: ['/api/admin-content-editor'] });
  await button(/Перевозка 500 кг/).click();
  await expect.element(failure).toBeVisible();
  await expect.element(text).toHaveValue('Новый текст');
  // The failed plan is selected but not shown. Once loading has ended, the mark in the list
  // follows the shown one.
  await expect.element(button(/Негабарит на пароме/)).toHaveAttribute('aria-current', 'true');
  useBackend({});
  // The list itself has no error here, so the retry loads the record of the selected plan.
  await button('Повторить').click();
  await expect.element(page.getByRole('region', { name: /Перевозка 500 кг/ })).toBeVisible();
});

test('an article that is left waits with its text, and a refused save of it is told at once', async () => {
  await openPlan(/Негабарит на пароме/);
  // Found by role, because a plan that was left stays mounted but hidden. The role skips hidden
  // fields, whereas the label would find those of both editors.
  const text = page.getByRole('textbox', { name: 'Текст (Markdown)' });
  await text.fill('Новый текст');
  const { plan } = await fetchContentPlan(TOKEN, 5);
  // Saves plan 5 past the page, so the revision the open editor knows is out of date and its own
  // save will be refused. This must come before the hold, which would otherwise catch these
  // requests as well.
  await changeContentPlan(TOKEN, plan, { action: 'save', plan: { ...plan, author_name: 'Борис' } });
  const answer = holdAnswers('admin-content-editor');
  await button('Сохранить черновик').click();
  // Leaves while the save is pending. As another plan is now the opened one, the refusal is told
  // above the list, with the title of the article it belongs to.
  await button(/Как упаковать груз/).click();
  answer();
  await expect.element(page.getByRole('region', { name: /Как упаковать груз/ })).toBeVisible();
  await expect.element(failure).toHaveTextContent(/«Негабарит на пароме.*»: Материал уже изменили/);
  expect(hasUnsavedWork()).toBe(true);
  // The pattern asks for the note on unsaved changes, so the list must show it for the article
  // that was left.
  await button(/Негабарит на пароме.*Есть несохранённые правки/).click();
  await expect.element(text).toHaveValue('Новый текст');
  await expect.element(failure).toHaveTextContent('Материал уже изменили');
});

test('an article that is worked on waits for it, also when others are looked at meanwhile', async () => {
  await openPlan(/Негабарит на пароме/);
  const text = page.getByRole('textbox', { name: 'Текст (Markdown)' });
  const finish = holdAnswers('admin-content-factory');
  await button('Обработать следующее задание').click();
  await expect.element(text).toBeDisabled();
  // A pattern that none of the addresses contains, set while the first answer is still waiting;
  // finish() releases that one further down.
  holdAnswers('nothing more');
  await button(/Как упаковать груз/).click();
  await expect.element(page.getByRole('region', { name: /Как упаковать груз/ })).toBeVisible();
  await button(/Негабарит на пароме/).click();
  // Still disabled after the detour: the editor was kept with its running work and not loaded
  // afresh.
  await expect.element(text).toBeDisabled();
  finish();
  await expect.element(text).toBeEnabled();
});

// Plan 5 holds unsaved text and plan 2 holds nothing. Going back to 5 therefore drops the editor
// of 2, and the next click on 2 has to fetch it, with the colleague's text. If it were kept, the
// old text would show.
test('a saved article that is opened again shows what a colleague has made of it', async () => {
  await openPlan(/Негабарит на пароме/);
  const text = page.getByRole('textbox', { name: 'Текст (Markdown)' });
  await text.fill('Новый текст');
  await button(/Как упаковать груз/).click();
  await expect.element(text).not.toHaveValue('Новый текст');
  await button(/Негабарит на пароме/).click();
  await expect.element(text).toHaveValue('Новый текст');
  const { plan } = await fetchContentPlan(TOKEN, 2);
  await changeContentPlan(TOKEN, plan, { action: 'save', plan: { ...plan, body_markdown: 'Текст Бориса' } });
  await button(/Как упаковать груз/).click();
  await expect.element(text).toHaveValue('Текст Бориса');
});

test('a refused tick is still told of when another one has been saved after it', async () => {
  await openPart('SEO чек-лист');
  const items = page.getByRole('button', { name: /^Сделано: /, pressed: false });
  await expect.element(items.first()).toBeVisible();
  // The elements are taken once. The locator looks for items that are not pressed, so after the
  // first tick it would find others.
  const [saved, refused] = items.elements() as HTMLElement[];
  // The first tick is held, the second fails meanwhile, and then the first goes through. Of the
  // two ticks one counts, 4 to 5 of 9, and its success must not wipe out the message about the
  // other.
  const answer = holdRequests('checklist');
  saved?.click();
  useBackend({ failing: ['/api/admin-media-seo'] });
  refused?.click();
  await expect.element(failure).toBeVisible();
  useBackend({});
  answer();
  await expect.element(page.getByText('Прогресс: 5/9 · осталось 4')).toBeVisible();
  await expect.element(failure).toBeVisible();
});

test('a status that is chosen while the one before is being saved counts', async () => {
  await openPart('Реклама и интеграции');
  const row = page.getByRole('listitem').filter({ hasText: 'Щит у терминала' });
  await expect.element(row).toBeVisible();
  const sent = watchRequests();
  // Holds the answer to the first choice, so that the second is made while the first is still
  // being saved.
  const answer = holdAnswers('placements');
  await row.getByRole('combobox').selectOptions('active');
  await row.getByRole('combobox').selectOptions('completed');
  answer();
  // Both choices must be sent, in the order in which they were made, so that the last one is what
  // remains. Polled, as the second request may go out only after the first answer.
  await expect.poll(() => sent('PATCH').map(({ body }) => body.status)).toEqual(['active', 'completed']);
  await expect.element(row).toHaveTextContent('Наружная реклама · Завершено');
});
