/*
 * Pins which tabs each kind of user gets and how a tab name is read back. The expected lists are
 * cut from the strip itself, so the order of the tabs is checked too.
 */
import { expect, test } from 'vitest';
import type { Permissions } from '@/lib/accounts/types';
import { allowedDocumentSections, DOCUMENT_SECTIONS, readDocumentSection } from './documentSections';

const without = (...hidden: string[]) => DOCUMENT_SECTIONS.filter((section) => !hidden.includes(section));
/**
 * Names no `doc_sendings`: that tab needs a stated true, so leaving the right out hides it just as
 * false would. With these rights "ЭДО" alone remains, as it has no permission key.
 */
const DENIED: Permissions = {
  doc_invoices: false,
  doc_acts: false,
  doc_orders: false,
  doc_claims: false,
  doc_contracts: false,
  doc_acts_settlement: false,
  doc_tariffs: false,
};

test.each<[string, Permissions | undefined, boolean, readonly string[]]>([
  ['a customer', undefined, false, without('Отправки')],
  ['a customer in service mode', undefined, true, DOCUMENT_SECTIONS],
  ['a user without any stated right', {}, true, without('Отправки', 'Претензии')],
  ['a user who may file claims', { doc_claims: true }, false, without('Отправки')],
  ['a user to whom everything is denied', DENIED, true, ['ЭДО']],
  ['staff outside the service mode', { doc_sendings: true, quarn: true }, false, without('Отправки', 'Претензии')],
  ['staff in service mode', { doc_sendings: true, quarn: true }, true, without('Претензии')],
  ['a user of the sendings who is no staff', { doc_sendings: true }, true, without('Отправки', 'Претензии')],
])('the tabs of %s', (_who, permissions, serviceMode, sections) => {
  expect(allowedDocumentSections(permissions, serviceMode)).toEqual(sections);
});

test('a tab is read from an address or from storage', () => {
  // Blanks around the name are trimmed, but the letter case must match.
  expect([' Акты сверок ', 'акты сверок', '', null].map(readDocumentSection)).toEqual([
    'Акты сверок',
    null,
    null,
    null,
  ]);
});
