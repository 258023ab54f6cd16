import styles from './summary.module.css';
import type { SummaryRecipient } from './summaryModel';

export const MOST_LISTED = 50;

interface RecipientsListProps {
  recipients: readonly SummaryRecipient[];
  /** The rules that select them have changed since. */
  isOutdated: boolean;
}

/** The first of those who would get a letter. */
export function RecipientsList({ recipients, isOutdated }: RecipientsListProps) {
  const more = recipients.length - MOST_LISTED;
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls has to be reached by keyboard
    <ul className={styles.recipients} data-outdated={isOutdated} aria-label="Адресаты" tabIndex={0}>
      {recipients.slice(0, MOST_LISTED).map(({ targetLogin, companyName, inn, reasons }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: an address may come twice, and the list changes as a whole only
        <li key={place}>
          <b>{targetLogin}</b> · {companyName} ({inn}) — {reasons.join(', ')}
        </li>
      ))}
      {more > 0 && <li>… и ещё {more}</li>}
    </ul>
  );
}
