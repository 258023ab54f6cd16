/*
 * Drives the whole Wildberries page in a browser against the sample back end, signed in as
 * different sample logins. Tests click and type as people do, and control timing by holding
 * answers back or by putting their own in place of fetch's. watchRequests also records addresses,
 * which lets a test prove how many requests an action caused. Many checks first wait for something
 * visible, because reading counts or text straight away would catch the page before its data is
 * in.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { WireRecord } from '@/lib/wire/record';
import { holdAnswers } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import { WildberriesPage } from './WildberriesPage';
import { getWbJson, postWbJson } from './wbClient';

afterEach(() => vi.restoreAllMocks());

const openPage = (as: SampleLoginName, canUpload = true) =>
  renderPart(<WildberriesPage auth={sampleAuth(as)} canUpload={canUpload} />, { as });
const button = (name: string) => page.getByRole('button', { name, exact: true });
const list = (name: string) => page.getByRole('table', { name, exact: true });
/**
 * During a load the status line has other words, so this matches nothing until the count is in.
 * Waiting for its text therefore also waits for the load to end.
 */
const pager = page.getByRole('status').filter({ hasText: 'Страница' });

/** The addresses that are asked from now on; an answer in place of the back end's stands in for it. */
function watchRequests(answer: (address: string) => Promise<Response> | null = () => null) {
  const send = window.fetch;
  const asked: string[] = [];
  vi.spyOn(window, 'fetch').mockImplementation((input, init) => {
    // Recorded before answer is asked, so a callback that counts requests already finds the
    // present one among them.
    asked.push(String(input));
    return answer(String(input)) ?? send(input, init);
  });
  return asked;
}

// Three tabs means that the returned cargo is missing, since that tab needs an admin of the
// section. The admin login shows that the right to upload brings the delete buttons without the
// imports.
test.each([
  { as: 'marketplace', canUpload: false, tabs: 3, deletes: false, imports: false },
  { as: 'admin', canUpload: true, tabs: 3, deletes: true, imports: false },
  { as: 'marketplaceAdmin', canUpload: true, tabs: 4, deletes: true, imports: true },
] as const)('$as sees the controls of that login', async ({ as, canUpload, tabs, deletes, imports }) => {
  await openPage(as, canUpload);
  // The counts below are read once, without retrying, so the table has to be there first.
  await expect.element(list('Описи')).toBeVisible();
  const count = (name: RegExp) => page.getByRole('button', { name }).elements().length;
  expect(page.getByRole('toolbar', { name: 'Разделы Wildberries' }).getByRole('button').elements()).toHaveLength(tabs);
  expect(count(/^Удалить ведомость/) > 0).toBe(deletes);
  // Number turns the expected flag into a count: false is 0 elements, true is 1.
  expect(page.getByText('Импорт файлов').elements()).toHaveLength(Number(imports));
});

test('rows from before a failure stay below it, and while it is tried again', async () => {
  await openPage('marketplace', false);
  await expect.element(list('Описи')).toBeVisible();
  const retried = later<Response>();
  const refusal = Response.json({ error: 'Сервер занят' }, { status: 500 });
  // The callback may use asked although the same statement declares it, because it runs on the
  // first request, after the assignment. That request finds a length of 1 and is refused; later
  // ones wait for the held answer.
  const asked = watchRequests(() => (asked.length === 1 ? Promise.resolve(refusal) : retried.answer));
  await button('Обновить').click();
  await expect.element(page.getByText('Не удалось загрузить данные Wildberries.')).toBeVisible();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Показаны ранее загруженные данные');
  await expect.element(list('Описи')).toBeVisible();
  await button('Повторить загрузку').click();
  // The retry is still open at this point, so the old table is checked in the middle of the load
  // and not after it.
  await expect.element(page.getByText('Загрузка количества записей…')).toBeVisible();
  await expect.element(list('Описи')).toBeVisible();
  // An inventory number from this made-up answer proves that the old rows give way once the retry
  // succeeds.
  retried.arrive(Response.json({ items: [{ inventoryNumber: '77' }], total: 1 }));
  await expect.element(list('Описи')).toHaveTextContent('77');
});

test('a filter leads back to the first page with one request, and opens the only inventory it finds', async () => {
  await openPage('marketplace', false);
  // The filter has to be set from a page other than the first, or the return to page 1 would prove
  // nothing.
  await button('Далее').click();
  await expect.element(pager).toHaveTextContent('Страница 2 из 3');
  // Watching starts after the paging, so only requests caused by the filter are recorded.
  const asked = watchRequests();
  await page.getByLabelText('Номер короба').fill('28041350002');
  await expect.element(list('Строки')).toHaveTextContent('28041350002');
  const [first, ...others] = asked.map((address) => new URL(address, window.location.href).searchParams);
  expect([first?.get('page'), first?.get('boxId')]).toEqual(['1', '28041350002']);
  // Exactly one request may follow the filtered list, and its limit of 15000 marks it as the one
  // for lines. A second list request would add another entry and fail the comparison.
  expect(others.map((query) => query.get('limit'))).toEqual(['15000']);

  // Between two words nothing changes yet.
  await userEvent.type(page.getByLabelText('Номер короба'), ' ');
  await expect.element(list('Строки')).toBeVisible();
});

test('lines are asked for once, and again after a failure or other filters', async () => {
  await openPage('marketplace', false);
  const row = list('Описи')
    .getByRole('button', { name: /^\d{7}/ })
    .first();
  await expect.element(row).toBeVisible();
  // Only the first request for lines is refused; for the rest the callback gives null and the real
  // fetch answers. lineRequests is declared further down, which works because nothing calls it
  // before the row is clicked.
  const asked = watchRequests((address) =>
    address.includes('limit=15000') && lineRequests().length === 1
      ? Promise.resolve(Response.json({ error: 'Сервер занят' }, { status: 500 }))
      : null,
  );
  const lineRequests = () => asked.filter((address) => address.includes('limit=15000'));
  await row.click();
  await button('Повторить').click();
  await expect.element(list('Строки')).toBeVisible();
  await row.click();
  await expect.element(list('Строки')).not.toBeInTheDocument();
  await row.click();
  await expect.element(list('Строки')).toBeVisible();
  // The two are the refused request and its retry. Closing the row and opening it again added
  // none.
  expect(lineRequests()).toHaveLength(2);

  // Changing a filter closes the open row. The filter is cleared again, so the same row can be
  // opened under the same filters as before.
  await page.getByLabelText('Дата с').fill('2000-01-01');
  await expect.element(list('Строки')).not.toBeInTheDocument();
  await page.getByLabelText('Дата с').fill('');
  await row.click();
  await expect.element(list('Строки')).toBeVisible();
  // The third request shows that lines loaded before the filters changed are not used again, even
  // though the filters are back to what they were.
  expect(lineRequests()).toHaveLength(3);
});

test('a half-typed entry waits while its author looks something up on another tab', async () => {
  await openPage('marketplaceAdmin');
  await button('Возвращенный груз').click();
  await page.getByLabelText('Номер груза').fill('ГР-1');
  await button('Описи').click();
  // The field is hidden, not removed: the form stays mounted in an Activity, which is what keeps
  // its text.
  await expect.element(page.getByLabelText('Номер груза')).not.toBeVisible();
  await button('Возвращенный груз').click();
  await expect.element(page.getByLabelText('Номер груза')).toHaveValue('ГР-1');
});

test('while the summary is put together the other tabs are at hand', async () => {
  await openPage('marketplace', false);
  await button('Сводная').click();
  await expect.element(list('Сводная')).toBeVisible();
  // Holds the refresh open until the returned function is called, so the change of tab happens
  // while the summary is still loading.
  const letAnswersCome = holdAnswers('summary/refresh');
  await button('Обновить').click();
  await expect.element(button('Загрузка...')).toBeDisabled();
  await button('Описи').click();
  await expect.element(pager).toHaveTextContent('Страница 1 из 3');
  // The reload button is usable here although the summary's refresh has not been answered: loading
  // on one tab does not block another.
  await expect.element(button('Обновить')).toBeEnabled();
  letAnswersCome();
});

test('what ends on one tab closes nothing that is being read on another', async () => {
  await openPage('marketplaceAdmin');
  await button('Возвращенный груз').click();
  await expect.element(list('Возвращенный груз')).toBeVisible();
  await page.getByLabelText('ID короба*').fill('К-1');
  // This part of the address covers both the manual entry and the import, so the two are still
  // running when the tab changes.
  const endBoth = holdAnswers('/wb/returned/');
  await button('Сохранить запись').click();
  await userEvent.upload(page.getByLabelText(/^До 15 файлов/), new File(['x'], 'возврат.csv'));
  await button('Претензии').click();
  await list('Претензии').getByRole('button', { name: /^\d/ }).first().click();
  await expect.element(list('Строки')).toBeVisible();
  endBoth();
  // Waits for the import to have ended; otherwise the check below could pass before the endings
  // had a chance to close anything.
  await expect.element(page.getByText('Идет импорт...')).not.toBeInTheDocument();
  await expect.element(list('Строки')).toBeVisible();
});

test('a refused entry still says so when an import ends, and the next one is kept while the first is saved', async () => {
  await openPage('marketplaceAdmin');
  await button('Возвращенный груз').click();
  await expect.element(list('Возвращенный груз')).toBeVisible();
  // Keeps the import running while the empty entry is refused, so that its end comes after the
  // message.
  const endImport = holdAnswers('/import');
  await userEvent.upload(page.getByLabelText(/^До 15 файлов/), new File(['x'], 'возврат.csv'));
  await expect.element(page.getByText('Идет импорт...')).toBeVisible();
  await button('Сохранить запись').click();
  const refusal = page.getByText('Укажите ID короба');
  await expect.element(refusal).toBeVisible();
  endImport();
  await expect.element(page.getByText('Идет импорт...')).not.toBeInTheDocument();
  // The end of the import must not wipe a message that belongs to the entry form.
  await expect.element(refusal).toBeVisible();

  const box = page.getByLabelText('ID короба*');
  await box.fill('К-1');
  const endSaving = holdAnswers('returned/manual');
  await button('Сохранить запись').click();
  await expect.element(button('Сохранить запись')).toBeDisabled();
  // The field accepts text while the button is disabled. К-2 is typed during the saving of К-1,
  // and the end of that saving must not clear it.
  await box.fill('К-2');
  endSaving();
  await expect.element(button('Сохранить запись')).toBeEnabled();
  await expect.element(box).toHaveValue('К-2');
});

test('the claims of a deleted file are in no summary, and the tiles tell so while one of them narrows the table', async () => {
  await openPage('marketplaceAdmin');
  await button('Сводная').click();
  const all = page.getByRole('button', { name: /^Все Кол-во/ });
  // A function, so that each call and each round of the poll reads the tile's present text.
  const whole = () => all.element().textContent;
  // The total is compared as text later, so it is read only when a digit has arrived.
  await expect.element(all).toHaveTextContent(/Кол-во мест: \d/);
  const before = whole();
  // Answers the browser's confirmation with yes.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  const deleteClaims = async () => {
    await button('Претензии').click();
    await page
      .getByRole('button', { name: /^Удалить ревизию/ })
      .first()
      .click();
    // While one deletion runs the delete buttons of all rows are disabled, so an enabled one is
    // awaited before going on.
    await expect.element(page.getByRole('button', { name: /^Удалить ревизию/ }).first()).toBeEnabled();
  };
  await deleteClaims();
  await button('Сводная').click();
  await expect.element(all).toHaveTextContent(/Кол-во мест: \d/);
  const shorter = whole();
  // The total has changed after a mere return to the summary, without a press on the reload
  // button.
  expect(shorter).not.toBe(before);

  // From here one tile narrows the table, and the total in the first tile must still follow a
  // change in the data.
  await page.getByRole('button', { name: /^Нет в описях/ }).click();
  await expect.element(page.getByRole('button', { name: /^Нет в описях/ })).toHaveAttribute('aria-pressed', 'true');
  const [newest] = (await getWbJson(sampleAuth('marketplaceAdmin'), 'claims', { view: 'summary' }))
    .items as WireRecord[];
  const revision = { revisionId: newest?.revisionId };
  // Deletes through the client and not through the page, so the page is not told and has to find
  // out by the reload that follows.
  await postWbJson(sampleAuth('marketplaceAdmin'), 'claims/delete-revision', revision, '');
  await button('Обновить').click();
  await expect.poll(whole).not.toBe(shorter);
});

test('the next page of the summary begins at its top', async () => {
  await openPage('marketplace', false);
  await button('Сводная').click();
  await expect.element(list('Сводная')).toBeVisible();
  const box = list('Сводная').element().closest('[data-scroll-box]');
  box?.scrollTo(0, 1000);
  // Makes sure that the box really scrolled; in a box too short to scroll, the final check for 0
  // would pass without proving anything.
  expect(box?.scrollTop).toBeGreaterThan(0);
  await button('Далее').click();
  await expect.element(pager).toHaveTextContent('Страница 2');
  await expect.poll(() => box?.scrollTop).toBe(0);
});

test('what one login has begun, and what has failed there, is gone with it', async () => {
  const { rerender } = await openPage('marketplaceAdmin');
  await button('Возвращенный груз').click();
  await button('Сохранить запись').click();
  await expect.element(page.getByText('Укажите ID короба')).toBeVisible();
  await page.getByLabelText('Номер груза').fill('ГР-1');
  // Another login gives the workplace another key, so React mounts it afresh instead of updating
  // it.
  await rerender(<WildberriesPage auth={sampleAuth('admin')} canUpload />);
  await expect.element(list('Описи')).toBeVisible();
  await expect.element(page.getByText('Укажите ID короба')).not.toBeInTheDocument();
  // This login has no tab for returned cargo, but with the right to upload the entry form is still
  // mounted, hidden, so its field can be read.
  await expect.element(page.getByLabelText('Номер груза')).toHaveValue('');
});
