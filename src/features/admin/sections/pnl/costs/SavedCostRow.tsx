/*
 * Builds the columns of the saved costs, in which the row that is being changed shows fields
 * instead of texts. The draft belongs to the caller: a field shows a value of `edit` and reports a
 * whole new draft through `onEdit`, and a cell finds out by the key whether the draft is its own.
 * The amount, the comment and the save button join a form that stands elsewhere, by `formId`. The
 * last column begins, gives up, copies and removes, and brings the focus back once an edit ends.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { IconCopy, IconPencil, IconTrash, IconX } from '@tabler/icons-react';
import { useEffect, useRef } from 'react';
import { useAction } from '@/lib/async/useAction';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { AmountInput } from '@/ui/forms/AmountInput';
import { IconButton } from '@/ui/IconButton';
import type { Column } from '@/ui/tables/columns';
import { useRowFocus } from '../../../controls/useRowFocus';
import type { ExpenseCategory } from '../../../pnl/pnlModel';
import { formatRubPnl } from '../pnlFormat';
import { type CostEdit, categoryOptions, chooseSubdivision, subdivisionOptions } from './costEdit';
import { sumShown } from './costRows';
import styles from './costs.module.css';
import { type SavedCost, savedCostText } from './savedCost';

/**
 * State and callbacks of the table. The columns keep no draft themselves, so they have to be built
 * again when one of these changes.
 */
export interface SavedCostTools {
  /** Only there a cost has a direction and a transport. */
  isMainline: boolean;
  categories: readonly ExpenseCategory[];
  /**
   * By `pairKey`; the same text is the value of an option in the subdivision field.
   */
  names: ReadonlyMap<string, string>;
  /** Of the one row that is being changed. */
  edit: CostEdit | null;
  /** The form that its fields belong to, so that Enter saves from any of them. */
  formId: string;
  /**
   * Takes the whole next draft, not a part of it; null gives the edit up.
   */
  onEdit: (edit: CostEdit | null) => void;
  /** The amounts on the screen are about to change: nobody can decide by them. */
  changing: boolean;
  onBegin: (cost: SavedCost) => void;
  onRemove: (cost: SavedCost) => Promise<void>;
}

/** A saved cost, cell by cell; the one that is being changed has fields in them. */
export function savedCostColumns(tools: SavedCostTools): readonly Column<SavedCost>[] {
  const { isMainline, categories, names, formId, onEdit } = tools;
  // The draft has its key from `rowKeyOf`, so the key of a `SavedCost` must be equal to that, or
  // no row would show fields.
  const editOf = ({ key }: SavedCost) => (tools.edit?.key === key ? tools.edit : null);
  /** What a salary is paid for, and where, the timesheet says. */
  const moveOf = (cost: SavedCost) => (cost.kind === 'salary' ? null : editOf(cost));
  // Stands between the type and the amount, and only when `isMainline`.
  const way: Column<SavedCost> = { key: 'way', title: 'Направление', width: 8, cell: (cost) => cost.way };
  return [
    {
      key: 'category',
      title: 'Статья',
      width: 10.5,
      total: 'Итого:',
      cell(cost) {
        // Null for a salary even while it is being changed: its category stays a text, and just
        // the amount and the comment get fields.
        const edit = moveOf(cost);
        if (!edit) return cost.category;
        // The row goes along so that its own category stays on offer when the chosen subdivision
        // does not list it; the select would otherwise hold a value without an option.
        return (
          <NativeSelect
            aria-label="Статья"
            data={categoryOptions(edit, cost.row, categories)}
            value={edit.categoryId}
            onChange={(event) => onEdit({ ...edit, categoryId: event.currentTarget.value })}
          />
        );
      },
    },
    {
      key: 'subdivision',
      title: 'Подразделение',
      width: 9,
      // In a card it has a line to itself.
      cellProps: () => ({ 'data-long': true }),
      cell(cost) {
        const edit = moveOf(cost);
        if (!edit) return cost.subdivision;
        // A new pair needs a new category, so `chooseSubdivision` sets both: the first one by name
        // at the new place, or the opened one when the cost is back at its own.
        return (
          <NativeSelect
            aria-label="Подразделение"
            data={subdivisionOptions(cost.place, names)}
            value={edit.pair}
            onChange={(event) => onEdit(chooseSubdivision(edit, event.currentTarget.value, categories))}
          />
        );
      },
    },
    { key: 'type', title: 'Тип', width: 4, cell: ({ type }) => type },
    ...(isMainline ? [way] : []),
    {
      key: 'amount',
      title: 'Сумма',
      width: 7,
      figures: true,
      // Adds up rounded amounts: three costs of 10.4 count as 10 each and give 30, though their
      // exact sum is 31.2.
      total: (costs) => formatRubPnl(sumShown(costs.map(({ row }) => row))),
      cell(cost) {
        // Asks `editOf`, not `moveOf`, because the amount of a salary can be changed too.
        const edit = editOf(cost);
        if (!edit) return <strong>{cost.amount}</strong>;
        return (
          <AmountInput
            aria-label="Сумма"
            form={formId}
            // An edit that was refused comes back by itself: somebody may be typing elsewhere.
            autoFocus={!document.activeElement?.matches('input, select, textarea')}
            className={styles.amount}
            value={edit.amount}
            onFocus={(event) => event.currentTarget.select()}
            onChange={(amount) => onEdit({ ...edit, amount })}
          />
        );
      },
    },
    {
      key: 'comment',
      title: 'Комментарий',
      width: 13,
      cellProps: ({ row, comment }) => (row.source === 'expense_request' ? { title: comment } : {}),
      cell(cost) {
        const edit = editOf(cost);
        if (!edit) return cost.comment;
        return (
          <TextInput
            aria-label="Комментарий"
            placeholder="Комментарий"
            form={formId}
            autoComplete="off"
            value={edit.comment}
            onChange={(event) => onEdit({ ...edit, comment: event.currentTarget.value })}
          />
        );
      },
    },
    {
      key: 'actions',
      title: 'Действия',
      width: 8.5,
      grow: 0,
      // A press on a button must not open the row, and in a card buttons need no heading.
      cellProps: () => ({ onClick: (event) => event.stopPropagation(), 'data-label': '' }),
      // Gets a boolean rather than the draft, so that the effect on `isEdited` runs when an edit
      // begins or ends and not at every typed letter.
      cell: (cost) => <Actions {...tools} cost={cost} isEdited={editOf(cost) !== null} />,
    },
  ];
}

/**
 * A component of its own because every row needs its own hooks: the state of its removal and the
 * refs for the focus.
 */
function Actions(props: SavedCostTools & { cost: SavedCost; isEdited: boolean }) {
  const { cost, isEdited, isMainline, formId, changing, onEdit, onBegin, onRemove } = props;
  const removal = useAction();
  const isRemoving = removal.busyKey !== null;
  const box = useRowFocus(isRemoving);
  const pencil = useRef<HTMLButtonElement>(null);
  // What `isEdited` was at the last run of the effect; it tells an edit that has just ended from a
  // row that was not being changed.
  const wasEdited = useRef(false);
  // When an edit ends, its fields and buttons go away, and a focus that was on them falls to the
  // body; the pencil takes it then. A focus that is elsewhere by now stays there, and the first
  // run moves nothing, as `wasEdited` starts false.
  useEffect(() => {
    if (wasEdited.current && !isEdited && document.activeElement === document.body) pencil.current?.focus();
    wasEdited.current = isEdited;
  }, [isEdited]);

  // Has to stay below the hooks, which React wants in the same order at every render. A row that
  // stands for several requests, or whose id has no known beginning, gets no buttons.
  if (cost.kind === 'requestGroup' || cost.kind === 'unknownRequest') return null;
  const name = `${cost.category}, ${cost.subdivision}`;
  // `aria-disabled` leaves a button focusable and pressable, so the pencil and the bin check
  // `changing` in their handlers as well. Copying alters nothing and stays possible.
  return (
    <div ref={box} className={styles.actions}>
      {isEdited ? (
        <>
          <Button type="submit" form={formId} size="xs" px="sm">
            Сохранить
          </Button>
          <IconButton title="Отмена" onClick={() => onEdit(null)}>
            <IconX size={18} stroke={1.75} />
          </IconButton>
        </>
      ) : (
        <>
          <IconButton
            ref={pencil}
            title="Изменить"
            aria-label={`Изменить: ${name}`}
            aria-disabled={changing}
            onClick={() => !changing && onBegin(cost)}
          >
            <IconPencil size={18} stroke={1.75} />
          </IconButton>
          <IconButton
            title="Копировать"
            aria-label={`Копировать: ${name}`}
            onClick={() => void copyTextToClipboard(savedCostText(cost, isMainline))}
          >
            <IconCopy size={18} stroke={1.75} />
          </IconButton>
          <IconButton
            title="Удалить"
            aria-label={`Удалить: ${name}`}
            disabled={isRemoving}
            aria-disabled={changing}
            data-one-press
            onClick={() => !changing && void removal.run('remove', () => onRemove(cost))}
          >
            <IconTrash size={18} stroke={1.75} />
          </IconButton>
        </>
      )}
    </div>
  );
}
