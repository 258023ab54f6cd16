import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { fetchCalcDraft, type PlacedCalcOrder, saveCalcDraft, submitCalcOrder } from '@/lib/calculator/client';
import type { CalcDraft } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { type CalcForm, createCalcForm } from './calcForm';
import { forgetForm, isSameForm, isSomethingKept, keepForm, readCalcForm, readKept } from './savedCalcForm';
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
  /** On its way as a draft or an order. */
  const [sentForm, setSentForm] = useState<CalcForm | null>(null);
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

  // What has been entered must not be lost to a draft that could not be opened, when the page opens it once more.
  const [firstForm] = useState(form);
  const isDraftGivenUp = restored.error !== null && form !== firstForm;
  const giveDraftUp = useEffectEvent(onRestored);
  useEffect(() => {
    if (isDraftGivenUp) giveDraftUp();
  }, [isDraftGivenUp]);

  /** Whoever leaves the calculator meanwhile finds the form again only when it has not arrived. */
  const send = async <Answer>(answer: Promise<Answer>): Promise<Answer> => {
    setSentForm(form);
    try {
      return await worded(answer);
    } catch (failure) {
      // What has been entered since is newer.
      if (!isSomethingKept()) keepForm(login, form, draft);
      throw failure;
    } finally {
      setSentForm(null);
    }
  };
  const save = async () => {
    const fields = { ...(draftId && { id: draftId }), status: 'draft', formState: form } as const;
    // Better no price than that of another shipment.
    const saved = await send(saveCalcDraft(account, { ...fields, quote: quoting ? null : quote }));
    setDraftId(saved.id);
    setStoredForm(form);
    setSavedHere(true);
  };
  const order = async () => {
    if (!calculator.order) return;
    // Whoever reloads the page or looks at another section meanwhile must not find it ready to be ordered once more.
    forgetForm();
    setPlaced(await send(submitCalcOrder(account, calculator.order)));
    setDraftId('');
    setForm((now) => (isSameForm(now, form) ? createCalcForm(form.direction) : now));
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
      if (storedForm === form || (sentForm && isSameForm(sentForm, form))) forgetForm();
      else keepForm(login, form);
    },
  };
}
