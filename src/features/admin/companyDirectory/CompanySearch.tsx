/*
 * Passes what is typed and ticked straight on to the directory's state and keeps none of its own.
 * The two act differently there: a new search text loads from the back end again, while the check
 * box only filters rows already loaded.
 */
import { CheckBox } from '@/ui/forms/CheckBox';
import { SearchInput } from '@/ui/forms/SearchInput';
import styles from './companyDirectory.module.css';
import type { CompanyRow } from './companyRows';
import type { CompanyDirectory } from './useCompanyDirectory';

interface CompanySearchProps<Row extends CompanyRow> {
  /** The field's name for screen readers. */
  label: string;
  directory: CompanyDirectory<Row>;
}

export function CompanySearch<Row extends CompanyRow>({ label, directory }: CompanySearchProps<Row>) {
  return (
    <>
      <SearchInput
        className={styles.search}
        label={label}
        placeholder="Поиск по ИНН или наименованию..."
        value={directory.search}
        onChange={directory.setSearch}
      />
      <CheckBox checked={directory.showOnlyWithoutEmail} onChange={directory.setShowOnlyWithoutEmail}>
        Только без email
      </CheckBox>
    </>
  );
}
