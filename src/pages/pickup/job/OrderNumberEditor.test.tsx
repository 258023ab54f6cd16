/*
 * Renders the number editor and the billing card over one shared job, to check how a half-typed
 * number fares when the job's version moves under it. The small host component plays the server:
 * each change raises the version, and a promise from the test decides when a save is answered.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import { UnsavedChangesContext, useUnsavedChangesGuard } from '../editor/unsavedChanges';
import type { PickupAct } from '../pickupContext';
import { JobBillingCard } from './JobBillingCard';
import { OrderNumberEditor } from './OrderNumberEditor';

const number = page.getByRole('textbox', { name: 'Номер заявки' });
const conflict = page.getByText(/^Данные забора изменились/);

/** Both editors of a pickup's card. What is saved shows at once, and counts as saved when the test says so. */
function Card({ answer }: { answer: Promise<void> }) {
  const [job, setJob] = useState(pickupJob({}, { issueCustomerBill: true, customerBillMode: 'manual' }));
  const { states } = useUnsavedChangesGuard();
  // Merges into the latest job and raises its version by one, which is what the editors' drafts
  // compare themselves with.
  const change = (data: object) =>
    setJob((old) => ({ ...old, version: old.version + 1, data: { ...old.data, ...data } }));
  // The job changes before the answer is awaited, so the editors see the new version while their
  // save is still running. A command without data, such as the number editor's, changes the number
  // alone.
  const act: PickupAct = async ({ data, zayavkaNumber }) => {
    change(data ?? { zayavkaNumber });
    await answer;
    return true;
  };
  return (
    <UnsavedChangesContext value={states}>
      <OrderNumberEditor job={job} busy={false} act={act} onOpen={() => undefined} />
      <JobBillingCard job={job} busy={false} act={act} error={null} />
      <button type="button" onClick={() => change({ note: 'Позвонить' })}>
        Другой диспетчер
      </button>
    </UnsavedChangesContext>
  );
}

test('what the card saves by itself is no conflict for the number being typed; what others save is', async () => {
  await renderPart(<Card answer={Promise.resolve()} />);
  await number.fill('000777');
  await page.getByText(/^Расчёты с заказчиком ·/).click();
  await page.getByRole('textbox', { name: 'Сумма счёта, ₽' }).fill('900');
  await expect.element(page.getByText('Сохранено')).toBeVisible();
  await expect.element(conflict).not.toBeInTheDocument();
  // This button calls change directly, past act, so neither editor has a save of its own to
  // explain the new version.
  await page.getByRole('button', { name: 'Другой диспетчер' }).click();
  await expect.element(conflict).toBeVisible();
});

test('whoever saves a number by key goes on from there, also when the day brings it before the answer', async () => {
  const { answer, arrive } = later<void>();
  await renderPart(<Card answer={answer} />);
  await number.fill('000777');
  await userEvent.keyboard('{Enter}');
  // The job already holds 000777 here. Only the running save keeps the field in place, so the
  // button that changes the number is mounted after arrive() and can take the focus.
  await expect.element(page.getByRole('button', { name: 'Сохраняем…' })).toBeVisible();
  arrive();
  await expect.element(page.getByRole('button', { name: 'Изменить номер заявки' })).toHaveFocus();
});
