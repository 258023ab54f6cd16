/*
 * Browser tests of the users section alone, without the console around it. The Users component
 * stands in for the console: it holds presets, user state and the last error, and passes them on
 * as the section expects. The tests then search, choose, switch users off and on, and let the
 * first load fail.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { usePermissionPresets } from '../../permissions/permissionPresets';
import { useUsersSectionState } from '../../users/useUsersSectionState';
import { UsersSection } from './UsersSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);

/** The section with what the console's shell holds for it. */
function Users({ isSuperAdmin = true }) {
  // The setter itself serves as onError, and the output below shows the message, so that a test
  // can read what the section reported.
  const [error, onError] = useState<string | null>(null);
  const { presets, ...rest } = usePermissionPresets(TOKEN);
  const users = useUsersSectionState(TOKEN, presets, { onError, onLogout: () => {} });
  return (
    <>
      <output>{error}</output>
      <UsersSection
        {...users}
        adminToken={TOKEN}
        isSuperAdmin={isSuperAdmin}
        onError={onError}
        permissionPresets={presets}
        presetsError={rest.error}
        fetchPresets={rest.reload}
      />
    </>
  );
}

const search = page.getByRole('searchbox');
/**
 * Not exact, unlike a full name: 'Показать ещё' also finds the button whose text goes on with the
 * numbers shown.
 */
const button = (name: string) => page.getByRole('button', { name });
const activity = (login: string) => page.getByRole('switch', { name: `Активность пользователя ${login}` });
const rights = page.getByRole('combobox', { name: 'Фильтр по правам доступа' });

test('search and filters find a user, alone or among those of a customer', async () => {
  await renderPart(<Users />);
  await expect.element(button('Показать ещё (показано 50 из')).toBeVisible();
  await search.fill('@otdel');
  // Each row has one checkbox, so 5 of them mean 5 users found. Polled, as the list may follow the
  // typing with a delay.
  await expect.poll(() => page.getByRole('checkbox').elements().length).toBe(5);
  await expect.element(rights).toHaveTextContent('Все (5)');
  // None of the five fits this filter, which must give the message for an empty search and not the
  // one for an empty list.
  await rights.selectOptions('no_home');
  await expect.element(page.getByText('Нет пользователей по запросу')).toBeVisible();
  await rights.selectOptions('all');
  await button('Все по фильтру').click();
  await expect.element(page.getByText('Выбрано: 5')).toBeVisible();

  await button('По заказчикам').click();
  // Half words in reverse order still find the customer «Янтарный берег», and through it the user
  // Anna.
  await search.fill('берег янтар');
  await button('ООО «Янтарный берег»').click();
  await expect.element(button('Права пользователя anna@otdel.example')).toBeVisible();
});

test('by customer everybody is there at once', async () => {
  await renderPart(<Users />);
  await button('По заказчикам').click();
  await expect.element(button('Логины').first()).toBeVisible();
  // This view has no paging, so 'Все на странице' has to choose everybody.
  expect(button('Показать ещё').query()).toBeNull();
  await button('Все на странице').click();
  // Takes the total from the filter's own text: 'Все (5)' would give '5'. If the text doesn't
  // match, all is undefined and the next check fails.
  const [, all] = /Все \((\d+)\)/.exec(rights.element().textContent) ?? [];
  await expect.element(page.getByText(`Выбрано: ${all}`)).toBeVisible();
});

test('somebody is switched off after a question, and on again without one', async () => {
  await renderPart(<Users />);
  await search.fill('@otdel');
  const anna = activity('anna@otdel.example');
  await anna.click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('anna@otdel.example не сможет войти в приложение.');
  // Escape answers the question with no: the switch stays on and gets the focus back for the next
  // try.
  await userEvent.keyboard('{Escape}');
  await expect.element(anna).toHaveFocus();
  await expect.element(anna).toBeChecked();

  await anna.click();
  await button('Деактивировать пользователя').click();
  await expect.element(anna).not.toBeChecked();
  // Switching on again asks nothing, so there is no dialog to confirm between the press and the
  // result.
  await anna.click();
  await expect.element(anna).toBeChecked();

  // The back end refuses to switch Boris off; the reason is shown and the switch is still on
  // afterwards.
  const refused = activity('boris@otdel.example');
  await refused.click();
  await button('Деактивировать пользователя').click();
  await expect.element(page.getByText('Пользователь заблокирован обменом с 1С')).toBeVisible();
  await expect.element(refused).toBeChecked();
});

test('a failed load says so, and not that there is nobody, and is tried again', async () => {
  // Has to be set before the render, because the section loads its users as soon as it is there.
  useBackend({ failing: ['/api/admin-users'] });
  await renderPart(<Users />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки');
  expect(page.getByText('Нет зарегистрированных пользователей').query()).toBeNull();
  useBackend({});
  await button('Повторить').click();
  await expect.element(button('Показать ещё')).toBeVisible();
  // The retry has to take the old error away as well as bring the rows.
  expect(page.getByText('Ошибка загрузки').query()).toBeNull();
});

test('only a superadministrator takes the users away as a file', async () => {
  await renderPart(<Users isSuperAdmin={false} />);
  // Waits for the loaded list first; before that, a missing export button would prove nothing.
  await expect.element(button('Показать ещё')).toBeVisible();
  expect(button('Выгрузить в CSV').query()).toBeNull();
});
