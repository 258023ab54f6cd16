/*
 * Hosts the claim form in a dialog, for a new claim or for an existing draft. A draft is fetched
 * first and turned into the starting values; from these useClaimForm keeps the fields and
 * useCargoGoods the places of the cargo. Saving brings the two together, and a refused save moves
 * the focus to the field at fault.
 */
import { Button } from '@mantine/core';
import { useMemo, useRef } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { Spinner } from '@/ui/Spinner';
import styles from './ClaimEditorModal.module.css';
import { ClaimFormFields } from './ClaimFormFields';
import { emptyClaimForm, formOfDraft } from './claimForm';
import { fetchClaim } from './claimsClient';
import { useCargoGoods } from './useCargoGoods';
import { useClaimForm } from './useClaimForm';

interface ClaimEditorModalProps {
  auth: AuthRecord | null;
  /** The draft to change; null for a new claim. */
  editingId: number | null;
  /** Of a new claim, when it is known. */
  cargoNumber: string;
  claimCargoOptions: readonly string[];
  perevozkiItems: readonly Perevozka[];
  onClose: () => void;
  /** The claim is saved, and the dialog can go. Its id is null when nobody knows it. */
  onSaved: (id: number | null) => void;
}

/** A new claim, or one of the customer's drafts. */
export function ClaimEditorModal(props: ClaimEditorModalProps) {
  const { auth, editingId, cargoNumber, claimCargoOptions, perevozkiItems, onClose, onSaved } = props;
  const isNew = editingId === null;
  // A null loader means that there is nothing to fetch: the claim is new, or there is no account
  // to fetch it with.
  const draft = useLatestLoad(
    auth && !isNew ? () => fetchClaim(auth, editingId, 'Не удалось загрузить черновик') : null,
    [auth, editingId],
  );
  const login = auth?.login ?? '';
  // Both hooks below receive this object, so it is memoised: built anew on each render, it would
  // look like new starting values every time. Until the draft arrives it is an empty form, and the
  // arrival of the draft replaces it.
  const initial = useMemo(
    () => (draft.data ? formOfDraft(draft.data, login) : emptyClaimForm(cargoNumber, login)),
    [draft.data, cargoNumber, login],
  );
  const state = useClaimForm({ initial, auth, editingId, onSaved });
  // Follows the cargo number now in the form, not the one from the props, since the customer can
  // change it.
  const goods = useCargoGoods(auth, state.form.cargoNumber, perevozkiItems, initial);
  const fields = useRef<HTMLDivElement>(null);

  const save = async () => {
    // The places are kept in goods, outside the form, so they are handed over at the moment of
    // saving. A fault in 'amount', say, leads to the input inside the element marked
    // data-field="amount"; if there is no such element, nothing gets the focus.
    const fault = await state.save(goods.places);
    if (fault)
      fields.current?.querySelector<HTMLElement>(`[data-field="${fault.field}"] :is(input, textarea)`)?.focus();
  };
  // Unsaved work can sit in the form or in the places, so a change in either one counts for the
  // guard.
  const close = useCloseGuard(onClose, state.dirty || goods.isChanged, state.saving);
  const title = isNew ? 'Новая претензия' : `Черновик претензии #${editingId}`;
  const [action, busyAction] = isNew ? ['Создать черновик', 'Создание...'] : ['Сохранить черновик', 'Сохранение...'];
  return (
    <ModalDialog title={title} onClose={close} busy={state.saving} className={styles.dialog}>
      <DialogHead title={title} onClose={close} />
      {draft.error && (
        <div className={styles.failure}>
          <InlineErrorAlert message={draft.error} onRetry={draft.reload} retryText="Повторить" />
        </div>
      )}
      {draft.loading ? (
        <Spinner label="Загрузка черновика..." />
      ) : (
        // What is typed while the claim is on its way would go with the dialog.
        <div ref={fields} inert={state.saving}>
          <ClaimFormFields state={state} goods={goods} claimCargoOptions={claimCargoOptions} />
        </div>
      )}
      <div className={styles.foot}>
        <FormError>{state.message}</FormError>
        <div className={styles.buttons}>
          <Button variant="default" disabled={state.saving} onClick={close}>
            Отмена
          </Button>
          {/* What the form doesn't know of its draft would be gone. */}
          <Button disabled={state.saving || !(isNew || draft.data)} data-one-press onClick={() => void save()}>
            {state.saving ? busyAction : action}
          </Button>
        </div>
      </div>
    </ModalDialog>
  );
}
