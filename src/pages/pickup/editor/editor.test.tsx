import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { EditorDialog } from './EditorDialog';
import { LabeledInput } from './fields';
import { PresetOrCustomField } from './PresetOrCustomField';
import { UnsavedChangesContext, useGuardedNavigation, useUnsavedChangesGuard } from './unsavedChanges';
import { DraftConflictBanner, useVersionedDraft } from './versionedDraft';

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const output = (name: string) => page.getByRole('status', { name });

afterEach(() => vi.restoreAllMocks());

interface FormProps {
  onSave?: () => Promise<unknown>;
  onClose: () => void;
}

function Form({ onSave = async () => undefined, onClose }: FormProps) {
  const [name, setName] = useState('');
  return (
    <EditorDialog title="Новый маршрут" onClose={onClose} onSave={onSave}>
      <button type="button">+ Контакт</button>
      <details>
        <summary>Дополнительно</summary>
        <details>
          <summary>Ещё</summary>
          <LabeledInput label="Название" required value={name} onChange={setName} />
        </details>
      </details>
    </EditorDialog>
  );
}

test('a form closes unasked only while nothing was changed', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const onClose = vi.fn();
  await renderPart(<Form onClose={onClose} />);
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(ask).not.toHaveBeenCalled();

  await press('+ Контакт');
  await press('Отмена');
  expect(ask).toHaveBeenCalledExactlyOnceWith('Закрыть форму без сохранения изменений?');
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('a form shows the field that stops it, and keeps its input when it is refused', async () => {
  const refusal = later();
  const onSave = vi.fn(async () => {
    await refusal.answer;
    if (onSave.mock.calls.length === 1) throw new Error('Маршрут изменён другим диспетчером');
  });
  const onClose = vi.fn();
  await renderPart(<Form onSave={onSave} onClose={onClose} />);
  await press('Сохранить');
  await expect.element(field('Название')).toBeVisible();
  expect(onSave).not.toHaveBeenCalled();

  await field('Название').fill('Юг');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('button', { name: 'Сохранение…' })).toBeDisabled();
  await expect.element(field('Название')).toBeDisabled();
  await userEvent.keyboard('{Escape}');
  refusal.arrive();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Маршрут изменён другим диспетчером');
  await expect.element(field('Название')).toHaveValue('Юг');
  expect(onClose).not.toHaveBeenCalled();

  await expect.element(page.getByRole('button', { name: 'Сохранить' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
});

/** What the server has, one poll after the other. */
type Polls = readonly [version: number, number: string][];

function NumberEditor({ version, number, onJump }: { version: number; number: string; onJump: () => void }) {
  const draft = useVersionedDraft(version, number);
  const jump = useGuardedNavigation();
  return (
    <>
      <LabeledInput label="Номер" value={draft.value} onChange={draft.setValue} />
      <output aria-label="Версия">{draft.version}</output>
      {draft.conflict && (
        <DraftConflictBanner acceptServer={draft.acceptServer} keepDraft={draft.keepDraft}>
          Номер на сервере: {number}.
        </DraftConflictBanner>
      )}
      <button type="button" onClick={() => draft.setSaving(true)}>
        Отправить
      </button>
      <button
        type="button"
        onClick={() => {
          draft.saved();
          draft.setSaving(false);
        }}
      >
        Принято
      </button>
      <button type="button" onClick={() => jump(onJump)}>
        К заявке
      </button>
    </>
  );
}

function Drawer({ polls, onJump = () => undefined }: { polls: Polls; onJump?: () => void }) {
  const { states, canClose, notice, confirmClose } = useUnsavedChangesGuard();
  const [poll, setPoll] = useState(0);
  const [isOpen, setOpen] = useState(true);
  const [version, number] = polls[poll] ?? [0, ''];
  return (
    <UnsavedChangesContext value={states}>
      {isOpen ? <NumberEditor version={version} number={number} onJump={onJump} /> : <p>Карточка закрыта</p>}
      <button type="button" onClick={() => setPoll(poll + 1)}>
        Опрос
      </button>
      <button type="button" onClick={() => setOpen(!canClose())}>
        Закрыть
      </button>
      {confirmClose && (
        <button type="button" onClick={() => setOpen(!canClose(true))}>
          Закрыть без сохранения
        </button>
      )}
      <p role="status">{notice}</p>
    </UnsavedChangesContext>
  );
}

test('a draft follows the server until somebody types, and then says that the server has moved on', async () => {
  await renderPart(
    <Drawer
      polls={[
        [1, 'A-1'],
        [2, 'A-2'],
        [3, 'A-3'],
        [4, 'A-4'],
        [5, 'A-5'],
      ]}
    />,
  );
  const banner = page.getByRole('alert');
  await press('Опрос');
  await expect.element(field('Номер')).toHaveValue('A-2');

  await field('Номер').fill('B');
  await press('Опрос');
  await expect.element(banner).toHaveTextContent('Ваш ввод сохранён. Номер на сервере: A-3.');
  await press('Оставить мой ввод');
  await expect.element(banner).not.toBeInTheDocument();
  await expect.element(field('Номер')).toHaveValue('B');
  await expect.element(output('Версия')).toHaveTextContent('3');

  // Typed back to what the draft was based on, it is untouched again.
  await press('Опрос');
  await field('Номер').fill('A-3');
  await expect.element(field('Номер')).toHaveValue('A-4');
  await field('Номер').fill('C');
  await press('Опрос');
  await press('Принять данные сервера');
  await expect.element(field('Номер')).toHaveValue('A-5');
});

test('a text that is no amount is typed, too', async () => {
  const { result, act } = await renderHook(() => useVersionedDraft<number | null>(1, null));
  await act(() => result.current.setValue(Number.NaN));
  expect(result.current.dirty).toBe(true);
});

test('the own save is no conflict', async () => {
  await renderPart(
    <Drawer
      polls={[
        [1, 'A'],
        [2, 'B'],
      ]}
    />,
  );
  await field('Номер').fill('B');
  await press('Отправить');
  await press('Опрос');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await press('Принято');
  await expect.element(output('Версия')).toHaveTextContent('2');
});

test('what is typed or being saved holds the card, the page and every jump away', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const onJump = vi.fn();
  const mayLeaveUnasked = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  await renderPart(<Drawer polls={[[1, 'A']]} onJump={onJump} />);
  expect(mayLeaveUnasked()).toBe(true);

  await field('Номер').fill('B');
  expect(mayLeaveUnasked()).toBe(false);
  await press('К заявке');
  expect(ask).toHaveBeenCalledExactlyOnceWith('Есть несохранённые изменения. Перейти без сохранения?');

  await press('Отправить');
  await press('К заявке');
  expect(ask).toHaveBeenCalledTimes(1);
  expect(onJump).not.toHaveBeenCalled();
  await press('Закрыть');
  await expect.element(page.getByText('Дождитесь завершения сохранения.')).toBeVisible();

  await press('Принято');
  await press('К заявке');
  expect(onJump).toHaveBeenCalledTimes(1);
  await field('Номер').fill('C');
  await press('Закрыть');
  await press('Закрыть без сохранения');
  await expect.element(page.getByText('Карточка закрыта')).toBeVisible();
  expect(mayLeaveUnasked()).toBe(true);
});

const CAPACITIES = [
  { value: '750', label: '750 кг' },
  { value: '1500', label: '1 500 кг' },
];

function CapacityField({ start }: { start: string }) {
  const [value, setValue] = useState(start);
  return (
    <>
      <PresetOrCustomField label="Вес" value={value} onChange={setValue} presets={CAPACITIES} />
      <output aria-label="Значение">{value}</output>
      <button type="button" onClick={() => setValue('1500')}>
        Как в прошлый раз
      </button>
    </>
  );
}

test('a value is one of the list or typed', async () => {
  await renderPart(<CapacityField start="1600" />);
  const choice = page.getByRole('combobox', { name: 'Вес' });
  const own = field('Вес: свой вариант');
  await expect.element(own).toHaveValue('1600');
  await choice.selectOptions('1 500 кг');
  await expect.element(own).not.toBeInTheDocument();
  await choice.selectOptions('Свой вариант…');
  await expect.element(own).toHaveValue('');
  // On its way to "7500" the text is one of the list.
  await own.fill('750');
  await expect.element(choice).toHaveDisplayValue('Свой вариант…');
  await expect.element(output('Значение')).toHaveTextContent('750');
  // What the form fills in itself was not typed.
  await page.getByRole('button', { name: 'Как в прошлый раз' }).click();
  await expect.element(choice).toHaveDisplayValue('1 500 кг');
  await choice.selectOptions('— Выберите из списка —');
  await expect.element(output('Значение')).toHaveTextContent('');
});
