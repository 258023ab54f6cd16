/*
 * Keeps the chosen view and document, loads versions and acceptances, and holds the draft of the
 * next version. All of this is passed down to one of two views, which report choices back. Until
 * the first answer arrives, only the loading state is shown; afterwards it appears inside the
 * view.
 */
import { useState } from 'react';
import { askUser } from '@/lib/browser/ask';
import { ListStateView } from '@/ui/lists/ListStateView';
import { ChoiceRow } from '../../controls/ChoiceRow';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { LegalJournalView } from './LegalJournalView';
import { LegalVersionsView } from './LegalVersionsView';
import type { LegalDocument } from './legalVersionsApi';
import { useLegalDocuments } from './useLegalDocuments';
import { useNewVersion } from './useNewVersion';

interface LegalDocumentsSectionProps {
  adminToken: string;
}

const VIEWS = [
  { value: 'versions', label: 'Редакции' },
  { value: 'journal', label: 'Журнал принятий' },
] as const;

type View = (typeof VIEWS)[number]['value'];

/** The offer and the consent: their versions, and who has agreed to which. */
export function LegalDocumentsSection({ adminToken }: LegalDocumentsSectionProps) {
  const [view, setView] = useState<View>('versions');
  const [document, setDocument] = useState<LegalDocument>('offer');
  const documents = useLegalDocuments(adminToken);
  const { current, hasLoaded, loading, error, reload } = documents;
  // Held here so that a draft outlives a look at the journal. The text in force is loaded only
  // while the versions are open.
  const newVersion = useNewVersion({ adminToken, document, isOpen: view === 'versions' });
  const loadState = <ListStateView loading={loading} error={error} emptyText="" hasRows={hasLoaded} onRetry={reload} />;
  return (
    <ConsoleCard
      title="Оферта и согласие на обработку ПД"
      note={`Текущие редакции: оферта — ${current.offer || '—'}, согласие — ${current.consent || '—'}. После утверждения новой редакции пользователям показывается окно с галочками.`}
      actions={
        <ChoiceRow
          label="Вид"
          options={VIEWS}
          value={view}
          // How the publication ends is told below the text.
          disabled={newVersion.publishing}
          onChange={(chosen) => {
            if (chosen === view) return;
            // An untouched form is opened anew, so that the text in force is loaded again on the
            // way back; a draft that was begun stays.
            if (!newVersion.isBegun) newVersion.startAnew();
            setView(chosen);
          }}
        />
      }
    >
      {loading && !hasLoaded ? (
        loadState
      ) : view === 'journal' ? (
        <LegalJournalView documents={documents} loadState={loadState} />
      ) : (
        <LegalVersionsView
          documents={documents}
          loadState={loadState}
          document={document}
          onDocument={(chosen) => {
            if (chosen === document) return;
            if (newVersion.isBegun && !askUser('Новая редакция не утверждена, и её текст пропадёт. Продолжить?'))
              return;
            // Without this, text typed for the offer would stay in the field and could be
            // published as the consent.
            newVersion.startAnew();
            setDocument(chosen);
          }}
          newVersion={newVersion}
        />
      )}
    </ConsoleCard>
  );
}
