import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { forgetCalcOrder, placeCalcOrder, useCalcOrder } from '@/lib/calculator/calcOrderRun';
import { fetchCalcDraft, saveCalcDraft, submitCalcOrder } from '@/lib/calculator/client';
import type { CalcDraft } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { LOST_ANSWER_TEXT } from '@/lib/http/lostAnswer';
import { holdsFaultyAmount } from '@/lib/wire/numbers';
import type { CalcForm } from './calcForm';
import {
  forgetForm,
  forgetOrderedForm,
  isSameForm,
  isSomethingKept,
  keepForm,
  readCalcForm,
  readKept,
} from './savedCalcForm';
import type { Calculator } from './useCalculator';

const REPLACE_QUESTION = 'Открыть сохранённый расчёт вместо того, что сейчас в калькуляторе?';

/** What a signed-in customer does with a calculation: keep it as a draft, come back to it, order it. */
export function useCustomerActions(calculator: Calculator, restoreDraftId: string | null, onRestored: () => void) {
  const { account, form, setForm, quote, quoting } = calculator;
  const login = account?.login ?? '';
  /** The saved draft that the next saving replaces. */
  const [draftId, setDraftId] = useState(() => readKept(login).draftId);
  const saving = useAction();
  const { run: order, isLost } = useCalcOrder(login);
  /** The form as the back end has it. */
  const [storedForm, setStoredForm] = useState(() => {
    const kept = readKept(login);
    return kept.isStored && isSameForm(kept.form, form) ? form : null;
  });
  const [savedHere, setSavedHere] = useState(false);
  const [hastyForm, setHastyForm] = useState<CalcForm | null>(null);
  /** On its way as a draft. */
  const [sentForm, setSentForm] = useState<CalcForm | null>(null);

  const isStored = storedForm === form;
  useEffect(() => keepForm(login, form, draftId, isStored), [login, form, draftId, isStored]);

  const restored = useLatestLoad(
    restoreDraftId ? () => worded(fetchCalcDraft(account, restoreDraftId), 'Черновик не найден') : null,
    [account, restoreDraftId],
  );
  const restore = useEffectEvent((saved: CalcDraft) => {
    onRestored();
    const savedForm = readCalcForm(saved.formState);
    if (isSomethingKept(login) && !isSameForm(savedForm, form) && !askUser(REPLACE_QUESTION)) return;
    setForm(savedForm);
    setStoredForm(savedForm);
    // What is on its way as a request, or was offered to somebody, must not turn into another calculation.
    setDraftId(saved.status === 'draft' && !saved.recipientEmail ? saved.id : '');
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

  const save = async () => {
    const fields = { ...(draftId && { id: draftId }), status: 'draft', formState: form } as const;
    setSentForm(form);
    try {
      // Better no price than that of another shipment.
      const saved = await worded(saveCalcDraft(account, { ...fields, quote: quoting ? null : quote }));
      setDraftId(saved.id);
      setStoredForm(form);
      setSavedHere(true);
    } catch (failure) {
      // Whoever has left meanwhile finds the form again, unless something newer has been entered.
      if (!isSomethingKept(login)) keepForm(login, form, draftId);
      throw failure;
    } finally {
      setSentForm(null);
    }
  };

  const placeOrder = () => {
    // Nobody orders at a price not yet seen. The button stays alive meanwhile: it would flicker with every letter.
    setHastyForm(quoting ? form : null);
    const request = quoting ? null : calculator.takeOrder();
    if (!request) return;
    saving.clearError();
    setSavedHere(false);
    void placeCalcOrder(login, async () => {
      const placing = submitCalcOrder(account, request);
      const { nomerZayavki } = await worded(placing, 'Ошибка оформления', LOST_ANSWER_TEXT);
      forgetOrderedForm(login, form);
      return nomerZayavki;
    });
  };

  const isOrdering = order?.state === 'running';
  const busyKey = isOrdering ? 'order' : saving.busyKey;
  const orderError = order?.state === 'failed' ? order.message : isLost ? LOST_ANSWER_TEXT : null;
  return {
    /** "save", "order" or "offer", or null. */
    busyKey,
    message: savedHere && isStored && !busyKey && !saving.error ? 'Черновик сохранён' : '',
    error: hastyForm === form && quoting ? 'Дождитесь окончания расчёта' : (saving.error ?? orderError),
    restoring: restored.loading,
    restoreError: restored.error,
    retryRestore: restored.reload,
    /** A draft has no way to keep a text that is no amount. */
    canSave: !holdsFaultyAmount(form),
    saveDraft: () => {
      forgetCalcOrder(login);
      void saving.run('save', save, 'Не удалось сохранить');
    },
    /** A failure stands beside the buttons, where the press was. */
    openOffer: (open: () => Promise<void>) => void saving.run('offer', open),
    placedNumber: order?.state === 'placed' ? order.number : null,
    isOrderLost: isLost,
    placeOrder,
    closePlaced: () => {
      const kept = readKept(login);
      setForm(kept.form);
      setDraftId(kept.draftId);
      forgetCalcOrder(login);
    },
    /** The next calculation must not replace this draft. What has not been saved is found again. */
    leave: () => {
      // Until it is known what has become of an order, its form may be needed once more.
      if (isOrdering || isLost) return;
      forgetCalcOrder(login);
      if (isStored || (sentForm && isSameForm(sentForm, form))) forgetForm(login);
      else keepForm(login, form);
    },
  };
}
