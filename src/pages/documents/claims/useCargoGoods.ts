import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { canonicalCargoNumber, cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { fetchCargoStatusHistory } from '@/lib/cargo/statusHistory';
import type { ClaimSelectedPlace } from '@/lib/claims/claimModel';
import { failureText } from '@/lib/http/errorTexts';
import { toggled } from '@/lib/lists/toggled';
import { firstText } from '@/lib/wire/record';
import { buildClaimCargoItems, type ClaimCargoItem, type ClaimForm, extractCargoNumber } from './claimForm';

/** People pause this long when they have typed a number. */
const TYPING_PAUSE_MS = 400;

export interface CargoGoods {
  items: readonly ClaimCargoItem[];
  loading: boolean;
  error: string | null;
  retry: () => void;
  tickedKeys: ReadonlySet<string>;
  toggle: (key: string) => void;
  /** Somebody has ticked or unticked one. */
  isChanged: boolean;
  /** What the claim is about: the ticked ones. */
  places: ClaimSelectedPlace[];
  /** Looks the goods up at once: the number was chosen, not typed. */
  lookUp: (cargoNumber: string) => void;
}

const NONE: readonly never[] = [];

/** The accepted goods of the cargo that a form names, and the places ticked among them. */
export function useCargoGoods(
  auth: AuthRecord | null,
  typedNumber: string,
  perevozkiItems: readonly Perevozka[],
  /** What the form began with. */
  { cargoNumber: savedNumber, saved }: ClaimForm,
): CargoGoods {
  const typed = typedNumber.trim();
  const [settled, setSettled] = useState(typed);
  if (!typed && settled) setSettled('');
  useEffect(() => {
    const timer = window.setTimeout(() => setSettled(typed), TYPING_PAUSE_MS);
    return () => window.clearTimeout(timer);
  }, [typed]);

  const number = lookedUpNumber(settled);
  // A refresh of the list behind the form is no reason to ask again.
  const load = useEffectEvent(async (account: AuthRecord) => {
    const row = perevozkiItems.find(
      (cargo) => cargoNumberKey(firstText(cargo, ['Number', 'number'])) === cargoNumberKey(number),
    );
    try {
      const history = await fetchCargoStatusHistory(account, number, row ?? { CitySender: '', CityReceiver: '' });
      return buildClaimCargoItems(history.nomenclature);
    } catch (failure) {
      throw new Error(failureText(failure, 'Не удалось загрузить номенклатуру принятого груза'));
    }
  });
  const { data, loading, error, reload } = useLatestLoad(auth && number ? () => load(auth) : null, [auth, number]);

  // They belong to one cargo: places without a barcode have the same keys in every one. Once another number is typed,
  // the places still on the screen are no longer those of the claim.
  const wanted = lookedUpNumber(typed);
  const items = (wanted === number && data) || NONE;
  const savedPlaces = wanted === lookedUpNumber(savedNumber) ? saved.places : NONE;
  const savedKeys = useMemo(
    () => new Set(items.filter(({ barcode, name }) => savedPlaces.includes(barcode || name)).map(({ key }) => key)),
    [items, savedPlaces],
  );
  const [ticks, setTicks] = useState<{ number: string; keys: ReadonlySet<string> } | null>(null);
  const tickedKeys = ticks?.number === wanted ? ticks.keys : savedKeys;
  return {
    items: data ?? NONE,
    loading,
    error,
    retry: reload,
    tickedKeys,
    toggle: (key) => setTicks({ number, keys: toggled(tickedKeys, key) }),
    isChanged: ticks !== null,
    places:
      items.length > 0
        ? items.filter(({ key }) => tickedKeys.has(key)).map(({ barcode, name }) => placeOf(barcode || null, name))
        : // Nobody could see or change them.
          savedPlaces.map((place) => placeOf(place, '—')),
    lookUp: (cargoNumber) => setSettled(cargoNumber.trim()),
  };
}

const placeOf = (placeNumber: string | null, name: string): ClaimSelectedPlace => ({
  placeNumber,
  name,
  sourceDoc: 'accepted_cargo',
});

function lookedUpNumber(text: string): string {
  return text && canonicalCargoNumber(extractCargoNumber(text));
}
