/*
 * Tests the billing card in a browser, inside a small page that keeps the job, performs the saves
 * and can bring in a changed job as a poll would. The tests edit fields, move the faked clock past
 * the autosave wait and look at the commands passed to `save`. They cover failure and retry,
 * faulty and empty amounts, the bill switch, conflicting changes and locked prices.
 */
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PickupJob } from '@/lib/pickup/records';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { renderPart } from '@/testing/render';
import type { PickupAct } from '../pickupContext';
import { JobBillingCard } from './JobBillingCard';

/**
 * The address is no billing field. It is here to show that a save carries the rest of the job
 * along.
 */
const billed = { issueCustomerBill: true, customerBillMode: 'manual', priceRub: 900, address: 'Тверская, 1' } as const;
const START = pickupJob({ version: 3 }, billed);
const amount = page.getByRole('textbox', { name: 'Сумма счёта, ₽' });

// The wait for the last change passes when the test says so.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

interface CardOnPageProps {
  job: PickupJob;
  save?: PickupAct;
  /** What others have made of the job by the next poll. */
  next?: PickupJob;
}

/** The card with what the page does: it shows the job as it was saved, or why it was not. */
function CardOnPage({ job, save = async () => false, next = job }: CardOnPageProps) {
  // The job as the page knows it. Both a successful save and the poll button replace it, and the
  // card sees the new version as a prop.
  const [shown, setShown] = useState(job);
  const [error, setError] = useState<string | null>(null);
  const act: PickupAct = async (command, title) => {
    setError(null);
    const done = await save(command, title);
    // A save raises the version by one, say from 3 to 4. The draft, no longer dirty, then follows
    // the new version without reporting a conflict.
    if (done) setShown({ ...shown, version: shown.version + 1, data: command.data as PickupJob['data'] });
    else setError('Нет связи с сервером');
    return done;
  };
  return (
    <>
      <JobBillingCard job={shown} busy={false} act={act} error={error} />
      <button type="button" onClick={() => setShown(next)}>
        Опрос
      </button>
    </>
  );
}

async function open(props: CardOnPageProps) {
  await renderPart(<CardOnPage {...props} />);
  await page.getByText(/^Расчёты с заказчиком ·/).click();
}

test('an amount saves itself once, and after a failure when it is asked to', async () => {
  // The second save stays open until `arrive` is called, which leaves time to look at the card
  // while it is saving.
  const answer = later<boolean>();
  const save = vi.fn<PickupAct>().mockResolvedValueOnce(false).mockReturnValueOnce(answer.answer);
  await open({ job: START, save });
  await userEvent.fill(amount, '');
  // Every key begins the wait anew, so six keys still lead to one save.
  await userEvent.type(amount, '1250.5');
  // 699 ms is one short of the wait; the next single millisecond completes the 700.
  vi.advanceTimersByTime(699);
  expect(save).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  const command = { action: 'set_job_billing', id: '7', version: 3, data: { ...START.data, priceRub: 1250.5 } };
  expect(save).toHaveBeenCalledExactlyOnceWith(command, 'Расчёты сохранены');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Нет связи с сервером');
  await expect.element(amount).toHaveFocus();
  // A failed save is not repeated by itself, even after a minute.
  vi.advanceTimersByTime(60_000);
  expect(save).toHaveBeenCalledTimes(1);

  await page.getByRole('button', { name: 'Повторить сохранение' }).click();
  // The retry button only arms the autosave again, so the full wait has to pass once more.
  vi.advanceTimersByTime(700);
  await expect.element(page.getByText('Сохраняем…')).toBeVisible();
  await expect.element(amount).toBeDisabled();
  answer.arrive(true);
  await expect.element(page.getByText('Сохранено')).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('only an emptied field means no amount', async () => {
  const save = vi.fn<PickupAct>(async () => true);
  await open({ job: START, save });
  // Returns the prices sent for this one input: an empty array means that nothing was saved, while
  // `[null]` means that an empty amount was. The field is enabled again once a running save has
  // ended, so the next input does not meet a disabled field.
  const priceAfter = async (typed: string) => {
    save.mockClear();
    await userEvent.fill(amount, typed);
    vi.advanceTimersByTime(700);
    await expect.element(amount).toBeEnabled();
    return save.mock.calls.map(([{ data }]) => (data as PickupJob['data']).priceRub);
  };
  expect(await priceAfter('1500-')).toEqual([]);
  await expect.element(amount).toHaveAccessibleDescription('Нужно число от 0');
  expect(await priceAfter('1500,50')).toEqual([1500.5]);
  // Zero is an amount of its own and must not turn into null.
  expect(await priceAfter('0')).toEqual([0]);
  expect(await priceAfter('')).toEqual([null]);
});

test('switched off and on again, the bill is the agreed one', async () => {
  const save = vi.fn<PickupAct>(async () => true);
  await open({ job: START, save });
  const bill = page.getByRole('switch', { name: 'Выставлять счёт заказчику' });
  const sent = async () => {
    await bill.click();
    vi.advanceTimersByTime(700);
    await expect.element(page.getByText('Сохранено')).toBeVisible();
    return save.mock.lastCall?.[0].data;
  };
  // Switching the bill off leaves the price of 900 and the manual mode in the data, which is why
  // the next press can restore exactly what was agreed.
  expect(await sent()).toEqual({ ...START.data, issueCustomerBill: false });
  expect(await sent()).toEqual(START.data);
  await expect.element(amount).toHaveValue('900');
});

test('what others have changed is neither lost nor put back', async () => {
  const save = vi.fn<PickupAct>(async () => true);
  // Others have changed a billing field and the address, so the test can tell the user's input
  // from the rest of the job.
  const next = pickupJob({ version: 4 }, { ...billed, priceRub: 950, address: 'Арбат, 2' });
  await open({ job: START, save, next });
  await userEvent.fill(amount, '1000');
  // The clock has not moved since the input, so the draft of 1000 is still unsaved on version 3
  // when version 4 arrives.
  await page.getByRole('button', { name: 'Опрос' }).click();
  const conflict = page.getByRole('alert');
  await expect.element(conflict).toHaveTextContent('Сумма на сервере: 950. Оплата: Не указано.');
  vi.advanceTimersByTime(700);
  expect(save).not.toHaveBeenCalled();

  await conflict.getByRole('button', { name: 'Оставить мой ввод' }).click();
  await expect.element(conflict).not.toBeInTheDocument();
  vi.advanceTimersByTime(700);
  // The kept input of 1000 wins over 950, while the new address comes from the server's job. The
  // command names version 4, which the draft took over when the input was kept.
  const data = { ...next.data, priceRub: 1000 };
  expect(save).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ version: 4, data }), expect.anything());
});

test('a price that is in the accounting system cannot be changed', async () => {
  // The amount of 0 also checks that a zero in the journal is shown as a sum and not as a missing
  // one.
  await open({ job: { ...START, billing_status: 'transmitted', billing_info: { amount: 0 } } });
  await expect.element(page.getByText(/^Расчёты недоступны для изменения/)).toBeVisible();
  await expect.element(amount).toBeDisabled();
  await page.getByText('Синхронизация с 1С', { exact: true }).click();
  await expect.element(page.getByText(/^Сумма в журнале: 0,00/)).toBeVisible();
});
