import { type ReactNode, useEffect, useRef } from 'react';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import styles from './billing.module.css';
import { DeskButton } from './DeskButton';

interface BillingPanelProps {
  label: string;
  title: string;
  busy: boolean;
  onClose: () => void;
  /** Stand before "Закрыть". */
  buttons?: ReactNode;
  children: ReactNode;
}

/**
 * A card below the journal. It comes into view and takes the focus; on closing both go back to the row. Whoever types an
 * amount by then is left there.
 */
export function BillingPanel({ label, title, busy, onClose, buttons, children }: BillingPanelProps) {
  const panelRef = useRef<HTMLElement>(null);
  const still = usePrefersReducedMotion();
  const behavior = useRef<ScrollBehavior>('auto');
  behavior.current = still ? 'auto' : 'smooth';
  useEffect(() => {
    const opener = document.activeElement;
    const panel = panelRef.current;
    if (!(opener instanceof HTMLInputElement)) panel?.focus({ preventScroll: true });
    // In the middle of a phone a high panel would have its title out of sight.
    const isHigh = panel && panel.offsetHeight > window.innerHeight / 2;
    panel?.scrollIntoView({ behavior: behavior.current, block: isHigh ? 'start' : 'center' });
    return () => {
      const isFocusLost = document.activeElement === document.body;
      if (isFocusLost && opener instanceof HTMLElement && opener.isConnected) opener.focus();
    };
  }, []);
  return (
    <section ref={panelRef} role="dialog" aria-label={label} tabIndex={-1} className={`q-card ${styles.panel}`}>
      <h2>{title}</h2>
      {children}
      <div className={styles.buttons}>
        {buttons}
        <DeskButton off={busy} onPress={onClose}>
          Закрыть
        </DeskButton>
      </div>
    </section>
  );
}
