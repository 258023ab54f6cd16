/*
 * Shows the chosen company and a search that can replace it. The search text goes out through
 * `call` as a `directory` command, the reply's rows become pairs of `inn` and `name`, and a picked
 * pair goes to `onChange`. The choice itself belongs to the parent.
 */
import { asText, rowsOf } from '@/lib/wire/record';
import type { PickupCall } from '../pickupClient';
import { DirectorySearch } from './DirectorySearch';
import styles from './jobEditor.module.css';

interface DirectoryPickerProps {
  label: string;
  kind: 'customer' | 'supplier';
  /**
   * The row's `id` from the directory. While it is empty, no chosen company is shown, whatever
   * `name` holds.
   */
  inn: string;
  name: string;
  call: PickupCall;
  onChange: (inn: string, name: string) => void;
  autoFocus?: boolean;
}

/** A company of the directory. The star says that it is expected; the server refuses a job without it. */
export function DirectoryPicker({ label, kind, inn, name, call, onChange, autoFocus }: DirectoryPickerProps) {
  return (
    <div className={styles.picker}>
      <p className={styles.caption}>
        {label} <span>*</span>
      </p>
      {inn && (
        <p className={styles.chosen}>
          {name} · {inn}
        </p>
      )}
      <DirectorySearch
        label={`Поиск: ${label}`}
        placeholder="Название, ИНН или логин"
        autoFocus={autoFocus}
        noneText="Ничего не найдено"
        find={async (q) =>
          rowsOf(await call({ action: 'directory', kind, q })).map((row) => ({
            inn: asText(row.id),
            name: asText(row.name),
          }))
        }
        textOf={(company) => `${company.name} · ${company.inn}`}
        onPick={(company) => onChange(company.inn, company.name)}
      />
    </div>
  );
}
