import { useFocusTrap } from '@mantine/hooks';
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import styles from './CardLayer.module.css';

/** Open layers, the newest last. */
const openLayers: symbol[] = [];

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
  const [layer] = useState(() => Symbol(label));
  const [height, setHeight] = useState(openLayers.length);
  const focusTrap = useFocusTrap();
  const [opener] = useState(() => document.activeElement);
  const close = useEffectEvent(onClose);

  useEffect(() => {
    setHeight(openLayers.length);
    openLayers.push(layer);
    const closeOnEscape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || openLayers.at(-1) !== layer) return;
      event.preventDefault();
      close();
    };
    document.addEventListener('keydown', closeOnEscape);
    return () => {
      document.removeEventListener('keydown', closeOnEscape);
      openLayers.splice(openLayers.indexOf(layer), 1);
    };
  }, [layer]);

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
      style={{ zIndex: `calc(var(--q-layer-dialog) + ${height})` }}
      onMouseDown={(event) => {
        if (event.target === event.currentTarget) onClose();
      }}
    >
      <div ref={focusTrap} className={`${styles.card} ${className}`} role="dialog" aria-modal="true" aria-label={label}>
        {children}
      </div>
    </div>,
    document.body,
  );
}
