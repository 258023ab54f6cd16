/*
 * Renders the legal documents section in a browser against a sample backend, and compares what a
 * manager sees with what the server then holds. Every test renders its own section with the same
 * manager token. The locators below look for their element only when used, so they can be shared
 * and defined before anything is rendered. Since publishing asks through window.confirm, the tests
 * replace it with a spy that gives the answer and records the question.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { fetchLegalPublic, fetchLegalStatus, postLegalAccept } from '@/lib/legal/legalClient';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { LegalDocumentsSection } from './LegalDocumentsSection';
import { publishLegalDocument } from './legalVersionsApi';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.manager.login);
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * The label goes on with an example in brackets, so only its beginning is matched.
 */
const label = page.getByLabelText(/^Метка редакции/);
const text = page.getByLabelText('Полный текст');
const lostAnswer = page.getByText('Ответ не получен. Проверьте, выполнено ли действие.');
/**
 * Row 0 holds the column titles, so nth(1) is the first entry.
 */
const rowsOf = (table: string) => page.getByRole('table', { name: table }).getByRole('row');

afterEach(() => vi.restoreAllMocks());

test('a new version is in force at once and has to be accepted by everybody', async () => {
  const { login, password } = SAMPLE_LOGINS.oneCompany;
  // The user starts with both documents accepted, so whatever is pending further down comes from
  // the new version.
  await postLegalAccept(login, password);
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));
  // Spaces alone count as no label. The check comes before the question, hence no call of confirm.
  await label.fill('  ');
  await button('Утвердить редакцию').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Укажите метку редакции и полный текст');
  expect(ask).not.toHaveBeenCalled();

  // The outer spaces matter: the question shows the label trimmed, while the field keeps them
  // after a refusal.
  await label.fill(' от 25.05.2027 ');
  await text.fill('\n Новая оферта \n');
  expect(hasUnsavedWork()).toBe(true);
  await button('Утвердить редакцию').click();
  // The question comes only after the version in force has been read from the server, so the call
  // has to be waited for.
  await expect
    .poll(() => ask.mock.calls)
    .toEqual([
      [
        'Утвердить новую редакцию оферты «от 25.05.2027»? Все пользователи должны будут принять её при следующем входе.',
      ],
    ]);
  expect((await fetchLegalStatus(login, password)).pending.any).toBe(false);
  await expect.element(label).toHaveValue(' от 25.05.2027 ');

  ask.mockReturnValue(true);
  await button('Утвердить редакцию').click();
  // The 16 is the length as typed: 12 characters of text, two spaces and two line breaks. Read
  // back through fetchLegalPublic, the text has only the 12.
  await expect.element(rowsOf('История редакций').nth(1)).toHaveTextContent(/^от 25\.05\.2027 текущая.*16$/);
  await expect.element(page.getByText(/^Текущие редакции: оферта — от 25\.05\.2027, согласие — 4 /)).toBeVisible();
  // After a publication the draft holds an empty text, not null, so the text in force does not
  // fill the field again.
  await expect.element(text).toHaveValue('');
  await expect.element(label).toHaveValue('');
  expect(hasUnsavedWork()).toBe(false);
  expect((await fetchLegalStatus(login, password)).pending).toEqual({ offer: true, consent: false, any: true });
  expect((await fetchLegalPublic()).offer?.body_text).toBe('Новая оферта');
});

test('nobody writes a version before the text in force is known, nor one document with the text of the other', async () => {
  useBackend({ failing: ['/api/legal-public'] });
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await expect.element(page.getByText('Не удалось загрузить документы')).toBeVisible();
  await expect.element(text).toHaveAttribute('readonly');
  await expect.element(button('Утвердить редакцию')).toBeDisabled();
  useBackend({});
  await button('Повторить').click();
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));

  // Choosing the consent starts another load, which now fails. The earlier answer held both
  // documents, so the field can still be filled from it.
  useBackend({ failing: ['/api/legal-public'] });
  await button('Согласие').click();
  await expect.element(text).toHaveValue(expect.stringContaining('СОГЛАСИЕ НА ОБРАБОТКУ'));
});

test('the text in force never replaces what was typed while it was on its way', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));
  await label.fill('от 25.05.2027');
  // Held back before the switch, because the switch itself starts the load whose answer must come
  // after the typing.
  const arrive = holdAnswers('legal-public');
  await button('Согласие').click();
  await expect.element(label).toHaveValue('');
  await text.fill('Своё согласие');
  arrive();
  // A request of the test's own gives the released answer time to arrive before the field is
  // checked.
  await fetchLegalPublic();
  await expect.element(text).toHaveValue('Своё согласие');
  await button('Оферта').click();
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));
});

test('neither the journal nor the other document takes a version away that is being written', async () => {
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));
  await label.fill('от 25.05.2027');
  await text.fill('Новая оферта');
  // No question is asked here: the draft is kept by the section, not by the view that goes away.
  await button('Журнал принятий').click();
  await expect.element(page.getByRole('searchbox')).toBeVisible();
  expect(hasUnsavedWork()).toBe(true);
  await button('Редакции').click();
  await expect.element(text).toHaveValue('Новая оферта');
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  // Both documents share one draft, so this switch would discard it and has to ask first.
  await button('Согласие').click();
  expect(ask).toHaveBeenCalledOnce();
  await expect.element(text).toHaveValue('Новая оферта');
  await expect.element(label).toHaveValue('от 25.05.2027');
});

test('what could not be published is told, and nothing typed is lost', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  // The history must be there before the path fails, because listing and publishing use the same
  // one.
  await expect.element(rowsOf('История редакций').nth(4)).toBeVisible();
  useBackend({ failing: ['/api/admin-legal-documents'] });
  await label.fill('от 25.05.2027');
  await text.fill('Новая оферта');
  await button('Утвердить редакцию').click();
  await expect.element(lostAnswer).toBeVisible();
  await expect.element(label).toHaveValue('от 25.05.2027');
});

test('the acceptances follow the search, and the field keeps its focus', async () => {
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await button('Журнал принятий').click();
  const summary = rowsOf('Сводка по пользователям');
  await expect.element(summary.filter({ hasText: 'one@client.example' })).toBeVisible();
  await page.getByRole('searchbox').click();
  await userEvent.keyboard('nosums');
  // The column titles and the one user who matches.
  await expect.poll(() => summary.elements()).toHaveLength(2);
  // The row ends with the two consent columns of somebody who never accepted it: a dash for the
  // version and a hyphen for the date.
  await expect.element(summary.nth(1)).toHaveTextContent(/^nosums@portal\.example.*—-$/);
  await expect.element(rowsOf('Все события').nth(1)).toHaveTextContent('nosums@portal.exampleОферта');
  // Enter submits the form, which reloads without waiting for the typing to pause.
  await userEvent.keyboard('-nobody{Enter}');
  await expect.element(summary.nth(1)).toHaveTextContent('Пока нет записей о принятии');
  await expect.element(page.getByRole('searchbox')).toHaveFocus();
});

test('a text that is being published stays until it is known to be published', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));
  await label.fill('от 25.05.2027');
  await text.fill('Новая оферта');
  useBackend({ failing: ['/api/admin-legal-documents'] });
  const answer = holdAnswers('admin-legal-documents');
  await button('Утвердить редакцию').click();
  // Clicked directly on the element, since a locator's click would wait until the button is
  // enabled. Both are disabled during a publication and must ignore this.
  for (const other of ['Согласие', 'Журнал принятий']) (button(other).element() as HTMLElement).click();
  answer();
  await expect.element(lostAnswer).toBeVisible();
  await expect.element(text).toHaveValue('Новая оферта');
  await expect.element(label).toHaveValue('от 25.05.2027');
});

test('who writes a new version learns of one that has come into force meanwhile', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await renderPart(<LegalDocumentsSection adminToken={TOKEN} />);
  await expect.element(text).toHaveValue(expect.stringContaining('ПУБЛИЧНАЯ ОФЕРТА'));
  await label.fill('от 25.05.2027');
  await text.fill('Новая оферта');
  const theirs = { document_type: 'offer', version_label: 'от 24.05.2027', body_text: 'С новым пунктом' } as const;
  // Published past the open form, whose draft still has the earlier version as its basis.
  await publishLegalDocument(TOKEN, theirs);
  const warning = /^Пока вы писали, утверждена редакция «от 24\.05\.2027»/;
  // Pressed twice, because a refusal must leave the basis as it was: the second press has to warn
  // again.
  for (const press of [1, 2]) {
    await button('Утвердить редакцию').click();
    await expect.poll(() => ask.mock.calls).toHaveLength(press);
    expect(ask.mock.lastCall?.[0]).toMatch(warning);
  }
  expect((await fetchLegalPublic()).offer?.body_text).toBe('С новым пунктом');

  // The next one is written with it in view.
  ask.mockReturnValue(true);
  await button('Утвердить редакцию').click();
  await expect.element(text).toHaveValue('');
  // For the basis an emptied field counts as untouched, so typing now starts from the version in
  // force and the question comes without the warning.
  await label.fill('от 26.05.2027');
  await text.fill('Ещё одна');
  await button('Утвердить редакцию').click();
  await expect.poll(() => ask.mock.lastCall?.[0]).toMatch(/^Утвердить новую редакцию оферты «от 26/);
});
