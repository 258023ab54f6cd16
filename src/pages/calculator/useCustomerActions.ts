import { useEffectEvent, useLayoutEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { fetchCalcDraft, type PlacedCalcOrder, saveCalcDraft, submitCalcOrder } from '@/lib/calculator/client';
import type { CalcDraft } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { type CalcForm, createCalcForm } from './calcForm';
import { readCalcForm, readKeptDraft } from './savedCalcForm';
import type { Calculator } from './useCalculator';

/** What a signed-in customer does with a calculation: keep it as a draft, come back to it, order it. */
export function useCustomerActions(calculator: Calculator, restoreDraftId: string | null, onRestored: () => void) {
  const { account, form, setForm, quote, quoting, order } = calculator;
  const [draft, setDraft] = useState(readKeptDraft);
  const { busyKey, error, run } = useAction();
  const [savedForm, setSavedForm] = useState<CalcForm | null>(null);
  const [hastyForm, setHastyForm] = useState<CalcForm | null>(null);
  const [placed, setPlaced] = useState<PlacedCalcOrder | null>(null);

  const login = account?.login ?? '';
  // After a switch of the account the form stays, but the draft belongs to the other one.
  const draftId = draft.login === login ? draft.id : '';
  const setDraftId = (id: string) => setDraft({ id, login });

  const restored = useLatestLoad(
    restoreDraftId ? () => worded(fetchCalcDraft(account, restoreDraftId), 'Черновик не найден') : null,
    [account, restoreDraftId],
  );
  const restore = useEffectEvent((saved: CalcDraft) => {
    setForm(readCalcForm(saved.formState));
    // A request that is on its way must not turn into a draft again.
    setDraftId(saved.status === 'draft' ? saved.id : '');
    onRestored();
  });
  // Before the next paint, so that the empty form does not flash up.
  useLayoutEffect(() => {
    if (restored.data) restore(restored.data);
  }, [restored.data]);

  const save = async () => {
    const fields = { ...(draftId && { id: draftId }), status: 'draft', formState: form, quote } as const;
    const saved = await worded(saveCalcDraft(account, fields));
    setDraftId(saved.id);
    setSavedForm(form);
  };

  return {
    /** The next saving replaces it. */
    draft,
    draftId,
    setDraftId,
    /** "save" or "order", or null. */
    busyKey,
    message: savedForm === form && !busyKey && !error ? 'Черновик сохранён' : '',
    error: hastyForm === form && quoting ? 'Дождитесь окончания расчёта' : error,
    restoring: restored.loading,
    restoreError: restored.error,
    retryRestore: restored.reload,
    saveDraft: () => run('save', save, 'Не удалось сохранить'),
    placed,
    placeOrder: () => {
      // Nobody orders at a price not yet seen. The button stays alive meanwhile: it would flicker with every letter.
      setHastyForm(quoting ? form : null);
      if (quoting || !order) return;
      void run('order', async () => setPlaced(await worded(submitCalcOrder(account, order))), 'Ошибка оформления');
    },
    /** A second press must not order the same transport again. */
    startAnew: () => {
      setPlaced(null);
      setDraftId('');
      setForm(createCalcForm(form.direction));
    },
  };
}
