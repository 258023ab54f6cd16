/*
 * Lets two administrators edit the same task from separate contexts, so that the second save meets
 * a version it has not seen. Both pages must be loaded before either one saves; otherwise there
 * would be no conflict. The page that saved last then keeps its own values, and the colleague sees
 * them after a refresh.
 */
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

const ADDRESS = '/admin?admin=media&program_task=T10';
const task = (page: Page) => page.getByRole('region', { name: 'Детали задачи' });
const save = (page: Page) => task(page).getByRole('button', { name: 'Сохранить' });

test('two administrators change one task of the growth programme, and the second decides', async ({
  page,
  browser,
}) => {
  const colleague = await (await browser.newContext()).newPage();
  await openConsole(page, 'admin', ADDRESS);
  await openConsole(colleague, 'manager', ADDRESS);
  await task(page).getByLabel('Ответственный').fill('Марина');
  await task(colleague).getByLabel('Ответственный').fill('Игорь');
  await task(colleague).getByLabel('Статус').selectOption('В работе');
  await save(colleague).click();
  await expect(task(colleague)).toContainText('Сохранено на сервере');

  await save(page).click();
  const notice = task(page).getByRole('alert').filter({ hasText: 'На сервере появилась новая версия' });
  // The notice has to name both values, the one on the server and the one typed here, so that the
  // choice is an informed one.
  await expect(notice).toContainText('Игорь');
  await expect(notice).toContainText('Марина');
  // Saving stays blocked until the conflict is settled, yet the fields can still be edited, as the
  // next step does.
  await expect(save(page)).toBeDisabled();
  await task(page).getByLabel('Статус').selectOption('На проверке');
  await notice.getByRole('button', { name: /оставить мой вариант/ }).click();
  await save(page).click();
  await expect(task(page)).toContainText('Сохранено на сервере');

  await colleague.getByRole('button', { name: 'Обновить программу' }).click();
  await expect(task(colleague).getByLabel('Ответственный')).toHaveValue('Марина');
  await colleague.getByRole('button', { name: 'История', exact: true }).click();
  // The old status is the colleague's saved one, which shows that the second save was built on
  // that version.
  await expect(colleague.getByRole('listitem').first()).toContainText('В работе → На проверке');
});
