/*
 * Lays out a header with theme and logout above one scrolling `main`, and leaves width, logout and
 * content to the caller. The element is held in state so that `useScrollbarWidth` gets it after
 * mounting; the result is set as style on the shell around both.
 */
import { type ReactNode, useState } from 'react';
import frame from '@/ui/frame.module.css';
import { useScrollbarWidth } from '@/ui/useScrollbarWidth';
import { LogoutButton } from './LogoutButton';
import styles from './layout.module.css';
import { ThemeToggle } from './ThemeToggle';

interface MinimalShellProps {
  desktopExpanded: boolean;
  onLogout: () => void;
  /**
   * Added to the shell's own class. The default is empty, as a missing value would put the word
   * "undefined" among the classes.
   */
  className?: string;
  children: ReactNode;
}

/** The frame of users who work in one section only: no tabs, no search, no company switcher. */
export function MinimalShell({ desktopExpanded, onLogout, className = '', children }: MinimalShellProps) {
  const [main, setMain] = useState<HTMLElement | null>(null);
  const scrollbar = useScrollbarWidth(main);
  return (
    <div className={`${styles.shell} ${className}`} data-expanded={desktopExpanded} style={scrollbar}>
      <header className={`app-header ${styles.header} ${frame.side}`}>
        <div className={`${frame.frame} ${styles.headerRow} ${styles.toEnd}`}>
          <ThemeToggle />
          <LogoutButton onLogout={onLogout} />
        </div>
      </header>
      <main ref={setMain} className={styles.main}>
        {children}
      </main>
    </div>
  );
}
