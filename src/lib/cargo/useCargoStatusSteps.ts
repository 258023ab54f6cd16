import type { AuthRecord } from '@/lib/accounts/types';
import { type Load, useLatestLoad } from '@/lib/async/latest';
import { firstText } from '@/lib/wire/record';
import type { Perevozka } from './perevozka';
import type { StatusStep } from './statusChain';
import { fetchCargoStatusSteps, type StatusRequestOptions } from './statusHistory';

/** A cargo without a history is nothing that went wrong. */
export function normalizeTimelineErrorMessage(message: string): string {
  const text = message.trim();
  if (/перевозка не найдена|not found/i.test(text)) return 'Нет статусов по этой перевозке';
  return text || 'Не удалось загрузить статусы';
}

interface CargoStatusSteps extends Omit<Load<never>, 'data'> {
  steps: readonly StatusStep[];
}

const NO_STEPS: readonly StatusStep[] = [];

/** The history of the one cargo that is open in a table; null for none. The console's screens have no login to ask with. */
export function useCargoStatusSteps(
  auth: AuthRecord,
  cargo: Perevozka | null,
  { forceServiceAuth = false }: StatusRequestOptions = {},
): CargoStatusSteps {
  const canAsk = cargo !== null && Boolean(auth.login && auth.password);
  const number = cargo ? firstText(cargo, ['Number']) : '';
  // Not the row itself: its list gives new ones every minute.
  const { data, loading, error, reload } = useLatestLoad(
    canAsk ? () => fetchCargoStatusSteps(auth, number, cargo, { forceServiceAuth }) : null,
    [auth.login, auth.password, number, forceServiceAuth],
  );
  return {
    steps: data ?? NO_STEPS,
    loading,
    error: error === null ? null : normalizeTimelineErrorMessage(error),
    reload,
  };
}
