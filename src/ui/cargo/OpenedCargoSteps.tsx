/*
 * Shows one shipment's status history together with its loading, failed and empty states. The hook
 * supplies the steps and the `reload` that the retry button calls; the steps then go to the table,
 * whose rows open the shipment.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { StatusRequestOptions } from '@/lib/cargo/statusHistory';
import { useCargoStatusSteps } from '@/lib/cargo/useCargoStatusSteps';
import { InlineErrorAlert } from '../InlineErrorAlert';
import { Spinner } from '../Spinner';
import { CargoStatusStepsTable } from './CargoStatusStepsTable';
import styles from './OpenedCargoSteps.module.css';

interface OpenedCargoStepsProps extends StatusRequestOptions {
  auth: AuthRecord;
  row: Perevozka;
  onOpenCargo: (number: string, row: Perevozka) => void;
}

/** What stands below an opened row of shipments: its history, loaded when it opens. */
export function OpenedCargoSteps({ auth, row, onOpenCargo, ...options }: OpenedCargoStepsProps) {
  // `options` gathers the remaining props into a new object at each render, so its identity does
  // not tell whether the request has changed.
  const { steps, loading, error, reload } = useCargoStatusSteps(auth, row, options);
  // The table depends on the steps alone, so steps that the hook still holds stay visible during a
  // reload or beside an error.
  return (
    <div className={styles.steps}>
      <h4>Статусы перевозки</h4>
      {loading && <Spinner height="small" label="Загрузка…" />}
      {error && <InlineErrorAlert message={error} retryText="Повторить" onRetry={reload} />}
      {!loading && !error && steps.length === 0 && <p>Нет шагов статуса.</p>}
      {steps.length > 0 && <CargoStatusStepsTable steps={steps} row={row} onOpenCargo={onOpenCargo} />}
    </div>
  );
}
