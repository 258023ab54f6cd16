/*
 * Runs the schedule editor and the instructions checklist in a real browser, each inside an
 * EditorDialog, since keys pressed in them also reach the dialog. Two small forms hold the state
 * that the parts report through onChange, and the tests read the result from the page.
 */
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { defaultScheduleUi } from '@/lib/pickup/schedule';
import { parseSiteInstructions } from '@/lib/pickup/siteInstructions';
import { renderPart } from '@/testing/render';
import { EditorDialog } from '../editor/EditorDialog';
import { PickupScheduleEditor } from './PickupScheduleEditor';
import { SiteInstructionsChecklist } from './SiteInstructionsChecklist';

/**
 * The exact match keeps a short name such as «Вс» from also finding buttons that merely contain
 * it.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

afterEach(() => vi.restoreAllMocks());

function ScheduleForm({ onSave }: { onSave: () => Promise<unknown> }) {
  const [state, setState] = useState(defaultScheduleUi);
  return (
    <EditorDialog title="Новый забор" onClose={() => undefined} onSave={onSave}>
      <PickupScheduleEditor startDate="2027-03-06" state={state} onChange={setState} />
    </EditorDialog>
  );
}

/**
 * The output element has the role status, through which the test reads the order of the marks as
 * plain text.
 */
function InstructionsForm() {
  const [state, setState] = useState(() => parseSiteInstructions(''));
  return (
    <EditorDialog title="Новый забор" onClose={() => undefined} onSave={async () => undefined}>
      <SiteInstructionsChecklist state={state} onChange={setState} />
      <output aria-label="Порядок">{state.order.join(', ')}</output>
    </EditorDialog>
  );
}

test('a series shows the days that it will have', async () => {
  const onSave = vi.fn();
  await renderPart(<ScheduleForm onSave={onSave} />);
  await press('Периодическая');
  await page.getByLabelText('Период по').fill('2027-03-12');
  // The sixth is a Saturday.
  const preview = page.getByText('Будет создано заборов');
  // From Saturday the 6th to Friday the 12th only Monday to Friday count, which gives five days.
  await expect
    .element(preview)
    .toHaveTextContent('заборов: 5 — 08.03.2027, 09.03.2027, 10.03.2027, 11.03.2027, 12.03.2027');
  // Adding Sundays and moving the end to the 19th gives ten weekdays and the Sundays 7 and 14, so
  // 12 in all. The preview then shows the range instead of each day.
  await press('Вс');
  await page.getByLabelText('Период по').fill('2027-03-19');
  await expect.element(preview).toHaveTextContent('заборов: 12 — с 07.03.2027 по 19.03.2027');

  await press('Конкретные даты');
  const date = page.getByLabelText('Добавить дату');
  // The 10th is entered twice and the days are unsorted; the preview must show three days in
  // order.
  for (const day of ['2027-03-10', '2027-03-08', '2027-03-10', '2027-03-06']) {
    await date.fill(day);
    await userEvent.keyboard('{Enter}');
    await expect.element(date).toHaveValue('');
  }
  await expect.element(preview).toHaveTextContent('заборов: 3 — 06.03.2027, 08.03.2027, 10.03.2027');
  await press('Удалить дату 08.03.2027');
  await expect.element(preview).toHaveTextContent('заборов: 2 — 06.03.2027, 10.03.2027');
  // Enter adds a date and must not submit the dialog around the field.
  expect(onSave).not.toHaveBeenCalled();
});

test('the marks for the driver are put in order by mouse and by keys', async () => {
  // Answering no to the question keeps the dialog open after Escape, so the same form can be used
  // for the drag below.
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await renderPart(<InstructionsForm />);
  const order = page.getByRole('status', { name: 'Порядок' });
  const grip = (name: string) => page.getByRole('button', { name: `Переместить: ${name}` });
  grip('Пропуск').element().focus();
  // One step up and one down restore the order, and the second key works only if the grip keeps
  // the focus after the first move.
  await userEvent.keyboard('{ArrowUp}{ArrowDown}');
  await expect.element(order).toHaveTextContent('entry, poa, pass, call');
  await expect.element(grip('Пропуск')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  expect(ask).toHaveBeenCalledTimes(1);

  await grip('Предварительный звонок').dropTo(page.getByText('Доверенность', { exact: true }));
  await expect.element(order).toHaveTextContent('entry, call, poa, pass');
  await page.getByRole('switch', { name: 'Включить: Пропуск' }).click();
  // The switch is looked up anew because its name changes with its state.
  await expect.element(page.getByRole('switch', { name: 'Выключить: Пропуск' })).toBeChecked();
});
