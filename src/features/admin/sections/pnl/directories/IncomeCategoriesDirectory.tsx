/*
 * Shows the income categories in tables by direction and transport, with a form above for a new
 * one. `useCategories` gives the list with pending edits already in it, and the groups are worked
 * out from that. Refusals of changes and deletions appear above the tables, those of an addition
 * inside the form. After an addition the form calls `reload`, as the new row is not put into the
 * list here.
 */
import { NativeSelect, TextInput } from '@mantine/core';
import { type FormEvent, useMemo, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { Card } from '@/ui/Card';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../../controls/BusyButton';
import { CardStack } from '../../../controls/CardStack';
import { removalColumn } from '../../../controls/removalColumn';
import { ViewHead } from '../../../controls/ViewHead';
import {
  DIRECTION_IDS,
  DIRECTION_LABELS,
  type IncomeCategory,
  TRANSPORT_OPTIONS_WITH_EMPTY,
} from '../../../pnl/pnlModel';
import { CellSelect, keyOfCategory } from './CategoryCells';
import { addIncomeCategory, fetchIncomeCategories, groupIncomeCategories } from './categories';
import styles from './directories.module.css';
import { useCategories } from './useCategories';

/**
 * A direction without a label is offered under its id.
 */
const DIRECTIONS = DIRECTION_IDS.map((value) => ({ value, label: DIRECTION_LABELS[value] ?? value }));

interface IncomeCategoriesDirectoryProps {
  adminToken: string;
}

/** As what sales are entered by hand. */
export function IncomeCategoriesDirectory({ adminToken }: IncomeCategoriesDirectoryProps) {
  const directory = useCategories(adminToken, '/api/income-categories/', fetchIncomeCategories);
  const { categories, loading, error, reload, change, remove, refusal, setRefusal } = directory;
  // The columns follow `change`, which is renewed with each list: an edit made through an older
  // one would be tied to a list that is no longer shown, and would not appear.
  const columns = useMemo<readonly Column<IncomeCategory>[]>(
    () => [
      { key: 'name', title: 'Название', width: 16, cell: ({ name }) => name },
      {
        key: 'direction',
        title: 'Направление',
        width: 9,
        grow: 0,
        cell: (category) => (
          <CellSelect
            label={`Направление: ${category.name}`}
            options={DIRECTIONS}
            value={category.direction}
            onChange={(chosen) => void change(category, 'direction', chosen)}
          />
        ),
      },
      {
        key: 'transportType',
        title: 'Тип перевозки',
        width: 8,
        grow: 0,
        // Direction and transport together decide the row's table. Setting '' to 'AUTO' on an
        // MSK_TO_KGD row moves it from «МСК → КГД» to «МСК → КГД авто» at once; if the request
        // fails, `change` puts the old value back and the row returns.
        cell: (category) => (
          <CellSelect
            label={`Тип перевозки: ${category.name}`}
            options={TRANSPORT_OPTIONS_WITH_EMPTY}
            value={category.transportType}
            onChange={(chosen) => void change(category, 'transportType', chosen)}
          />
        ),
      },
      removalColumn({ question: 'Удалить?', remove, onError: setRefusal }),
    ],
    [change, remove, setRefusal],
  );
  // `ListStateView` stands for a missing list or an error. A list that loaded without rows is
  // neither, so it draws no table and no state.
  return (
    <CardStack>
      <ViewHead title="Справочник доходов" note="Категории по направлениям для ручного ввода выручки" />
      <Card title="Добавить категорию">
        <IncomeCategoryForm adminToken={adminToken} onAdded={reload} />
      </Card>
      <FormError>{refusal}</FormError>
      {(error || !categories) && (
        <ListStateView loading={loading} error={error} emptyText="" onRetry={reload} hasRows={categories !== null} />
      )}
      {groupIncomeCategories(categories ?? []).map((group) => (
        <Card key={group.key} title={group.caption}>
          <DataTable label={group.caption} columns={columns} rows={group.categories} keyOf={keyOfCategory} />
        </Card>
      ))}
    </CardStack>
  );
}

/**
 * An empty `transportType` means a category without a transport and may be sent, unlike an empty
 * name.
 */
const EMPTY = { name: '', direction: 'MSK_TO_KGD', transportType: '' };

/**
 * Holds its own state, so typing a name renders the form again and leaves the tables alone.
 */
function IncomeCategoryForm({ adminToken, onAdded }: { adminToken: string; onAdded: () => void }) {
  const [form, setForm] = useState(EMPTY);
  const { busyKey, error, run } = useAction();
  const change = (changes: Partial<typeof form>) => setForm((old) => ({ ...old, ...changes }));
  const add = async () => {
    // If this rejects, the lines below are skipped and the entries stay. Spaces around the name
    // are cut off: ' Фрахт ' goes out as 'Фрахт'.
    await addIncomeCategory(adminToken, { ...form, name: form.name.trim() });
    // The direction goes back to its start as well, whereas the form for expenses keeps the chosen
    // subdivision.
    setForm(EMPTY);
    onAdded();
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // A name of nothing but spaces ends here, with no request and no message.
    if (form.name.trim()) void run('add', add, 'Не удалось добавить категорию');
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <BusyFields className={styles.fields} busy={busyKey !== null}>
        <TextInput
          label="Название"
          placeholder="Перевозки МСК→КГД"
          autoComplete="off"
          value={form.name}
          onChange={(event) => change({ name: event.currentTarget.value })}
        />
        <NativeSelect
          label="Направление"
          data={DIRECTIONS}
          value={form.direction}
          onChange={(event) => change({ direction: event.currentTarget.value })}
        />
        <NativeSelect
          label="Тип перевозки"
          data={[...TRANSPORT_OPTIONS_WITH_EMPTY]}
          value={form.transportType}
          onChange={(event) => change({ transportType: event.currentTarget.value })}
        />
      </BusyFields>
      <FormError>{error}</FormError>
      <BusyButton type="submit" busy={busyKey !== null}>
        Добавить
      </BusyButton>
    </form>
  );
}
