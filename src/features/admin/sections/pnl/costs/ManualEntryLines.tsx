/*
 * Draws the lines of the entry form and holds none of them itself. Adding, changing and removing a
 * line goes to the parent as a function from the old lines to the new ones, and the result comes
 * back through the props. Categories on offer follow the chosen subdivision, while a line keeps
 * the category it was given earlier.
 */
import { Button, NativeSelect } from '@mantine/core';
import { IconPlus, IconX } from '@tabler/icons-react';
import { type Ref, useRef } from 'react';
import { AmountInput } from '@/ui/forms/AmountInput';
import { IconButton } from '@/ui/IconButton';
import { DIRECTION_IDS, DIRECTION_LABELS, type ExpenseCategory, TRANSPORT_OPTIONS_LOWER } from '../../../pnl/pnlModel';
import styles from './costs.module.css';
import { isEntered, type ManualEntryLine, newEntryLine } from './manualEntryItems';

const DIRECTIONS = DIRECTION_IDS.map((value) => ({ value, label: DIRECTION_LABELS[value] ?? value }));

interface ManualEntryLinesProps {
  lines: readonly ManualEntryLine[];
  /**
   * Takes a function instead of a finished list, so that two changes before the next drawing build
   * on each other.
   */
  onChange: (change: (lines: ManualEntryLine[]) => ManualEntryLine[]) => void;
  /** On offer. */
  categories: readonly ExpenseCategory[];
  /** Of a category that was chosen for another subdivision. */
  nameOf: (categoryId: string) => string;
  /** Only there a cost has a direction and a transport. */
  isMainline: (line: ManualEntryLine) => boolean;
  /** All lines with a category and an amount have just been saved. */
  isSaved: boolean;
  /** Where the next cost begins. */
  firstField: Ref<HTMLSelectElement>;
}

export function ManualEntryLines(props: ManualEntryLinesProps) {
  const { lines, onChange, categories, nameOf, isMainline, isSaved, firstField } = props;
  const addButton = useRef<HTMLButtonElement>(null);
  // The empty value lets a line go back to having no category.
  const offered = [
    { value: '', label: '— Выберите статью —' },
    ...categories.map(({ id, name }) => ({ value: id, label: name })),
  ];
  const remove = (id: string) => {
    // Goes by id, as places shift when a line is removed.
    onChange((old) => old.filter((line) => line.id !== id));
    // The pressed button is gone.
    addButton.current?.focus();
  };
  return (
    <>
      <ul className={styles.lines}>
        {lines.map((line, place) => {
          // The parent's ref goes to whichever line is first, also after the former first one was
          // removed. A line can be removed only while there is another, so the list does not
          // become empty this way. The hint about an unsaved line needs an amount, as a blank line
          // has nothing to lose.
          const { id, categoryId, amount, direction, transportType } = line;
          const edit = (change: Partial<ManualEntryLine>) =>
            onChange((old) => old.map((one) => (one.id === id ? { ...one, ...change } : one)));
          // False for a category chosen under another subdivision. It is then added as an option
          // of its own; without that the select could not show the category that would still be
          // sent.
          const isOffered = offered.some(({ value }) => value === categoryId);
          return (
            <li key={id} data-mainline={isMainline(line) || undefined}>
              <NativeSelect
                ref={place === 0 ? firstField : undefined}
                aria-label="Статья"
                data={isOffered ? offered : [...offered, { value: categoryId, label: nameOf(categoryId) }]}
                value={categoryId}
                onChange={(event) => edit({ categoryId: event.currentTarget.value })}
              />
              {isMainline(line) && (
                <>
                  <NativeSelect
                    aria-label="Направление"
                    data={DIRECTIONS}
                    value={direction}
                    onChange={(event) => edit({ direction: event.currentTarget.value })}
                  />
                  <NativeSelect
                    aria-label="Тип перевозки"
                    data={TRANSPORT_OPTIONS_LOWER}
                    value={transportType}
                    onChange={(event) => edit({ transportType: event.currentTarget.value })}
                  />
                </>
              )}
              <AmountInput
                aria-label="Сумма"
                placeholder="Сумма"
                value={amount}
                onChange={(typed) => edit({ amount: typed })}
              />
              {lines.length > 1 && (
                <IconButton title="Удалить строку" data-one-press onClick={() => remove(id)}>
                  <IconX size={20} stroke={1.75} />
                </IconButton>
              )}
              {isSaved && amount.trim() && !isEntered(line) && (
                <p className={styles.leftOut}>Эта строка не сохранена: укажите статью и сумму.</p>
              )}
            </li>
          );
        })}
      </ul>
      <div>
        <Button
          ref={addButton}
          variant="default"
          leftSection={<IconPlus size={18} />}
          onClick={() => onChange((old) => [...old, newEntryLine()])}
        >
          Добавить строку
        </Button>
      </div>
    </>
  );
}
