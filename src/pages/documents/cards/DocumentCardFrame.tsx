import type { ReactNode } from 'react';
import { asText } from '@/lib/wire/record';
import type { BadgeTone } from '@/ui/AppBadge';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { openingProps } from '@/ui/lists/openingProps';
import { useSettled } from '@/ui/lists/settled';
import { DocumentActions } from './DocumentActions';
import styles from './DocumentCardFrame.module.css';

interface DocumentCardFrameProps {
  /** The number; on a card that opens, it is the button for the keyboard. A link of its own stands as it is. */
  head: ReactNode;
  /** Colours the number like the badge of the same tone. */
  headTone?: BadgeTone;
  date?: unknown;
  onShare?: () => void;
  isFavorite?: boolean;
  onToggleFavorite?: () => void;
  /** The card opens wherever it is pressed. */
  onOpen?: () => void;
  openTitle?: string;
  /** The lines below the head: `DocumentCardLine`. */
  children?: ReactNode;
}

/** A document in a list of cards: number, buttons and date above, and below them what the kind of document tells. */
export function DocumentCardFrame(props: DocumentCardFrameProps) {
  const { head, headTone, date, onShare, isFavorite, onToggleFavorite, onOpen, openTitle, children } = props;
  const settled = useSettled();
  const dateText = asText(date);
  return (
    <article
      className={`q-card ${styles.card} ${onOpen ? styles.opens : ''}`}
      {...(onOpen && openingProps(onOpen, openTitle))}
    >
      <div className={styles.head}>
        {onOpen && typeof head === 'string' ? (
          // Its click is the card's.
          <button type="button" className={styles.number} data-tone={headTone}>
            {head}
          </button>
        ) : (
          <span className={styles.number} data-tone={headTone}>
            {head}
          </span>
        )}
        <div className={styles.buttons}>
          {settled && <DocumentActions onShare={onShare} isFavorite={isFavorite} onToggleFavorite={onToggleFavorite} />}
        </div>
        {dateText && <DateWithWeekday value={dateText} className={styles.date} />}
      </div>
      {children}
    </article>
  );
}

interface DocumentCardLineProps {
  /** Stands at the end of the line: an amount, a route, a button. */
  end?: ReactNode;
  /** Parts the line from those above it. */
  parted?: boolean;
  /** On phones the end takes a line of its own; else the start is cut. */
  wraps?: boolean;
  children?: ReactNode;
}

export function DocumentCardLine({ end, parted = false, wraps = false, children }: DocumentCardLineProps) {
  return (
    <div className={styles.line} data-parted={parted} data-wraps={wraps}>
      <div className={styles.start}>{children}</div>
      {end && <div className={styles.end}>{end}</div>}
    </div>
  );
}
