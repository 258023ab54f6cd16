import { expect, test } from 'vitest';
import {
  edoDocFilterOptions,
  edoDocShortLabel,
  edoHealthLabel,
  edoStatusForDoc,
  edoStatusFromText,
  edoStatusOfDocument,
  matchesEdoDocFilter,
  summarizeEdo,
} from './edoStatus';

test.each([
  ['RecipientResponseStatusSigned', 'Подписан получателем'],
  ['recipient_response_status_signed', 'Подписан получателем'],
  ['Recipient Response Status Signed', 'Подписан получателем'],
  ['with recipients signature', 'Подписан получателем'],
  ['Document with recipient signature (1)', 'Подписан получателем'],
  ['awaiting-recipient-signature', 'Ожидает подписи получателя'],
  ['Waiting for recipient’s signature', 'Ожидает подписи получателя'],
  ['Waiting for recipient', 'Неизвестный статус: Waiting for recipient'],
  ['constructor', 'Неизвестный статус: constructor'],
  ['  ', 'Нет статуса'],
])('%j reads %j', (text, label) => {
  expect(edoStatusFromText(text).label).toBe(label);
});

test('a refused invoice only says that it was sent', () => {
  const row = {
    DDRecipientResponseStatus_bill: 'NotAcceptable',
    recipientResponseStatusUPD: 'NotAcceptable',
    DDRecipientResponseStatus_APP: 5,
  };
  expect(edoDocShortLabel('СЧЕТ', edoStatusForDoc(row, 'СЧЕТ'))).toBe('Сч ОТ');
  expect(edoDocShortLabel('УПД', edoStatusForDoc(row, 'УПД'))).toBe('УПД НП');
  expect(edoDocShortLabel('АПП', edoStatusForDoc(row, 'АПП'))).toBe('АПП —');
});

test.each([
  [{ data: { EdoStatus: 'RecipientResponseStatusAccepted' }, EdoStatus: 'x' }, 'Принят получателем'],
  [{ edoStatus: 'RecipientResponseStatusSigned', data: { EdoStatus: 'x' } }, 'Подписан получателем'],
  [{ edoStatus: ' ', data: {} }, 'Нет статуса'],
  [{ ЭДО: 'Sent' }, 'Неизвестный статус: Sent'],
  [null, 'Нет статуса'],
])('document %j reads %j', (row, label) => {
  expect(edoStatusOfDocument(row).label).toBe(label);
});

test('the summary counts what was signed, waits or was refused', () => {
  const row = {
    DDRecipientResponseStatus_UPD: 'RecipientResponseStatusPartlySigned',
    DDRecipientResponseStatus_Raspiska: 'WaitingForRecipientSignature',
    DDRecipientResponseStatus_bill: 'Sent',
  };
  // The carrier's own bill has only to be sent.
  const sentBill = { DDRecipientResponseStatus_bill: 'RecipientResponseStatusNotAcceptable' };
  expect(summarizeEdo([row, sentBill])).toMatchObject({
    byDoc: { УПД: { signed: 1, total: 1 }, ЭР: { signed: 0, total: 1 }, АПП: { signed: 0, total: 0 } },
    ...{ signed: 1, total: 3, percent: 33, pending: 1, issues: 0, invoiceCount: 2 },
  });
  expect(summarizeEdo(null)).toMatchObject({ total: 0, percent: null, invoiceCount: 0 });
});

test.each([
  [null, 0, 'Нет данных'],
  [65, 1, 'Риск'],
  [95, 1, 'Внимание'],
  [45, 0, 'Внимание'],
  [50, 0, 'Норма'],
  [70, 0, 'Хорошо'],
  [90, 0, 'Отлично'],
])('%j percent with %d refusals: %j', (percent, issues, verdict) => {
  expect(edoHealthLabel(percent, issues)).toBe(verdict);
});

test('rows are filtered by the labels that the filter offers, the lack of a status last', () => {
  const rows = [{ recipientResponseStatusUPD: 'Sent' }, { recipientResponseStatusUPD: 'NotAcceptable' }];
  expect(edoDocFilterOptions(rows)).toEqual(['Не принят получателем', 'Неизвестный статус: Sent', 'Нет статуса']);
  expect(rows.map((row) => matchesEdoDocFilter(row, new Set(['Неизвестный статус: Sent'])))).toEqual([true, false]);
  expect(rows.every((row) => matchesEdoDocFilter(row, new Set(['Нет статуса'])))).toBe(true);
});
