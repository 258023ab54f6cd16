/*
 * Shows the recipients of a preview as totals, with a folded list of the first of them. When the
 * rules have changed since, the old figures stay readable, but a warning stands above them and
 * both the totals and the list are marked as outdated.
 */
import { formatSummaryPeriod } from './labels';
import { MOST_LISTED, RecipientsList } from './RecipientsList';
import styles from './summary.module.css';
import type { SummarySelection } from './summaryMailingApi';
import { recipientFigures } from './summaryModel';

interface SelectionSummaryProps {
  preview: SummarySelection;
  /** The rules have changed since, and would select others. */
  isOutdated: boolean;
}

/** Whom the rules select, in figures and one by one. */
export function SelectionSummary({ preview: { recipients, period }, isOutdated }: SelectionSummaryProps) {
  // The figures are taken from all recipients, not from the listed ones. With 120 of them the
  // heading says 120, the fold offers the first 50 and the list ends with "70 more"; with 12 it
  // offers 12 and has no such ending.
  const { users, companies, acceptance, delivery, unpaid } = recipientFigures(recipients);
  return (
    <section className={styles.selection} aria-label="Список для рассылки">
      <h3>
        Список для рассылки: {recipients.length} писем
        {period && ` · период ${formatSummaryPeriod(period)}`}
      </h3>
      {isOutdated && <p className={styles.warning}>Правила изменились. Сформируйте список заново.</p>}
      {recipients.length > 0 ? (
        <>
          <p data-outdated={isOutdated}>
            Пользователей: {users} · контрагентов: {companies} · приёмки: {acceptance} · доставки: {delivery} · счета:{' '}
            {unpaid}
          </p>
          <details>
            <summary>Показать первые {Math.min(MOST_LISTED, recipients.length)} адресатов</summary>
            <RecipientsList recipients={recipients} isOutdated={isOutdated} />
          </details>
        </>
      ) : (
        <p>По текущим правилам и периоду получателей нет.</p>
      )}
    </section>
  );
}
