import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fetchCalcDrafts, saveCalcDraft } from '@/lib/calculator/client';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { holdAnswers, useBackend } from '@/testing/backend';
import { NOWHERE } from '@/testing/nowhere';
import { renderPart, sampleAuth } from '@/testing/render';
import { CustomerCalculator } from './CustomerCalculator';

const nothing = () => undefined;
const AUTH = sampleAuth('twoCompanies');
const calculator = (draftId: string | null = null, onDraftConsumed: () => void = nothing) => (
  <AppNavigationContext value={NOWHERE}>
    <CustomerCalculator
      auth={AUTH}
      onBack={nothing}
      restoreDraftId={draftId}
      onDraftConsumed={onDraftConsumed}
      initialDirection={null}
    />
  </AppNavigationContext>
);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const weight = () => page.getByRole('textbox', { name: 'Вес, кг' });

beforeEach(() => page.viewport(1280, 800));

/** Orders a box of 25 kg; the answer comes when the test says so. */
async function orderSlowly(): Promise<() => void> {
  await button('L').click();
  await expect.element(page.getByText('Итого')).toBeVisible();
  await expect.element(page.getByText('Пересчёт…')).not.toBeInTheDocument();
  const arrive = holdAnswers('quarn-calculator/order');
  await button('Оформить').click();
  await expect.element(button('Сохранить черновик')).toBeDisabled();
  return arrive;
}

test('whoever goes back while an order is on its way finds it again only when it has failed', async () => {
  const first = await renderPart(calculator());
  await orderSlowly();
  await button('Назад').click();
  await first.unmount();
  useBackend({ failing: ['/api/quarn-calculator/order'] });
  const second = await renderPart(calculator());
  await expect.element(weight()).toHaveValue('10');

  const arrive = await orderSlowly();
  await button('Назад').click();
  await second.unmount();
  const third = await renderPart(calculator());
  await expect.element(weight()).toHaveValue('10');
  arrive();
  await expect.poll(() => sessionStorage.getItem('quarn.calc.form')).toContain('"weightKg":25');
  await third.unmount();
  await renderPart(calculator());
  await expect.element(weight()).toHaveValue('25');
});

test.each([
  ['placed', {}, () => page.getByText(/^Создана заявка №/)],
  ['refused', { failing: ['/api/quarn-calculator/order'] }, () => page.getByRole('alert')],
])('what is entered while an order is on its way stays when it is %s', async (_outcome, backend, outcome) => {
  useBackend(backend);
  const first = await renderPart(calculator());
  const arrive = await orderSlowly();
  await button('XL').click();
  arrive();
  await expect.element(outcome()).toBeVisible();
  await expect.element(weight()).toHaveValue('50');
  await first.unmount();
  await renderPart(calculator());
  await expect.element(weight()).toHaveValue('50');
});

test('a placed order does not stay in the form after a press on what was chosen already', async () => {
  await renderPart(calculator());
  const arrive = await orderSlowly();
  await button('L').click();
  arrive();
  await expect.element(page.getByText(/^Создана заявка №/)).toBeVisible();
  await expect.element(weight()).toHaveValue('10');
});

test('an offer is that of the calculation for which it was opened', async () => {
  await renderPart(calculator());
  const arrive = await orderSlowly();
  // The form starts anew when the order is placed.
  await expect.element(button('Коммерческое предложение')).toBeDisabled();
  arrive();
  await button('Новый расчёт').click();

  const arriveLate = holdAnswers('quarn-calculator/quote');
  await button('XL').click();
  await button('Коммерческое предложение').click();
  const recipient = page.getByRole('textbox', { name: 'Email получателя' });
  await userEvent.fill(recipient, 'buh@mail.example');
  useBackend({ failing: ['/api/quarn-calculator/quote'] });
  arriveLate();
  await expect.element(page.getByText(/^Сервис временно недоступен/)).toBeInTheDocument();
  await expect.element(recipient).toHaveValue('buh@mail.example');
});

test('a calculation that is left while it is being saved makes room for the next one', async () => {
  const first = await renderPart(calculator());
  await button('L').click();
  const arrive = holdAnswers('quarn-calculator/drafts');
  await button('Сохранить черновик').click();
  await button('Назад').click();
  await first.unmount();
  arrive();
  await expect.poll(() => fetchCalcDrafts(AUTH)).toHaveLength(1);
  await renderPart(calculator());
  await expect.element(weight()).toHaveValue('10');
});

test('a draft that could not be opened does not come over what was entered instead', async () => {
  const { id } = await saveCalcDraft(AUTH, { status: 'draft', formState: {}, quote: null });
  let wanted: string | null = id;
  const dropDraft = () => {
    wanted = null;
  };
  useBackend({ failing: ['/api/quarn-calculator/drafts'] });
  const first = await renderPart(calculator(wanted, dropDraft));
  await expect.element(page.getByRole('alert')).toBeVisible();
  expect(wanted).toBe(id);
  await button('XL').click();
  await expect.poll(() => wanted).toBeNull();
  await first.unmount();
  await renderPart(calculator(wanted, dropDraft));
  await expect.element(weight()).toHaveValue('50');
});
