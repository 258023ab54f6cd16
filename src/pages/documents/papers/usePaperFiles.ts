import { useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { downloadDocument } from '@/lib/download/documentDownload';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import type { PaperFiles } from './PaperDownload';

/** Downloads the papers of a list, one at a time. `fileOf` gives null for a paper that doesn't name its file. */
export function usePaperFiles<Paper extends { id: string | number }>(
  auth: AuthRecord | null,
  fileOf: (paper: Paper) => DocumentDownloadRequest | null,
): PaperFiles<Paper> {
  const { busyKey, error, run } = useAction();
  return useMemo(
    () => ({
      hasFile: (paper) => fileOf(paper) !== null,
      busy: busyKey !== null,
      isBusy: (paper) => busyKey === String(paper.id),
      error,
      download: (paper) => {
        const file = fileOf(paper);
        if (file) void run(String(paper.id), () => downloadDocument(auth, file), 'Ошибка скачивания');
      },
    }),
    [auth, fileOf, busyKey, error, run],
  );
}
