import { useCallback, useMemo, useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { deletePnlRow } from '../../../pnl/pnlClient';
import { changeCategory } from './categories';

interface Edits<Category> {
  /** The list that lacks them; the next one has them. */
  list: readonly Category[] | null;
  byId: Readonly<Record<string, Category>>;
}

/** A directory's list as it is shown, with changes that are still on their way. `path` is that of its rows, with a slash. */
export function useCategories<Category extends { id: string }>(
  adminToken: string,
  path: string,
  fetchCategories: (token: string) => Promise<Category[]>,
) {
  /** The newest change or deletion that is on its way. */
  const last = useRef<Promise<unknown>>(null);
  const { data, loading, error, reload } = useLatestLoad(
    async () => {
      const list = await fetchCategories(adminToken);
      // It may lack what is on its way, and would bring back the old choice. Another one is asked for after that.
      return last.current ? new Promise<never>(() => undefined) : list;
    },
    [adminToken],
    [],
  );
  const [edits, setEdits] = useState<Edits<Category>>({ list: null, byId: {} });
  /** Why the last change or deletion was not made. */
  const [refusal, setRefusal] = useState<string | null>(null);

  /** One after another, in their order; after the last of them the list loads anew. */
  const send = useCallback(
    (job: () => Promise<void>) => {
      const mine = last.current ? last.current.then(job, job) : job();
      last.current = mine;
      return mine.finally(() => {
        if (last.current !== mine) return;
        last.current = null;
        reload();
      });
    },
    [reload],
  );
  const edit = useCallback(
    <Field extends keyof Category>(row: Category, field: Field, value: Category[Field]) =>
      setEdits(({ list, byId }) => {
        const edited = list === data ? byId : {};
        return { list: data, byId: { ...edited, [row.id]: { ...(edited[row.id] ?? row), [field]: value } } };
      }),
    [data],
  );
  const change = useCallback(
    async <Field extends keyof Category>(row: Category, field: Field, value: Category[Field]) => {
      setRefusal(null);
      edit(row, field, value);
      try {
        await send(() => changeCategory(adminToken, path + row.id, { [field]: value }));
      } catch (failure) {
        edit(row, field, row[field]);
        setRefusal(failureText(failure, 'Не удалось изменить категорию'));
      }
    },
    [adminToken, path, edit, send],
  );
  const remove = useCallback(
    ({ id }: Category) => send(() => deletePnlRow(adminToken, path + id)),
    [adminToken, path, send],
  );
  const categories = useMemo(
    () => data?.map((row) => (edits.list === data && edits.byId[row.id]) || row) ?? null,
    [data, edits],
  );
  return { categories, loading, error, reload, change, remove, refusal, setRefusal };
}
