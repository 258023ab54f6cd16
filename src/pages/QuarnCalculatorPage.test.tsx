/*
 * Drives the whole calculator page in a real browser against a test backend, as a guest and as
 * signed-in customers. The tests follow the price, the guest's order, the drafts, and what the
 * page remembers between visits. Most go by visible texts and roles, so a changed label breaks
 * them as surely as changed behaviour. A visit is played by rendering the page and unmounting it
 * again; what the next rendering shows is what was kept. Where a price matters, `total` waits for
 * the recalculation first.
 */
import type { SampleLoginName } from '@backend/sample/logins';
import type { ReactElement } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fetchCalcDrafts, saveCalcDraft } from '@/lib/calculator/client';
import type { Direction } from '@/lib/calculator/transportModes';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { holdAnswers, loseAnswer, useBackend } from '@/testing/backend';
import { NOWHERE } from '@/testing/nowhere';
import { renderPart, sampleAuth } from '@/testing/render';
import { QuarnCalculatorPage } from './QuarnCalculatorPage';

const nothing = () => undefined;
/**
 * Names have to match exactly, since "L" is also part of "XL" and "Оформить" of "Оформить заявку".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const summary = () => page.getByRole('region', { name: 'Ваш расчёт' });
const field = (name: string) => page.getByRole('textbox', { name });

beforeEach(() => page.viewport(1280, 800));

/** The total once it stands still, in roubles. */
async function total(): Promise<number> {
  // While this note is shown the sum may still belong to the previous input.
  await expect.element(summary().getByText('Пересчёт…')).not.toBeInTheDocument();
  await expect.element(summary().getByText('Итого')).toBeVisible();
  const text = summary().getByText('Итого').element().nextElementSibling?.textContent ?? '';
  // Keeps digits only, so "1 234 ₽" gives 1234. A missing sum gives 0, which fails the checks for
  // a price above zero. Kopecks would be read as further digits.
  return Number(text.replace(/\D/g, ''));
}

const guest = (onRequireAuth = nothing, direction: Direction | null = null) => (
  <QuarnCalculatorPage
    auth={null}
    guestMode
    onBack={nothing}
    onRequireAuth={onRequireAuth}
    initialDirection={direction}
  />
);

/**
 * The distance from the upper edge of the viewport, for telling whether a button has moved.
 */
const top = (name: string) => button(name).element().getBoundingClientRect().top;

test('the price is there at once and follows the shipment', async () => {
  await renderPart(guest());
  const small = await total();
  await button('XL').click();
  const large = await total();
  expect(large).toBeGreaterThan(small);
  await page.getByRole('radio', { name: /^Авиа/ }).click();
  expect(await total()).toBeGreaterThan(large);
  // Pickup at an address without the address leaves nothing to order yet: the summary asks for it
  // and the button is disabled.
  await button('Забрать по адресу').click();
  await expect.element(summary().getByText(/^Укажите адреса/)).toBeVisible();
  await expect.element(button('Оформить заявку')).toBeDisabled();
});

test('a price that cannot be had says why and can be asked for again', async () => {
  useBackend({ failing: ['/api/quarn-calculator/quote'] });
  await renderPart(guest());
  await expect.element(summary().getByText(/^Сервис временно недоступен/)).toBeVisible();
  // The backend has to recover before the button is pressed, or the retry would fail like the
  // first request.
  useBackend({});
  await button('Повторить загрузку').click();
  expect(await total()).toBeGreaterThan(0);
});

test('without the extras there still is a price, and they can be asked for again', async () => {
  useBackend({ failing: ['/api/quarn-calculator/options'] });
  await renderPart(guest());
  expect(await total()).toBeGreaterThan(0);
  const extras = page.getByRole('region', { name: 'Может пригодиться' });
  await expect.element(extras.getByText(/^Сервис временно недоступен/)).toBeVisible();
  useBackend({});
  await extras.getByRole('button').click();
  // Taken after the extras have been asked for again, so that the rise below comes from the chosen
  // extra.
  const before = await total();
  await extras.getByText('Возврат документов').click();
  expect(await total()).toBeGreaterThan(before);
});

test('a guest orders with phone, e-mail and both consents', async () => {
  await renderPart(guest());
  const worth = field('Объявленная стоимость, ₽');
  await userEvent.type(worth, '5000');
  await total();
  await button('Оформить заявку').click();
  const send = button('Отправить заявку');
  const ask = vi.spyOn(window, 'confirm');
  // Ten digits, one short of a full number. The missing "7" is typed near the end, which keeps the
  // form incomplete until then.
  await userEvent.type(field('Телефон'), '8999123456');
  // Declining the question must keep the form open, as the next steps go on typing into it.
  ask.mockReturnValueOnce(false);
  await userEvent.keyboard('{Escape}');
  expect(ask).toHaveBeenCalledOnce();
  // Moving here takes the focus from the phone field, so its error shows, while the unfinished
  // e-mail is not faulted until Tab leaves it.
  await userEvent.type(field('Email'), 'a@b');
  await expect.element(page.getByText('Введите номер полностью')).toBeVisible();
  await expect.element(page.getByText(/^Нужен адрес вида/)).not.toBeInTheDocument();
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByText(/^Нужен адрес вида/)).toBeVisible();
  await userEvent.type(field('Email'), '.example');
  // The checkbox fills its row unseen; its middle lies under the link to the document.
  for (const consent of page.getByRole('checkbox').all()) {
    await consent.click({ force: true, position: { x: 5, y: 20 } });
  }
  // Both consents are given and the e-mail is whole, so only the short phone number still holds
  // the order back.
  await expect.element(send).toBeDisabled();
  await userEvent.type(field('Телефон'), '7');
  // Whoever gets impatient must still learn whether the order went out.
  const letAnswersCome = holdAnswers();
  // The page cannot tell a lost answer from a lost order, so the alert has to say that the order
  // may have arrived.
  loseAnswer('guest-order');
  await send.click();
  // Pressed while the answers are held back: closing now would hide how the order ended.
  await userEvent.keyboard('{Escape}');
  letAnswersCome();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/заявка могла дойти/);
  await send.click();
  await expect.element(page.getByText(/КП отправлено на a@b\.example$/)).toBeVisible();
  await button('Понятно').click();
  // After a successful order the form starts empty, so the declared worth typed above is gone.
  await expect.element(worth).toHaveValue('');
});

test('on a phone the price stays in sight, and a draft needs an account', async () => {
  // Overrides the desktop size that `beforeEach` sets for every test.
  await page.viewport(390, 800);
  const onRequireAuth = vi.fn();
  await renderPart(guest(onRequireAuth));
  await expect.element(page.getByRole('button', { name: /₽.*подробнее/ })).toBeInViewport();
  // Without a pickup date the button in sight has to name what is missing.
  await userEvent.clear(page.getByLabelText('Дата забора'));
  await expect.element(page.getByRole('button', { name: /₽.*Укажите дату забора/ })).toBeInViewport();
  await button('Черновик').click();
  expect(onRequireAuth).toHaveBeenCalledOnce();
  await expect.element(page.getByText('Войдите в кабинет, чтобы сохранить черновик')).toBeVisible();
});

test('what was entered outlives a reload, the sign-in and a look at another section, but goes to no other login', async () => {
  const weight = field('Вес, кг');
  // Checks the weight left by earlier visits before it presses a size, so each call tests the ones
  // before it. The sizes show up as weights: S is 3, L is 25, XL is 50, and an untouched form has
  // 10.
  const visit = async (screen: ReactElement, expected: string, size?: string) => {
    const opened = await renderPart(screen);
    await expect.element(weight).toHaveValue(expected);
    if (size) await button(size).click();
    await opened.unmount();
  };
  const cabinet = (login: SampleLoginName) => <QuarnCalculatorPage auth={sampleAuth(login)} onBack={nothing} />;
  await visit(guest(), '10', 'L');
  await visit(guest(), '25');
  // The guest's 25 moves into the account at sign-in. The guest form is back at 10 two visits
  // later, so the entry was handed over, not copied.
  await visit(cabinet('twoCompanies'), '25', 'XL');
  await visit(cabinet('twoCompanies'), '50');
  await visit(guest(), '10', 'S');
  // The guest's newer 3 wins over the 50 that this login had entered itself.
  await visit(cabinet('twoCompanies'), '3');
  // Another login sees neither the 3 nor the 50, just the untouched form.
  await visit(cabinet('oneCompany'), '10');
});

test('a calculation that was saved makes room for the next one, an unsaved one stays', async () => {
  const auth = sampleAuth('twoCompanies');
  const weight = field('Вес, кг');
  const calculator = <QuarnCalculatorPage auth={auth} onBack={nothing} />;
  const first = await renderPart(calculator);
  const small = await total();
  // There is no wait for the new total before saving, so the draft must not be stored with the
  // price of the previous size.
  await button('L').click();
  await button('Сохранить черновик').click();
  await expect.element(page.getByText('Черновик сохранён')).toBeVisible();
  // The price of the box before would be a wrong one.
  expect((await fetchCalcDrafts(auth))[0]?.quoteResult?.totalRub).not.toBe(small);
  // A change after saving makes the calculation unsaved again, which is why the second visit still
  // finds 50.
  await button('XL').click();
  await button('Назад').click();
  await first.unmount();

  const second = await renderPart(calculator);
  await expect.element(weight).toHaveValue('50');
  await button('Сохранить черновик').click();
  await expect.element(page.getByText('Черновик сохранён')).toBeVisible();
  // The earlier draft is still there.
  expect(await fetchCalcDrafts(auth)).toHaveLength(2);
  await button('Назад').click();
  await second.unmount();

  await renderPart(calculator);
  // The last calculation was saved before leaving, so the form is back at its initial 10.
  await expect.element(weight).toHaveValue('10');
});

test('without a link that says more, the route starts in Moscow, unless something was entered', async () => {
  const route = (name: string) => page.getByRole('tab', { name });
  const look = await renderPart(guest());
  // Switching the direction alone does not count as an entry: the next visit starts from Moscow
  // again.
  await route('КГД → МСК').click();
  await look.unmount();
  const visit = await renderPart(guest());
  await expect.element(route('МСК → КГД')).toHaveAttribute('aria-selected', 'true');
  await route('КГД → МСК').click();
  await button('Забрать по адресу').click();
  // An address does count, and from here on the direction is kept along with it.
  await userEvent.type(page.getByRole('combobox', { name: 'Адрес' }), 'Портовая 24');
  await page.getByRole('option', { name: 'Калининград, Портовая улица, 24' }).click();
  await visit.unmount();

  // What a reload and the browser's way back read.
  expect(new URL(window.location.href).searchParams.get('direction')).toBe('kgd_mow');
  const reloaded = await renderPart(guest(nothing, 'kgd_mow'));
  await expect.element(page.getByRole('combobox', { name: 'Адрес' })).toHaveValue('Калининград, Портовая улица, 24');
  await reloaded.unmount();

  const backAgain = await renderPart(guest());
  await expect.element(page.getByRole('combobox', { name: 'Адрес' })).toHaveValue('Калининград, Портовая улица, 24');
  await backAgain.unmount();
  // A link with the opposite direction wins over the remembered route.
  await renderPart(guest(nothing, 'mow_kgd'));
  await expect.element(route('МСК → КГД')).toHaveAttribute('aria-selected', 'true');
});

test('a customer saves a draft, comes back to it and orders', async () => {
  const auth = sampleAuth('twoCompanies');
  const openDocumentsWithSection = vi.fn();
  const calculator = (draftId: string | null) => (
    <AppNavigationContext value={{ ...NOWHERE, openDocumentsWithSection }}>
      <QuarnCalculatorPage auth={auth} onBack={nothing} restoreDraftId={draftId} />
    </AppNavigationContext>
  );
  const first = await renderPart(calculator(null));
  await button('L').click();
  await total();
  // Measured before saving, so that the comparison below shows whether the notice about the saved
  // draft pushes the button away.
  const order = top('Оформить');
  await button('Сохранить черновик').click();
  await expect.element(page.getByText('Черновик сохранён')).toBeVisible();
  expect(top('Оформить')).toBe(order);
  first.unmount();

  const [draft] = await fetchCalcDrafts(auth);
  await renderPart(calculator(draft?.id ?? null));
  // 25 is the weight of size L, so the form was filled from the draft and not with its initial 10.
  await expect.element(field('Вес, кг')).toHaveValue('25');
  await total();
  await button('Оформить').click();
  await expect.element(page.getByText(/^Создана заявка №/)).toBeVisible();
  await button('Открыть заявки').click();
  expect(openDocumentsWithSection).toHaveBeenCalledWith('Заявки');
});

test('a request that managers work on stays theirs when its calculation is saved again', async () => {
  const auth = sampleAuth('oneCompany');
  // Stored directly through the client, as a calculation that has already left the draft state.
  const agreed = await saveCalcDraft(auth, { status: 'agreed', formState: {}, quote: null });
  await renderPart(<QuarnCalculatorPage auth={auth} onBack={nothing} restoreDraftId={agreed.id} />);
  await button('Сохранить черновик').click();
  await expect.element(page.getByText('Черновик сохранён')).toBeVisible();
  // Saving adds a new draft in front and leaves the agreed request with its status; overwriting it
  // would leave one entry.
  expect((await fetchCalcDrafts(auth)).map(({ status }) => status)).toEqual(['draft', 'agreed']);
  await button('XL').click();
  // The notice speaks of the state that was saved, so it has to go once the size changes.
  await expect.element(page.getByText('Черновик сохранён')).not.toBeInTheDocument();
});
