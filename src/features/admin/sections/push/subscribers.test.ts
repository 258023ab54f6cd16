/*
 * Checks how subscriber and journal rows are read and then labelled, searched and summed up in
 * words.
 */
import { expect, test } from 'vitest';
import { journalDetails, readJournalEntry } from './journalEntries';
import { companyLabel, matchesSubscriberSearch, otherCompanies, readSubscriber } from './subscribers';

const A = { inn: '3906204178', name: 'ООО «Янтарный берег»' };
/**
 * The name equals the number, so the label shows it once.
 */
const B = { inn: '7709341261', name: '7709341261' };
const subscriber = readSubscriber({ login: 'Buh@a.example', pushCompanies: [A], accountCompanies: [A, B] });

test('a subscriber is found by every company of the account, and shows those without notifications apart', () => {
  expect(otherCompanies(subscriber).map(companyLabel)).toEqual(['7709341261']);
  expect(companyLabel(A)).toBe('ООО «Янтарный берег» · 3906204178');
  // An empty query matches everybody; case and outer spaces do not count.
  const found = ['', ' BUH@ ', '934126', 'янтарный', 'склад'].map((query) =>
    matchesSubscriberSearch(subscriber, query),
  );
  expect(found).toEqual([true, true, true, true, false]);
});

// A list in enabled_events wins even when empty, giving '—'; a plain string there is ignored. The
// mark appears only for a real true or false.
test.each([
  [{ meta: { enabled_events: ['sent', 'delivered'] }, eventId: 'arrived' }, 'sent, delivered'],
  [{ meta: { enabled_events: [] }, eventId: 'arrived' }, '—'],
  [{ meta: { enabled_events: 'sent' }, eventId: 'arrived', enabled: true }, 'arrived ✓'],
  [{ eventId: 'arrived', enabled: false }, 'arrived ✕'],
  [{ eventId: 'arrived', enabled: null }, 'arrived'],
  [{}, '—'],
])('the entry %j is about %s', (row, details) => {
  expect(journalDetails(readJournalEntry(row))).toBe(details);
});
