/*
 * Checks the registration form's rules as plain functions, without rendering anything. One shared
 * complete draft is varied by a few fields at a time and passed to the fault finders and the
 * builder. The flag for a superadministrator is the last argument, and several cases turn on it
 * alone. The table at the end tests the password rule by itself.
 */
import { describe, expect, test } from 'vitest';
import { defaultUserPermissions, SECTION_PERMISSION_KEYS, togglePermission } from '../../permissions/permissionModel';
import { checkPasswordStrength } from './passwordRule';
import {
  buildRegistration,
  EMPTY_REGISTRATION,
  findEmailFault,
  findRegistrationFault,
  type RegistrationDraft,
  registrationFromPreset,
} from './registrationRules';

const KNOWN = new Set(['anna@firm.example']);
const CUSTOMER = { inn: '3906204178', customer_name: 'ООО «Янтарный берег»', email: '' };
const READY: RegistrationDraft = {
  ...EMPTY_REGISTRATION,
  formEmail: ' New@Firm.example',
  selectedCustomers: [CUSTOMER],
};
/**
 * Mailing has to be off here, because findRegistrationFault returns before it looks at the
 * password when it is on.
 */
const byHand = (formPassword: string) => ({ formSendEmail: false, formPassword });

// A blank field is no fault while typing, though the same blank is refused on sending, as the next
// table shows.
test.each([
  ['  ', null],
  ['anna', 'Некорректный формат email'],
  [' Anna@firm.example ', 'Пользователь с таким email уже существует'],
  ['new@firm.example', null],
])('an address while it is typed: "%s"', (email, fault) => {
  expect(findEmailFault(email, KNOWN)).toBe(fault);
});

test.each<[string, Partial<RegistrationDraft>, string | null]>([
  ['everything given', {}, null],
  ['no address', { formEmail: '' }, 'Введите корректный email'],
  ['a known address', { formEmail: 'ANNA@firm.example' }, 'Пользователь с таким email уже существует'],
  ['no customer', { selectedCustomers: [] }, 'Выберите заказчика из справочника или включите служебный режим'],
  ['a driver without customer', { selectedCustomers: [], formPermissions: { driver: true } }, null],
  ['no password', byHand(''), 'Введите пароль вручную или включите отправку на email'],
  ['a usual password', byHand('12345678'), 'Пароль слишком простой'],
  ['letters alone', byHand('qwertyui'), 'Нужны буквы и цифры'],
  ['a sound password', byHand('gruz2027'), null],
])('before a registration is sent: %s', (_, changes, fault) => {
  expect(findRegistrationFault({ ...READY, ...changes }, KNOWN, true)).toBe(fault);
});

test('analytics, which ordinary administrators neither see nor give, ask for no customer', () => {
  const formPermissions = togglePermission(defaultUserPermissions({ driver: true }), 'dashboard');
  // With the section keys cleared, the same draft is judged twice and only the flag differs, so
  // the two results come from the merge that drops reserved rights.
  for (const key of SECTION_PERMISSION_KEYS) formPermissions[key] = false;
  const driver = { ...READY, selectedCustomers: [], formPermissions };
  expect(findRegistrationFault(driver, KNOWN, false)).toBeNull();
  expect(findRegistrationFault(driver, KNOWN, true)).toContain('Выберите заказчика');
});

test('a password is sent only when it was given by hand', () => {
  const mailed = buildRegistration(READY, true);
  expect(mailed).toMatchObject({ login: 'new@firm.example', email: 'new@firm.example', send_email: true });
  // toMatchObject ignores extra keys, so the absence of one needs its own check.
  expect(mailed).not.toHaveProperty('password');
  expect(mailed.customers).toEqual([{ inn: CUSTOMER.inn, name: CUSTOMER.customer_name }]);
  const typed = buildRegistration({ ...READY, selectedCustomers: [], ...byHand('gruz2027') }, true);
  expect(typed).toMatchObject({ password: 'gruz2027', send_email: false });
  expect(typed).not.toHaveProperty('customers');
});

describe('a preset with the service mode', () => {
  const permissions = { home: true, service_mode: true, doc_sendings: true, wb: true };
  const preset = { id: '1', label: 'Сотрудник', permissions, financial: false, serviceMode: true };
  const registerAs = (isSuperAdmin: boolean) => {
    // The preset is spread last: its empty customer list replaces CUSTOMER for a
    // superadministrator, while for others that key is missing and CUSTOMER stays.
    const draft = { ...READY, ...registrationFromPreset(preset, isSuperAdmin) };
    return buildRegistration(draft, isSuperAdmin);
  };

  test('is taken over by a superadministrator, in place of the customers', () => {
    const { customers, ...sent } = registerAs(true);
    expect(customers).toBeUndefined();
    expect(sent).toMatchObject({ permissions, access_all_inns: true, financial_access: false });
  });

  test('gives nothing reserved when an ordinary administrator chooses it', () => {
    // Nested objects may hold more than is named here, but the customers array must have exactly
    // one entry.
    expect(registerAs(false)).toMatchObject({
      permissions: { home: true, service_mode: false, doc_sendings: false, wb: false },
      access_all_inns: false,
      financial_access: false,
      customers: [{ inn: CUSTOMER.inn }],
    });
  });
});

// The order of the checks shows in the messages: 12345678 also lacks letters, yet is called too
// simple. Cyrillic letters do not count, so пароль2026 fails despite its digits.
test.each([
  ['abc1234', 'Минимум 8 символов'],
  ['12345678', 'Пароль слишком простой'],
  ['Password', 'Пароль слишком простой'],
  ['abcdefgh', 'Нужны буквы и цифры'],
  ['пароль2026', 'Нужны буквы и цифры'],
  ['quarn2026', undefined],
])('the password %s: %s', (password, message) => {
  expect(checkPasswordStrength(password)).toEqual(message ? { ok: false, message } : { ok: true });
});
