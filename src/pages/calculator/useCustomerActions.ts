import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { fetchCalcDraft, type PlacedCalcOrder, saveCalcDraft, submitCalcOrder } from '@/lib/calculator/client';
import type { CalcDraft } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { type CalcForm, createCalcForm } from './calcForm';
import { forgetForm, keepForm, readCalcForm, readKept } from './savedCalcForm';
import type { Calculator } from './useCalculator';

/** What a signed-in customer does with a calculation: keep it as a draft, come back to it, order it. */
export function useCustomerActions(calculator: Calculator, restoreDraftId: string | null, onRestored: () => void) {
  const { account, form, setForm, quote, quoting } = calculator;
  const login = account?.login ?? '';
  const [draft, setDraft] = useState(() => readKept(login).draft);
  const { busyKey, error, run } = useAction();
  /** The form as the back end has it. */
  const [storedForm, setStoredForm] = useState<CalcForm | null>(null);
  const [savedHere, setSavedHere] = useState(false);
  const [hastyForm, setHastyForm] = useState<CalcForm | null>(null);
  const [placed, setPlaced] = useState<PlacedCalcOrder | null>(null);

  useEffect(() => keepForm(login, form, draft), [login, form, draft]);

  // After a switch of the account the form stays, but the draft belongs to the other one.
  const draftId = draft.login === login ? draft.id : '';
  const setDraftId = (id: string) => setDraft({ id, login });

  const restored = useLatestLoad(
    restoreDraftId ? () => worded(fetchCalcDraft(account, restoreDraftId), 'Черновик не найден') : null,
    [account, restoreDraftId],
  );
  const restore = useEffectEvent((saved: CalcDraft) => {
    const savedForm = readCalcForm(saved.formState);
    setForm(savedForm);
    setStoredForm(savedForm);
    // A request that is on its way must not turn into a draft again.
    setDraftId(saved.status === 'draft' ? saved.id : '');
    onRestored();
  });
  // Before the next paint, so that the empty form does not flash up.
  useLayoutEffect(() => {
    if (restored.data) restore(restored.data);
  }, [restored.data]);

  const save = async () => {
    const fields = { ...(draftId && { id: draftId }), status: 'draft', formState: form } as const;
    // Better no price than that of another shipment.
    const saved = await worded(saveCalcDraft(account, { ...fields, quote: quoting ? null : quote }));
    setDraftId(saved.id);
    setStoredForm(form);
    setSavedHere(true);
  };
  const order = async () => {
    if (!calculator.order) return;
    // Whoever reloads the page or looks at another section meanwhile must not find it ready to be ordered once more.
    forgetForm();
    try {
      setPlaced(await worded(submitCalcOrder(account, calculator.order)));
    } catch (failure) {
      keepForm(login, form, draft);
      throw failure;
    }
    setDraftId('');
    setForm(createCalcForm(form.direction));
  };

  return {
    /** The next saving replaces it. */
    draftId,
    setDraftId,
    /** "save" or "order", or null. */
    busyKey,
    message: savedHere && storedForm === form && !busyKey && !error ? 'Черновик сохранён' : '',
    error: hastyForm === form && quoting ? 'Дождитесь окончания расчёта' : error,
    restoring: restored.loading,
    restoreError: restored.error,
    retryRestore: restored.reload,
    saveDraft: () => run('save', save, 'Не удалось сохранить'),
    placed,
    placeOrder: () => {
      // Nobody orders at a price not yet seen. The button stays alive meanwhile: it would flicker with every letter.
      setHastyForm(quoting ? form : null);
      if (!quoting) void run('order', order, 'Ошибка оформления');
    },
    closePlaced: () => setPlaced(null),
    /** The next calculation must not replace this draft. What has not been saved is found again. */
    leave: () => {
      if (storedForm === form) forgetForm();
      else keepForm(login, form);
    },
  };
}
