/*
 * Drives the expense page in a browser against a test back end, from filing a draft to sending,
 * withdrawing and filing it again. The tests find cards by their text and dialogs by role, as a
 * user would. Several of them disturb the traffic on purpose: an answer is dropped, held back or
 * made to fail, or the record is changed behind the page. What they then check is that nothing is
 * filed twice or lost, and that no outdated value is kept.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { EXPENSE_REQUESTS_WEBHOOK_PATH } from '@/lib/http/endpoints';
import { loginHeaders } from '@/lib/http/request';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { ExpenseRequestsPage } from './ExpenseRequestsPage';

// Puts back the replaced fetch and confirm, which would otherwise carry over into the next test.
afterEach(() => vi.restoreAllMocks());

const AUTH = sampleAuth('staff');
/**
 * The department is an empty string, not left out, so the page's default name does not step in and
 * a prefilled department must come from the requests.
 */
const openPage = () => renderPart(<ExpenseRequestsPage auth={AUTH} departmentName="" />);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const card = (text: string) => page.getByRole('article').filter({ hasText: text });
const dialog = page.getByRole('dialog');
/**
 * "На согласование" is on the cards, in the form and in the sending dialog; looking inside the
 * dialog keeps a card's button out.
 */
const inDialog = (name: string) => dialog.getByRole('button', { name, exact: true });

test('a request whose answer got lost is filed once, and its form says what is missing', async () => {
  // Taken before the spy is set, so the replacement can call it without calling itself.
  const send = window.fetch;
  let isLost = true;
  // The request does reach the back end and is answered; only then is the answer thrown away. So
  // the record is stored while the page sees a network failure. The flag drops before the throw,
  // so one POST is lost each time it is raised.
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    const answer = await send(input, init);
    if (init?.method !== 'POST' || input !== EXPENSE_REQUESTS_WEBHOOK_PATH || !isLost) return answer;
    isLost = false;
    throw new TypeError('Failed to fetch');
  });
  await openPage();
  await button('Новая заявка').click();
  // Nothing is filled in yet. The category is checked before the amount, so its message comes
  // first.
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Выберите статью расхода');
  await dialog.getByLabelText('Статья расхода').selectOptions('Топливо');
  // Zero can be read as an amount but is not above zero, so it is refused like an empty field.
  await dialog.getByLabelText('Сумма (₽)').fill('0');
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Укажите сумму больше нуля');

  await dialog.getByLabelText('Сумма (₽)').fill('1 250,5');
  await dialog.getByLabelText('Комментарий').fill('Заправка у порта');
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Нет связи с сервером');
  // The second attempt carries the id made when the form was opened, so the back end ends up with
  // one record, which the count of cards below confirms.
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(card('Заправка у порта')).toHaveTextContent(/Черновик.*Топливо.*1 250,50/);
  expect(card('Заправка у порта').elements()).toHaveLength(1);

  // Loses the answer to the sending too. This time the message asks to check whether it went
  // through, and the card behind the dialog already shows the new status.
  isLost = true;
  await card('Заправка у порта').getByRole('button', { name: 'На согласование' }).click();
  await inDialog('На согласование').click();
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Проверьте, выполнено ли действие');
  await inDialog('Отмена').click();
  await expect.element(card('Заправка у порта')).toHaveTextContent('На согласовании');
});

test('what was decided meanwhile stands, and the chosen photo is not lost with the refusal', async () => {
  await openPage();
  // The dialog now holds the request as it was at this click, still a draft.
  await card('РС-140').getByRole('button', { name: 'На согласование' }).click();
  await dialog.getByLabelText('Выбрать файлы').upload(new File(['чек'], 'чек.png', { type: 'image/png' }));
  await expect.element(dialog.getByRole('listitem')).toHaveTextContent('чек.png');

  // Plays a second window: the same request goes out for approval directly, past the open page,
  // which does not hear of it.
  const headers = loginHeaders(AUTH);
  const { items } = await (await fetch(EXPENSE_REQUESTS_WEBHOOK_PATH, { headers })).json();
  const body = JSON.stringify({
    ...items.find(({ docNumber = '' }) => docNumber === 'РС-140'),
    status: 'pending_approval',
  });
  await fetch(EXPENSE_REQUESTS_WEBHOOK_PATH, { method: 'POST', headers, body });

  // Sends the outdated copy. The refusal has to leave the dialog open with the picked photo still
  // listed.
  await inDialog('На согласование').click();
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('её статус сменился');
  await expect.element(dialog.getByRole('listitem')).toHaveTextContent('чек.png');
  // A picked file counts as an unsaved change, so cancelling asks first; the answer here is yes.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await inDialog('Отмена').click();
  await expect.element(card('РС-140')).toHaveTextContent('На согласовании');
  // Being enabled also shows that the reload is over, as the card locks its buttons until then.
  await expect.element(card('РС-140').getByRole('button', { name: 'Отозвать' })).toBeEnabled();
});

test('a refused request is filed again as a new one, and a wrong receipt is taken back', async () => {
  const receipt = (name: string) => new File(['чек'], name, { type: 'image/png' });
  await openPage();
  // Opens a new request filled from the refused one, so category and amount (31 500) need no
  // typing.
  await card('Обучение водителей').getByRole('button', { name: 'Подать заново' }).click();
  await expect.element(dialog.getByLabelText('Статья расхода')).toHaveDisplayValue('Командировка');
  await dialog.getByLabelText('Комментарий').fill('Обучение со сметой');
  // In the form this button saves the draft and moves on to the sending dialog; the one of the
  // same name pressed after the upload sends it.
  await inDialog('На согласование').click();
  await dialog.getByLabelText('Выбрать файлы').upload([receipt('смета.png'), receipt('кот.png')]);
  await inDialog('На согласование').click();
  await expect.element(dialog).not.toBeInTheDocument();
  // A locator, looked up afresh at each use, so it follows the card through the changes of status
  // below.
  const again = card('Обучение со сметой');
  await expect.element(again).toHaveTextContent(/На согласовании.*31\s500/);
  // The refused request stays as it was, and its reason is not copied to the new one.
  await expect.element(card('Обучение водителей')).toHaveTextContent('Причина отказа');
  expect(again.element().textContent).not.toContain('Причина отказа');

  // Withdrawing makes it a draft again with its files attached, so the sending dialog lists both
  // and one can be taken off.
  await again.getByRole('button', { name: 'Отозвать' }).click();
  await again.getByRole('button', { name: 'На согласование' }).click();
  await dialog.getByRole('button', { name: 'Убрать кот.png' }).click();
  await inDialog('На согласование').click();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(again).not.toHaveTextContent('кот.png');
  await expect.element(again).toHaveTextContent('Файлы: смета.png');
});

test('a new request begins with the department of the newest one, and is sent with the month of its document', async () => {
  await openPage();
  await button('Новая заявка').click();
  // Comes from the first request in the list.
  await expect.element(dialog.getByLabelText('Подразделение')).toHaveValue('Склад Москва');
  await dialog.getByLabelText('Подразделение').fill('Администрация');
  await dialog.getByLabelText('Статья расхода').selectOptions('Хозяйственные расходы');
  await dialog.getByLabelText('Сумма (₽)').fill('300');
  await dialog.getByLabelText('Комментарий').fill('Бумага');
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog).not.toBeInTheDocument();
  await card('Бумага').getByRole('button', { name: 'Изменить' }).click();
  // Only the date is entered. The period is worked out from it on sending: 2026-04-28 gives April
  // 2026.
  await dialog.getByLabelText('Дата документа').fill('2026-04-28');
  await inDialog('На согласование').click();
  // Waits for the file field, which the form lacks. Without that the next click could still hit
  // the form's button of the same name.
  await expect.element(dialog.getByLabelText('Выбрать файлы')).toBeInTheDocument();
  await inDialog('На согласование').click();
  // The period can be read in the form, and only a draft can be opened there, hence the
  // withdrawal.
  await card('Бумага').getByRole('button', { name: 'Отозвать' }).click();
  await card('Бумага').getByRole('button', { name: 'Изменить' }).click();
  await expect.element(dialog.getByLabelText('Период')).toHaveDisplayValue('Апрель 2026');
  await inDialog('Закрыть').click();
  await button('Новая заявка').click();
  // The request just filed is now the first in the list, so its department is offered in place of
  // the earlier one.
  await expect.element(dialog.getByLabelText('Подразделение')).toHaveValue('Администрация');
});

test('while a draft is being saved nothing can be typed that would go with the form', async () => {
  await openPage();
  await card('РС-140').getByRole('button', { name: 'Изменить' }).click();
  await dialog.getByLabelText('Комментарий').fill('Заправка');
  // Keeps the save unanswered until the returned function is called, so the locked fields can be
  // looked at in between.
  const answerNow = holdAnswers(EXPENSE_REQUESTS_WEBHOOK_PATH);
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog.getByLabelText('Комментарий')).toBeDisabled();
  answerNow();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(card('РС-140')).toHaveTextContent('Заправка');
});

test('a category goes when the department has none such, and stays while nobody knows', async () => {
  await openPage();
  await card('РС-140').getByRole('button', { name: 'Изменить' }).click();
  const category = dialog.getByLabelText('Статья расхода');
  await expect.element(category).toHaveValue('fuel');
  // From here the category list cannot be loaded. Changing the transport type asks for a new one,
  // and the failure must not cost the choice.
  useBackend({ failing: ['/api/expense-request-categories'] });
  await dialog.getByLabelText('Тип ТС').selectOptions('Паром');
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('Не удалось загрузить статьи расходов');
  await expect.element(category).toHaveValue('fuel');

  // The list loads again. The retry brings the categories for a ferry, fuel is not among them, and
  // the choice is cleared.
  useBackend({});
  await inDialog('Повторить').click();
  await expect.element(category).toHaveValue('');
  await category.selectOptions('Портовые сборы');
  await dialog.getByLabelText('Подразделение').fill('Архив');
  await expect.element(category).toHaveTextContent('Нет статей для подразделения');
});

test('the tax number of a chosen supplier goes when another name is typed, one that was typed stays', async () => {
  await openPage();
  await button('Новая заявка').click();
  const name = dialog.getByLabelText('Поставщик услуг (название)');
  const inn = dialog.getByLabelText('ИНН поставщика');
  await name.fill('Зелёный причал');
  // The option can be found by its number because the text of a suggestion joins name and number.
  await dialog.getByRole('option', { name: /3906771205/ }).click();
  await expect.element(inn).toHaveValue('3906771205');
  // Name and number together matched an entry of the directory, so the number belonged to the old
  // name and goes.
  await name.fill('ИП Петров');
  await expect.element(inn).toHaveValue('');
  // Typed by hand, this number matches no entry along with the name, so the further change of name
  // leaves it alone.
  await inn.fill('770100000000');
  await name.fill('ИП Петров П. П.');
  await expect.element(inn).toHaveValue('770100000000');
});

test('the number of a chosen supplier goes with its name also before the directory is there', async () => {
  await openPage();
  await button('Новая заявка').click();
  await dialog.getByLabelText('Статья расхода').selectOptions('Топливо');
  await dialog.getByLabelText('Сумма (₽)').fill('100');
  await dialog.getByLabelText('Комментарий').fill('Стоянка');
  const name = dialog.getByLabelText('Поставщик услуг (название)');
  const inn = dialog.getByLabelText('ИНН поставщика');
  await name.fill('Зелёный причал');
  await dialog.getByRole('option', { name: /3906771205/ }).click();
  await inDialog('Сохранить черновик').click();
  await expect.element(dialog).not.toBeInTheDocument();

  // Held back before the form opens, so the supplier field has no directory to compare with and
  // must go by the number the draft was stored with.
  const answerNow = holdAnswers('suppliers');
  await card('Стоянка').getByRole('button', { name: 'Изменить' }).click();
  await expect.element(inn).toHaveValue('3906771205');
  await name.fill('ИП Петров');
  await expect.element(inn).toHaveValue('');
  answerNow();
});
