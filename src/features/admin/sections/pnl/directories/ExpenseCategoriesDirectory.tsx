/*
 * Lists expense categories in one table per subdivision, below two filters and a form that adds
 * one. `useCategories` holds the list and the edits laid over it: a choice in a cell goes through
 * its `change` and shows before the server has answered, while the form reports an added category
 * through `reload`. Articles and subdivisions load here, apart from the categories; the form needs
 * both, and the subdivisions also give the tables their captions. The filters work on the loaded
 * list and send no request.
 */
import { NativeSelect } from '@mantine/core';
import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { fetchExpenseCategories } from '@/lib/expenses/expenseApi';
import { distinctSorted } from '@/lib/lists/sorting';
import { Card } from '@/ui/Card';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { CardStack } from '../../../controls/CardStack';
import { removalColumn } from '../../../controls/removalColumn';
import { ViewHead } from '../../../controls/ViewHead';
import { fetchPnlExpenseCategories, fetchSubdivisions } from '../../../pnl/pnlClient';
import { COST_TYPES, type ExpenseCategory } from '../../../pnl/pnlModel';
import type { PnlExpensePrefill } from '../../../sectionTypes';
import { CellSelect, keyOfCategory } from './CategoryCells';
import { CostTypesNote } from './CostTypesNote';
import { groupExpenseCategories } from './categories';
import styles from './directories.module.css';
import { ExpenseCategoryForm } from './ExpenseCategoryForm';
import { useCategories } from './useCategories';

interface ExpenseCategoriesDirectoryProps {
  adminToken: string;
  /** The request for expenses that lacks a category. */
  initialPrefill: PnlExpensePrefill | null;
}

/** On what each subdivision spends, and as what it counts. */
export function ExpenseCategoriesDirectory({ adminToken, initialPrefill }: ExpenseCategoriesDirectoryProps) {
  const directory = useCategories(adminToken, '/api/expense-categories/', fetchPnlExpenseCategories);
  const subdivisions = useLatestLoad(() => fetchSubdivisions(adminToken), [adminToken], []);
  const articles = useLatestLoad(() => fetchExpenseCategories({}, adminToken), [adminToken], []);
  const { categories, loading, error, reload, change, remove, refusal, setRefusal } = directory;
  const [name, setName] = useState('');
  const [type, setType] = useState('');

  // `categories` is null until a list has come. Here that counts as no rows, so the filters can be
  // drawn; the null itself is asked about below, to tell a missing list from an empty one.
  const all = categories ?? [];
  // The chosen one stays on offer also when its last category is gone: the list would be empty without a reason.
  const names = distinctSorted([...all.map((category) => category.name), name], 'codes');
  // An empty filter lets everything through, and two set ones must both match: name '' with type
  // 'OPEX' keeps the OPEX rows of every name.
  const shown = all.filter((category) => (!name || category.name === name) && (!type || category.type === type));
  // `change` is made anew with each list, because its edits are tied to the list they were made
  // on. Columns that kept an older `change` would record edits that are not shown.
  const columns = useMemo<readonly Column<ExpenseCategory>[]>(
    () => [
      { key: 'name', title: 'Название', width: 16, cell: (category) => category.name },
      {
        key: 'type',
        title: 'Тип',
        width: 8,
        grow: 0,
        // `change` catches its own failure and puts it into `refusal`, so its promise can be
        // dropped. `remove` lets a failure through, which is why its column is given `setRefusal`.
        cell: (category) => (
          <CellSelect
            label={`Тип: ${category.name}`}
            options={COST_TYPES}
            value={category.type}
            onChange={(chosen) => void change(category, 'type', chosen)}
          />
        ),
      },
      removalColumn({ question: 'Удалить?', remove, onError: setRefusal }),
    ],
    [change, remove, setRefusal],
  );
  // Until the subdivisions are there, groups carry captions such as `SALES::`. Groups are built
  // from the filtered rows, so one without a match has no card.
  return (
    <CardStack>
      <ViewHead
        title="Справочник расходов"
        note="Категории по подразделениям для ручного ввода затрат (статьи те же, что в заявках на расходы)"
      />
      <CostTypesNote />
      <Card title="Добавить категорию">
        <ExpenseCategoryForm
          adminToken={adminToken}
          articles={articles}
          subdivisions={subdivisions}
          prefill={initialPrefill}
          onAdded={reload}
        />
      </Card>
      <div className={styles.filters}>
        <NativeSelect
          label="Наименование"
          data={[{ value: '', label: 'Все' }, ...names.map((value) => ({ value, label: value }))]}
          value={name}
          onChange={(event) => setName(event.currentTarget.value)}
        />
        <NativeSelect
          label="Тип"
          data={[{ value: '', label: 'Все' }, ...COST_TYPES.map((value) => ({ value, label: value }))]}
          value={type}
          onChange={(event) => setType(event.currentTarget.value)}
        />
      </div>
      <FormError>{refusal}</FormError>
      {(error || !categories) && (
        <ListStateView loading={loading} error={error} emptyText="" onRetry={reload} hasRows={categories !== null} />
      )}
      {groupExpenseCategories(shown, subdivisions.data ?? []).map((group) => (
        <Card key={group.key} title={group.caption}>
          <DataTable label={group.caption} columns={columns} rows={group.categories} keyOf={keyOfCategory} />
        </Card>
      ))}
    </CardStack>
  );
}
