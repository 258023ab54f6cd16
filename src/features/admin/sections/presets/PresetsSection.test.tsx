/*
 * Tests the presets section in a browser against the test backend, from the loading of the list to
 * adding, changing and deleting. A small wrapper plays the part of the parent and connects the
 * section with the real hook that loads presets. What was sent is read from a spy on `fetch`, and
 * what is refused or held back is set through the helpers of the backend.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdRequests, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { usePermissionPresets } from '../../permissions/permissionPresets';
import { PresetsSection } from './PresetsSection';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);

const onError = vi.fn();

function Presets() {
  const { presets, loading, error, reload } = usePermissionPresets(TOKEN);
  return (
    <PresetsSection
      adminToken={TOKEN}
      isSuperAdmin
      permissionPresets={presets}
      presetsLoading={loading}
      presetsError={error}
      fetchPresets={reload}
      onError={onError}
    />
  );
}

/**
 * Exact, because a name is otherwise matched as a part of a longer one, without regard to case.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const label = page.getByLabelText('Название');
/**
 * The bodies of the POST requests in the order they were sent; calls with another method, or with
 * none given, are left out.
 */
const savedPresets = (requests: { mock: { calls: unknown[][] } }) =>
  requests.mock.calls
    .map(([, init]) => init as RequestInit)
    .filter(({ method }) => method === 'POST')
    .map(({ body }) => JSON.parse(String(body)));

test('a preset is added without the dashboard when analytics was switched off, then changed', async () => {
  const requests = vi.spyOn(window, 'fetch');
  await renderPart(<Presets />);
  await label.fill('  ');
  await expect.element(button('Добавить')).toBeDisabled();
  await label.fill(' Склад ');
  await button('Аналитика').click();
  await expect.element(button('Дашборды')).toBeDisabled();
  // The button stays pressed though it is locked. Only the saved preset, checked below, has the
  // dashboard switched off.
  await expect.element(button('Дашборды')).toHaveAttribute('aria-pressed', 'true');
  await button('Служебный режим').click();
  await button('Добавить').click();

  await button('Изменить «Склад»').click();
  expect(label.element().closest('form')).toBe(document.activeElement);
  await expect.element(label).toHaveValue('Склад');
  await expect.element(button('Служебный режим')).toHaveAttribute('aria-pressed', 'true');
  await button('Служебный режим').click();
  await button('Сохранить').click();
  // Waits until the save has emptied the form. A reset that came after the next `fill` would wipe
  // out the new label.
  await expect.element(button('Добавить')).toBeDisabled();
  await label.fill('Другой');
  await button('Добавить').click();
  await expect.element(page.getByText('Другой')).toBeVisible();

  const [added, changed, afterSaving] = savedPresets(requests);
  expect(added).toMatchObject({ label: 'Склад', serviceMode: true });
  expect(added.permissions).toMatchObject({ dashboard: false, analytics: false, service_mode: true, driver: false });
  expect(changed).toMatchObject({ id: expect.any(String), serviceMode: false, permissions: { service_mode: false } });
  // The first form began with `driver: false`; the one that follows a save begins with
  // EMPTY_PRESET, whose rights have no such key.
  expect(afterSaving.permissions).not.toHaveProperty('driver');
});

test('a right that is switched on and off again is no change', async () => {
  await renderPart(<Presets />);
  await button('Изменить «Кладовщик»').click();
  await button('EOR').click();
  expect(hasUnsavedWork()).toBe(true);
  await button('EOR').click();
  expect(hasUnsavedWork()).toBe(false);
});

test('a save that is refused after the tab was left is told in the line of the console', async () => {
  const { unmount } = await renderPart(<Presets />);
  await label.fill('Склад');
  // The request is held, so that the tab can be left while the save is still on its way and be
  // refused afterwards.
  const answer = holdRequests('/api/admin-presets');
  await button('Добавить').click();
  useBackend({ failing: ['/api/admin-presets'] });
  await unmount();
  answer();
  await expect.poll(() => onError.mock.calls).toEqual([['Пресет «Склад»: Ошибка сохранения']]);
});

test('a refused deletion says so in its dialog', async () => {
  await renderPart(<Presets />);
  await button('Удалить «Кладовщик»').click();
  useBackend({ failing: ['/api/admin-presets'] });
  await button('Удалить пресет').click();
  const dialog = page.getByRole('dialog');
  // The dialog is still open after the refusal, so the next click repeats the deletion from the
  // same place.
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Не удалось удалить пресет');
  useBackend({});
  await button('Удалить пресет').click();
  // Another preset in view shows that there is a list at all; under a spinner the check below
  // would prove nothing.
  await expect.element(page.getByText('Бухгалтер заказчика')).toBeVisible();
  expect(page.getByText('Кладовщик').query()).toBeNull();
});

test('presets that could not be loaded are not taken for none', async () => {
  useBackend({ failing: ['/api/admin-presets'] });
  await renderPart(<Presets />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки');
  expect(page.getByText('Нет пресетов. Добавьте первый выше.').query()).toBeNull();
  useBackend({});
  await button('Повторить').click();
  await expect.element(page.getByText('Кладовщик')).toBeVisible();
});
