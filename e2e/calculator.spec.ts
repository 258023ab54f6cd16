/*
 * Takes the delivery calculator through its uses by a visitor and by a signed-in customer. The
 * visitor's path ends in a request by email, the customer's in a numbered order that is looked up
 * again in the list of requests. Between these, the tests leave the calculator by reload, by the
 * way back and by signing in, and check what it still holds. One test cuts off the answer to an
 * order to see that it cannot be repeated blindly.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn, switchConsent, tabButton } from './helpers';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test.describe('on a phone', () => {
  // tap() works only in a context with touch, so hasTouch is needed here and not just the small
  // viewport.
  test.use({ viewport: { width: 390, height: 780 }, isMobile: true, hasTouch: true });

  test('a visitor gets a price from door to warehouse and sends the order', async ({ page }) => {
    await page.goto('/kalkulyator?direction=kgd_mow');
    await expect(page.getByRole('tab', { name: 'КГД → МСК' })).toHaveAttribute('aria-selected', 'true');
    const price = page.getByRole('button', { name: /₽.*подробнее/ });
    await expect(price).toBeInViewport();
    // Kept for comparison: with pickup at an address the price has to become a different one.
    const fromWarehouse = await price.innerText();

    await button(page, 'Забрать по адресу').tap();
    // Pickup has been chosen but no address yet, so there is nothing to order.
    await expect(button(page, 'Оформить')).toBeDisabled();
    const address = page.getByRole('combobox', { name: 'Адрес' });
    await address.fill('Портовая 24');
    // The address is completed by picking a suggestion, not by the typed text alone.
    await page.getByRole('option', { name: 'Калининград, Портовая улица, 24' }).tap();
    await expect(price).toBeVisible();
    await expect(price).not.toHaveText(fromWarehouse);

    await button(page, 'Оформить').tap();
    // Sends the digits key by key, where fill would set the whole value in one go.
    await page.getByRole('textbox', { name: 'Телефон' }).pressSequentially('89991234567');
    await page.getByRole('textbox', { name: 'Email' }).fill('visitor@mail.example');
    await switchConsent(page, 'Согласие с');
    await switchConsent(page, 'Согласие на');
    await button(page, 'Отправить заявку').tap();
    await expect(page.getByText(/КП отправлено на visitor@mail\.example$/)).toBeVisible();
  });
});

test('the calculator is found as it was left: after a reload, on the way back and after signing in', async ({
  page,
}) => {
  const address = page.getByRole('combobox', { name: 'Адрес' });
  // The locators are looked up anew at each call, so the same check serves before and after a
  // reload or sign-in.
  const expectAsLeft = async () => {
    await expect(page.getByRole('tab', { name: 'МСК → КГД' })).toHaveAttribute('aria-selected', 'true');
    await expect(address).toHaveValue('Калининград, Портовая улица, 24');
  };
  // Starts with the opposite direction, so that the tab checked later is the visitor's own choice
  // and not the one from this link.
  await page.goto('/kalkulyator?direction=kgd_mow');
  await page.getByRole('tab', { name: 'МСК → КГД' }).click();
  await button(page, 'Доставить по адресу').click();
  await address.fill('Портовая 24');
  await page.getByRole('option', { name: 'Калининград, Портовая улица, 24' }).click();
  await page.reload();
  await expectAsLeft();
  await button(page, 'Назад').click();
  // Without this wait the check after goBack could pass on the calculator that has not yet been
  // left.
  await expect(address).toBeHidden();
  await page.goBack();
  await expectAsLeft();

  await signIn(page, 'oneCompany');
  await tabButton(page, 'Профиль').click();
  await page.getByRole('button', { name: /^Расчёт доставки/ }).click();
  await expectAsLeft();
  await page.reload();
  await expectAsLeft();
});

test('a customer saves a draft, opens it again from the profile and orders', async ({ page }) => {
  await signIn(page, 'oneCompany');
  await tabButton(page, 'Профиль').click();
  await page.getByRole('button', { name: /^Расчёт доставки/ }).click();
  await button(page, 'XL').click();
  await button(page, 'Сохранить черновик').click();
  await expect(page.getByText('Черновик сохранён')).toBeVisible();

  await button(page, 'Назад').click();
  await page.getByRole('button', { name: /^Расчёты и заявки/ }).click();
  await button(page, 'Открыть в калькуляторе').first().click();
  // 50 is the weight that comes with XL; the draft has brought it back.
  await expect(page.getByRole('textbox', { name: 'Вес, кг' })).toHaveValue('50');
  // The order waits until the recalculation is over.
  await expect(page.getByText('Пересчёт…')).toBeHidden();
  await button(page, 'Оформить').click();
  const placed = page.getByRole('dialog', { name: 'Заявка оформлена' });
  // The number is read before the dialog goes, to find this very order in the list afterwards.
  const number = await placed.locator('b').innerText();
  await placed.getByRole('button', { name: 'Новый расчёт' }).click();

  await button(page, 'Назад').click();
  await expect(page.getByText(`№ ${number}`)).toBeVisible();
});

test('an order whose answer got lost is not ordered again before its customer has looked for it', async ({ page }) => {
  await signIn(page, 'oneCompany');
  await tabButton(page, 'Профиль').click();
  await page.getByRole('button', { name: /^Расчёт доставки/ }).click();
  await button(page, 'XL').click();
  await expect(page.getByText('Пересчёт…')).toBeHidden();
  // fetch lets the request reach the back end, and abort then drops the reply: the order is
  // placed, but the page sees a failed connection.
  await page.route('**/quarn-calculator/order', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await button(page, 'Оформить').click();
  await expect(page.getByText('Ответ не получен. Проверьте, выполнено ли действие.')).toBeVisible();
  await page.reload();
  const requests = button(page, 'Расчёты и заявки');
  await expect(requests).toBeVisible();
  // The block outlasts the reload; the way to the requests is offered in place of the order
  // button.
  await expect(button(page, 'Оформить')).toBeHidden();

  await requests.click();
  // A numbered entry shows that the order did arrive. Having looked, the customer finds the
  // calculation kept and may order again.
  await expect(page.getByRole('article').first()).toContainText('№');
  await button(page, 'Назад').click();
  await expect(page.getByRole('textbox', { name: 'Вес, кг' })).toHaveValue('50');
  await expect(button(page, 'Оформить')).toBeEnabled();
});
