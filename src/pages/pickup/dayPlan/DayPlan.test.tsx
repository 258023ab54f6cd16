/*
 * Drives the dispatcher's pickup page in a real browser, through the names and roles that a person
 * would meet. Before each test the page is rendered for a staff account and narrowed to pickups
 * without a route. Some tests also call the backend with a client of their own, which plays a
 * second dispatcher, or hold back answers to act while a request is under way. The locators are
 * looked up anew at each use, so they follow the list as it changes.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { holdAnswers } from '@/testing/backend';
import { renderPart, sampleAccount } from '@/testing/render';
import { PickupPage } from '../PickupPage';
import { createPickupClient } from '../pickupClient';

const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Takes the first match, as several buttons may carry the same name.
 */
const press = (name: string | RegExp) => button(name).first().click();
const rows = page.getByRole('button', { name: /^Открыть забор/ });
const card = page.getByRole('dialog', { name: /^Забор: / });

beforeEach(async () => {
  await page.viewport(1280, 900);
  await renderPart(<PickupPage account={sampleAccount('staff')} mode="dispatch" onBack={() => {}} />, { as: 'staff' });
  await press(/Не распределено/);
});

test('the loose pickups of the list go onto a route that can carry them', async () => {
  // Counting does not wait for the page, so the filter is checked first; the count is part of the
  // button names below.
  await expect.element(page.getByRole('combobox', { name: 'Показать' })).toHaveDisplayValue('Не распределено');
  const count = rows.elements().length;
  await page.getByText(/^Назначение заборов · выбрано/).click();
  await press('Выбрать все неназначенные в списке');
  const panel = page.getByRole('group', { name: 'Назначение выбранных заборов' });
  const assign = panel.getByRole('button', { name: `Назначить заборы (${count})` });
  // No route has been chosen yet.
  await expect.element(assign).toBeDisabled();

  const choose = async (name: string) => {
    // An option's text goes on with the driver and the number of stops, so it is found by its
    // beginning and then selected by its full text.
    const option = panel.getByRole('option', { name: new RegExp(`^${name}`) }).element();
    await panel.getByRole('combobox').selectOptions(option.textContent ?? '');
  };
  await choose('Рейс в область');
  await expect.element(panel.getByText(/Превышена грузоподъёмность автомобиля/)).toBeVisible();
  // The overload must block the button and not just be mentioned.
  await expect.element(assign).toBeDisabled();
  await choose('Вечерний рейс');
  // A published route brings a warning too, but one that does not stop the assignment.
  await expect.element(panel.getByText(/Водителю потребуется подтвердить изменения/)).toBeVisible();

  // Another dispatcher is quicker with one of them.
  const call = createPickupClient(sampleAccount('staff'));
  const { jobs } = await call({ action: 'snapshot', city: 'moscow', date: pickupCityToday('moscow') });
  const [first] = (jobs as PickupJob[]).filter(({ status, route_id }) => status === 'pending' && !route_id);
  // Cancelling changes one of the ticked pickups behind the page's back, so the page still holds
  // its old version.
  await call({ action: 'cancel', id: first?.id, version: first?.version, note: 'Дубль заявки' });
  await assign.click();
  // The whole request is refused, not just the cancelled pickup: after the refresh all the
  // remaining ones, count - 1, are still there to be assigned.
  await expect.element(panel.getByRole('alert')).toHaveTextContent('Данные уже изменились');
  await press('Обновить');
  await press(`Назначить заборы (${count - 1})`);
  await expect.element(page.getByText(`Назначено заборов: ${count - 1}`)).toBeVisible();
  await expect.element(panel).not.toBeInTheDocument();
  // The list shows loose pickups only, so it is empty now.
  await expect.element(rows).not.toBeInTheDocument();
  // The pressed button is gone.
  await expect.element(page.getByText('Назначение заборов · выбрано 0')).toHaveFocus();
});

test('a number that is typed keeps the card open until it is saved or given up', async () => {
  await rows.first().click();
  const number = card.getByRole('textbox', { name: 'Номер заявки' });
  await userEvent.type(number, '000777');
  // The first Escape must bring up the question and not close the card, since the number would be
  // lost.
  await userEvent.keyboard('{Escape}');
  const question = card.getByText('Номер заявки или расчёты изменены, но ещё не сохранены.');
  await expect.element(question).toBeVisible();
  await expect.element(card.getByRole('button', { name: 'Продолжить редактирование' })).toHaveFocus();

  // The form stands above the card, which waits for its answer.
  await card.getByRole('button', { name: 'Копировать забор' }).click();
  // Two dialogs are open here; the last one is the form on top.
  await page.getByRole('dialog').last().getByRole('button', { name: 'Отмена' }).click();
  await expect.element(number).toHaveValue('000777');

  await number.click();
  await userEvent.keyboard('{Enter}');
  await expect.element(card.getByRole('button', { name: '000777' })).toBeVisible();
  await expect.element(question).not.toBeInTheDocument();
  // Focus returns to the button that opens the field, so the next Enter starts the editing again.
  await expect.element(card.getByRole('button', { name: 'Изменить номер заявки' })).toHaveFocus();
  // A blank behind the number is nothing to lose.
  await userEvent.keyboard('{Enter}');
  await expect.element(number).toHaveFocus();
  // Leaving the field with just a blank added must not raise the question; Escape closes the card
  // at once.
  await userEvent.keyboard(' {Tab}{Escape}');
  await expect.element(card).not.toBeInTheDocument();
});

test('a form opened while the last change is under way begins with what that has made', async () => {
  await rows.first().click();
  await card.getByRole('textbox', { name: 'Номер заявки' }).fill('000778');
  // From here answers are held until answerNow is called, which keeps the save of the number under
  // way while the form is being opened.
  const answerNow = holdAnswers('/api/pickup');
  await userEvent.keyboard('{Enter}');
  // The exact name is needed, as "Изменить номер заявки" begins with the same word.
  await card.getByRole('button', { name: 'Изменить', exact: true }).click();
  answerNow();
  const form = page.getByRole('dialog', { name: 'Редактировать забор' });
  await form.getByRole('button', { name: 'Сохранить' }).click();
  // The form closes only if its save was accepted. Had it begun with the pickup as it was before
  // the number was saved, its version would be out of date.
  await expect.element(form).not.toBeInTheDocument();
});

test('cargo whose route was deleted on the way can still be handed in, and is to be put nowhere then', async () => {
  const call = createPickupClient(sampleAccount('staff'));
  const { jobs, routes } = await call({ action: 'snapshot', city: 'moscow', date: pickupCityToday('moscow') });
  // Needs a pickup that the driver has already collected and that is on a route.
  const [job] = (jobs as PickupJob[]).filter(({ status, route_id }) => status === 'picked_up' && route_id);
  const route = (routes as PickupRoute[]).find(({ id }) => id === job?.route_id);
  await call({ action: 'delete_route', id: route?.id, version: route?.version });
  // The route was deleted past the page, which learns of it through this refresh.
  await press('Обновить');
  const row = page.getByRole('listitem').filter({ hasText: job?.job_number }).getByRole('button');
  await row.click();
  await card.getByText(/^Статус вручную/).click();
  await card.getByRole('combobox', { name: 'Новый статус' }).selectOptions('Сдан на склад');
  await card.getByRole('textbox', { name: 'Номер заявки *' }).fill('000777');
  await card.getByRole('textbox', { name: 'Причина / комментарий *' }).fill('Водитель привёз сам');
  await card.getByRole('button', { name: 'Применить статус' }).click();
  await expect.element(card.getByText('Сдан на склад').first()).toBeVisible();
  await userEvent.keyboard('{Escape}');
  // Once handed in, the cargo no longer waits for a route and leaves the loose list.
  await expect.element(row).not.toBeInTheDocument();
});

test('a driver who is on leave stays in the directory, and can be sent again', async () => {
  await press('Справочники');
  await press(/^Водители/);
  const name = page.getByRole('heading', { level: 3 }).first().element().textContent ?? '';
  // Found by name and not by place, because the entry moves in the list when its availability
  // changes.
  const entry = page.getByRole('listitem').filter({ hasText: name });
  // Switches the checkbox over, so the same steps send the driver on leave and bring them back.
  const turn = async () => {
    await entry.getByRole('button', { name: 'Изменить' }).click();
    await page.getByRole('checkbox', { name: 'Доступен для назначения' }).click();
    await press('Сохранить');
  };
  await turn();
  await expect.element(entry).toHaveTextContent('Недоступен для назначения');
  // The driver was first in the list and has given up that place, but the entry is still there.
  await expect.element(page.getByRole('heading', { level: 3 }).first()).not.toHaveTextContent(name);
  await expect.element(entry.getByRole('button', { name: 'Удалить водителя' })).not.toBeInTheDocument();
  await turn();
  // The capital letter matters: "Недоступен" does not contain "Доступен", so the former text
  // cannot satisfy this check.
  await expect.element(entry).toHaveTextContent('Доступен для назначения');
});

test('a pickup ticked while others are being assigned stays ticked', async () => {
  const boxes = page.getByRole('checkbox', { name: /^Выбрать забор/ });
  await boxes.first().click();
  const panel = page.getByRole('group', { name: 'Назначение выбранных заборов' });
  const evening = panel.getByRole('option', { name: /^Вечерний рейс/ }).element();
  await panel.getByRole('combobox').selectOptions(evening.textContent ?? '');
  const answerNow = holdAnswers('/api/pickup');
  await press('Назначить заборы (1)');
  // Ticked while the first assignment is still unanswered; only the pickup that was sent may lose
  // its tick afterwards.
  await boxes.nth(1).click();
  answerNow();
  await expect.element(page.getByText('Назначено заборов: 1')).toBeVisible();
  await expect.element(page.getByText('Назначение заборов · выбрано 1')).toBeVisible();
  await expect.element(panel.getByText('Выбрано: 1')).toBeVisible();
  // The assigned pickup has left the list, so the box that was second is now the first.
  await expect.element(boxes.first()).toBeChecked();
});
