import { IconMapPin } from '@tabler/icons-react';
import { useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import type { AddressSuggestion, PickedAddress } from '@/lib/calculator/records';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { useWorkInForm } from '@/lib/forms/formWork';
import { failureText } from '@/lib/http/errorTexts';
import { IconButton } from '../IconButton';
import { AddressCombobox } from './AddressCombobox';
import { AddressPickerModal } from './AddressPickerModal';
import styles from './address.module.css';
import { type FetchSuggestions, type GeocodeAddress, selectAddressSuggestion } from './resolveSuggestion';
import { useAddressSuggestions } from './useAddressSuggestions';

const CITIES: readonly CityKey[] = ['moscow', 'kaliningrad'];

const PICKER_TEXTS = {
  from: { screenTitle: 'Откуда отправить', confirmLabel: 'Отправить отсюда' },
  to: { screenTitle: 'Куда вручить', confirmLabel: 'Вручить сюда' },
};

interface AddressSearchFieldProps {
  side: 'from' | 'to';
  city: CityKey;
  query: string;
  setQuery: (text: string) => void;
  addr: PickedAddress | null;
  setAddr: (address: PickedAddress | null) => void;
  /** The owner takes over the city and empties the address and the query. */
  onQuickCity: (city: CityKey) => void;
  fetchSuggestions: FetchSuggestions;
  geocode: GeocodeAddress;
}

/** Turns a typed address, or a spot on the map, into one with coordinates. */
export function AddressSearchField(props: AddressSearchFieldProps) {
  const { side, city, query, setQuery, addr, setAddr, onQuickCity, fetchSuggestions, geocode } = props;
  const [open, setOpen] = useState(false);
  const [resolving, setResolving] = useState(false);
  const [failure, setFailure] = useState('');
  const [picking, setPicking] = useState(false);
  const [candidate, setCandidate] = useState<PickedAddress | null>(null);
  const suggestions = useAddressSuggestions(query, city, fetchSuggestions, addr === null && !picking);
  const beginResolving = useLatest();
  /** What the field names again once the map closes: the search on the map shares its text. */
  const chosen = useRef(addr);
  const isMapOpen = useRef(false);
  const input = useRef<HTMLInputElement>(null);
  const inputId = useId();

  const startOver = () => {
    beginResolving();
    setResolving(false);
    setFailure('');
  };
  const forgetLookUp = useEffectEvent(startOver);
  // The whole route may be turned round while an address is being located: it must not land in the other city.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another city is what makes the answer worthless
  useEffect(() => forgetLookUp(), [city]);
  // The form may put another address here meanwhile. What is typed on the map is none: it only shares the text.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another address is what makes the answer worthless
  useEffect(() => {
    if (!isMapOpen.current) forgetLookUp();
  }, [query, addr]);
  useWorkInForm(resolving ? 'Дождитесь координат адреса' : '');

  const take = (address: PickedAddress) => {
    startOver();
    chosen.current = address;
    setAddr(address);
    // Somebody may be typing on the map, which gives the text back when it closes.
    if (!isMapOpen.current) setQuery(address.fullAddress);
    setOpen(false);
  };
  const choose = async (suggestion: AddressSuggestion) => {
    const isCurrent = beginResolving();
    setFailure('');
    setResolving(!suggestion.point);
    try {
      const address = await selectAddressSuggestion(suggestion, city, geocode);
      if (isCurrent()) take(address);
    } catch (reason) {
      if (!isCurrent()) return;
      setResolving(false);
      setFailure(failureText(reason, 'Не удалось получить координаты адреса'));
    }
  };

  const openMap = () => {
    chosen.current = addr;
    isMapOpen.current = true;
    setCandidate(addr);
    setPicking(true);
  };
  const closeMap = () => {
    isMapOpen.current = false;
    setPicking(false);
    if (chosen.current) setQuery(chosen.current.fullAddress);
    // Its text stands in the field, but nothing is chosen: the field offers it.
    else if (candidate) requestAnimationFrame(() => input.current?.focus());
  };

  const emptyNote = suggestions.items.length === 0 ? 'Ничего не найдено' : '';
  return (
    <div className={styles.field}>
      <div className={styles.label}>
        <label htmlFor={inputId}>Адрес</label>
        {CITIES.map((key) => (
          <button
            key={key}
            type="button"
            aria-pressed={key === city}
            onClick={() => {
              startOver();
              setOpen(false);
              onQuickCity(key);
              requestAnimationFrame(() => input.current?.focus());
            }}
          >
            {cityLabel(key)}
          </button>
        ))}
      </div>
      <AddressCombobox
        id={inputId}
        ref={input}
        query={query}
        onType={(text) => {
          startOver();
          setAddr(null);
          setQuery(text);
          setOpen(true);
        }}
        onFocus={() => setOpen(true)}
        suggestions={suggestions.items}
        note={suggestions.loading ? 'Поиск адреса…' : failure || suggestions.error || emptyNote}
        open={open && suggestions.searching}
        onClose={() => setOpen(false)}
        onChoose={choose}
        rightSection={
          <IconButton title="Указать на карте" onClick={openMap}>
            <IconMapPin size={20} stroke={1.75} />
          </IconButton>
        }
      />
      {resolving && (
        <p className={styles.hint} role="status">
          Уточняем координаты…
        </p>
      )}
      <AddressPickerModal
        open={picking}
        onClose={closeMap}
        city={city}
        {...PICKER_TEXTS[side]}
        query={query}
        setQuery={setQuery}
        draftAddr={candidate}
        setDraftAddr={setCandidate}
        onConfirm={take}
        fetchSuggestions={fetchSuggestions}
        geocode={geocode}
      />
    </div>
  );
}
