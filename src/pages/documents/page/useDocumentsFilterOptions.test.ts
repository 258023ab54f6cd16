/*
 * Checks the choices offered by the filters: the EDO statuses of each tab and the customer names.
 */
import { expect, test } from 'vitest';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { edoStatusOptions, invoiceCustomers } from './useDocumentsFilterOptions';

const SIGNED = 'RecipientResponseStatusSigned';
const WAITING = 'WaitingForRecipientSignature';

test('each tab offers the EDO statuses of its own papers', () => {
  // The invoice '0000-15' and the act's '15' are the same number. Act '16' has no invoice here, so
  // it adds nothing, not even 'Нет статуса'.
  const sources = {
    items: [{ Number: '0000-15', DDRecipientResponseStatus_UPD: SIGNED, DDRecipientResponseStatus_bill: WAITING }],
    actsItems: [{ Invoice: '15', DDRecipientResponseStatus_UPD: WAITING }, { Invoice: '16' }],
    dogovorsList: [{ edoStatus: WAITING }],
    sverkiList: [{ edoStatus: SIGNED }, {}],
  };
  const offered = (docSection: DocumentSectionKey) => edoStatusOptions({ ...sources, docSection });
  const waiting = 'Ожидает подписи получателя';
  const signed = 'Подписан получателем';
  expect(offered('Счета')).toEqual([waiting, signed, 'Нет статуса']);
  expect(offered('ЭДО')).toEqual(offered('Счета'));
  // An act's status is that of its invoice; one without a status offers nothing.
  expect(offered('УПД')).toEqual([signed]);
  expect(offered('Договоры')).toEqual([waiting]);
  expect(offered('Акты сверок')).toEqual([signed, 'Нет статуса']);
  expect(offered('Тарифы')).toEqual([]);
});

test('customers come once, by the codes of their characters', () => {
  const names = ['Янтарь', 'ёлка', 'Ёлка', 'Zeta', ' Янтарь ', ''];
  // ' Янтарь ' is trimmed and falls together with 'Янтарь', and the empty name is dropped. By
  // character code 'Ё' stands before 'Я' and 'ё' after it, so the two spellings of one word end up
  // apart.
  expect(invoiceCustomers(names.map((Customer) => ({ Customer })))).toEqual(['Zeta', 'Ёлка', 'Янтарь', 'ёлка']);
});
