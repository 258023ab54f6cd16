/*
 * Writes an article, lets the session come close to its end while the text is still unsaved, then
 * saves, previews and publishes it and reads it in the public blog. The slug carries a timestamp
 * and is part of the title, so the same article can be found in the plan, by its link and in the
 * address.
 */
import { expect, type Page, test } from '@playwright/test';
import { openConsole } from './helpers';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

test('an article that is being written outlives the session, and is read in the blog', async ({ page }) => {
  const slug = `zimnie-rejsy-${Date.now()}`;
  const title = `Зимние рейсы ${slug}`;
  const text = 'Зимой паром ждёт погоды в порту.';
  // The clock has to be installed before the console is loaded, so that the page's timers run on
  // it and can be moved forward.
  await page.clock.install();
  await openConsole(page, 'admin', '/admin?admin=media&media_section=mediaplan');
  await field(page, 'Тема').fill(title);
  await button(page, 'Добавить в медиаплан').click();
  await field(page, 'Заголовок').fill(title);
  await field(page, 'Адрес статьи').fill(slug);
  await field(page, 'Источники и результат проверки фактов').fill('Расписание рейсов');
  await field(page, 'Текст (Markdown)').fill(text);

  // A long session, close to its end: the next one cannot run out in the middle of the journey.
  await page.clock.fastForward('29:00');
  const warning = page.getByRole('dialog', { name: 'Сессия истекает' });
  await expect(warning).toBeVisible();
  // The page's clock is 29 minutes ahead at this point. Setting the system time back changes what
  // Date returns without firing timers, so the session is prolonged at the real time.
  await page.clock.setSystemTime(Date.now());
  await warning.getByRole('button', { name: 'Продолжить' }).click();
  await expect(warning).toBeHidden();
  // The text has not been saved yet, so it can only have survived in the open form.
  await expect(field(page, 'Текст (Markdown)')).toHaveValue(text);

  await button(page, 'Сохранить черновик').click();
  await expect(page.getByText('Рабочая версия 2. На сайте ещё не опубликовано.')).toBeVisible();
  await button(page, 'Предпросмотр и изменения').click();
  // The preview is a frame with its own document, which ordinary page locators do not look into.
  await expect(page.frameLocator('[title="Предпросмотр статьи"]').getByText(text)).toBeVisible();
  await page.getByRole('checkbox', { name: /^Проверил\(а\) предпросмотр/ }).check();
  await button(page, 'Опубликовать сохранённую версию на сайт').click();
  // The published number must be that of the saved draft, version 2.
  await expect(page.getByText(/На сайте опубликована версия 2\./)).toBeVisible();

  await page.goto('/blog');
  await page.getByRole('link', { name: title }).click();
  await expect(page).toHaveURL(new RegExp(`/blog/${slug}$`));
  await expect(page.getByText(text)).toBeVisible();
});
