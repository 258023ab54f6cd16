/*
 * Draws a titled panel with a single button and leaves the button's content and the effect of a
 * click to the caller, as the blog article does when it ends with a way to the calculator.
 */
import type { ReactNode } from 'react';
import styles from './CalculatorInvitation.module.css';
import button from './guestButton.module.css';
import { tie } from './typography';

interface CalculatorInvitationProps {
  title: string;
  text: string;
  onCalculator: () => void;
  /** The button's icon and words. */
  children: ReactNode;
}

export function CalculatorInvitation({ title, text, onCalculator, children }: CalculatorInvitationProps) {
  return (
    <aside className={styles.panel}>
      <div>
        <b>{tie(title)}</b>
        <p>{tie(text)}</p>
      </div>
      <button type="button" className={button.button} data-look="white" data-size="large" onClick={onCalculator}>
        {children}
      </button>
    </aside>
  );
}
