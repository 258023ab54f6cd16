import { useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import type { PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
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

/** Takes a pickup point of the list, and finds out where it is when nobody has confirmed it yet. */
export function usePickupPointChoice(props: PickupPointChoiceProps) {
  const { authScope, pvzList, state, onChange, defaultCity, confirmPvzOnMap, geocode } = props;
  const begin = useLatest();
  const [progress, setProgress] = useState<{ of: OrderPlaceState; text: string } | null>(null);
  const [pending, setPending] = useState<PendingPoint | null>(null);
  const [error, setError] = useState('');

  const startOver = () => {
    setProgress(null);
    setPending(null);
    setError('');
    return begin();
  };
  /** Whatever has changed the place meanwhile is newer, also when it came from outside the block. */
  const takeUnlessChanged = (of: OrderPlaceState, point: PickupPoint, addr: PickedAddress | null, city: CityKey) =>
    onChange((old) => (old === of ? withPickupPoint(old, point, addr, city) : old));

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
    setProgress({ of: state, text: 'Определяем адрес…' });
    try {
      const found = await geocode({ address: text, city });
      if (!isCurrent()) return;
      const addr = { ...source, fullAddress: found.fullAddress || text, point: found.point };
      if (confirmPvzOnMap) setPending({ of: state, point, city, query: addr.fullAddress, candidate: addr });
      else takeUnlessChanged(state, point, addr, city);
    } catch (reason) {
      if (!isCurrent()) return;
      setError(failureText(reason, 'Не удалось определить координаты ПВЗ'));
      takeUnlessChanged(state, point, null, city);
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
      if (isCurrent()) takeUnlessChanged(of, point, addr, city);
    } catch (reason) {
      if (isCurrent()) setError(failureText(reason, 'Не удалось сохранить координаты ПВЗ'));
    }
    if (isCurrent()) setProgress(null);
  };

  return {
    choose,
    confirm,
    /** Drops what is still being found out. */
    startOver,
    /** What the block waits for; "" when for nothing. */
    progress: progress?.of === state ? progress.text : '',
    error,
    pending: pending?.of === state ? pending : null,
    setPending,
  };
}
