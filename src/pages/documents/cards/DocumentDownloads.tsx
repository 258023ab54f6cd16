import { Button, Loader } from '@mantine/core';
import { IconDownload } from '@tabler/icons-react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { EDO_DOC_TYPES, edoStatusForDoc } from '@/lib/documents/edoStatus';
import { downloadDocument } from '@/lib/download/documentDownload';
import { useAppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { EdoDocBadge } from '@/ui/documents/EdoBadges';
import { FormError } from '@/ui/forms/FormError';
import styles from './DocumentDownloads.module.css';
import { type Downloadable, paperRequest } from './downloadable';

interface DocumentDownloadsProps {
  types: readonly string[];
  showSums: boolean;
  paperOf: (type: string) => Downloadable;
  /** Tells how the recipient answered each paper; null when nobody has asked. */
  statusRow: WireRecord | null;
  /** The shipments at hand. */
  cargoRows?: readonly Perevozka[];
  auth: AuthRecord;
  failureText: string;
}

/** Papers that name sums, by the tabs that list them. */
const TABS_WITH_SUMS: Readonly<Record<string, DocumentSectionKey>> = { СЧЕТ: 'Счета', Реестр: 'Счета', УПД: 'УПД' };

/** The papers of an invoice or a UPD, each with its state in the electronic interchange; one at a time downloads. */
export function DocumentDownloads(props: DocumentDownloadsProps) {
  const { paperOf, statusRow, cargoRows, auth, failureText } = props;
  const { busyKey, error, run } = useAction();
  const { mayOpenDocuments } = useAppNavigation();
  // Whoever sees no sums comes here from "ЭДО", too.
  const types = props.types.filter((type) => {
    const tab = TABS_WITH_SUMS[type];
    return props.showSums || !tab || mayOpenDocuments(tab);
  });
  return (
    <section aria-label="Документы">
      <div className={styles.papers}>
        {types.map((type) => {
          const paper = paperOf(type);
          const isMissing = 'missing' in paper;
          const edoType = EDO_DOC_TYPES.find((known) => known === type);
          return (
            <Button
              key={type}
              variant="default"
              justify="start"
              title={isMissing ? paper.missing : 'Скачать'}
              leftSection={busyKey === type ? <Loader size={16} color="currentColor" /> : <IconDownload size={16} />}
              rightSection={
                edoType && statusRow && <EdoDocBadge info={edoStatusForDoc(statusRow, edoType)} docLabel={edoType} />
              }
              aria-busy={busyKey === type}
              // The pressed one keeps the focus.
              disabled={isMissing || (busyKey !== null && busyKey !== type)}
              onClick={() =>
                !isMissing &&
                run(type, async () => downloadDocument(auth, await paperRequest(auth, paper, cargoRows)), failureText)
              }
            >
              {type}
            </Button>
          );
        })}
      </div>
      <FormError>{error}</FormError>
    </section>
  );
}
