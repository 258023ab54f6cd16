/*
 * Shows a search form above two tables: the last acceptance of each user, and the single events.
 * The search text belongs to the hook behind `documents`: typing changes it there, and new rows
 * come once the typing pauses or the form is submitted. Both tables are filled from the same
 * answer, so they reflect the same search.
 */
import { Button } from '@mantine/core';
import type { ReactNode } from 'react';
import { formatDateTime } from '@/lib/dates/format';
import { SearchInput } from '@/ui/forms/SearchInput';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './legal.module.css';
import type { AcceptanceSummary, LegalAcceptanceEntry } from './legalVersionsApi';
import type { LegalDocumentsState } from './useLegalDocuments';

/**
 * A document that was never accepted has empty texts: its version shows a dash, and its date is
 * left to formatDateTime.
 */
const SUMMARY_COLUMNS: readonly Column<AcceptanceSummary>[] = [
  { key: 'login', title: 'Логин', width: 14, cell: ({ login }) => login },
  { key: 'company', title: 'Компания', width: 12, cell: ({ company_name }) => company_name || '—' },
  { key: 'offer', title: 'Оферта', width: 9, cell: (row) => row.offer_version_label || '—' },
  { key: 'offerAt', title: 'Принята', width: 10, cell: (row) => formatDateTime(row.offer_accepted_at) },
  { key: 'consent', title: 'Согласие', width: 9, cell: (row) => row.consent_version_label || '—' },
  { key: 'consentAt', title: 'Принято', width: 10, cell: (row) => formatDateTime(row.consent_accepted_at) },
];

const EVENT_COLUMNS: readonly Column<LegalAcceptanceEntry>[] = [
  { key: 'date', title: 'Дата', width: 10.5, grow: 0, cell: ({ accepted_at }) => formatDateTime(accepted_at) },
  { key: 'login', title: 'Логин', width: 14, cell: ({ login }) => login },
  {
    key: 'document',
    title: 'Документ',
    width: 7,
    // The type arrives as plain text; whatever is not "offer" is shown as the consent.
    cell: ({ document_type }) => (document_type === 'offer' ? 'Оферта' : 'Согласие'),
  },
  { key: 'version', title: 'Редакция', width: 10, cell: ({ version_label }) => version_label },
];

const EMPTY_TEXT = 'Пока нет записей о принятии';
/**
 * Summary rows carry no id, so the login is their key, and no login may appear twice.
 */
const loginOf = ({ login }: AcceptanceSummary) => login;
/**
 * One login can have many events, which is why these are told apart by id.
 */
const idOf = ({ id }: LegalAcceptanceEntry) => id;

interface LegalJournalViewProps {
  documents: LegalDocumentsState;
  /** Tells that they are loading, or why they could not be loaded. */
  loadState: ReactNode;
}

/** Who has agreed to which version, and when. */
export function LegalJournalView({ documents, loadState }: LegalJournalViewProps) {
  // An answer without rows counts as loaded too: both tables then appear with EMPTY_TEXT instead
  // of staying hidden.
  const { summary, journal, hasLoaded, search, setSearch, reload } = documents;
  return (
    <>
      <search>
        <form
          className={styles.actions}
          onSubmit={(event) => {
            // Otherwise the browser would submit the form itself and load the page anew, and a
            // draft in the other view would be lost.
            event.preventDefault();
            // Pressing Enter or the button thus skips the pause that typing waits for.
            reload();
          }}
        >
          <SearchInput
            className={styles.search}
            label="Поиск в журнале принятий"
            placeholder="Поиск: логин, компания, редакция"
            value={search}
            onChange={setSearch}
          />
          <Button type="submit" variant="default">
            Найти
          </Button>
        </form>
      </search>
      <h3 className={styles.heading}>Сводка по пользователям (последнее принятие)</h3>
      <div>
        {loadState}
        {hasLoaded && (
          <DataTable
            label="Сводка по пользователям"
            columns={SUMMARY_COLUMNS}
            rows={summary}
            keyOf={loginOf}
            box="60vh"
            emptyText={EMPTY_TEXT}
          />
        )}
      </div>
      {hasLoaded && (
        <>
          <h3 className={styles.heading}>Все события</h3>
          <DataTable
            label="Все события"
            columns={EVENT_COLUMNS}
            rows={journal}
            keyOf={idOf}
            box="360px"
            emptyText={EMPTY_TEXT}
          />
        </>
      )}
    </>
  );
}
