import { useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { invoiceCargoKeys } from '@/lib/documents/documentNumbers';
import { fetchCargoList } from '@/lib/lists/cargoLists';
import { hasCredentials } from '@/lib/lists/listRequest';
import { useCachedList } from '@/lib/lists/useCachedList';
import { sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';

/** What the chosen tab lists, without rows of a former period. */
export interface ListedDocuments {
  /** Invoices and UPD. */
  papers: readonly WireRecord[];
  sendings: readonly WireRecord[];
}

interface NamedCargoRequest {
  auth: AuthRecord | null;
  inn: string;
  serviceMode: boolean;
  /** Any day: named shipments come whatever the period, and the others are there already. */
  day: string;
  listed: ListedDocuments;
  /** The shipments of the period; null until they are loaded: all would seem to be missing. */
  loaded: readonly Perevozka[] | null;
  /** What is on the screen. While it stays the same, other numbers are news of it, and nobody has to wait for them. */
  subject: string;
}

const NONE: never[] = [];

/** The shipments that the listed documents name and the period lacks: a bill of January may be for December. */
export function useNamedCargo(request: NamedCargoRequest) {
  const { auth, inn, serviceMode, day, listed, loaded, subject } = request;
  const numbers = useMemo(() => {
    if (!loaded) return NONE;
    const known = new Set(loaded.map((row) => cargoNumberKey(row.Number)));
    const named = [...listed.papers.flatMap(invoiceCargoKeys), ...listed.sendings.flatMap(sendingCargoKeys)];
    return [...new Set(named)].filter((number) => !known.has(number)).sort();
  }, [listed, loaded]);

  const load = async () => ({
    asked: numbers.map((number): Perevozka => ({ Number: number })),
    rows: await fetchCargoList({
      auth,
      inn: inn || undefined,
      useServiceRequest: serviceMode,
      dateFrom: day,
      dateTo: day,
      includeCargoNumbers: numbers,
    }),
  });
  const { data, loading, stale, error, reload } = useCachedList(
    numbers.length > 0 && hasCredentials(auth)
      ? ['perevozki', 'named', auth.login, inn, serviceMode, ...numbers]
      : null,
    load,
    { live: auth?.isRegisteredUser, subject: [subject] },
  );
  return {
    rows: data?.rows ?? NONE,
    asked: data?.asked ?? NONE,
    loading: loading && !stale,
    // What was loaded before a failed refresh still counts.
    error: error !== null && (!data || stale) ? `Загружены не все перевозки. ${error}` : null,
    mutate: reload,
  };
}

const sendingCargoKeys = (sending: WireRecord) => sendingCargoNumbers(sending).map(cargoNumberKey);
