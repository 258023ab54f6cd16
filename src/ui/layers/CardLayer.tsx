import { MantineThemeProvider } from '@mantine/core';
import { useFocusTrap, useMergedRef } from '@mantine/hooks';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import styles from './CardLayer.module.css';
import { dropdownsWithin } from './dropdownsWithin';
import { addLayer, countLayers, hasOpenMenu, isDoublePress, isMenuKey, isTopLayer, topDialog } from './layers';
import { useBackGesture } from './useBackGesture';

interface CardLayerProps {
  /** Accessible name of the dialog. */
  label: string;
  onClose: () => void;
  /** On phones the card takes the whole window. */
  fillsPhone?: boolean;
  /** Extra class of the dialog box. */
  className?: string;
  children: ReactNode;
}

/**
 * A card over the whole screen. Cards open from one another, so they stack in the order of opening;
 * a native modal dialog would make every other card dead, whichever is on top.
 */
export function CardLayer({ label, onClose, fillsPhone = false, className = '', children }: CardLayerProps) {
  const cardRef = useRef<HTMLDivElement>(null);
  const mergedRef = useMergedRef(cardRef, useFocusTrap());
  const [theme] = useState(() => dropdownsWithin(() => cardRef.current));
  const [{ place, height }] = useState(() => ({ place: topDialog(), height: countLayers() }));
  const closesMenu = useRef(false);
  const [openedAt] = useState(() => performance.now());
  const [opener] = useState(() => document.activeElement);
  const close = useEffectEvent(onClose);
  useBackGesture(label, onClose);

  useEffect(() => {
    const card = cardRef.current;
    if (!card) return;
    const removeLayer = addLayer(card);
    // Asked before the key does anything: by the time it arrives below, the menu that it closes is gone.
    let forMenu = false;
    const noteMenu = (event: KeyboardEvent) => {
      forMenu = isMenuKey(event);
    };
    const closeOnEscape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || forMenu || !isTopLayer(card)) return;
      event.preventDefault();
      close();
    };
    document.addEventListener('keydown', noteMenu, true);
    document.addEventListener('keydown', closeOnEscape);
    return () => {
      document.removeEventListener('keydown', noteMenu, true);
      document.removeEventListener('keydown', closeOnEscape);
      removeLayer();
    };
  }, []);

  useEffect(
    () => () => {
      if (opener instanceof HTMLElement && opener.isConnected) opener.focus({ preventScroll: true });
    },
    [opener],
  );

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: a press beside the card is a short cut; Escape and the card's own button close it too
    <div
      className={styles.backdrop}
      data-fills-phone={fillsPhone}
      data-scroll-box
      style={{ zIndex: `calc(var(--q-layer-dialog) + ${height})` }}
      onPointerDownCapture={(event) => {
        closesMenu.current = hasOpenMenu(event.currentTarget);
      }}
      onMouseDown={(event) => {
        if (event.target !== event.currentTarget || closesMenu.current || isDoublePress(event, openedAt)) return;
        onClose();
      }}
    >
      <div ref={mergedRef} className={`${styles.card} ${className}`} role="dialog" aria-modal="true" aria-label={label}>
        <MantineThemeProvider theme={theme}>{children}</MantineThemeProvider>
      </div>
    </div>,
    place,
  );
}
