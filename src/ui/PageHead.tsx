import { IconArrowLeft } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import frame from './frame.module.css';
import { IconButton } from './IconButton';
import styles from './PageHead.module.css';

interface PageHeadProps {
  title: string;
  /** A line above the title: what the page belongs to. */
  eyebrow?: string;
  /** Shows an arrow before the title that leads out of an inner view. */
  onBack?: () => void;
  backTitle?: string;
  backDisabled?: boolean;
  /** Stands at the end of the title's row. */
  aside?: ReactNode;
  /** The page shows what it is; only screen readers are told its title. */
  titleHidden?: boolean;
  /** Below it stands something that needs the whole window: the head scrolls away with it. */
  scrollsAway?: boolean;
  /** Filters and totals. */
  children?: ReactNode;
}

/** The part of a section that stays in place while its list moves. In a low window it scrolls away. */
export function PageHead({
  title,
  eyebrow,
  onBack,
  aside,
  titleHidden,
  scrollsAway,
  children,
  ...back
}: PageHeadProps) {
  const { backTitle = 'Назад', backDisabled = false } = back;
  return (
    <div ref={tellHeight} className={styles.head} data-scrolls-away={scrollsAway}>
      <div className={frame.frame}>
        <div className={titleHidden ? styles.unseen : styles.title}>
          {onBack && (
            <IconButton title={backTitle} className={styles.back} disabled={backDisabled} onClick={onBack}>
              <IconArrowLeft size={20} stroke={1.75} />
            </IconButton>
          )}
          <h1>
            {eyebrow && <small className={styles.eyebrow}>{eyebrow}</small>}
            {title}
          </h1>
          {aside}
        </div>
        {children}
      </div>
    </div>
  );
}

/** For `--page-head`, below which styles beside the head keep what sticks to the top of the page. */
function tellHeight(head: HTMLElement | null) {
  const page = head?.parentElement;
  if (!head || !page) return;
  const sizes = new ResizeObserver(() => {
    page.style.setProperty('--page-head-height', `${head.getBoundingClientRect().height}px`);
  });
  sizes.observe(head);
  return () => {
    sizes.disconnect();
    page.style.removeProperty('--page-head-height');
  };
}

export function PageBody({ children }: { children: ReactNode }) {
  return <div className={`${frame.frame} ${styles.body}`}>{children}</div>;
}
