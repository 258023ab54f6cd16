/*
 * Shows the history of the chosen document and, below it, the form for its next version. It keeps
 * no state: the choice of document goes up to the parent, and typing and publishing go to the
 * functions in `newVersion`. The history and the text in force are loaded separately, so one can
 * be on its way or fail while the other is shown.
 */
import { Textarea, TextInput } from '@mantine/core';
import type { ReactNode } from 'react';
import { formatDateTime } from '@/lib/dates/format';
import { formatWhole } from '@/lib/format/numbers';
import { AppBadge } from '@/ui/AppBadge';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { ChoiceRow } from '../../controls/ChoiceRow';
import { StatusLine } from '../../controls/StatusLine';
import styles from './legal.module.css';
import type { LegalDocument, PublishedVersion } from './legalVersionsApi';
import type { LegalDocumentsState } from './useLegalDocuments';
import type { NewVersionState } from './useNewVersion';

/**
 * The values are those of LegalDocument; `as const` keeps them literal, so that the choice can be
 * handed to onDocument without a cast.
 */
const DOCUMENTS = [
  { value: 'offer', label: 'Оферта' },
  { value: 'consent', label: 'Согласие' },
] as const;

const COLUMNS: readonly Column<PublishedVersion>[] = [
  {
    key: 'label',
    title: 'Редакция',
    width: 14,
    cell: ({ version_label, is_current }) => (
      <>
        {version_label} {is_current && <AppBadge tone="success">текущая</AppBadge>}
      </>
    ),
  },
  { key: 'published', title: 'Опубликована', width: 10, cell: ({ published_at }) => formatDateTime(published_at) },
  {
    key: 'length',
    title: 'Символов',
    width: 6,
    figures: true,
    // Null is a length that could not be read and shows a dash; a length of 0 is shown as a
    // number.
    cell: ({ body_length }) => (body_length === null ? '—' : formatWhole(body_length)),
  },
];

const keyOf = ({ id }: PublishedVersion) => id;

interface LegalVersionsViewProps {
  documents: LegalDocumentsState;
  /** Tells that they are loading, or why they could not be loaded. */
  loadState: ReactNode;
  document: LegalDocument;
  /**
   * A request rather than a fact: the parent may keep the old document when a draft would be lost,
   * and the row goes on showing `document`.
   */
  onDocument: (document: LegalDocument) => void;
  newVersion: NewVersionState;
}

/**
 * The answer holds the versions of both documents, so the table filters them by type, and
 * switching needs no new load of the history.
 */
export function LegalVersionsView(props: LegalVersionsViewProps) {
  const { documents, loadState, document, onDocument, newVersion } = props;
  return (
    <>
      <div>
        <ChoiceRow
          label="Документ"
          options={DOCUMENTS}
          value={document}
          disabled={newVersion.publishing}
          onChange={onDocument}
        />
      </div>
      <h3 className={styles.heading}>История редакций</h3>
      <div>
        {loadState}
        {documents.hasLoaded && (
          <DataTable
            label="История редакций"
            columns={COLUMNS}
            rows={documents.versions.filter(({ document_type }) => document_type === document)}
            keyOf={keyOf}
            emptyText="Редакций пока нет"
          />
        )}
      </div>
      <h3 className={styles.heading}>Новая редакция</h3>
      <NewVersionForm {...newVersion} />
    </>
  );
}

/**
 * The label can be typed while the text in force is still unknown, but the text field and the
 * button wait for it. During a publication both fields are locked, so what was sent is still there
 * if it fails.
 */
function NewVersionForm(version: NewVersionState) {
  // Two errors are kept apart: fillingError is about loading the text and offers a retry, while
  // version.error is about publishing and stands below the button.
  const { label, setLabel, text, setText, isUnknown, fillingError, fillAgain, publish, publishing } = version;
  return (
    <>
      <TextInput
        className={styles.label}
        label="Метка редакции (например, «от 25.05.2026»)"
        placeholder="от 25.05.2026"
        autoComplete="off"
        value={label}
        readOnly={publishing}
        onChange={(event) => setLabel(event.currentTarget.value)}
      />
      <Textarea
        label="Полный текст"
        rows={14}
        value={text}
        readOnly={publishing || isUnknown}
        onChange={(event) => setText(event.currentTarget.value)}
      />
      {fillingError && <InlineErrorAlert message={fillingError} retryText="Повторить" onRetry={fillAgain} />}
      <div className={styles.actions}>
        <BusyButton busy={publishing} disabled={isUnknown} onClick={() => void publish()}>
          Утвердить редакцию
        </BusyButton>
        <StatusLine>{isUnknown && !fillingError ? 'Загрузка действующего текста…' : version.published}</StatusLine>
      </div>
      <FormError>{version.error}</FormError>
    </>
  );
}
