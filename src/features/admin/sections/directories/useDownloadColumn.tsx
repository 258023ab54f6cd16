/*
 * Gives a table a column of download buttons and keeps one error for all of them. A click asks the
 * back end for the row's file, then saves it in the browser; a failure goes up through `onError`
 * to the hook's state, which the list shows beside the table.
 */
import { IconDownload } from '@tabler/icons-react';
import { useMemo, useState } from 'react';
import { downloadBase64Document } from '@/lib/download/base64Document';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import type { Column } from '@/ui/tables/columns';
import { requestDocumentDownload } from '../../requestDocumentDownload';
import type { ReportError } from '../../sectionTypes';
import { ActionButton } from './ActionButton';

/** The last column of a list whose rows have a file, and why the last download failed. `fileOf` is made once. */
export function useDownloadColumn<Row>(adminToken: string, fileOf: (row: Row) => DocumentDownloadRequest | null) {
  const [downloadError, setDownloadError] = useState<string | null>(null);
  // The column stays the same object until the token or `fileOf` changes. A `fileOf` written
  // inline would make a new column at every render.
  const downloadColumn = useMemo<Column<Row>>(
    () => ({
      key: 'file',
      title: '',
      width: 8,
      grow: 0,
      cell: (row) => {
        const file = fileOf(row);
        // `null` from `fileOf` means that the row has no file, and a dash takes the button's
        // place.
        return file ? <DownloadButton adminToken={adminToken} file={file} onError={setDownloadError} /> : '—';
      },
    }),
    [adminToken, fileOf],
  );
  return { downloadColumn, downloadError };
}

interface DownloadButtonProps {
  adminToken: string;
  file: DocumentDownloadRequest;
  onError: ReportError;
}

function DownloadButton({ adminToken, file, onError }: DownloadButtonProps) {
  const download = async () => {
    // Clears the message of an earlier failure, even one from another row, since the rows share
    // it.
    onError(null);
    const { data, name, isHtml } = await requestDocumentDownload(adminToken, file);
    // Used when the answer brings no name: `Договор` and `ДТЭ-210` give `Договор_ДТЭ-210` with the
    // ending for its kind.
    const ownName = `${file.metod}_${file.number}.${isHtml ? 'html' : 'pdf'}`;
    await downloadBase64Document({ data, isHtml, name: name ?? ownName });
  };
  return (
    <ActionButton
      variant="default"
      size="xs"
      leftSection={<IconDownload size={16} stroke={2} />}
      aria-label={`Скачать ${file.number}`}
      action={download}
      failureText="Ошибка скачивания"
      onError={onError}
    >
      Скачать
    </ActionButton>
  );
}
