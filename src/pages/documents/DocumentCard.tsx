/*
 * Shows the number and date of a document in a small closable card. The record is untyped, so both
 * are looked up under several field names, English and Russian.
 */
import { formatDisplayDate } from '@/lib/dates/format';
import { firstText, isRecord } from '@/lib/wire/record';
import { CardLayer } from '@/ui/CardLayer';
import { DialogHead } from '@/ui/DialogHead';
import styles from './DocumentCard.module.css';

interface DocumentCardProps {
  title: string;
  document: unknown;
  onClose: () => void;
}

/** Number and date of a document. */
export function DocumentCard({ title, document, onClose }: DocumentCardProps) {
  // Anything but a record becomes an empty row, so the card still opens, with a dash for the
  // number.
  const row = isRecord(document) ? document : {};
  const number = firstText(row, ['Number', 'number', 'Номер']);
  const date = firstText(row, ['DateDoc', 'Date', 'date', 'Дата']);
  const heading = `${title} № ${number || '—'}`;
  return (
    <CardLayer label={heading} onClose={onClose}>
      <div className={styles.content}>
        <DialogHead title={heading} onClose={onClose} />
        <p>от {formatDisplayDate(date)}</p>
      </div>
    </CardLayer>
  );
}
