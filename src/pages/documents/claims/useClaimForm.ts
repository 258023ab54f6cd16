import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import type { ClaimSelectedPlace } from '@/lib/claims/claimModel';
import {
  type ClaimFault,
  type ClaimForm,
  changeClaimForm,
  claimDraftBody,
  claimFilesFault,
  claimFormFault,
  restartClaimForm,
} from './claimForm';
import { changeFromForm, saveClaimDraft } from './claimsClient';

export interface ClaimFormState {
  form: ClaimForm;
  change: (change: Partial<ClaimForm>) => void;
  dirty: boolean;
  saving: boolean;
  /** What hinders or has failed. */
  message: string | null;
  /** Somebody has tried to save: fields that are wrong say so. */
  checked: boolean;
  /** Gives what is wrong with the form when it was not sent. */
  save: (places: ClaimSelectedPlace[]) => Promise<ClaimFault | null>;
}

interface ClaimFormOptions {
  /** Another one comes with a draft that is loaded late; what has been entered by then stays. */
  initial: ClaimForm;
  auth: AuthRecord | null;
  /** The draft to change; null for a new claim. */
  editingId: number | null;
  /** Gets the claim's id; null when nobody knows it. */
  onSaved: (id: number | null) => void;
}

export function useClaimForm({ initial, auth, editingId, onSaved }: ClaimFormOptions): ClaimFormState {
  const [start, setStart] = useState(initial);
  const [form, setForm] = useState(initial);
  const [message, setMessage] = useState<string | null>(null);
  const [checked, setChecked] = useState(false);
  const { busyKey, run } = useAction(setMessage);
  if (start !== initial) {
    setStart(initial);
    setForm(restartClaimForm(initial, start, form));
    setMessage(null);
    setChecked(false);
  }

  const save = async (places: ClaimSelectedPlace[]) => {
    if (!auth) {
      setMessage('Не удалось определить авторизацию');
      return null;
    }
    const fault = claimFormFault(form);
    setChecked(true);
    setMessage(null);
    if (fault) return fault;
    let id: number | null = null;
    const saved = await run(
      'save',
      async () => {
        const body = await claimDraftBody(form, places, auth.inn);
        id = await changeFromForm(saveClaimDraft(auth, editingId, body));
      },
      editingId === null ? 'Ошибка создания претензии' : 'Ошибка сохранения черновика',
    );
    if (saved) onSaved(id);
    return null;
  };

  return {
    form,
    change: (change) => {
      setForm((old) => changeClaimForm(old, change));
      setMessage(null);
    },
    dirty: form !== initial,
    saving: busyKey !== null,
    message: message ?? (checked ? claimFormFault : claimFilesFault)(form)?.text ?? null,
    checked,
    save,
  };
}
