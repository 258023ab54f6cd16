import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { moscowToday } from '@/lib/dates/periods';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { renderPart } from '@/testing/render';
import { AdminPage } from './AdminPage';
import { adminRequest } from './adminRequest';
import { fetchAdminUsers, updateUser } from './users/usersApi';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });

const open = (tab: string) => {
  history.replaceState(null, '', `?admin=${tab}`);
  return renderPart(<AdminPage adminToken={TOKEN} sandboxSession={null} onBack={vi.fn()} onLogout={vi.fn()} />);
};

afterEach(() => vi.restoreAllMocks());

/** What the colleague's own console would ask. */
const ask = (path: string, request = {}) => adminRequest(TOKEN, path, { failure: '', ...request });
const TARIFFS = '/api/admin-quarn-calculator-tariffs';
const TEMPLATES = '/api/admin-push-templates';

async function boxSet() {
  const set = rowsOf(await ask(TARIFFS), ['sets']).find(({ code }) => code === 'calc_boxes');
  const version = isRecord(set?.active_version) ? set.active_version : {};
  return { tariff_set_id: set?.id, sizes: rowsOf(version.payload, ['sizes']) };
}

const boxPrices = async () => Object.fromEntries((await boxSet()).sizes.map((box) => [box.label, box.price_rub]));

async function changeBoxPrice(size: string, price_rub: number) {
  const { tariff_set_id, sizes } = await boxSet();
  const payload = { sizes: sizes.map((box) => (box.label === size ? { ...box, price_rub } : box)) };
  await ask(TARIFFS, { json: { tariff_set_id, effective_from: moscowToday(), payload } });
}

test('a price that a colleague has saved meanwhile stays; one that both have changed is asked about', async () => {
  await open('quarn_calculator');
  await page.getByRole('tab', { name: 'Коробки' }).click();
  await field('₽ за коробку L').fill('250');
  await changeBoxPrice('XL', 999);
  await button('Сохранить коробки').click();
  await expect.element(field('₽ за коробку XL')).toHaveValue('999');
  expect(await boxPrices()).toMatchObject({ L: 250, XL: 999 });

  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await field('₽ за коробку L').fill('300');
  await changeBoxPrice('L', 270);
  await button('Сохранить коробки').click();
  await expect.poll(() => question.mock.calls).toEqual([[expect.stringContaining('L, ₽ за коробку: 270, у вас 300')]]);
  await expect.element(button('Сохранить коробки')).toBeEnabled();
  expect(await boxPrices()).toMatchObject({ L: 270 });
  question.mockReturnValue(true);
  await button('Сохранить коробки').click();
  await expect.poll(boxPrices).toMatchObject({ L: 300, XL: 999 });
});

test('the text of a notification that a colleague has saved meanwhile stays', async () => {
  await open('push_notifications');
  const templates = rowsOf(await ask(TEMPLATES), ['templates']);
  const [mine, theirs] = templates;
  await button(`Редактировать: ${mine?.label}`).click();
  await page.getByPlaceholder('Заголовок push').fill('Моё');
  await ask(TEMPLATES, { method: 'PUT', json: { templates: [{ ...theirs, bodyTemplate: 'Текст коллеги' }] } });
  await button('Сохранить').click();
  const stored = async () => {
    const present = rowsOf(await ask(TEMPLATES), ['templates']);
    const find = (template?: WireRecord) => present.find(({ eventId }) => eventId === template?.eventId);
    return [find(mine)?.titleTemplate, find(theirs)?.bodyTemplate];
  };
  await expect.poll(stored).toEqual(['Моё', 'Текст коллеги']);
});

test('a right that another administrator has given meanwhile stays', async () => {
  await open('users');
  const login = 'anna@otdel.example';
  const user = async () => {
    const found = (await fetchAdminUsers(TOKEN)).users.find((known) => known.login === login);
    if (!found) throw new Error(`no ${login}`);
    return found;
  };
  await page.getByRole('searchbox').first().fill(login);
  await button(`Права пользователя ${login}`).click();
  const editor = page.getByRole('region', { name: `Редактор пользователя ${login}` });
  await editor.getByRole('button', { name: 'EOR' }).click();
  const { id, permissions, financial_access } = await user();
  expect(permissions.doc_invoices).not.toBe(true);
  const given = { permissions: { ...permissions, doc_invoices: true }, financial_access, access_all_inns: false };
  await updateUser(TOKEN, id, given, '');
  await editor.getByRole('button', { name: 'Сохранить', exact: true }).click();
  await expect.element(editor).not.toBeInTheDocument();
  expect((await user()).permissions).toMatchObject({ eor: true, doc_invoices: true });
});

test('a preset keeps what another administrator has changed of it meanwhile', async () => {
  await open('presets');
  const PRESETS = '/api/admin-presets';
  const preset = async () => rowsOf(await ask(PRESETS), ['presets']).find(({ label }) => label === 'Кладовщик');
  await button('Изменить «Кладовщик»').click();
  await button('EOR').click();
  const opened = await preset();
  const rights = isRecord(opened?.permissions) ? opened.permissions : {};
  await ask(PRESETS, { json: { ...opened, financial: true, permissions: { ...rights, doc_claims: true } } });
  await button('Сохранить').click();
  await expect.element(button('Добавить')).toBeVisible();
  expect(await preset()).toMatchObject({ financial: true, permissions: { eor: true, doc_claims: true } });
});
