import type { ComponentPropsWithRef } from 'react';
import styles from './GuestNavLink.module.css';

interface GuestNavLinkProps extends ComponentPropsWithRef<'a'> {
  href: string;
  /** Shows the target without a page load. Clicks that open a new tab or window stay with the browser. */
  onNavigate?: () => void;
}

export function GuestNavLink({ href, onNavigate, onClick, className, ...rest }: GuestNavLinkProps) {
  return (
    <a
      {...rest}
      href={href}
      className={className ? `${styles.link} ${className}` : styles.link}
      onClick={(event) => {
        onClick?.(event);
        const isPlain = event.button === 0 && !event.ctrlKey && !event.shiftKey && !event.altKey && !event.metaKey;
        if (!onNavigate || event.defaultPrevented || !isPlain) return;
        event.preventDefault();
        onNavigate();
      }}
    />
  );
}
