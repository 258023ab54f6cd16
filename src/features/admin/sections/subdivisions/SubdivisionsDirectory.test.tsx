/*
 * Runs the subdivision directory in a real browser page against the sample backend, signed in with
 * the sample admin's login. One test follows a row from adding to deletion and then a refused
 * deletion; the other types a new name while a save is still pending.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { SubdivisionsDirectory } from './SubdivisionsDirectory';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/**
 * A locator is looked up anew at each use, so the same call can check that a row appears and later
 * that it is gone.
 */
const rowOf = (name: string) => page.getByRole('row').filter({ hasText: name });

test('a subdivision is added and deleted; a refusal is told and keeps the row', async () => {
  // Answers every confirmation with yes, without a dialog that would halt the test.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<SubdivisionsDirectory adminToken={TOKEN} />);
  await expect.element(rowOf('Магистраль')).toBeVisible();
  const name = page.getByLabelText('Название');
  await name.fill('  Таможенный пост ');
  await page.getByRole('button', { name: 'Добавить' }).click();
  await expect.element(rowOf('Таможенный пост')).toBeVisible();
  await expect.element(name).toHaveValue('');
  await page.getByRole('button', { name: 'Удалить Таможенный пост' }).click();
  await expect.element(rowOf('Таможенный пост')).not.toBeInTheDocument();
  // Whoever works by key goes on with a neighbour.
  expect(document.activeElement?.getAttribute('aria-label')).toMatch(/^Удалить /);

  await page.getByRole('button', { name: 'Удалить Магистраль' }).click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  await expect.element(rowOf('Магистраль')).toBeVisible();
});

test('the next name, typed while the one before is being saved, stays', async () => {
  await renderPart(<SubdivisionsDirectory adminToken={TOKEN} />);
  await expect.element(rowOf('Магистраль')).toBeVisible();
  const name = page.getByLabelText('Название');
  await name.fill('Таможенный пост');
  // Held before the click, so the save is certain to be pending when the second name is typed;
  // `answer()` then lets it finish.
  const answer = holdAnswers('pnl-subdivisions');
  await page.getByRole('button', { name: 'Добавить' }).click();
  await name.fill('Склад 7');
  answer();
  await expect.element(rowOf('Таможенный пост')).toBeVisible();
  // Clearing the field after any successful save would wipe out this newer text.
  await expect.element(name).toHaveValue('Склад 7');
});
