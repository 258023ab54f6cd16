import { useEffectEvent, useLayoutEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import {
  fetchCalcDraft,
  formatCalcFetchError,
  type PlacedCalcOrder,
  saveCalcDraft,
  submitCalcOrder,
} from '@/lib/calculator/client';
import type { CalcDraft } from '@/lib/calculator/records';
import { type CalcForm, createCalcForm } from './calcForm';
import { readCalcForm } from './savedCalcForm';
import type { Calculator } from './useCalculator';
import { worded } from './worded';

/** What a signed-in customer does with a calculation: keep it as a draft, come back to it, order it. */
export function useCustomerActions(calculator: Calculator, restoreDraftId: string | null, onRestored: () => void) {
  const { account, form, setForm, quote, quoting, order } = calculator;
  const [kept, setKept] = useState({ id: '', login: '' });
  const [busy, setBusy] = useState<'' | 'saving' | 'ordering'>('');
  const [savedForm, setSavedForm] = useState<CalcForm | null>(null);
  const [hastyForm, setHastyForm] = useState<CalcForm | null>(null);
  const [error, setError] = useState('');
  const [placed, setPlaced] = useState<PlacedCalcOrder | null>(null);

  const login = account?.login ?? '';
  // After a switch of the account the form stays, but the draft belongs to the other one.
  const draftId = kept.login === login ? kept.id : '';
  const setDraftId = (id: string) => setKept({ id, login });

  const restored = useLatestLoad(
    restoreDraftId ? () => worded(fetchCalcDraft(account, restoreDraftId), 'Черновик не найден') : null,
    [account, restoreDraftId],
  );
  const restore = useEffectEvent((draft: CalcDraft) => {
    setForm(readCalcForm(draft.formState));
    // A request that is on its way must not turn into a draft again.
    setDraftId(draft.status === 'draft' ? draft.id : '');
    onRestored();
  });
  // Before the next paint, so that the empty form does not flash up.
  useLayoutEffect(() => {
    if (restored.data) restore(restored.data);
  }, [restored.data]);

  const run = async (name: 'saving' | 'ordering', fallback: string, action: () => Promise<void>) => {
    setBusy(name);
    setSavedForm(null);
    setError('');
    try {
      await action();
    } catch (failure) {
      setError(formatCalcFetchError(failure, fallback));
    }
    setBusy('');
  };

  return {
    /** The draft that the next saving replaces; "" for a new one. */
    draftId,
    setDraftId,
    busy,
    message: savedForm === form ? 'Черновик сохранён' : '',
    error: hastyForm === form && quoting ? 'Дождитесь окончания расчёта' : error,
    restoring: restored.loading,
    restoreError: restored.error,
    retryRestore: restored.reload,
    saveDraft: () =>
      run('saving', 'Не удалось сохранить', async () => {
        const draft = await saveCalcDraft(account, {
          ...(draftId && { id: draftId }),
          status: 'draft',
          formState: form,
          quote,
        });
        setDraftId(draft.id);
        setSavedForm(form);
      }),
    placed,
    placeOrder: async () => {
      // Nobody orders at a price not yet seen. The button stays alive meanwhile: it would flicker with every letter.
      setHastyForm(quoting ? form : null);
      if (quoting || !order) return;
      await run('ordering', 'Ошибка оформления', async () => setPlaced(await submitCalcOrder(account, order)));
    },
    /** A second press must not order the same transport again. */
    startAnew: () => {
      setPlaced(null);
      setDraftId('');
      setForm(createCalcForm(form.direction));
    },
  };
}
