/*
 * Checks the texts of journal rows without a browser: what a change is called, how its object and
 * details read, how the CSV file quotes them, and where the details of a failed request are cut.
 * The entry helper supplies a plain change of user 7, and each case overrides only what matters to
 * it.
 */
import { expect, test } from 'vitest';
import type { AuditLogEntry } from '../../auditLog';
import { auditCsv, auditRowTexts } from './auditRows';
import { errorDetailsText } from './requestErrors';

const entry = (fields: Partial<AuditLogEntry>): AuditLogEntry => ({
  id: '1',
  created_at: '2026-12-16T09:05:00',
  action: 'user_update',
  target_type: 'user',
  target_id: '7',
  details: {},
  ...fields,
});

// Each case gives a name, the changed fields and the expected action, object and details; the time
// is the same for all. The code "constructor" shows that an unknown action is not looked up among
// an object's inherited names.
test.each<[string, Partial<AuditLogEntry>, string[]]>([
  ['a user by the login', { details: { login: 'anna@a.example' } }, ['Изменение', 'anna@a.example', '—']],
  [
    'a user without a login',
    { details: { permissions: true, active: false } },
    ['Изменение', '7', 'permissions, active: false'],
  ],
  [
    'who has signed in',
    { action: 'admin_login', target_type: 'session', details: { login: 'anna@a.example' } },
    ['Вход в админку', 'anna@a.example', '—'],
  ],
  [
    'both logins of a changed one',
    { details: { login: 'nina@a.example', old_login: 'anna@a.example' } },
    ['Изменение', 'nina@a.example', 'old_login: anna@a.example'],
  ],
  [
    'anything else by its id',
    {
      action: 'admin_push_send',
      target_type: 'settings',
      target_id: '',
      details: { login: 'x', sent: 48, to: ['a', 'b'] },
    },
    ['Push-рассылка', '—', 'sent: 48, to: ["a","b"]'],
  ],
  ['an unknown action', { action: 'constructor', target_type: 'preset' }, ['constructor', '7', '—']],
])('the journal names %s', (_, fields, texts) => {
  // Comparing the values as a list also fixes their order, on which the CSV columns depend.
  expect(Object.values(auditRowTexts(entry(fields)))).toEqual(['16.12.2026, 09:05', ...texts]);
});

test('the file quotes only what would break its lines', () => {
  const details = { label: 'Склад; «Север»', note: 'с "кавычками"\nи строкой' };
  // A text that a spreadsheet could take for a formula gets an apostrophe in front.
  expect(auditCsv([entry({ target_id: '-2+3' })])).toContain(";'-2+3;");
  // The dash row needs no quotes. In the other one the semicolon, the quotes and the line break
  // each call for them, and inner quotes are doubled.
  expect(auditCsv([entry({}), entry({ details })])).toBe(
    `Время;Действие;Объект;Детали
16.12.2026, 09:05;Изменение;7;—
16.12.2026, 09:05;Изменение;7;"label: Склад; «Север», note: с ""кавычками""\nи строкой"`,
  );
});

test('long details of a failed request are cut', () => {
  // The wrapping {"a":""} takes 8 characters, so 200 means 192 letters: the longest text left
  // whole. One more letter brings the cut and the ellipsis.
  const details = (length: number) => ({ a: 'x'.repeat(length - '{"a":""}'.length) });
  expect(errorDetailsText(details(200))).toBe(JSON.stringify(details(200)));
  expect(errorDetailsText(details(201))).toBe(`${JSON.stringify(details(201)).slice(0, 200)}…`);
  expect(errorDetailsText({})).toBe('—');
});
