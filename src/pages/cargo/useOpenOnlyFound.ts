import { useEffect, useEffectEvent, useState } from 'react';
import { useWindowEvent } from '@/lib/browser/events';
import type { Perevozka } from '@/lib/cargo/perevozka';

interface OnlyFoundOptions {
  /** What the header's search says now. */
  typed: string;
  /** What the shipments were searched for; it follows a moment later. */
  searched: string;
  found: readonly Perevozka[];
  onFound: (row: Perevozka) => void;
}

/** Enter in the header's search opens the shipment that it left, if it left one. */
export function useOpenOnlyFound({ typed, searched, found, onFound }: OnlyFoundOptions) {
  // A barcode scanner presses Enter before the list has followed.
  const [entered, setEntered] = useState('');
  useWindowEvent('submit', ({ target }) => {
    if (target instanceof Element && target.closest('search')) setEntered(typed);
  });

  const answer = useEffectEvent(() => {
    if (!entered || (entered === typed && typed !== searched)) return;
    setEntered('');
    const [row] = found;
    if (!row || found.length > 1 || entered !== typed) return;
    // Back from the card, the next search is typed over this one.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.select();
    onFound(row);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the handler reads them
  useEffect(answer, [entered, typed, searched]);
}
