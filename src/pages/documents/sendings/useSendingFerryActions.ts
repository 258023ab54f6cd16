import { type Dispatch, type SetStateAction, useCallback, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { fetchVesselEta } from '@/lib/documents/vesselEta';
import { failureText } from '@/lib/http/errorTexts';
import { type Ferry, type SendingFerry, type SendingFerryMap, saveSendingFerry } from './sendingsClient';

interface FerryActionsInputs {
  auth: AuthRecord | null;
  ferriesList: readonly Ferry[];
  sendingsFerryMap: SendingFerryMap;
  setSendingsFerryMap: Dispatch<SetStateAction<SendingFerryMap>>;
}

/** A sending's entry may stand under its number as written or under the digits of it. */
const keysOf = (text: string): string[] => [...new Set([text.trim(), text.replace(/\D/g, '')])].filter(Boolean);

/** Which ferry carries a sending. The tab has no control for it yet; a host that offers one uses these. */
export function useSendingFerryActions(inputs: FerryActionsInputs) {
  const { auth, ferriesList, sendingsFerryMap, setSendingsFerryMap } = inputs;
  const [sendingsFerryActionError, setSendingsFerryActionError] = useState<string | null>(null);

  const getSendingsFerryEntry = (rowKey: string, sendingNumber: string): SendingFerry | undefined => {
    const key = [...keysOf(rowKey), ...keysOf(sendingNumber)].find((known) => Object.hasOwn(sendingsFerryMap, known));
    return key === undefined ? undefined : sendingsFerryMap[key];
  };

  /** Anything but a number above 0 takes the ferry off the sending. Never throws: a failure becomes the error. */
  const handleFerrySelect = async (rowKey: string, ferryId: string, inn?: string) => {
    const wanted = Number.parseInt(ferryId, 10);
    const ferry = wanted > 0 ? ferriesList.find(({ id }) => Number(id) === wanted) : undefined;
    if (wanted > 0 && !ferry) return;
    const show = (entry: SendingFerry | null) =>
      setSendingsFerryMap((old) => {
        const others = Object.entries(old).filter(([key]) => !keysOf(rowKey).includes(key));
        return Object.fromEntries([...others, ...(entry ? keysOf(rowKey).map((key) => [key, entry] as const) : [])]);
      });
    const chosen = ferry && { ferry_id: ferry.id, ferry_name: ferry.name, eta: '' };
    setSendingsFerryActionError(null);
    show(chosen ?? null);
    try {
      const eta = ferry ? await fetchVesselEta(ferry.mmsi) : null;
      const { login = '', password = '' } = auth ?? {};
      await saveSendingFerry({
        login,
        password,
        rowKey,
        ...(ferry && { ferryId: wanted }),
        eta,
        ...(inn && { inn }),
      });
      show(chosen ? { ...chosen, eta: eta ?? '' } : null);
    } catch (failure) {
      show(null);
      setSendingsFerryActionError(failureText(failure, 'Не удалось сохранить паром'));
    }
  };

  const resetFerryUiState = useCallback(() => setSendingsFerryActionError(null), []);
  return { sendingsFerryActionError, getSendingsFerryEntry, handleFerrySelect, resetFerryUiState };
}
