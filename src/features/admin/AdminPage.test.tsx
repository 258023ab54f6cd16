/*
 * Drives the console page in a browser against a test back end and checks which section is lit,
 * what the address says and when the user is asked or signed out. The tests set the address,
 * render with a token for a sample login, then act through buttons, keys and window events.
 * Answers can be held or made to fail, which exposes the states in between.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { readQuery } from '@/lib/browser/address';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { AdminPage } from './AdminPage';

/**
 * The exact match matters: some labels may be part of longer ones.
 */
const tab = (name: string) => page.getByRole('button', { name, exact: true });
const expectLit = (name: string) => expect.element(tab(name)).toHaveAttribute('aria-current', 'true');

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * The address has to be set before rendering, since the page picks its first section from it.
 */
async function openConsole(query: string, login: string = SAMPLE_LOGINS.admin.login) {
  history.replaceState(null, '', `?${query}`);
  const onLogout = vi.fn();
  const adminToken = issueConsoleToken(login);
  await renderPart(<AdminPage adminToken={adminToken} sandboxSession={null} onBack={vi.fn()} onLogout={onLogout} />);
  return onLogout;
}

test('an ordinary administrator is led from a special section to the users', async () => {
  const answer = holdAnswers();
  await openConsole('admin=pnl', SAMPLE_LOGINS.manager.login);
  // While the answers are held the rank is unknown, so the address must not be corrected yet.
  expect(readQuery('admin')).toBe('pnl');
  answer();
  await expectLit('Справочник пользователей');
  expect([readQuery('admin'), localStorage.getItem('quarn.admin.tab')]).toEqual(['users', 'users']);
  await expect.element(tab('Отчёт')).toBeVisible();
  for (const special of ['PNL', 'Бухгалтерия', 'Претензии', 'Пресеты ролей']) expect(tab(special).query()).toBeNull();
});

test('a superadministrator whose rank nobody could tell at first gets the special tabs without a reload', async () => {
  // Animation frames stay real, so the loop below can wait for one between the steps of the faked
  // clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  useBackend({ failing: ['/api/admin-me'] });
  await openConsole('admin=presets');
  await expectLit('Справочник пользователей');
  useBackend({});
  // The back end works again by now, so if no request comes in the 50 seconds that follow, it is
  // because the page is hidden.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  const requests = vi.spyOn(window, 'fetch');
  for (const _ of Array(5)) {
    await vi.advanceTimersByTimeAsync(10_000);
    await new Promise(requestAnimationFrame);
  }
  expect(requests).not.toHaveBeenCalledWith('/api/admin-me', expect.anything());
  hidden.mockReturnValue(false);
  await vi.advanceTimersByTimeAsync(10_000);
  await expect.element(tab('PNL')).toBeVisible();
});

// Claims are a part of accounting: both buttons are lit, and the address is rewritten to the outer
// section.
test('the claims lie among the accounting', async () => {
  await openConsole('admin=claims');
  await expectLit('Бухгалтерия');
  await expectLit('Претензии');
  expect(readQuery('admin')).toBe('accounting');
});

// An unknown name in the address gives way to the stored tab, and the address is then corrected.
// The equal history length proves that entries are replaced, not added.
test('the tab follows storage, address and keys, and adds nothing to the history', async () => {
  localStorage.setItem('quarn.admin.tab', 'legal');
  const { length } = history;
  await openConsole('admin=unknown');
  await expectLit('Оферта и согласие');
  expect(readQuery('admin')).toBe('legal');

  tab('Оферта и согласие').element().focus();
  // The arrow moves the focus to the neighbour on the left; Enter opens it.
  await userEvent.keyboard('{ArrowLeft}{Enter}');
  await expectLit('Здоровье интеграций');
  expect([readQuery('admin'), history.length]).toEqual(['integrations', length]);

  history.replaceState(null, '', '?admin=media');
  window.dispatchEvent(new PopStateEvent('popstate'));
  await expectLit('SEO / AEO / GEO');
  // An address that names no section leaves the current one open.
  history.replaceState(null, '', '?');
  window.dispatchEvent(new PopStateEvent('popstate'));
  await expectLit('SEO / AEO / GEO');
});

// Two refused moves make two questions and keep the text. Clicking the section that is already
// open asks nothing, and the accepted move brings the total to three.
test('what is typed and not saved asks before another tab takes its place', async () => {
  await openConsole('admin=presets');
  const name = page.getByLabelText('Название');
  await name.fill('Ночная смена');
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  // Some rights in the form are called like tabs.
  const topTab = (label: string) => page.getByRole('toolbar', { name: 'Разделы' }).getByRole('button', { name: label });
  await tab('Справочник паромов').click();
  await topTab('Претензии').click();
  await expect.element(name).toHaveValue('Ночная смена');
  expect([readQuery('admin'), question.mock.calls.length]).toEqual(['presets', 2]);
  await tab('Пресеты ролей').click();
  question.mockReturnValue(true);
  await topTab('Бухгалтерия').click();
  await expectLit('Бухгалтерия');
  // The refused click on the claims left no trace: accounting opens without them.
  await expect.element(topTab('Претензии')).not.toHaveAttribute('aria-current');
  await topTab('Справочники').click();
  await tab('Пресеты ролей').click();
  // The draft was given up with the accepted move, so the form comes back empty, and leaving the
  // accounting raised no further question.
  await expect.element(name).toHaveValue('');
  expect(question).toHaveBeenCalledTimes(3);
});

test.each([
  {
    what: 'a preset',
    query: 'admin=presets',
    edit: () => page.getByLabelText('Название').fill('Ночная смена'),
    save: 'Добавить',
  },
  {
    what: 'the rights of a user',
    query: 'admin=users',
    edit: async () => {
      const users = page.getByRole('button', { name: /^Права пользователя/ });
      await users.first().click();
      await tab('Руководитель').click();
    },
    save: 'Сохранить',
  },
])('a save on its way is lost with the page, but not with its tab: $what', async ({ query, edit, save }) => {
  // dispatchEvent returns false when a listener cancels the event, so false means that the page
  // objects to being closed.
  const mayClose = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  await openConsole(query);
  await edit();
  const question = vi.spyOn(window, 'confirm');
  // Held from here on, after the section has loaded, so that it is the save that stays pending.
  const answer = holdAnswers('/api/admin-');
  await tab(save).click();
  await tab('Справочник паромов').click();
  await expectLit('Справочник паромов');
  expect(question).not.toHaveBeenCalled();
  // The section has changed, yet the pending save still guards the page; the guard goes once the
  // answer is in.
  expect(mayClose()).toBe(false);
  answer();
  await expect.poll(mayClose).toBe(true);
});

// The message has to outlive the section that raised it, and goes when the user hides it.
test('what a section reports stays in sight on other tabs until it is read', async () => {
  useBackend({ failing: ['/api/admin-users'] });
  await openConsole('admin=users');
  const line = page.getByRole('alert').first();
  await expect.element(line).toBeVisible();
  await tab('Песочница').click();
  await expect.element(page.getByText('Нет данных сессии для песочницы')).toBeVisible();
  await expect.element(line).toBeVisible();
  await page.getByRole('button', { name: 'Скрыть сообщение' }).click();
  expect(page.getByRole('alert').query()).toBeNull();
});

// The driver's token is not accepted here; the page must report this exactly once, with the reason
// expired.
test('a section that the session no longer opens ends it', async () => {
  const onLogout = await openConsole('admin=users', SAMPLE_LOGINS.driver.login);
  await expect.poll(() => onLogout.mock.calls).toEqual([['expired']]);
});
