/*
 * Drives the claims tab in a browser against a sample backend. A small host component joins the
 * catalog hook to the section, and the tests work through labels and roles as a customer would. A
 * claim is begun by leaving a cargo number in local storage or by pressing a button, and its
 * outcome is then read from the cards of the list. Answers that are held, lost or refused make the
 * states between a press and its result visible, so those helpers are called just before the press
 * that they are meant for.
 */
import { COMPANIES } from '@backend/sample/companies';
import { packageBarcode } from '@backend/sample/packages';
import { SPECIAL_CARGO } from '@backend/sample/specialShipments';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { AuthRecord } from '@/lib/accounts/types';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { normalizeDateFilterState } from '@/lib/dates/dateFilterState';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers, loseAnswer, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { ClaimsSection } from './ClaimsSection';
import { useClaimsCatalog } from './useClaimsCatalog';

/**
 * The list is asked for this week, which the withdrawal test reads back as 14.05 – 20.05.
 */
const WEEK = normalizeDateFilterState({ dateFilter: 'неделя' });
const AUTH = sampleAuth('twoCompanies');
const onOpenCargo = vi.fn();

interface ClaimsProps {
  allowed?: DocumentSectionKey[];
  opened?: boolean;
  auth?: AuthRecord;
  serviceMode?: boolean;
}

/** The tab, as the page of the documents holds it. */
function Claims({ allowed = ['Претензии'], opened = true, auth = AUTH, serviceMode = false }: ClaimsProps) {
  // Starting closed lets a test prove that the hook itself asks for the tab to be opened.
  const [active, setActive] = useState(opened);
  const catalog = useClaimsCatalog({
    active,
    auth,
    effectiveActiveInn: auth.inn ?? '',
    effectiveServiceMode: serviceMode,
    sortOrder: 'desc',
    period: WEEK,
    allowedDocSections: allowed,
    // Nothing else in this host opens the tab, so a dialog that appears after a closed start got
    // there through this call.
    onNavigateToClaims: () => setActive(true),
    items: [],
    perevozkiItems: [],
  });
  // The hook has to run before this return, since it must notice a waiting cargo number while
  // another section is shown.
  if (!active) return 'Другой раздел';
  return (
    <>
      <button type="button" onClick={() => catalog.setClaimsStatusFilter('new')}>
        Только новые
      </button>
      <button type="button" onClick={() => catalog.openClaimsCreateModal()}>
        Создать
      </button>
      <ClaimsSection
        {...catalog}
        effectiveServiceMode={serviceMode}
        tableModeEffective={false}
        docsMotionEnabled={false}
        isDocFavorite={() => false}
        toggleDocFavorite={() => undefined}
        onOpenCargo={onOpenCargo}
      />
    </>
  );
}

/**
 * Without `exact`, "Создать" would also find "Создать черновик". A regular expression is matched
 * as it is, which suits buttons whose text goes on with a count.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const dialog = () => page.getByRole('dialog');
const photo = (name: string) => new File([name], name, { type: 'image/png' });
/**
 * Part of the text is enough, so a card is found by its description or number whatever else it
 * shows.
 */
const card = (text: string) => page.getByRole('article').filter({ hasText: text });

beforeEach(() => {
  // A withdrawal asks through the browser's own dialog, which the page locators cannot reach. Yes
  // is the default, and a test that needs a refusal overrides it once.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
});

test('a cargo number that waits opens a new claim once, where claims are allowed', async () => {
  // The spaces around the number must be gone once it stands in the field.
  localStorage.setItem(CLAIM_PREFILL_CARGO_KEY, ` ${SPECIAL_CARGO.twoRoles} `);
  const forbidden = await renderPart(<Claims allowed={['Счета']} opened={false} />);
  await expect.element(page.getByText('Другой раздел')).toBeVisible();
  // Where claims are not allowed the number is left in storage, so it can still be used after a
  // change of rights.
  expect(localStorage.getItem(CLAIM_PREFILL_CARGO_KEY)).not.toBeNull();
  await forbidden.unmount();

  const first = await renderPart(<Claims opened={false} />);
  await expect.element(dialog().getByLabelText('Номер перевозки')).toHaveValue(SPECIAL_CARGO.twoRoles);
  // Taking the number out of storage is what keeps the dialog from opening again on the next
  // visit.
  expect(localStorage.getItem(CLAIM_PREFILL_CARGO_KEY)).toBeNull();
  await first.unmount();

  await renderPart(<Claims />);
  // Waiting for a card first gives the dialog time to appear; checked at once, its absence would
  // prove nothing.
  await expect.element(card('Порвана плёнка')).toBeVisible();
  await expect.element(dialog()).not.toBeInTheDocument();
});

test('a claim is filed with its places and photos, and a changed draft keeps what the form does not show', async () => {
  localStorage.setItem(CLAIM_PREFILL_CARGO_KEY, SPECIAL_CARGO.twoRoles);
  await renderPart(<Claims />);
  await button(/Номенклатура принятого груза/).click();
  await dialog().getByRole('checkbox').first().click();
  // The label of the checkbox names the place, and is kept to be compared with the opened claim at
  // the end.
  const place = dialog().getByRole('checkbox').first().element().getAttribute('aria-label') ?? 'none';

  // The description is still empty, so saving is refused and the focus moves there. The typing
  // below relies on that focus instead of choosing the field itself.
  await button('Создать черновик').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Заполните номер перевозки и описание');
  await expect.element(dialog().getByLabelText('Описание')).toHaveFocus();
  await userEvent.keyboard('Разбита ваза');
  await userEvent.upload(page.getByLabelText('Выбрать фото'), [photo('1.png'), photo('2.png')]);
  // The camera has an input of its own that feeds the same list: two picked and one taken, less
  // the one removed, leaves the two photos expected later.
  await userEvent.upload(page.getByLabelText('Сделать фото'), photo('image.png'));
  await button('Удалить 2.png').click();
  await dialog().getByLabelText('Ссылка на видео (опционально)').fill('disk.example/v');
  await button('Создать черновик').click();
  await expect.element(dialog()).not.toBeInTheDocument();

  await card('Разбита ваза').getByRole('button', { name: 'Изменить' }).click();
  // Filling the form from the draft is not a change by the user; only the edit that follows counts
  // as unsaved work.
  expect(hasUnsavedWork()).toBe(false);
  await dialog().getByLabelText('Описание').fill('Разбиты две вазы');
  expect(hasUnsavedWork()).toBe(true);
  await button('Сохранить черновик').click();
  await card('Разбиты две вазы').getByRole('button', { name: 'Отправить' }).click();
  await expect.element(card('Разбиты две вазы')).toHaveTextContent('Новая');

  await card('Разбиты две вазы').getByRole('button', { name: 'Открыть' }).click();
  await expect.element(dialog()).toHaveTextContent('Фото: 2 | PDF: 0 | Видео: 1');
  // Without "https://" it would lead into the portal.
  await expect.element(dialog().getByText('disk.example/v')).toBeVisible();
  expect(dialog().getByRole('link').query()).toBeNull();
  // The second save changed only the description, yet the place ticked at the creation has to be
  // there still.
  await expect.element(dialog()).toHaveTextContent(`Номера мест:${place}`);
});

test('what a draft holds stands in its form: new photos join the earlier ones, and a wrong place can be taken back', async () => {
  await renderPart(<Claims />);
  await card('Порвана плёнка').getByRole('button', { name: 'Изменить' }).click();
  await expect.element(dialog().getByText('Фото 1.png')).toBeVisible();
  // Photo pickers share one label, so a form that also asks for photos of the marks can hold it
  // more than once.
  await userEvent.upload(page.getByLabelText('Выбрать фото').last(), photo('этикетка.png'));
  // A second pick must add to the first and not replace it: one saved photo and two new ones make
  // three.
  await userEvent.upload(page.getByLabelText('Выбрать фото').last(), photo('паллет.png'));
  await expect.element(dialog().getByText('Выбрано: 3')).toBeVisible();

  const goods = button(/Номенклатура принятого груза/);
  await expect.element(goods).toHaveTextContent('Выбрано: 1');
  const number = dialog().getByLabelText('Номер перевозки');
  // Read before the field is overwritten, to be able to return to the draft's own cargo.
  const first = number.element().getAttribute('value') ?? '';
  await number.fill(SPECIAL_CARGO.twoRoles);
  // Saved places belong to the cargo that they were saved with. Under another number they do not
  // count, and they come back with the old number.
  await expect.element(goods).not.toHaveTextContent('Выбрано');
  await number.fill(first);
  await goods.click();
  await expect.element(dialog().getByRole('checkbox')).toBeChecked();
  await dialog().getByRole('checkbox').click();
  await button('Сохранить черновик').click();
  await expect.element(dialog()).not.toBeInTheDocument();

  await card('Порвана плёнка').getByRole('button', { name: 'Открыть' }).click();
  await expect.element(dialog()).toHaveTextContent('Фото: 3 | PDF: 0 | Видео: 0');
  // Taking back the only place has to reach the server as an empty list, which the opened claim
  // shows as a dash.
  await expect.element(dialog()).toHaveTextContent('Номера мест:—');
});

test('the places of a draft stay while its goods cannot be loaded', async () => {
  // Only the goods fail here, while the claims themselves still load and save.
  useBackend({ failing: ['/api/getperevozka'] });
  await renderPart(<Claims />);
  const draft = card('Порвана плёнка');
  await draft.getByRole('button', { name: 'Изменить' }).click();
  await button(/Номенклатура принятого груза/).click();
  await expect.element(dialog().getByRole('alert')).toBeVisible();
  const number = dialog().getByLabelText('Номер перевозки').element().getAttribute('value');
  await button('Сохранить черновик').click();
  await draft.getByRole('button', { name: 'Открыть' }).click();
  // No checkbox could be shown for it, but the saved place, the first package of this cargo, must
  // survive the save.
  await expect.element(dialog()).toHaveTextContent(`Номера мест:${packageBarcode(Number(number), 0)}`);
});

test('a text that is no sum is refused at its field, and no claim is filed', async () => {
  localStorage.setItem(CLAIM_PREFILL_CARGO_KEY, SPECIAL_CARGO.twoRoles);
  await renderPart(<Claims />);
  await dialog().getByLabelText('Описание').fill('Разбит сервиз');
  const sum = dialog().getByLabelText('Сумма требования, ₽');
  // Each of these could be misread as a number: repeated dots, commas for thousands, and a minus
  // at the end.
  for (const typed of ['1.500.000', '1,500,000.00', '1500-']) {
    await sum.fill(typed);
    await button('Создать черновик').click();
    await expect.element(sum).toHaveFocus();
    // The text stays as typed, so that the user can correct it.
    await expect.element(sum).toHaveValue(typed);
    await expect.element(sum).toHaveAccessibleDescription('Некорректная сумма требования');
  }
  // Spaces between thousands, a decimal comma and the rouble sign are accepted.
  await sum.fill('1 500 000,50 ₽');
  await button('Создать черновик').click();
  // `\s` also matches the no-break spaces that a formatted sum may hold.
  await expect.element(card('Разбит сервиз')).toHaveTextContent(/1\s500\s000,50/);
});

test('in service mode a claim belongs to the owner of its shipment, whichever company was chosen before', async () => {
  // That of another customer, by mistake.
  localStorage.setItem(CLAIM_PREFILL_CARGO_KEY, SPECIAL_CARGO.sharedTruckEarly);
  // The company chosen here owns neither the claim nor its shipment, so filing the claim under it
  // would be noticed below.
  const staff = await renderPart(<Claims auth={{ ...sampleAuth('staff'), inn: COMPANIES.mebel.inn }} serviceMode />);
  await dialog().getByLabelText('Описание').fill('Разбита люстра');
  await button('Создать черновик').click();
  await card('Разбита люстра').getByRole('button', { name: 'Изменить' }).click();
  // Correcting the number must move the claim to the owner of the right shipment, not only change
  // the text.
  await dialog().getByLabelText('Номер перевозки').fill(SPECIAL_CARGO.twoRoles);
  await button('Сохранить черновик').click();
  // Claims of all customers are listed.
  await expect.element(card('Порвана плёнка')).toBeVisible();
  await staff.unmount();

  // Seen from the customer's side: the claim filed by the staff is listed for the company that
  // owns the shipment.
  await renderPart(<Claims auth={{ ...AUTH, inn: COMPANIES.yantar.inn }} />);
  await expect.element(card('Разбита люстра')).toBeVisible();
});

test('a new claim that the list leaves out is said to be saved', async () => {
  localStorage.setItem(CLAIM_PREFILL_CARGO_KEY, SPECIAL_CARGO.twoRoles);
  const saved = page.getByText('Претензия сохранена');
  await renderPart(<Claims />);
  await dialog().getByLabelText('Описание').fill('Нет одной коробки');
  await button('Создать черновик').click();
  await expect.element(card('Нет одной коробки')).toBeVisible();
  // The card itself shows that the claim was saved, so a message would only repeat it.
  await expect.element(saved).not.toBeInTheDocument();

  // Another list leaves it out: nothing has been saved just now.
  await button('Только новые').click();
  await expect.element(card('Нет одной коробки')).not.toBeInTheDocument();
  // The list has to finish loading before the missing message means anything.
  await expect.element(page.getByText('Загрузка претензий...')).not.toBeInTheDocument();
  await expect.element(saved).not.toBeInTheDocument();

  await button('Создать').click();
  await expect.element(dialog().getByLabelText('Номер перевозки')).toHaveFocus();
  await userEvent.keyboard(SPECIAL_CARGO.twoRoles);
  await dialog().getByLabelText('Описание').fill('Нет двух коробок');
  await button('Создать черновик').click();
  // The filter is still on and hides the new draft, so without this message the user could take it
  // for lost.
  await expect.element(saved).toBeVisible();
  await expect.element(card('Нет двух коробок')).not.toBeInTheDocument();
});

test('documents that were asked for are sent, and nothing closes the dialog meanwhile', async () => {
  await renderPart(<Claims />);
  await button('Ответить документами').click();
  // Pressed with nothing chosen, to see the refusal before any file is added.
  await button('Отправить документы').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Добавьте хотя бы один файл или ссылку');
  const ten = Array.from({ length: 10 }, (_, place) => photo(`${place}.png`));
  // Ten are just allowed, so it is the single photo after them that brings the fault.
  await userEvent.upload(page.getByLabelText('Выбрать фото'), ten);
  await userEvent.upload(page.getByLabelText('Выбрать фото'), photo('этикетка.png'));
  await expect.element(page.getByRole('alert')).toHaveTextContent('Можно прикрепить не более 10 фото');
  await button('Удалить 0.png').click();
  // The fault goes as soon as the count is back at ten, without another press of the send button.
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();

  // From here on answers wait until `arrive` is called, which keeps the dialog in its sending
  // state long enough to try Escape.
  const arrive = holdAnswers();
  await button('Отправить документы').click();
  await expect.element(button('Отправка...')).toBeDisabled();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog()).toBeVisible();
  arrive();
  await expect.element(dialog()).not.toBeInTheDocument();
  await expect.element(card('Паллет завалился')).toHaveTextContent('На рассмотрении');
  await card('Паллет завалился').getByRole('button', { name: 'Открыть' }).click();
  // Five were there.
  await expect.element(dialog()).toHaveTextContent('Фото: 15 |');
});

test('a withdrawal asks first, and an empty list says for which days', async () => {
  await renderPart(<Claims />);
  await expect.element(card('ПР-411')).toBeVisible();
  // Only the first question is answered with no; the second press falls back to the yes set before
  // each test.
  vi.mocked(window.confirm).mockReturnValueOnce(false);
  await card('ПР-411').getByRole('button', { name: 'Отозвать' }).click();
  // The button being enabled again shows that the refused withdrawal is over, so the unchanged
  // status below is final.
  await expect.element(card('ПР-411').getByRole('button', { name: 'Отозвать' })).toBeEnabled();
  await expect.element(card('ПР-411')).toHaveTextContent('Новая');
  await card('ПР-411').getByRole('button', { name: 'Отозвать' }).click();
  await expect.element(card('ПР-411')).toHaveTextContent('Закрыта');
  // The only claim with this status has just been closed, so the filtered list is empty and names
  // its days.
  await button('Только новые').click();
  await expect.element(page.getByText('за период 14.05 – 20.05')).toBeVisible();
});

test('a claim that was sent is locked until the list knows of it', async () => {
  await renderPart(<Claims />);
  const draft = card('Порвана плёнка');
  await expect.element(draft).toBeVisible();
  // The question mark limits this to the request for the list, so the sending itself is answered.
  // It comes after the card is visible, or the first list would be held as well.
  const arrive = holdAnswers('/api/claims?');
  await draft.getByRole('button', { name: 'Отправить' }).click();
  await expect.element(page.getByText('Загрузка претензий...')).toBeVisible();
  // The claim is sent but the list still shows a draft, and a second press now would send it
  // again.
  await expect.element(draft.getByRole('button', { name: '...' })).toBeDisabled();
  arrive();
  // With the new list the card offers what fits the new status, and can be used again.
  await expect.element(draft.getByRole('button', { name: 'Отозвать' })).toBeEnabled();
});

test('the second half of a double press does not take back the claim that the first has sent', async () => {
  await renderPart(<Claims />);
  const draft = card('Порвана плёнка');
  // By then "Отозвать" has taken the place of the pressed button.
  await draft.getByRole('button', { name: 'Отправить' }).dblClick({ delay: 200 });
  // Since the question is answered with yes here, a second press that got through would withdraw
  // the claim and this button would be gone.
  await expect.element(draft.getByRole('button', { name: 'Отозвать' })).toBeEnabled();
});

test('a claim whose documents were sent does not ask for them again until the list knows of it', async () => {
  await renderPart(<Claims />);
  await button('Ответить документами').click();
  await userEvent.upload(page.getByLabelText('Выбрать фото'), photo('этикетка.png'));
  // Set after the upload and right before sending, so that only the list that follows is late.
  const arrive = holdAnswers('/api/claims?');
  await button('Отправить документы').click();
  await expect.element(dialog()).not.toBeInTheDocument();
  // The dialog is gone but the old list still asks for documents, so the button stays locked to
  // keep them from being sent twice.
  await expect.element(button('Ответить документами')).toBeDisabled();
  arrive();
  await expect.element(card('Паллет завалился')).toHaveTextContent('На рассмотрении');
  await expect.element(card('Паллет завалился').getByRole('button', { name: 'Отозвать' })).toBeEnabled();
});

test('the list shows what has become of a claim whose answer got lost, and no form waits for it', async () => {
  await renderPart(<Claims />);
  // The action is carried out and only its answer is lost, so the message cannot say whether it
  // worked. The list that is loaded afterwards can.
  loseAnswer('/api/claims/');
  await card('Порвана плёнка').getByRole('button', { name: 'Отправить' }).click();
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('Ответ не получен. Проверьте, выполнено ли действие.');
  await expect.element(card('Порвана плёнка')).toHaveTextContent('Новая');

  await button('Ответить документами').click();
  await userEvent.upload(page.getByLabelText('Выбрать фото'), photo('этикетка.png'));
  // The list is held as well, to show that the form can be used again before the list has arrived.
  let showList = holdAnswers('/api/claims?');
  loseAnswer('/api/claims/');
  await button('Отправить документы').click();
  await expect.element(dialog().getByRole('alert')).toHaveTextContent('Ответ не получен');
  await expect.element(button('Отправить документы')).toBeEnabled();
  showList();
  // The status changes behind the dialog, which is still open with its message.
  await expect.element(card('Паллет завалился')).toHaveTextContent('На рассмотрении');

  await button('Отмена').click();
  await button('Создать').click();
  await dialog().getByLabelText('Номер перевозки').fill(SPECIAL_CARGO.twoRoles);
  await dialog().getByLabelText('Описание').fill('Разбита ваза');
  showList = holdAnswers('/api/claims?');
  loseAnswer('/api/claims');
  await button('Создать черновик').click();
  await expect.element(dialog().getByRole('alert')).toHaveTextContent('Ответ не получен');
  // The text is changed after the claim was created, and the dialog then closed. The card below
  // carries the text that had been sent.
  await dialog().getByLabelText('Описание').fill('Разбита ваза, стекло');
  await button('Отмена').click();
  await expect.element(dialog()).not.toBeInTheDocument();
  showList();
  await expect.element(card('Разбита ваза')).toBeInTheDocument();
});

test('nobody saves over a draft that has not been loaded, and what was entered by then stays', async () => {
  await renderPart(<Claims />);
  const draft = card('Порвана плёнка');
  await expect.element(draft).toBeVisible();
  // The slash at the end leaves the list alone and fails what is asked about a single claim, here
  // the content of the draft.
  useBackend({ failing: ['/api/claims/'] });
  await draft.getByRole('button', { name: 'Изменить' }).click();
  await expect.element(dialog().getByRole('alert')).toHaveTextContent('Не удалось загрузить черновик');
  await dialog().getByLabelText('Описание').fill('Плёнка порвана, коробки мокрые');
  // The form lacks what the draft holds, so saving now would overwrite it with empty fields.
  await expect.element(button('Сохранить черновик')).toBeDisabled();
  useBackend({});
  await button('Повторить').click();
  await expect.element(button('Сохранить черновик')).toBeEnabled();
  await expect.element(dialog().getByLabelText('Номер перевозки')).not.toHaveValue('');
  // After the retry, fields that were not touched take the loaded values, as the cargo number
  // shows, while the typed description wins over the loaded one.
  await expect.element(dialog().getByLabelText('Описание')).toHaveValue('Плёнка порвана, коробки мокрые');
});

test('neither a failed list nor a withdrawal without an answer looks like a success', async () => {
  // Without the slash the list itself fails, and it must say so instead of looking empty.
  useBackend({ failing: ['/api/claims'] });
  await renderPart(<Claims />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не удалось загрузить претензии');

  useBackend({});
  await button('Повторить').click();
  // The last of them: the message must not stay behind at the top of the list.
  const withdraw = button('Отозвать').last();
  // The list must be there and ready before the backend is made to fail again.
  await expect.element(withdraw).toBeEnabled();
  // Now the withdrawal fails but the list can still be loaded.
  useBackend({ failing: ['/api/claims/'] });
  await withdraw.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ответ не получен');
  await expect.element(page.getByRole('alert')).toBeInViewport();
  // The focus returns to the pressed button, so that a keyboard user can try again from the same
  // place.
  await expect.element(withdraw).toHaveFocus();
  // The status is unchanged, which shows that the failed withdrawal was not displayed as done.
  await expect.element(card('ПР-411')).toHaveTextContent('Новая');

  await card('ПР-411').getByRole('button', { name: 'Открыть' }).click();
  // The backend still refuses requests for a single claim, so the opened dialog reports its own
  // failure.
  await expect.element(dialog().getByRole('alert')).toHaveTextContent('Не удалось загрузить карточку претензии');
});
