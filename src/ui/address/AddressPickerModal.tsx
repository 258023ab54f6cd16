/*
 * Lets the user find an address by typing or by pointing at the map, and keeps one candidate until
 * it is confirmed. Both ways go through `resolve`, which writes the found address to `draftAddr`
 * and its text to `query`. These two belong to the parent and outlast the picker, while the spot,
 * errors and progress live here. Every new choice or keystroke calls `startOver`, which makes an
 * earlier lookup stale, so a slow answer cannot overwrite newer input.
 */
import { Button } from '@mantine/core';
import { IconArrowLeft, IconX } from '@tabler/icons-react';
import { useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { useLatest } from '@/lib/async/latest';
import type { AddressSuggestion, GeoPoint, PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { failureText } from '@/lib/http/errorTexts';
import { FormError } from '../forms/FormError';
import { IconButton } from '../IconButton';
import { ModalDialog } from '../layers/ModalDialog';
import { AddressCombobox } from './AddressCombobox';
import { AddressMap } from './AddressMap';
import styles from './address.module.css';
import { type FetchSuggestions, type GeocodeAddress, selectAddressSuggestion } from './resolveSuggestion';
import { useAddressSuggestions } from './useAddressSuggestions';

interface AddressPickerProps {
  onClose: () => void;
  city: CityKey;
  screenTitle: string;
  confirmLabel: string;
  query: string;
  setQuery: (text: string) => void;
  /** The address that the confirmation would take. */
  draftAddr: PickedAddress | null;
  setDraftAddr: (address: PickedAddress | null) => void;
  onConfirm: (address: PickedAddress) => void;
  fetchSuggestions: FetchSuggestions;
  geocode: GeocodeAddress;
}

/** A whole screen on which an address is searched or pointed at on the map. Its search, map and messages last while it is open. */
export function AddressPickerModal({ open, ...picker }: AddressPickerProps & { open: boolean }) {
  // Closing unmounts the picker, which drops its local state; the portal puts it directly in
  // `body`, outside the layout of its caller.
  return open ? createPortal(<AddressPicker {...picker} />, document.body) : null;
}

const PICKER_OPEN = 'quarn-calc-map-screen-open';

/** The page behind the picker must not scroll. */
function usePageHeld() {
  // A layout effect sets the class before the first paint; the cleanup takes it off again when the
  // picker goes.
  useLayoutEffect(() => {
    const held = [document.documentElement, document.body];
    for (const element of held) element.classList.add(PICKER_OPEN);
    return () => {
      for (const element of held) element.classList.remove(PICKER_OPEN);
    };
  }, []);
}

function AddressPicker(props: AddressPickerProps) {
  const { onClose, city, screenTitle, confirmLabel, query, setQuery, draftAddr, setDraftAddr, onConfirm } = props;
  const { fetchSuggestions, geocode } = props;
  /** The spot on the map whose address is being looked up. */
  const [spot, setSpot] = useState<GeoPoint | null>(null);
  const [resolving, setResolving] = useState(false);
  const [error, setError] = useState('');
  const [choiceError, setChoiceError] = useState('');
  const [listOpen, setListOpen] = useState(true);
  // Each call starts a new turn and returns a check that tells whether that turn is still the
  // latest.
  const beginResolving = useLatest();
  usePageHeld();

  // True after a lookup, which writes the full address into the field. No suggestions are then
  // searched for text that is already the answer; editing it makes this false again.
  const isCandidate = draftAddr !== null && query.trim() === draftAddr.fullAddress.trim();
  const suggestions = useAddressSuggestions(query, city, fetchSuggestions, !isCandidate);

  // Must clear `resolving` itself, because an outdated lookup returns without touching the state.
  const startOver = () => {
    setSpot(null);
    setResolving(false);
    setError('');
    setChoiceError('');
    return beginResolving();
  };
  /** Looks the address up and makes it the candidate, unless something newer has been chosen or typed. */
  const resolve = async (find: () => Promise<PickedAddress>, onFailure: (reason: unknown) => void) => {
    const isCurrent = beginResolving();
    setResolving(true);
    try {
      const address = await find();
      // An outdated run leaves everything as it is: spot and progress already belong to the newer
      // one.
      if (!isCurrent()) return;
      setDraftAddr(address);
      setQuery(address.fullAddress);
    } catch (reason) {
      if (!isCurrent()) return;
      onFailure(reason);
    }
    // Reached after a success and after a current failure. With the spot gone, the marker falls
    // back to the candidate's point, if there is one.
    setSpot(null);
    setResolving(false);
  };

  // A failure here goes to `choiceError`, which is shown in the suggestion panel and not below the
  // field.
  const choose = (suggestion: AddressSuggestion) => {
    startOver();
    return resolve(
      () => selectAddressSuggestion(suggestion, city, geocode),
      (reason) => setChoiceError(failureText(reason, 'Не удалось получить координаты')),
    );
  };
  // The spot is set after `startOver`, which would clear it, so the marker stands where the user
  // pressed while the address is looked up. An earlier candidate stays in place and survives a
  // failed lookup.
  const pointAt = (point: GeoPoint) => {
    startOver();
    setSpot(point);
    // `city` is added last, so the city of the picker wins over one in the geocoder's answer.
    return resolve(
      async () => ({ ...(await geocode({ ...point, city })), city }),
      (reason) => setError(failureText(reason, 'Не удалось определить адрес')),
    );
  };

  // With a candidate at hand the search errors are not shown; otherwise a failed choice goes
  // before a failed search.
  const failure = draftAddr ? '' : choiceError || suggestions.error;
  // The panel opens only with something to say: a running search, at least one suggestion or a
  // failure.
  const panelOpen = listOpen && (suggestions.loading || suggestions.items.length > 0 || failure !== '');
  return (
    <ModalDialog title={screenTitle} onClose={onClose} className={styles.picker}>
      <div className={styles.side}>
        <div className={styles.bar}>
          <Button
            variant="subtle"
            leftSection={<IconArrowLeft size={20} stroke={1.75} aria-hidden="true" />}
            onClick={onClose}
          >
            Назад
          </Button>
          <IconButton title="Закрыть" onClick={onClose}>
            <IconX size={20} stroke={1.75} />
          </IconButton>
        </div>
        <h2>{screenTitle}</h2>
        <AddressCombobox
          label="Город, адрес"
          query={query}
          onType={(text) => {
            // Typing drops the candidate at once, so the button cannot confirm an address that no
            // longer matches the field.
            startOver();
            setDraftAddr(null);
            setQuery(text);
            setListOpen(true);
          }}
          onFocus={() => setListOpen(true)}
          suggestions={suggestions.items}
          note={suggestions.loading ? 'Поиск…' : failure}
          open={panelOpen}
          onClose={() => setListOpen(false)}
          onChoose={choose}
        />
        <PickedLine address={draftAddr} query={query} />
        {resolving && (
          <p className={styles.hint} role="status">
            Определяем адрес…
          </p>
        )}
        <FormError>{error}</FormError>
        <Button
          disabled={!draftAddr || resolving}
          onClick={() => {
            // The parent receives the address before the picker is closed.
            if (draftAddr) onConfirm(draftAddr);
            onClose();
          }}
        >
          {confirmLabel}
        </Button>
      </div>
      <AddressMap
        key={city}
        city={city}
        center={draftAddr?.point ?? null}
        marker={spot ?? draftAddr?.point ?? null}
        onPoint={pointAt}
        onFailure={setError}
      />
    </ModalDialog>
  );
}

/** Names the candidate when the search field says something else. */
function PickedLine({ address, query }: { address: PickedAddress | null; query: string }) {
  // Compared without outer spaces, against both the full address and the label, so the line does
  // not repeat what the field already shows.
  const typed = query.trim();
  if (!address || address.fullAddress.trim() === typed || address.label.trim() === typed) return null;
  return <p className={styles.picked}>{address.label || address.fullAddress}</p>;
}
