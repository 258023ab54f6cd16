/*
 * Shows the statuses of one shipment in a dialog. Steps handed in are drawn at once; with none,
 * they are requested by the shipment's number, and a spinner, an error with a retry or a line
 * about missing data stands in for the list.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { formatDisplayDate } from '@/lib/dates/format';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { Spinner } from '@/ui/Spinner';
import { fetchWbShipmentSteps } from '../wbClient';
import type { WbStep } from '../wbRecords';
import styles from './parcel.module.css';

interface WbShipmentTimelineModalProps {
  auth: AuthRecord;
  number: string;
  /** Those that came with the parcel; without them the shipment's own are asked for. */
  initialSteps: readonly WbStep[];
  onClose: () => void;
}

const TITLE = 'Статусы перевозки';

export function WbShipmentTimelineModal({ auth, number, initialSteps, onClose }: WbShipmentTimelineModalProps) {
  const isKnown = initialSteps.length > 0;
  // With steps at hand there is no loader, so nothing is requested. Otherwise the load depends on
  // the login and the number.
  const { data, loading, error, reload } = useLatestLoad(isKnown ? null : () => fetchWbShipmentSteps(auth, number), [
    auth,
    number,
  ]);
  // Before an answer the list is empty too, which is why the "no data" line also checks for
  // loading and error.
  const steps = isKnown ? initialSteps : (data ?? []);
  return (
    <ModalDialog title={TITLE} onClose={onClose}>
      <DialogHead title={TITLE} onClose={onClose} />
      <p>Перевозка № {number}</p>
      {loading && <Spinner height="small" label="Загрузка…" />}
      {error && <InlineErrorAlert message={error} retryText="Повторить" onRetry={reload} />}
      {!loading && !error && steps.length === 0 && (
        <p>Нет данных статусов (проверьте ответ Getperevozka или номер перевозки).</p>
      )}
      <ol className={styles.steps}>
        {steps.map(({ title, date }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: steps may repeat, and never change their order
          <li key={place} data-tone={place === steps.length - 1 ? 'success' : stepTone(title)}>
            <b>{title}</b>
            {date && <span>{formatDisplayDate(date)}</span>}
          </li>
        ))}
      </ol>
    </ModalDialog>
  );
}

/**
 * Asked only for steps before the last, which is 'success' whatever its title. "Отправлен со
 * склада" gives 'warning'; a title that also has "доставлен" gives undefined, which leaves the
 * attribute out.
 */
function stepTone(title: string): string | undefined {
  const text = title.toLowerCase();
  return text.includes('отправлен') && !text.includes('доставлен') ? 'warning' : undefined;
}
