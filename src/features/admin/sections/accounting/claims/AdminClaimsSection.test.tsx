/*
 * Drives the claims desk in a browser against the sample back end and checks both what the user
 * sees and what was sent. `window.fetch` is spied on before each test, and the helpers read
 * addresses and bodies from its recorded calls. Where a moment between request and answer matters,
 * `holdAnswers` keeps the answers to one path back until the function it returned is called.
 * Claims are found by the numbers of the sample data, such as ПР-408, whose id in the requests is
 * 408.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { StrictMode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { useEmployeeDirectory } from '../../../staff/useEmployeeDirectory';
import { AdminClaimsSection } from './AdminClaimsSection';
import { postAdminClaimUpdate } from './adminClaimsApi';
import { buildReplyBody } from './claimReply';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
const LIST = '/api/admin-claims';
const onError = vi.fn();
const onLogout = vi.fn();

/**
 * The directory comes from a hook, so the section needs a component around it. The token is a prop
 * so that a test can change it while the section stays mounted.
 */
function Desk({ token = TOKEN }) {
  const employeeDir = useEmployeeDirectory(token, true, { onLogout, onError });
  return (
    <AdminClaimsSection
      adminToken={token}
      isSuperAdmin
      onError={onError}
      employeeDir={employeeDir}
      variant="accounting"
    />
  );
}

const row = (text: string) => page.getByRole('row').filter({ hasText: text });
/**
 * Exact, since names contain each other: "Отказ" is also the beginning of "Отказать", and
 * "Удовлетворить" of "Удовлетворить частично".
 */
const inRow = (text: string, name: string) => row(text).getByRole('button', { name, exact: true });
const card = page.getByRole('dialog');
const inCard = (name: string) => card.getByRole('button', { name, exact: true });

const managerComment = card.getByLabelText('Комментарий менеджера для заказчика');

/** Opens the card of a claim and answers it. */
async function answerClaim(): Promise<void> {
  await renderPart(<Desk />);
  await row('ПР-408').getByText('ПР-408').click();
  await managerComment.fill('Проверяем');
  await inCard('Ответить').click();
  // The typed text counts as unsaved until the reply has gone out, so this waits for the sending
  // to be over.
  await expect.poll(hasUnsavedWork).toBe(false);
}

const requests = () => vi.mocked(window.fetch).mock.calls;
/**
 * With and without a query. The addresses for one claim, "/api/admin-claim-update" and
 * "/api/admin-claim-detail", lack the "s" and don't match.
 */
const listAddresses = () => requests().flatMap(([input]) => (String(input).startsWith(LIST) ? [String(input)] : []));
/**
 * The bodies of the changes in the order in which they were sent, those that were refused
 * included.
 */
const changes = () =>
  requests().flatMap(([input, init]) =>
    String(input) === '/api/admin-claim-update' ? [JSON.parse(String(init?.body))] : [],
  );

beforeEach(() => {
  // A spy without an implementation passes the calls on, so requests are still answered unless a
  // test puts its own answer in.
  vi.spyOn(window, 'fetch');
  vi.spyOn(window, 'confirm').mockReturnValue(true);
});
afterEach(() => {
  vi.restoreAllMocks();
  // `onError` and `onLogout` live as long as the module: without this, `lastCall` could come from
  // an earlier test.
  vi.clearAllMocks();
});

test('quick views, statuses and the search narrow the list', async () => {
  await renderPart(<Desk />);
  await expect.element(row('ПР-410')).toBeVisible();
  await page.getByRole('button', { name: 'Новые' }).click();
  await expect.element(row('ПР-410')).not.toBeInTheDocument();
  await page.getByRole('combobox', { name: 'Статус' }).selectOptions('Выплачено');
  // A status from the list replaces the quick view, so "Новые" gives way to "Все".
  await expect.element(page.getByRole('button', { name: 'Все', exact: true })).toHaveAttribute('aria-pressed', 'true');
  await expect.element(row('ПР-403')).toBeVisible();
  // Blanks alone are no search: the addresses below hold no load between "paid" and "paid" with
  // `q`. The next text is sent without its outer blanks.
  await page.getByRole('searchbox').fill('  ');
  await page.getByRole('searchbox').fill(' ПР-403 ');
  await page.getByRole('button', { name: 'Новые' }).click();
  await expect.element(page.getByText('Претензий не найдено')).toBeVisible();
  const query = (values: Record<string, string>) => `${LIST}?${new URLSearchParams(values)}`;
  // The whole list is compared, so a load too many fails as well. The last address shows that a
  // quick view replaces the status but keeps the search.
  expect(listAddresses()).toEqual([
    LIST,
    query({ status: 'new' }),
    query({ status: 'paid' }),
    query({ status: 'paid', q: 'ПР-403' }),
    query({ status: 'new', q: 'ПР-403' }),
  ]);
});

test('a claim that its customer is still writing can be neither seen nor refused', async () => {
  await renderPart(<Desk />);
  // `query()` doesn't wait, so the absence of the draft means something only once the list is
  // there.
  await expect.element(row('ПР-410')).toBeVisible();
  expect(row('Черновик').query()).toBeNull();
  const refusal = { claimId: 412, status: 'rejected', enqueuePush: true } as const;
  // Sent past the screen, to show that the back end itself refuses, and with the words it has for
  // a claim that doesn't exist.
  await expect(postAdminClaimUpdate(TOKEN, refusal, '')).rejects.toThrow('Претензия не найдена');
});

test('the figures show what the answer holds, the latest 14 days at most', async () => {
  const claims = [
    { id: 1, status: 'closed', requestedAmount: 900, approvedAmount: 0, daysInWork: 10 },
    { id: 2, status: 'sent_to_accounting', requestedAmount: 1250.5, daysInWork: 11 },
  ];
  // Days 10 to 29 with the counts 0 to 19. The latest 14 begin at index 6, which is 03-16 with 6,
  // and end at 03-29 with 19.
  const chart = Array.from({ length: 20 }, (_, day) => ({ day: `2026-03-${day + 10}`, count: day }));
  // A body can be read once, so each call gets a response of its own.
  vi.mocked(window.fetch).mockImplementation(async () => Response.json({ claims, chart }));
  await renderPart(<Desk />);
  // Without a number the claim goes by its id. The pattern runs to the end of the row: a closed
  // claim has no button for settling it.
  await expect.element(row('#1')).toHaveTextContent(/0 ₽Закрыта10ОтказУдалить$/);
  await expect.element(row('#2')).toHaveTextContent(/1 250,5 ₽Передана в бухгалтерию11/);
  const days = page.getByRole('listitem').elements();
  expect([days.length, days[0]?.textContent, days.at(-1)?.textContent]).toEqual([14, '03-16: 6', '03-29: 19']);
  await expect.element(page.getByText('Активные:')).not.toBeInTheDocument();
});

test('a settled claim can’t be settled again before the list knows of it; the others don’t wait', async () => {
  await renderPart(<Desk />);
  await page.getByRole('searchbox').fill('ПР-40');
  await expect.element(row('ПР-406')).toBeVisible();
  const loads = listAddresses().length;
  // From here the list stays old although the change went through, which is the moment in which a
  // second click could settle the claim again.
  const arrive = holdAnswers(LIST);
  await inRow('ПР-406', 'Оплачено').click();
  await expect.poll(listAddresses).toHaveLength(loads + 1);
  await expect.element(inRow('ПР-406', 'Зачтено')).toBeDisabled();
  await inRow('ПР-405', 'Зачтено').click();
  // The second load was asked for while the first was still held: one claim's wait doesn't block
  // another's.
  await expect.poll(listAddresses).toHaveLength(loads + 2);
  arrive();
  await expect.element(row('ПР-406')).toHaveTextContent('Выплачено');
  await expect.element(row('ПР-405')).toHaveTextContent('Зачтено');
  expect(changes()).toEqual([
    { claimId: 406, status: 'paid', enqueuePush: true },
    { claimId: 405, status: 'offset', approvedAmount: 12740.5, enqueuePush: true },
  ]);
});

test('whoever opens a new claim takes it into work, once', async () => {
  await renderPart(
    <StrictMode>
      <Desk />
    </StrictMode>,
  );
  await row('ПР-411').getByText('ПР-411').click();
  await expect.element(card).toHaveTextContent(/Статус:В работе/);
  await inCard('Закрыть').click();
  await expect.element(row('ПР-411')).toHaveTextContent('В работе');
  await row('ПР-411').getByText('ПР-411').click();
  // The loaded card is awaited before the changes are counted, so that a second one, sent on
  // reopening, would be among them.
  await expect.element(card.getByText('Хронология')).toBeVisible();
  expect(changes()).toEqual([{ claimId: 411, status: 'in_progress', enqueuePush: true }]);
});

test('an answer that is being written outlives the token of its session', async () => {
  const { rerender } = await renderPart(<Desk />);
  await row('ПР-408').getByText('ПР-408').click();
  await managerComment.fill('Проверяем');
  expect(hasUnsavedWork()).toBe(true);
  await rerender(<Desk token={issueConsoleToken(SAMPLE_LOGINS.admin.login, 60_000_000)} />);
  // The second load shows that the new token has arrived in the section; just then is it worth
  // looking at the field.
  await expect.poll(listAddresses).toHaveLength(2);
  await expect.element(managerComment).toHaveValue('Проверяем');
});

test('the leader answers and decides with one comment; a failure stands in the card, too', async () => {
  await renderPart(<Desk />);
  await row('ПР-408').getByText('ПР-408').click();
  await card.getByRole('combobox').selectOptions('От имени руководителя');
  await card.getByLabelText('Комментарий руководителя для заказчика').fill('Возместим');
  // What the leader writes to the customer also fills the comment of the decision. The label is
  // exact because it begins the longer one.
  await expect.element(card.getByLabelText('Комментарий руководителя', { exact: true })).toHaveValue('Возместим');
  await card.getByLabelText('Удовлетворённая сумма').fill('100');
  await card.getByLabelText('Выбрать файлы').upload(new File(['1'], 'расчёт.pdf', { type: 'application/pdf' }));
  await inCard('Ответить').click();
  await expect.element(card.getByText('Фото: 2 | PDF: 1')).toBeVisible();
  // Loaded anew, the card forgets what went out, but not the sum that is to be granted.
  await expect.element(card.getByLabelText('Удовлетворённая сумма')).toHaveValue('100');
  // After the reply the card is back in the manager's role.
  await expect.element(managerComment).toBeVisible();

  await inCard('Удовлетворить частично').click();
  await expect.element(card.getByText('Решение сохранено: Удовлетворена')).toBeVisible();
  await expect.element(card).toHaveTextContent(/Статус:Удовлетворена/);
  // A part is granted under the same status as the whole; the sum alone tells them apart.
  expect(changes().at(-1)).toEqual({
    claimId: 408,
    status: 'approved',
    approvedAmount: 100,
    leaderComment: 'Возместим',
    enqueuePush: true,
  });

  await expect.element(inCard('Отказать')).toBeEnabled();
  // The one-time answer goes to whichever request comes next, hence the wait for the button
  // beforehand. A web page with 413 gives the text about size, an empty 500 the general one for
  // deleting.
  vi.mocked(window.fetch).mockResolvedValueOnce(new Response('<h1>413</h1>', { status: 413 }));
  await inCard('Отказать').click();
  await expect.element(card.getByRole('alert')).toHaveTextContent('Файл или запрос слишком большой (лимит размера)');
  vi.mocked(window.fetch).mockResolvedValueOnce(new Response('', { status: 500 }));
  await inCard('Удалить').click();
  await expect.element(card.getByRole('alert')).toHaveTextContent('Ошибка удаления претензии');
  expect(onError.mock.lastCall).toEqual(['Ошибка удаления претензии']);

  await inCard('Удалить').click();
  await expect.element(card).not.toBeInTheDocument();
  await expect.element(row('ПР-408')).not.toBeInTheDocument();
});

test('what the customer asks for is granted; who grants less says how much', async () => {
  await renderPart(<Desk />);
  await row('ПР-408').getByText('ПР-408').click();
  await inCard('Удовлетворить частично').click();
  await expect.element(card.getByRole('alert')).toHaveTextContent('Укажите сумму меньше той, что просит заказчик');
  // The customer asks for 7650. Without a smaller sum the partial grant stops before anything is
  // sent, while the full one sends 7650 unasked.
  expect(changes()).toEqual([]);
  await inCard('Удовлетворить').click();
  await expect.poll(changes).toMatchObject([{ status: 'approved', approvedAmount: 7650 }]);
});

test('a refusal in the list asks first, and takes back what had been granted', async () => {
  await renderPart(<Desk />);
  await page.getByRole('searchbox').fill('ПР-405');
  await expect.element(row('ПР-405')).toHaveTextContent('Удовлетворена');
  // The element itself is kept, not a locator, so the last comparison needs the list to update
  // this node in place.
  const granted = page.getByText('Сумма одобренных:').element().parentElement;
  const before = granted?.textContent;
  // Holds for one question; the next click gets the yes from `beforeEach`.
  vi.mocked(window.confirm).mockReturnValueOnce(false);
  await inRow('ПР-405', 'Отказ').click();
  expect(changes()).toEqual([]);
  await inRow('ПР-405', 'Отказ').click();
  await expect.element(inRow('ПР-405', 'Отказ')).not.toBeInTheDocument();
  expect(changes()).toEqual([{ claimId: 405, status: 'rejected', approvedAmount: 0, enqueuePush: true }]);
  expect(granted?.textContent).not.toBe(before);
});

test('a text that is no sum grants nothing', async () => {
  await renderPart(<Desk />);
  await row('ПР-408').getByText('ПР-408').click();
  const granted = card.getByLabelText('Удовлетворённая сумма');
  await granted.fill('2.500,50');
  await inCard('Удовлетворить частично').click();
  await expect.element(granted).toHaveAccessibleDescription('Нужно число от 0');
  expect(changes()).toEqual([]);
  // A blank between thousands and a decimal comma are read as 2500.5, which is below the 7650
  // asked for. The point in the first text makes it no number.
  await granted.fill('2 500,50');
  await inCard('Удовлетворить частично').click();
  await expect.poll(changes).toMatchObject([{ approvedAmount: 2500.5 }]);
});

test('the card says nothing of a change that failed for another claim', async () => {
  await renderPart(<Desk />);
  await page.getByRole('searchbox').fill('ПР-40');
  await expect.element(row('ПР-406')).toBeVisible();
  useBackend({ failing: ['/api/admin-claim-update'] });
  const arrive = holdAnswers('/api/admin-claim-update');
  await inRow('ПР-406', 'Оплачено').click();
  await row('ПР-408').getByText('ПР-408').click();
  await expect.element(card.getByText('Хронология')).toBeVisible();
  arrive();
  // `onError` also takes null to clear its line, so a string is asked for: the failure was told
  // outside the card.
  await expect.poll(() => onError.mock.lastCall?.[0]).toEqual(expect.any(String));
  await expect.element(inCard('Отказать')).toBeEnabled();
  expect(card.getByRole('alert').query()).toBeNull();
});

test('the reply that went out stands in its field while the card still loads, and is nothing unsaved', async () => {
  await answerClaim();
  await managerComment.fill('Проверили');
  // Holds the card between the accepted reply and its fresh details, where the field could fall
  // back to the older "Проверяем".
  const arrive = holdAnswers('/api/admin-claim-detail');
  await inCard('Ответить').click();
  await expect.poll(hasUnsavedWork).toBe(false);
  await expect.element(managerComment).toHaveValue('Проверили');
  arrive();
  await expect.element(card.getByText('Загрузка карточки...')).not.toBeInTheDocument();
  await expect.element(managerComment).toHaveValue('Проверили');
});

test('the next reply takes nothing back that a colleague has written since the last one', async () => {
  await answerClaim();
  const theirs = { role: 'manager', comment: 'Ждите акт', photos: [], documents: [], videoLink: '' } as const;
  // Goes past the open card, which still holds "Проверяем" as the manager's comment. Were that
  // sent along with the leader's reply, "Ждите акт" would be lost.
  await postAdminClaimUpdate(TOKEN, await buildReplyBody(408, theirs), '');

  const role = card.getByRole('combobox');
  await role.selectOptions('От имени руководителя');
  await card.getByLabelText('Комментарий руководителя для заказчика').fill('Возместим');
  await inCard('Ответить').click();
  await expect.element(managerComment).toHaveValue('Ждите акт');
  // The reply has put the role back to the manager, so the leader's field must be called up again.
  await role.selectOptions('От имени руководителя');
  await expect.element(card.getByLabelText('Комментарий руководителя для заказчика')).toHaveValue('Возместим');
});

test('what the answer to a reply would take away cannot be typed meanwhile', async () => {
  await renderPart(<Desk />);
  await row('ПР-408').getByText('ПР-408').click();
  await managerComment.fill('Проверяем');
  const arrive = holdAnswers('/api/admin-claim-update');
  await inCard('Ответить').click();
  // The reply is still on its way. Its answer loads the card anew, and a text typed now would be
  // overwritten, so the field is locked until then.
  await expect.element(card.getByLabelText('Комментарий руководителя', { exact: true })).toHaveAttribute('readonly');
  arrive();
  await expect
    .element(card.getByLabelText('Комментарий руководителя', { exact: true }))
    .not.toHaveAttribute('readonly');
});
