/*
 * Shows the number beside a button that confirms a successful copy for a moment.
 */
import { IconCheck, IconCopy } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { IconButton } from '@/ui/IconButton';
import styles from './InnCopyCell.module.css';

const SHOWN_MS = 1500;

/** A tax number with a button that copies it; the press stays with the button. */
export function InnCopyCell({ inn }: { inn: string }) {
  const [copied, setCopied] = useState(false);
  useEffect(() => {
    // A press during the confirmation doesn't prolong it: `copied` is already true, so the effect
    // and its timer stay as they are.
    if (!copied) return;
    const timer = window.setTimeout(() => setCopied(false), SHOWN_MS);
    return () => window.clearTimeout(timer);
  }, [copied]);
  // Stands after the hooks, which React needs to run in the same order at each render.
  if (!inn) return '—';
  return (
    <span className={styles.cell}>
      <span className={styles.inn} title={inn}>
        {inn}
      </span>
      <IconButton
        title={copied ? 'Скопировано' : 'Скопировать ИНН'}
        aria-label={copied ? 'ИНН скопирован' : 'Скопировать ИНН'}
        className={styles.copy}
        onClick={async (event) => {
          // Comes before the await; afterwards the click would already have reached the row.
          event.stopPropagation();
          if (await copyTextToClipboard(inn)) setCopied(true);
        }}
      >
        {copied ? <IconCheck size={16} /> : <IconCopy size={16} />}
      </IconButton>
    </span>
  );
}
