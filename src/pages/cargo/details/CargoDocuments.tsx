import { Button } from '@mantine/core';
import { IconDownload } from '@tabler/icons-react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRoles } from '@/lib/cargo/roles';
import { asText } from '@/lib/wire/record';
import styles from './CargoDetailsModal.module.css';

interface CargoDocumentsProps {
  item: Perevozka;
  /** An invoice and a UPD are sums on paper. */
  showSums: boolean;
  /** The document that is being downloaded; the others wait for it. */
  downloading: string | null;
  onDownload: (type: string) => void;
}

export function CargoDocuments({ item, showSums, downloading, onDownload }: CargoDocumentsProps) {
  const types = cargoRoles(item).has('Customer') ? ['ЭР', 'АПП', ...(showSums ? ['СЧЕТ', 'УПД'] : [])] : ['АПП'];
  // An unpaid bill counts, too: "Не оплачен" contains the word.
  const hasBill = /оплачен|paid/i.test(asText(item.StateBill));
  return (
    <div className={styles.documents}>
      {types.map((type) => (
        <Button
          key={type}
          variant={type === 'УПД' && hasBill ? 'filled' : 'default'}
          title="Скачать"
          leftSection={<IconDownload size={16} stroke={2} />}
          loading={downloading === type}
          disabled={downloading !== null}
          onClick={() => onDownload(type)}
        >
          {type}
        </Button>
      ))}
    </div>
  );
}
