/*
 * Offers `change` and `remove` for single rows, both run through `useAction` with the row's id as
 * key. The reload hangs on `finally`, so the list is fetched again after a failure too and does
 * not keep a value that the server refused.
 */
import { useCallback } from 'react';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { deletePnlRow } from '../../../pnl/pnlClient';
import { changeCategory } from './categories';

/** Changes and deletes the categories of a directory, whose list loads again after each. `path` ends with a slash. */
export function useCategoryActions(adminToken: string, path: string, reload: () => void) {
  const { busyKey, error, run } = useAction();
  return {
    busyKey,
    error,
    change: useCallback(
      (id: string, changes: object) =>
        void run(
          id,
          () => changeCategory(adminToken, path + id, changes).finally(reload),
          'Не удалось изменить категорию',
        ),
      [adminToken, path, reload, run],
    ),
    remove: useCallback(
      (id: string) => {
        // A declined question ends here, without a request or a reload.
        if (!askUser('Удалить?')) return;
        void run(id, () => deletePnlRow(adminToken, path + id).finally(reload), 'Не удалось удалить категорию');
      },
      [adminToken, path, reload, run],
    ),
  };
}
