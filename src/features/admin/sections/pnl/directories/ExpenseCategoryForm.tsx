import { NativeSelect } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import type { Load } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { FormError } from '@/ui/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BusyButton } from '../../../controls/BusyButton';
import { COST_TYPES, type Subdivision } from '../../../pnl/pnlModel';
import type { PnlExpensePrefill } from '../../../sectionTypes';
import { addExpenseCategory } from './categories';
import styles from './directories.module.css';
import { type Article, type ExpenseCategoryFields, offeredSubdivision, prefilledFields } from './prefilledFields';

interface ExpenseCategoryFormProps {
  adminToken: string;
  articles: Load<readonly Article[]>;
  subdivisions: Load<readonly Subdivision[]>;
  prefill: PnlExpensePrefill | null;
  onAdded: () => void;
}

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

  // What is handed over fills the form again when a list arrives that knows more of it. The same lists loaded anew, as
  // with a longer session, leave the form alone.
  const [filled, setFilled] = useState({ prefill: null as PnlExpensePrefill | null, known: '' });
  const wanted = prefill && prefilledFields(prefill, articles, subdivisions);
  const known = `${wanted?.expenseCategoryId}:${wanted?.subdivision}`;
  if (wanted && (filled.prefill !== prefill || filled.known !== known)) {
    setFilled({ prefill, known });
    setForm(wanted);
  }

  const chosen = subdivisions.find(({ id }) => id === offeredSubdivision(form.subdivision, subdivisions));
  const add = async () => {
    const { expenseCategoryId, type } = form;
    if (!chosen) return;
    await addExpenseCategory(adminToken, chosen, { expenseCategoryId, type });
    setForm({ ...EMPTY, subdivision: chosen.id });
    onAdded();
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (form.expenseCategoryId) void run('add', add, 'Не удалось добавить категорию');
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <div className={styles.fields}>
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
      </div>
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
