import { useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import type { PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { useWorkInForm } from '@/lib/forms/formWork';
import { failureText } from '@/lib/http/errorTexts';
import { type OrderAuthScope, savePickupPointCoords } from '@/lib/orders/orderApi';
import {
  type PickupPoint,
  pickupPointAddressText,
  pickupPointCity,
  pickupPointConfirmedCoords,
  pickupPointLabel,
} from '@/lib/orders/pickupPoints';
import { type OrderPlaceState, type PlaceChange, withPickupPoint } from '@/lib/orders/placeState';
import type { GeocodeAddress } from '../address/resolveSuggestion';

interface PickupPointChoiceProps {
  authScope: OrderAuthScope;
  pvzList: readonly PickupPoint[];
  state: OrderPlaceState;
  onChange: (change: PlaceChange) => void;
  defaultCity: CityKey;
  /** People check on the map what the search has found, before the point is taken. */
  confirmPvzOnMap: boolean;
  geocode: GeocodeAddress;
}

/** A point of the list that waits for its confirmation on the map. */
interface PendingPoint {
  /** The place as it was when the point was chosen. */
  of: OrderPlaceState;
  point: PickupPoint;
  city: CityKey;
  query: string;
  candidate: PickedAddress | null;
}

/** What is said of a place, as long as it stays as it was then. */
interface Notice {
  of: OrderPlaceState;
  text: string;
}

const NOT_LOCATED = 'Не удалось определить координаты ПВЗ';

/** Takes a pickup point of the list, and finds out where it is when nobody has confirmed it yet. */
export function usePickupPointChoice(props: PickupPointChoiceProps) {
  const { authScope, pvzList, state, onChange, defaultCity, confirmPvzOnMap, geocode } = props;
  const begin = useLatest();
  const [progress, setProgress] = useState<Notice | null>(null);
  const [pending, setPending] = useState<PendingPoint | null>(null);
  const [error, setError] = useState<Notice | null>(null);

  const startOver = () => {
    setProgress(null);
    setPending(null);
    setError(null);
    return begin();
  };
  /** Whatever has changed the place meanwhile is newer, also when it came from outside the block. */
  const takeUnlessChanged = (of: OrderPlaceState, place: OrderPlaceState) =>
    onChange((old) => (old === of ? place : old));

  const choose = async (ref: string) => {
    const isCurrent = startOver();
    const point = pvzList.find((entry) => entry.Ссылка === ref);
    if (!point) {
      onChange((old) => withPickupPoint(old, null, null, defaultCity));
      return;
    }
    const city = pickupPointCity(point) ?? defaultCity;
    const text = pickupPointAddressText(point);
    const source = { label: pickupPointLabel(point), city, sourceId: ref };
    const known = pickupPointConfirmedCoords(point);
    if (known) {
      const { latitude: lat, longitude: lon, fullAddress } = known;
      const addr = { ...source, fullAddress: fullAddress || text, point: { lat, lon } };
      onChange((old) => withPickupPoint(old, point, addr, city));
      return;
    }
    // The point stands at once: nothing may go to the one before meanwhile. One that is still to be confirmed waits.
    const of = confirmPvzOnMap ? state : withPickupPoint(state, point, null, city);
    if (of !== state) onChange((old) => (old === state ? of : old));
    setProgress({ of, text: 'Определяем адрес…' });
    try {
      const found = await geocode({ address: text, city });
      if (!isCurrent()) return;
      const addr = { ...source, fullAddress: found.fullAddress || text, point: found.point };
      if (confirmPvzOnMap) setPending({ of, point, city, query: addr.fullAddress, candidate: addr });
      else takeUnlessChanged(of, withPickupPoint(of, point, addr, city));
    } catch (reason) {
      if (!isCurrent()) return;
      const unlocated = withPickupPoint(of, point, null, city);
      setError({ of: unlocated, text: failureText(reason, NOT_LOCATED) });
      takeUnlessChanged(of, unlocated);
    }
    setProgress(null);
  };

  const confirm = async ({ of, point, city }: PendingPoint, addr: PickedAddress) => {
    const isCurrent = startOver();
    const { lat: latitude, lon: longitude } = addr.point;
    const coords = { latitude, longitude, fullAddress: addr.fullAddress };
    setProgress({ of, text: 'Сохраняем координаты ПВЗ…' });
    try {
      await savePickupPointCoords(authScope, { pvzRef: point.Ссылка, city, ...coords });
      // The loaded list keeps it: the point is not asked about again.
      point.ПодтвержденныеКоординаты = coords;
      if (isCurrent()) takeUnlessChanged(of, withPickupPoint(of, point, addr, city));
    } catch (reason) {
      if (isCurrent()) setError({ of, text: failureText(reason, 'Не удалось сохранить координаты ПВЗ') });
    }
    if (isCurrent()) setProgress(null);
  };

  const progressText = progress?.of === state ? progress.text : '';
  useWorkInForm(progressText && 'Дождитесь адреса ПВЗ');
  // A form that was left meanwhile comes back with a point that nobody is looking for any more.
  const isCutOff =
    !confirmPvzOnMap && !progressText && !state.addr && pvzList.some((entry) => entry.Ссылка === state.pvzRef);
  return {
    choose,
    confirm,
    /** Drops what is still being found out. */
    startOver,
    /** What the block waits for; "" when for nothing. */
    progress: progressText,
    error: error?.of === state ? error.text : isCutOff ? NOT_LOCATED : '',
    pending: pending?.of === state ? pending : null,
    setPending,
  };
}
