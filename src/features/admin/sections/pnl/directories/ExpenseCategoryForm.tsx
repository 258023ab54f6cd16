/*
 * Adds an expense category made of an article, a subdivision and a cost type. Both lists come from
 * the parent and may arrive late or fail, so the form keeps ids and looks the subdivision up at
 * each render. A prefill is written into the same state during render, and `filled` remembers what
 * was written, to tell it from a user's choice later. On submit `add` sends the category, clears
 * the form and calls `onAdded`.
 */
import { NativeSelect } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import type { Load } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BusyButton } from '../../../controls/BusyButton';
import { COST_TYPES, type Subdivision } from '../../../pnl/pnlModel';
import type { PnlExpensePrefill } from '../../../sectionTypes';
import { addExpenseCategory } from './categories';
import styles from './directories.module.css';
import {
  type Article,
  type ExpenseCategoryFields,
  isSameCategory,
  offeredSubdivision,
  prefilledFields,
  refill,
} from './prefilledFields';

interface ExpenseCategoryFormProps {
  adminToken: string;
  articles: Load<readonly Article[]>;
  subdivisions: Load<readonly Subdivision[]>;
  prefill: PnlExpensePrefill | null;
  onAdded: () => void;
}

/**
 * An empty subdivision stands for the first one on offer. A form filled by hand starts as COGS,
 * while a prefill sets OPEX.
 */
const EMPTY: ExpenseCategoryFields = { expenseCategoryId: '', subdivision: '', type: 'COGS' };
const NO_ARTICLES: readonly Article[] = [];
const NO_SUBDIVISIONS: readonly Subdivision[] = [];

export function ExpenseCategoryForm(props: ExpenseCategoryFormProps) {
  const { adminToken, prefill, onAdded } = props;
  const articles = props.articles.data ?? NO_ARTICLES;
  const subdivisions = props.subdivisions.data ?? NO_SUBDIVISIONS;
  const [form, setForm] = useState(EMPTY);
  const change = (changes: Partial<ExpenseCategoryFields>) => setForm((old) => ({ ...old, ...changes }));
  const { busyKey, error, run } = useAction();

  // What is handed over fills the form. A list that arrives later and knows more of it fills in only what nobody has
  // changed since; the same lists loaded anew, as with a longer session, leave the form alone.
  const [filled, setFilled] = useState({ prefill: null as PnlExpensePrefill | null, fields: EMPTY });
  // Compared by reference: the parent has to keep handing over the same object, as an equal copy
  // counts as new and overwrites what was entered.
  const isNew = filled.prefill !== prefill;
  const wanted = prefill && prefilledFields(prefill, articles, subdivisions);
  // React runs the component again right after these calls, so the condition must be false by
  // then; that is why `filled` takes both values. Example: filled with article '' and subdivision
  // '13', the user picks '12', then the articles arrive and give 'fuel'. The article still equals
  // '' and becomes 'fuel', the subdivision stays '12'.
  if (wanted && (isNew || !isSameCategory(filled.fields, wanted))) {
    setFilled({ prefill, fields: wanted });
    setForm(isNew ? wanted : refill(form, filled.fields, wanted));
  }

  // May differ from `form.subdivision`, which can be empty or gone from the list. The select, the
  // button and `add` go by this one, so what is shown is what is sent.
  const chosen = subdivisions.find(({ id }) => id === offeredSubdivision(form.subdivision, subdivisions));
  const add = async () => {
    const { expenseCategoryId, type } = form;
    if (!chosen) return;
    await addExpenseCategory(adminToken, chosen, { expenseCategoryId, type });
    // Not reached if the request rejects, so the entries stay for another try. After a success the
    // subdivision is kept for the next category.
    setForm({ ...EMPTY, subdivision: chosen.id });
    onAdded();
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (form.expenseCategoryId) void run('add', add, 'Не удалось добавить категорию');
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <BusyFields className={styles.fields} busy={busyKey !== null}>
        <NativeSelect
          label="Статья расхода"
          required
          data={[{ value: '', label: 'Выберите' }, ...articles.map(({ id, name }) => ({ value: id, label: name }))]}
          value={form.expenseCategoryId}
          onChange={(event) => change({ expenseCategoryId: event.currentTarget.value })}
        />
        <NativeSelect
          label="Подразделение"
          data={subdivisions.map(({ id, name }) => ({ value: id, label: name }))}
          value={chosen?.id ?? ''}
          onChange={(event) => change({ subdivision: event.currentTarget.value })}
        />
        <NativeSelect
          label="Тип"
          data={[...COST_TYPES]}
          value={form.type}
          onChange={(event) => change({ type: event.currentTarget.value })}
        />
      </BusyFields>
      {props.articles.error && <InlineErrorAlert message={props.articles.error} onRetry={props.articles.reload} />}
      {props.subdivisions.error && (
        <InlineErrorAlert message={`Подразделения: ${props.subdivisions.error}`} onRetry={props.subdivisions.reload} />
      )}
      <FormError>{error}</FormError>
      <BusyButton type="submit" busy={busyKey !== null} disabled={articles.length === 0 || !chosen}>
        Добавить
      </BusyButton>
    </form>
  );
}
