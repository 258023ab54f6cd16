/*
 * Prints a shipment's history as a table, one row for each step with its label, date and time. The
 * deadline is worked out once from the shipment, and the moment of each step is compared with it;
 * the result goes to the row as `data-verdict` for the styles. A press on a row hands the shipment
 * and its number to the caller.
 */
import { cargoDeadlineMs, readMomentMs } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { StatusStep } from '@/lib/cargo/statusChain';
import { formatTimelineDate, formatTimelineTime } from '@/lib/dates/format';
import { asText } from '@/lib/wire/record';
import { clickableProps } from '../clickable';
import styles from './CargoStatusStepsTable.module.css';

interface CargoStatusStepsTableProps {
  steps: readonly StatusStep[];
  row: Perevozka;
  onOpenCargo: (number: string, row: Perevozka) => void;
}

/** When a cargo reached each stage; what came after its deadline stands in red. */
export function CargoStatusStepsTable({ steps, row, onOpenCargo }: CargoStatusStepsTableProps) {
  const deadline = cargoDeadlineMs(row);
  // When this is empty the rows get no press handler, as there is no number to open.
  const number = asText(row.Number);
  return (
    <table className={styles.table}>
      <thead>
        <tr>
          <th scope="col">Статус</th>
          <th scope="col">Дата доставки</th>
          <th scope="col">Время доставки</th>
        </tr>
      </thead>
      <tbody>
        {steps.map(({ label, date }) => {
          const moment = readMomentMs(date);
          // There is no verdict without a deadline or a readable moment. A step at exactly the
          // deadline is still on time. The moment is compared with null because 0 is a valid time.
          const verdict = !deadline || moment === null ? undefined : moment > deadline ? 'late' : 'on-time';
          return (
            <tr
              key={`${label} ${date}`}
              data-verdict={verdict}
              {...(number && clickableProps(() => onOpenCargo(number, row), 'Открыть карточку перевозки'))}
            >
              <td>{label}</td>
              <td>{formatTimelineDate(date)}</td>
              <td>{formatTimelineTime(date)}</td>
            </tr>
          );
        })}
      </tbody>
    </table>
  );
}
