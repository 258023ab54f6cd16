/*
 * Loads the status steps and the accepted goods of one shipment and returns them with the state of
 * the loading. The result is null when there is nothing to ask for or the viewer may not see it,
 * which differs from an empty history.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { isFivePostCustomer } from '@/lib/cargo/fivePost';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { StatusStep } from '@/lib/cargo/statusChain';
import { type CargoStatusHistory, fetchCargoStatusHistory } from '@/lib/cargo/statusHistory';
import { failureText } from '@/lib/http/errorTexts';
import { asText, firstNonEmptyText, type WireRecord } from '@/lib/wire/record';

export interface CargoHistory {
  steps: StatusStep[];
  nomenclature: WireRecord[];
  loading: boolean;
  error: string | null;
  reload: () => void;
}

/** The shipment's steps and goods, asked for as soon as the card opens; null for the partner's customers, who see neither. */
export function useCargoHistory(item: Perevozka, auth: AuthRecord | null): CargoHistory | null {
  const number = asText(item.Number);
  const isPartner = isFivePostCustomer(auth?.inn, firstNonEmptyText(item, ['Customer', 'customer', 'Заказчик']));
  const isShown = number !== '' && auth !== null && !isPartner;
  // The list holds plain values rather than item and auth, so new objects with the same number and
  // login are no reason to load again.
  const { data, ...load } = useLatestLoad(isShown ? () => fetchHistory(auth, item) : null, [
    number,
    auth?.login,
    auth?.password,
    isPartner,
  ]);
  // Before the first answer both lists are empty, so they can be drawn without a check for data.
  return isShown ? { ...load, steps: data?.steps ?? [], nomenclature: data?.nomenclature ?? [] } : null;
}

async function fetchHistory(auth: AuthRecord, item: Perevozka): Promise<CargoStatusHistory> {
  try {
    return await fetchCargoStatusHistory(auth, asText(item.Number), item);
  } catch (failure) {
    // The failure is replaced by an error whose message is already worded for the user.
    throw new Error(failureText(failure, 'Не удалось загрузить статусы'));
  }
}
