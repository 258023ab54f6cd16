/*
 * Runs both journals in a browser against the sample backend: loading, narrowing, marking, failure
 * with a retry, and the note at the reading limit. The tests look at the page and, for the first
 * one, at the requests sent, so they cover the sections, the shared card and the loading together.
 * Entries of the error journal are made by the tests themselves, by asking for a route that does
 * not exist.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AuditLogSection } from './AuditLogSection';
import { highlightMatches } from './highlightMatches';
import { RequestErrorLogSection } from './RequestErrorLogSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.manager.login);
const refresh = page.getByRole('button', { name: 'Обновить' });
/**
 * The heading is a row as well, so nth(1) is the first entry.
 */
const rows = page.getByRole('table').getByRole('row');
const marks = () => [...document.querySelectorAll('mark')].map(({ textContent }) => textContent);

// Takes the spy off fetch again, so that calls do not add up across tests.
afterEach(() => vi.restoreAllMocks());

test('the journal of changes loads on request only, while what is typed is marked at once', async () => {
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<AuditLogSection adminToken={TOKEN} />);
  await expect.element(rows.nth(1)).toBeVisible();
  // Spaces and capitals are on purpose: the mark must still find "wb_admin", and the request must
  // carry the term trimmed but with its letter case kept.
  await page.getByRole('searchbox').fill(' WB_admin ');
  await page.getByLabelText('Фильтр по действию').selectOptions('Изменение');
  await page.getByLabelText('Фильтр по типу объекта').selectOptions('Пользователь');
  await page.getByLabelText('Дата начала периода').fill('2020-01-31');
  await expect.poll(marks).toContain('wb_admin');
  // Four filters have been changed by now, yet only the first load has been sent.
  expect(requests.mock.calls.map(([path]) => path)).toEqual(['/api/admin-audit-log?limit=200']);

  await refresh.click();
  await expect.element(rows.nth(1)).toHaveTextContent('Изменениеwb_admin');
  // The one row left without the login is the heading, so the filter has taken effect on all
  // entries.
  await expect.poll(() => rows.filter({ hasNotText: 'wb_admin' }).elements()).toHaveLength(1);
  // The end date was left empty and is therefore missing from the address.
  expect(requests.mock.lastCall?.[0]).toBe(
    '/api/admin-audit-log?limit=200&q=WB_admin&action=user_update&target_type=user&from=2020-01-31',
  );
});

test('a journal that could not be loaded says so, and has nothing to export', async () => {
  useBackend({ failing: ['/api/admin-audit-log'] });
  await renderPart(<AuditLogSection adminToken={TOKEN} />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не удалось загрузить журнал действий');
  // The text for an empty journal must not appear after a failure, since it would give a wrong
  // reason.
  expect(page.getByText(/миграция 017/).query()).toBeNull();
  const exporting = page.getByRole('button', { name: 'Экспорт CSV' });
  await expect.element(exporting).toBeDisabled();
  // Lets the backend answer again, so the retry can succeed and the export becomes available.
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(exporting).toBeEnabled();
});

test('a journal that goes on says so', async () => {
  // Each of these calls fails and leaves an entry, which brings the journal up to the 200 that one
  // load reads.
  await Promise.all(Array.from({ length: 200 }, () => fetch('/api/nowhere')));
  await renderPart(<RequestErrorLogSection adminToken={TOKEN} />);
  const end = page.getByText('Показаны последние 200 записей. Сузьте период.');
  await expect.element(end).toBeVisible();
  // Few enough entries have this path for the note to go, but at least one remains.
  await page.getByRole('searchbox').fill('/api/perevozki');
  await refresh.click();
  await expect.poll(() => end.query()).toBeNull();
  await expect.element(rows.nth(1)).toBeVisible();
});

test('a failed request is found by its status and path', async () => {
  // The query is there to show that it is not kept: the row below has the bare path, and the later
  // search for "secret" finds nothing.
  await fetch('/api/nowhere?password=secret');
  await renderPart(<RequestErrorLogSection adminToken={TOKEN} />);
  await page.getByLabelText('Фильтр по коду ответа').selectOptions('404 — Не найдено');
  await page.getByRole('searchbox').fill('/api/no');
  // Enter submits the toolbar's form, without the button.
  await userEvent.keyboard('{Enter}');
  await expect.element(rows.nth(1)).toHaveTextContent('GET404/api/nowhereAPI route not found—');
  // The heading and one entry.
  await expect.poll(() => rows.elements()).toHaveLength(2);
  expect(marks()).toEqual(['/api/no']);
  await page.getByRole('searchbox').fill('secret');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText(/миграция 023/)).toBeVisible();
});

test('signs of a pattern are searched for as they stand', async () => {
  await renderPart(<p>{highlightMatches('a.b (A.B) aXb', 'a.b', 'text')}</p>);
  // An unescaped dot would have marked "aXb" as well.
  expect(marks()).toEqual(['a.b', 'A.B']);
  await renderPart(<p>{highlightMatches('f(x) [1]', '[1]', 'text')}</p>);
  // Read as a pattern, "[1]" would match the digit alone, without its brackets.
  expect(marks()).toContain('[1]');
});
