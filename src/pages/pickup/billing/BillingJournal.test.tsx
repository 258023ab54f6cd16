/*
 * Runs the billing journal in a real browser page against the sample back end, from typing an
 * amount to the finished invoice. openJournal renders it through JournalTab and records the
 * commands it sends, so a test can check both what a person sees and what was asked of the server.
 * Several tests hold answers back with holdAnswers and act in between, which is how they reach the
 * moments when a request is still under way. Focus is part of what is tested: keys typed with
 * userEvent.keyboard go to whichever element has it.
 */
import { type ComponentProps, useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAccount } from '@/testing/render';
import { createPickupClient, type PickupCall } from '../pickupClient';
import { BillingJournal } from './BillingJournal';
import { type KeptBillingDrafts, useBillingDrafts } from './useBillingDrafts';

/**
 * The default call of the journal. Tests also use it directly to change a pickup without the
 * journal knowing.
 */
const staff = createPickupClient(sampleAccount('staff'));
/**
 * Found by any text within the row, so a status or a pickup number will do.
 */
const row = (text: string) => page.getByRole('row').filter({ hasText: text });
const button = (name: string | RegExp) => page.getByRole('button', { name });

beforeEach(async () => {
  // The clock stands on the last day of the period that openJournal asks for, which makes the
  // expected reference date of the invoice a fixed one.
  useBackend({ now: new Date('2026-03-18T09:00:00Z'), shipments: 80 });
  // The journal chooses between table and cards by its width, so the window gets the same size
  // before each test.
  await page.viewport(1600, 900);
});

/** The journal beside another tab, and the drafts that outlive a look at it. */
function JournalTab(journal: Omit<ComponentProps<typeof BillingJournal>, keyof KeptBillingDrafts>) {
  // Kept here, above the part that comes and goes: closing the tab unmounts BillingJournal with
  // its own state, while the drafts stay.
  const drafts = useBillingDrafts({ city: journal.city });
  const [isOpen, setOpen] = useState(true);
  return (
    <>
      <button type="button" onClick={() => setOpen(!isOpen)}>
        Другая вкладка
      </button>
      {isOpen && <BillingJournal {...journal} {...drafts} />}
    </>
  );
}

/** The journal of all sample pickups of Moscow, with what it asked for. */
async function openJournal(call: PickupCall = staff) {
  // Passes each command on to the given call and remembers it; a command sent through staff
  // directly is not counted.
  const asked = vi.fn(call);
  const onCount = vi.fn();
  const onOpenInvoice = vi.fn();
  const period = { city: 'moscow', date: '2025-03-18', dateTo: '2026-03-18' } as const;
  await renderPart(<JournalTab {...period} call={asked} jobs={[]} onCount={onCount} onOpenInvoice={onOpenInvoice} />, {
    as: 'staff',
  });
  // The table appears once there are rows, so the first load has been answered when this returns.
  await expect.element(page.getByRole('table', { name: 'Выставление счетов' })).toBeVisible();
  // Gives the recorded commands of one action in the order sent. The empty array drops out in
  // flatMap, so the result holds just the matching commands, typed for that action.
  const sent = (action: string) => asked.mock.calls.flatMap(([command]) => (command.action === action ? command : []));
  return { sent, onCount, onOpenInvoice };
}

test('an amount is worked out, corrected and becomes an invoice', async () => {
  const { sent, onCount, onOpenInvoice } = await openJournal();
  expect(onCount).toHaveBeenCalledWith(expect.any(Number));
  const manual = row('Не выставлен — ручной расчёт');
  // The number is read once and used from here on, since the status text that found the row
  // changes as the invoice comes about.
  const number = (await manual.first().getByText(/^ZB-/).element()).textContent ?? '';
  const own = row(number);

  // Pressed without an amount, the button names what is missing; typing any amount takes the
  // message away.
  await own.getByRole('button', { name: 'Выставить счёт' }).click();
  const missing = page.getByText(`Забор ${number}: введите сумму`);
  await expect.element(missing).toBeVisible();
  await own.getByRole('textbox', { name: `Сумма ${number}` }).fill('1');
  await expect.element(missing).not.toBeInTheDocument();

  // The calculated amount replaces the 1 typed above, and the field takes the focus so that it can
  // be corrected at once.
  await own.getByRole('button', { name: `Рассчитать сумму ${number}` }).click();
  const field = own.getByRole('textbox', { name: `Сумма ${number}` });
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveValue(expect.stringMatching(/^\d+$/));
  // A point and a comma together are refused: the text is no strict amount, so Enter leaves the
  // field in place with its hint.
  await field.fill('1.500,50');
  await userEvent.keyboard('{Enter}');
  await expect.element(field).toHaveAccessibleDescription('Нужно число от 0');
  // The comma alone is a decimal sign, and this reads as 1500.5. The field now gives way to a
  // button, which takes over the focus because it was left by key.
  await field.fill('1500,50');
  await userEvent.keyboard('{Enter}');
  await expect.element(own.getByRole('button', { name: `Изменить сумму ${number}` })).toHaveFocus();

  // The \s stands for the blanks of the formatted amount, whichever kind of space they are.
  await own.getByRole('button', { name: /^Выставить счёт · 1\s500,50\s₽$/ }).click();
  await expect.element(page.getByText(new RegExp(`^Забор ${number}: счёт № .+ создан в 1С\\.$`))).toBeVisible();
  // Matching against an array checks its length too, so this also proves that one save was sent.
  expect(sent('billing_save')).toMatchObject([{ amount: 1500.5 }]);
  // The pressed button is gone.
  await expect.element(own.getByRole('button', { name: 'Изменить сопоставление' })).toHaveFocus();
  await own.getByTitle('Открыть счёт').click();
  expect(own.getByRole('button', { name: 'Выставить счёт' }).elements()).toHaveLength(0);
  // The date is the day of the fixed clock, handed over with the invoice.
  expect(onOpenInvoice).toHaveBeenCalledWith(
    expect.objectContaining({ Number: expect.any(String), _invoiceReferenceDate: '2026-03-18' }),
  );
});

test('one thing happens at a time, and a failure loses no typed amount', async () => {
  // Read at the moment of each call, so the test can let the back end fail halfway through.
  let fails = false;
  const { sent } = await openJournal((command) => {
    return fails ? Promise.reject(new Error('Учётная система не отвечает')) : staff(command);
  });
  const field = page.getByPlaceholder('Ввести сумму').first();
  await field.fill('700');
  await userEvent.keyboard('{Enter}');
  // From here the answers wait, which keeps the journal busy while the next presses are made.
  const arrive = holdAnswers();
  const refresh = button('Обновить статусы');
  await refresh.click();
  // Forced, because a normal click would wait for the button to be enabled again and miss the busy
  // state under test.
  await refresh.click({ force: true });
  await button(/^Рассчитать сумму/)
    .first()
    .click({ force: true });
  // Two loads are the one at opening and the first press; the second press and the calculation
  // sent nothing.
  expect([sent('billing_journal').length, sent('billing_quote').length]).toEqual([2, 0]);
  arrive();
  await expect.element(refresh).toBeEnabled();

  fails = true;
  await refresh.click();
  await expect.element(page.getByText('Учётная система не отвечает')).toBeVisible();
  // The failed refresh puts its message above the rows and leaves both the rows and the draft of
  // 700 in place.
  await expect.element(button(/^Изменить сумму/).filter({ hasText: '700 ₽' })).toBeVisible();
});

test('a typed amount outlives a look at another tab, and looks as what it is', async () => {
  await openJournal();
  // The label holds the pickup number and is the same after a reopening. Replacing its first word
  // gives the name of the button that later stands in for the field.
  const name = page.getByPlaceholder('Ввести сумму').first().element().getAttribute('aria-label') ?? '';
  // Exact, since otherwise a number that is the beginning of another one could match two fields.
  await page.getByRole('textbox', { name, exact: true }).fill('700');
  await button('Другая вкладка').click();
  await expect.element(page.getByRole('table')).not.toBeInTheDocument();
  await button('Другая вкладка').click();
  const typed = button(name.replace('Сумма', 'Изменить сумму'));
  await expect.element(typed).toHaveTextContent('700 ₽');
  await expect.element(typed).toHaveAccessibleDescription('Ещё не передана');
  // The kept draft must not be taken for an orphan: its pickup is among the rows that were loaded
  // again.
  await expect.element(page.getByText(/^Строка больше не доступна/)).not.toBeInTheDocument();
});

test('an amount that was sent is compared with nothing, also when the journal could not be loaded afterwards', async () => {
  const journal = vi.fn(staff);
  // The journal command gets a mock of its own, so a load can fail while saving and invoicing
  // still work.
  await openJournal((command) => (command.action === 'billing_journal' ? journal(command) : staff(command)));
  const name = page.getByPlaceholder('Ввести сумму').first().element().getAttribute('aria-label') ?? '';
  const own = row(name.replace('Сумма ', ''));
  await own.getByRole('textbox', { name }).fill('700,50');
  // Set after the opening and good for one call, so it hits the reload that follows the invoice
  // and not the refresh further down.
  journal.mockRejectedValueOnce(new Error('Нет связи'));
  await own.getByRole('button', { name: 'Выставить счёт' }).click();
  await expect.element(page.getByText('Нет связи')).toBeVisible();

  await button('Обновить статусы').click();
  await expect.element(own.getByTitle('Открыть счёт')).toBeVisible();
  // The stored amount is now the sent 700,50. Had the draft survived its sending, the changed
  // pickup would have been reported as a conflict.
  await expect.element(own.getByText(/^Данные изменились/)).not.toBeInTheDocument();
});

test('an amount typed for an older state of the pickup is compared first', async () => {
  const { sent } = await openJournal();
  const name = (await page.getByPlaceholder('Ввести сумму').first().element()).getAttribute('aria-label') ?? '';
  const number = name.replace('Сумма ', '');
  const own = row(number);
  await own.getByRole('textbox', { name }).fill('700');

  // Asks past the journal for the same period, to learn the id and version that the save below
  // needs.
  const { rows } = await staff({ action: 'billing_journal', city: 'moscow', date: '2025-03-18', dateTo: '2026-03-18' });
  const stored = (rows as { jobNumber: string; jobId: string; version: number }[]).find(
    (it) => it.jobNumber === number,
  );
  // Someone else's change: the stored amount becomes 950 while the journal still shows the older
  // state with the typed 700.
  await staff({ action: 'billing_save', id: stored?.jobId, version: stored?.version, amount: 950 });
  await button('Обновить статусы').click();
  await expect.element(own.getByText('Данные изменились. В БД: 950 ₽. Ваш ввод сохранён.')).toBeVisible();
  // While the two amounts differ the invoice is blocked, until the person decides for one.
  await expect.element(own.getByRole('button', { name: 'Выставить счёт' })).toHaveAttribute('aria-disabled', 'true');

  await own.getByRole('button', { name: 'Оставить мой ввод' }).click();
  await own.getByRole('button', { name: 'Выставить счёт' }).click();
  await expect.element(page.getByText(/создан в 1С\.$/)).toBeVisible();
  // One save, with 700: the 950 went through staff and is not among the recorded commands.
  expect(sent('billing_save')).toMatchObject([{ amount: 700 }]);
});

test('the transport that carries the invoice is sent first', async () => {
  const { sent } = await openJournal();
  await button('Изменить перевозки').first().click();
  const panel = page.getByRole('dialog', { name: 'Сопоставить перевозку' });
  // The opened panel has the focus itself, so the keyboard starts there.
  await expect.element(panel).toHaveFocus();
  const select = panel.getByRole('combobox', { name: 'Перевозка для счёта' });
  // The values are read in their order on the page, which lets the test name the second transport
  // without knowing its number.
  const [first, second] = [...(select.element() as HTMLSelectElement).options].map(({ value }) => value);
  await select.selectOptions(second ?? '');
  // A search that finds nothing must not drop what is selected, so two are still counted below.
  await panel.getByRole('searchbox', { name: 'Поиск перевозки' }).fill('такой нет');
  await panel.getByRole('button', { name: 'Найти' }).click();
  await expect.element(panel.getByText('Перевозки · выбрано 2')).toBeVisible();
  await panel.getByRole('button', { name: 'Сохранить сопоставление' }).click();
  await expect.element(page.getByText('Перевозки сопоставлены')).toBeVisible();
  // The order carries the meaning: with [first, second] on offer and the second chosen for the
  // invoice, [second, first] is sent.
  expect(sent('billing_match_transport')).toMatchObject([{ transportNumbers: [second, first] }]);
  await expect.element(panel).not.toBeInTheDocument();
});

test('an invoice that the accounting system has already is matched by hand', async () => {
  const { sent } = await openJournal();
  const own = row('Счёт за забор уже есть в 1С — сопоставьте счёт');
  // A repeated sending isn't offered for this status; matching is the way on.
  expect(own.getByRole('button', { name: 'Повторить передачу в 1С' }).elements()).toHaveLength(0);
  await own.getByRole('button', { name: 'Сопоставить счёт' }).click();
  const panel = page.getByRole('dialog', { name: 'Сопоставить счёт' });
  // The select begins at "-1" and not at the option "0", so the test has to choose an invoice
  // itself.
  await expect.element(panel.getByRole('combobox')).toHaveValue('-1');
  await panel.getByRole('combobox').selectOptions('0');
  // Exact, to leave out buttons whose names merely contain this word.
  await panel.getByRole('button', { name: 'Сопоставить', exact: true }).click();
  await expect.element(page.getByText('Счёт сопоставлен')).toBeVisible();
  expect(sent('billing_match_invoice')).toMatchObject([{ invoiceNumber: expect.any(String) }]);
});

test('an amount that is being typed goes on while another one is worked out', async () => {
  await openJournal();
  const blank = page.getByPlaceholder('Ввести сумму');
  // The names are kept because the locator is looked up anew each time, and a field that has got
  // its amount is replaced by a button.
  const names = blank.elements().map((field) => field.getAttribute('aria-label') ?? '');
  const [first = '', second = ''] = names;
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  await field(first).click();
  // Enter in an empty field leaves it as a field. It must not be remembered as left by key, or the
  // button that comes later would take the focus.
  await userEvent.keyboard('{Enter}');
  const answerNow = holdAnswers('/api/pickup');
  await button(first.replace('Сумма', 'Рассчитать сумму')).click();
  await field(second).click();
  await userEvent.keyboard('1');
  answerNow();
  await expect.element(button(first.replace('Сумма', 'Изменить сумму'))).toBeVisible();
  // The first amount has arrived between the two typings. "1" and "500" make 1500 only if the
  // focus stayed in the second field.
  await userEvent.keyboard('500');
  await expect.element(field(second)).toHaveValue('1500');
});

test('an amount typed while it is worked out is kept', async () => {
  const { sent } = await openJournal();
  const name = page.getByPlaceholder('Ввести сумму').first().element().getAttribute('aria-label') ?? '';
  const field = page.getByRole('textbox', { name, exact: true });
  const answerNow = holdAnswers('/api/pickup');
  const quote = button(name.replace('Сумма', 'Рассчитать сумму'));
  await quote.click();
  // Typed after the calculation was asked for and before its answer: the person's 1500 must win
  // over the late result.
  await field.fill('1500');
  answerNow();
  // Waits until the calculation is over; checking the field earlier would prove nothing.
  await expect.element(quote).toHaveAttribute('aria-disabled', 'false');
  expect(sent('billing_quote')).toHaveLength(1);
  await expect.element(field).toHaveValue('1500');
});

test('a panel that opens or closes late takes nobody out of an amount', async () => {
  await openJournal();
  const blank = page.getByPlaceholder('Ввести сумму').elements();
  const [first, second] = blank.map((field) => {
    const name = field.getAttribute('aria-label') ?? '';
    return page.getByRole('textbox', { name, exact: true });
  });
  // Tells a sample that is too small from a real failure, and lets the type checker treat both as
  // present.
  if (!first || !second) throw new Error('The sample has two amounts to be typed');
  const panel = page.getByRole('dialog', { name: 'Сопоставить перевозку' });
  const open = button('Изменить перевозки').first();
  await open.click();
  const saved = holdAnswers('/api/pickup');
  await panel.getByRole('button', { name: 'Сохранить сопоставление' }).click();
  // Moves into an amount while the save is pending, so the panel closes under someone who is
  // typing.
  await first.click();
  await userEvent.keyboard('7');
  saved();
  await expect.element(panel).not.toBeInTheDocument();
  await userEvent.keyboard('0');
  // "7" before the closing and "0" after it land in the same field.
  await expect.element(first).toHaveValue('70');

  // The journal is busy until the save has been followed up, and a press before that would be
  // ignored.
  await expect.element(open).toHaveAttribute('aria-disabled', 'false');
  const opened = holdAnswers('/api/pickup');
  await open.click();
  await second.click();
  await userEvent.keyboard('1');
  opened();
  await expect.element(panel).toBeVisible();
  await userEvent.keyboard('5');
  // The same for a panel that opens late: it shows up between "1" and "5" without taking the
  // focus.
  await expect.element(second).toHaveValue('15');
});
