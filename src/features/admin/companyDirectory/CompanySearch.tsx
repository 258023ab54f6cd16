import { TextInput } from '@mantine/core';
import { IconSearch } from '@tabler/icons-react';
import { CheckBox } from '@/ui/CheckBox';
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
      <TextInput
        type="search"
        className={styles.search}
        leftSection={<IconSearch size={20} stroke={1.75} />}
        placeholder="Поиск по ИНН или наименованию..."
        aria-label={label}
        autoComplete="off"
        value={directory.search}
        onChange={(event) => directory.setSearch(event.currentTarget.value)}
      />
      <CheckBox checked={directory.showOnlyWithoutEmail} onChange={directory.setShowOnlyWithoutEmail}>
        Только без email
      </CheckBox>
    </>
  );
}
