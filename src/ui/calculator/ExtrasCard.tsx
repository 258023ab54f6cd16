/*
 * Lists optional services as switches in a card. The parent owns the chosen codes: a press works
 * out the next list from the current one and hands over the whole of it, so the card keeps no
 * state of its own.
 */
import type { CalcExtra } from '@/lib/calculator/records';
import { toggled } from '@/lib/lists/toggled';
import { Card } from '../Card';
import { SwitchRow } from '../forms/SwitchRow';
import { InlineErrorAlert } from '../InlineErrorAlert';
import styles from './ExtrasCard.module.css';

const TITLE = 'Может пригодиться';

interface ExtrasCardProps {
  extras: readonly CalcExtra[];
  /** Codes of the chosen ones. */
  chosen: readonly string[];
  onChange: (codes: string[]) => void;
  /** Why there are none to choose. */
  error?: string | null;
  onRetry?: () => void;
}

/** Services beside the transport. Shows nothing when there are none. */
export function ExtrasCard({ extras, chosen, onChange, error, onRetry }: ExtrasCardProps) {
  // Comes before the check for an empty list: with an error and no extras, the other order would
  // return null and hide the message with its retry. An error also takes the place of extras that
  // are there.
  if (error) {
    return (
      <Card title={TITLE}>
        <InlineErrorAlert message={error} onRetry={onRetry} />
      </Card>
    );
  }
  if (extras.length === 0) return null;
  return (
    <Card title={TITLE}>
      <ul className={styles.extras}>
        {extras.map(({ code, label, description }) => (
          <li key={code}>
            <SwitchRow
              label={label}
              note={description}
              checked={chosen.includes(code)}
              onToggle={() => onChange([...toggled(chosen, code)])}
            />
          </li>
        ))}
      </ul>
    </Card>
  );
}
