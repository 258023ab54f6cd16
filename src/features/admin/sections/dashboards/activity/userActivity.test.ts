/*
 * Checks how the activity report is read from raw answers and how its events are put into words,
 * without a back end.
 */
import { expect, test } from 'vitest';
import { eventText, readUserActivityReport } from './userActivity';

test('who came last stands first, those who never came last and by their logins', () => {
  const report = readUserActivityReport({
    summary: {},
    by_user: [
      { login: 'юг', last_event_at: null, ui_sections: null },
      { login: 'ёлка', last_event_at: '' },
      { login: 'early', last_event_at: '2026-03-01T10:00:00+03:00' },
      // Later, although the text is the smaller one.
      { login: 'late', last_event_at: '2026-03-01T09:00:00Z', ui_sections: { home: 1, cargo: '12', tours: 3 } },
    ],
  });
  // 09:00Z is 12:00 at +03:00, two hours after "early", so moments are compared and not texts.
  expect(report?.by_user.map(({ login }) => login)).toEqual(['late', 'early', 'ёлка', 'юг']);
  // The count '12' arrives as text; compared as a number it stands before 3 and 1.
  expect(report?.by_user[0]?.ui_sections.map(([section]) => section)).toEqual(['cargo', 'tours', 'home']);
  // Without a summary the answer is no report.
  expect(readUserActivityReport({})).toBeNull();
});

test.each([
  ['app_login', '', 'Вход в приложение'],
  ['ui_section', 'docs', 'Раздел: Документы'],
  ['ui_section', 'tours', 'Раздел: tours'],
  ['ui_section', '', 'Раздел: —'],
  ['password_changed', '', 'password_changed'],
])('the event %s of "%s" reads "%s"', (event_type, section, text) => {
  expect(eventText({ login: '', created_at: null, event_type, section })).toBe(text);
});
