/*
 * Pins down what an administrator's choices turn into when they are saved. Most tests build a
 * stored user, lay a changed draft or a preset over it, and look at the rights to be sent or at
 * the announced changes; bulk updates and registration are held to the same rules. The thread
 * through them is the difference between what is stored and what is merely read out of it:
 * analytics out of the dashboard, work for all customers out of a mark. Saving something else must
 * not turn the second into the first, nor let an ordinary administrator give reserved rights.
 */
import { describe, expect, test } from 'vitest';
import type { Permissions } from '@/lib/accounts/types';
import { allowedDocumentSections } from '@/lib/documents/documentSections';
import { defaultUserPermissions, isHomeKeptOpen } from '../../permissions/permissionModel';
import { normalizeAdminUser } from '../../users/userRules';
import {
  draftAfterReload,
  draftFromPreset,
  draftOfUser,
  type EditorDraft,
  findDraftFault,
  rightsAfterPress,
  rightsToSave,
} from './editorRules';
import { describeChanges } from './permissionDiff';
import { buildRegistration, EMPTY_REGISTRATION, registrationFromPreset } from './registrationRules';
import { buildBulkUpdate } from './useBulkUserActions';

const YANTAR = { inn: '3906204178', customer_name: 'ООО «Янтарный берег»', email: '' };
const BALT = { inn: '3904000001', customer_name: 'Балтмебель', email: '' };

/**
 * Goes through the same normalising as users from the server, so the stored rights are kept beside
 * the ones read out of them. The rest comes last and may override any field, which lets a saved
 * result be fed back in.
 */
function userWith(permissions: Permissions, rest = {}) {
  const companies = [{ inn: YANTAR.inn, name: YANTAR.customer_name }];
  return normalizeAdminUser({ id: 7, login: 'a@b.example', permissions, companies, financial_access: true, ...rest });
}

/**
 * Describes the rights that would be sent, not the raw draft, so a choice dropped on saving must
 * not be announced either.
 */
const changesOf = (user: ReturnType<typeof userWith>, changes: Partial<EditorDraft>, isSuperAdmin = true) =>
  describeChanges(user, rightsToSave({ ...draftOfUser(user), ...changes }, user, isSuperAdmin));

// The user starts with the home page and cargo, one customer and sums. Rights that stay, such as
// cargo in the second case, are not named. Customers are compared by tax number alone and listed
// in sorted order, so an added 3904000001 comes before 3906204178 and a new name changes nothing.
test.each<[string, Partial<EditorDraft>, string[]]>([
  ['nothing', {}, []],
  [
    'rights in their fixed order, and sums',
    { editorPermissions: { cargo: true, dispatcher: true }, editorFinancial: false },
    ['Права: Диспетчер: выкл -> вкл; Главная: вкл -> выкл', 'Фин. показатели: вкл -> выкл'],
  ],
  [
    'the service mode, as a right and as what it means',
    { editorPermissions: { home: true, cargo: true, service_mode: true }, editorAccessAllInns: true },
    ['Права: Служебный режим: выкл -> вкл', 'Служебный режим: выкл -> вкл'],
  ],
  [
    'customers by their tax numbers',
    { editorCustomers: [YANTAR, BALT] },
    ['Заказчики: 3906204178 -> 3904000001, 3906204178'],
  ],
  ['a customer of another name', { editorCustomers: [{ ...YANTAR, customer_name: 'Берег' }] }, []],
  ['no customer', { editorCustomers: [] }, ['Заказчики: 3906204178 -> не назначены']],
])('what saving changes: %s', (_, changes, lines) => {
  expect(changesOf(userWith({ home: true, cargo: true }), changes)).toEqual(lines);
});

// The draft drops analytics and the service mode and adds wb; all three fall back to what is
// stored. Only the sendings go through, because they may be taken away here though not given.
test('what an ordinary administrator cannot change is neither announced nor sent', () => {
  const user = userWith({ home: true, analytics: true, doc_sendings: true, service_mode: true });
  const changes = {
    editorPermissions: { home: true, wb: true, doc_sendings: false },
    editorAccessAllInns: false,
  };
  expect(changesOf(user, changes, false)).toEqual(['Права: Отправки: вкл -> выкл']);
  expect(rightsToSave({ ...draftOfUser(user), ...changes }, user, false)).toMatchObject({
    permissions: { analytics: true, wb: false, doc_sendings: false, service_mode: true },
    access_all_inns: true,
  });
});

// A stored dashboard makes the draft show analytics as given. These tests keep that reading from
// being written back as a right of its own.
describe('the portal reads the dashboard as analytics too, which only a superadministrator gives', () => {
  // So an ordinary administrator registers somebody.
  const registered = userWith({ home: true, dashboard: true, analytics: false });
  const preset = { id: '1', label: 'Отдел', permissions: { dashboard: true }, financial: true, serviceMode: false };

  test.each([true, false])('a save of something else gives no analytics: superadministrator %s', (isSuperAdmin) => {
    // The draft is untouched, so a line about analytics here would mean that the reading was taken
    // for a change.
    expect(changesOf(registered, {}, isSuperAdmin)).toEqual([]);
    const { permissions } = rightsToSave(draftOfUser(registered), registered, isSuperAdmin);
    expect(permissions).toMatchObject({ dashboard: true, analytics: false });
    // Later made a driver, the user gets the driver's application.
    const driver = { ...draftOfUser(registered), editorPermissions: { driver: true, analytics: true } };
    // The fault is sought in what would be sent. There analytics stay off as stored, so the driver
    // passes without a customer although the draft still holds analytics.
    expect(findDraftFault({ ...driver, editorCustomers: [] }, registered, false)).toBeNull();
  });

  // For an ordinary administrator the dashboard needs stored analytics or a stored dashboard;
  // otherwise giving it would open analytics as well. In the last case the dashboard stays and
  // analytics remain off.
  test.each([
    ['without analytics', {}, false],
    ['with analytics', { analytics: true }, true],
    ['with the dashboard already', { dashboard: true }, true],
  ])('an ordinary administrator gives the dashboard to somebody %s', (_, stored, given) => {
    const user = userWith(stored);
    // The key stands in the table only where analytics are on, so its presence is the expected
    // value.
    const expected = { dashboard: given, analytics: 'analytics' in stored };
    const draft = { ...draftOfUser(user), ...draftFromPreset(preset, user, false) };
    expect(rightsToSave(draft, user, false).permissions).toMatchObject(expected);
    // The same rule has to hold for many users at once, starting from the default rights and not
    // from a preset.
    const chosen = { bulkPermissions: defaultUserPermissions(), bulkFinancial: true, bulkAccessAllInns: false };
    expect(buildBulkUpdate(chosen, user, false).permissions).toMatchObject(expected);
  });
});

// With no analytics stored, a superadministrator's press on the dashboard takes the analytics read
// out of it too, and an ordinary administrator's are saved as stored, so both end with nothing
// open. Stored analytics survive the press and keep the home page open.
test.each([
  ['a superadministrator', true, {}, false],
  ['another administrator', false, {}, false],
  ['a superadministrator, from somebody with analytics', true, { analytics: true }, true],
])('the home page and the dashboards are taken away by %s', (_, isSuperAdmin, stored, staysOpen) => {
  const user = userWith({ home: true, dashboard: true, ...stored });
  const draft = draftOfUser(user);
  for (const key of ['home', 'dashboard'] as const) {
    // Each press starts from the result of the one before, as in the editor. Computing both from
    // the first draft would lose the press on the home page.
    draft.editorPermissions = rightsAfterPress(draft.editorPermissions, key, user, isSuperAdmin);
  }
  const { permissions } = rightsToSave(draft, user, isSuperAdmin);
  expect(permissions).toMatchObject({ home: false, dashboard: false, analytics: staysOpen });
  expect(isHomeKeptOpen(permissions)).toBe(staysOpen);
});

// The preset names invoices only. «ЭДО» is open as well without being named, and any further
// section in the result would mean that a right left out was not sent as off.
test('papers that a preset says nothing about are shown as off, and hidden from the user', () => {
  const preset = { id: '1', label: 'Склад', permissions: { doc_invoices: true }, financial: true, serviceMode: false };
  const user = userWith({});
  const draft = { ...draftOfUser(user), ...draftFromPreset(preset, user, true) };
  const chosen = { bulkPermissions: preset.permissions, bulkFinancial: true, bulkAccessAllInns: false };
  const registered = { ...EMPTY_REGISTRATION, ...registrationFromPreset(preset, true) };
  // The editor, the bulk update and the registration each build rights by their own function, so
  // all three are checked against one expected list.
  const ways = [
    rightsToSave(draft, user, true),
    buildBulkUpdate(chosen, user, true),
    buildRegistration(registered, true),
  ];
  for (const { permissions } of ways) expect(allowedDocumentSections(permissions, false)).toEqual(['ЭДО', 'Счета']);
});

// In the first case the draft has dropped analytics while the saved user gained the dashboard; in
// the second it is the other way round. A plain merge would leave a dashboard without analytics,
// so settling must turn both off.
test.each([
  ['here stay taken when a colleague gives the dashboard', {}, { analytics: true, dashboard: true }],
  ['by a colleague stay taken when the dashboard is given here', { analytics: true, dashboard: true }, {}],
])('analytics taken %s', (_, chosen, saved) => {
  const opened = userWith({ analytics: true });
  const now = userWith(saved);
  // The user as opened is the base of the comparison: only what differs from it counts as chosen
  // here. Swapping the last two arguments would take the colleague's changes for the base.
  const merged = draftAfterReload(draftOfUser(userWith(chosen)), opened, now);
  expect(rightsToSave(merged, now, true).permissions).toMatchObject({ analytics: false, dashboard: false });
});

// The default rights leave the sendings off. An ordinary administrator's update keeps the stored
// value, on or off, while a superadministrator's turns a stored right off.
test('rights for many leave the sendings of each as they are, unless a superadministrator gives them', () => {
  const chosen = { bulkPermissions: defaultUserPermissions(), bulkFinancial: true, bulkAccessAllInns: false };
  const sendingsOf = (stored: boolean, isSuperAdmin: boolean) =>
    buildBulkUpdate(chosen, userWith({ doc_sendings: stored }), isSuperAdmin).permissions.doc_sendings;
  expect([sendingsOf(true, false), sendingsOf(false, false), sendingsOf(true, true)]).toEqual([true, false, false]);
});

// The mark stands beside the rights, with no service mode among them. Each save is read back as
// the next user, so a mark lost in one round would show in the round after it.
test('somebody who is only marked for all customers stays so, however often something else is saved', () => {
  let user = userWith({ home: true }, { access_all_inns: true });
  for (const isSuperAdmin of [true, false, true]) {
    const draft = draftOfUser(user);
    expect(draft.editorAccessAllInns).toBe(true);
    const { permissions, ...rest } = rightsToSave(draft, user, isSuperAdmin);
    user = userWith(permissions, rest);
  }
  // The bulk choice says no to all customers, but it comes from an ordinary administrator, who
  // cannot take the mark away.
  const everybody = { bulkPermissions: { home: true }, bulkFinancial: true, bulkAccessAllInns: false };
  const { permissions, ...rest } = buildBulkUpdate(everybody, user, false);
  user = userWith(permissions, rest);
  expect(draftOfUser(user).editorAccessAllInns).toBe(true);
  expect(user.access_all_inns).toBe(true);
});

// A superadministrator gets the preset as it is. For others quarn and work for all customers stay
// as stored, here off, and the sendings follow the stored right, while cargo comes from the
// preset. Sums are switched off in every case, though the user had them.
test.each([
  ['a superadministrator', true, {}, { doc_sendings: true, quarn: true, cargo: true }, true],
  ['others, for somebody without the sendings', false, {}, { doc_sendings: false, quarn: false, cargo: true }, false],
  ['others, for somebody with them', false, { doc_sendings: true }, { doc_sendings: true, quarn: false }, false],
])('a preset loaded by %s', (_, isSuperAdmin, stored, permissions, forAllCustomers) => {
  const preset = {
    id: '1',
    label: 'Отдел',
    permissions: { doc_sendings: true, quarn: true, cargo: true },
    financial: false,
    serviceMode: true,
  };
  expect(draftFromPreset(preset, userWith(stored), isSuperAdmin)).toMatchObject({
    editorPermissions: permissions,
    editorFinancial: false,
    editorAccessAllInns: forAllCustomers,
  });
});

// Only the first case is refused: the home page needs a customer, and there is neither one nor
// work for all.
test.each<[string, Partial<EditorDraft>, boolean]>([
  ['sections without a customer', {}, false],
  ['a dispatcher without sections', { editorPermissions: { dispatcher: true } }, true],
  ['all customers', { editorAccessAllInns: true }, true],
  ['a customer', { editorCustomers: [BALT] }, true],
])('before saving: %s', (_, changes, isSound) => {
  const user = userWith({ home: true });
  // The customers are emptied before the changes are laid on top, so the last case can put one
  // back.
  const draft = { ...draftOfUser(user), editorCustomers: [], ...changes };
  expect(findDraftFault(draft, user, true) === null).toBe(isSound);
});
