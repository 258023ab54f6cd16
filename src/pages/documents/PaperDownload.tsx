import { Button, Loader } from '@mantine/core';
import { IconDownload } from '@tabler/icons-react';

/** How the files of a list are downloaded. Made anew only when something in it changes. */
export interface PaperFiles<Paper> {
  /** Whether the paper names its file. */
  hasFile: (paper: Paper) => boolean;
  /** The paper that downloads now; the buttons of the others wait. */
  busyId: string | null;
  download: (paper: Paper) => void;
  /** Why the last download failed. */
  error: string | null;
}

interface PaperDownloadProps<Paper> {
  paper: Paper;
  files: PaperFiles<Paper>;
}

export function PaperDownload<Paper extends { id: string | number }>({ paper, files }: PaperDownloadProps<Paper>) {
  if (!files.hasFile(paper)) return '—';
  const busy = files.busyId === String(paper.id);
  return (
    <Button
      variant="default"
      size="xs"
      leftSection={busy ? <Loader size={16} color="currentColor" /> : <IconDownload size={16} stroke={2} />}
      aria-busy={busy}
      // The pressed one keeps the focus.
      disabled={files.busyId !== null && !busy}
      onClick={() => files.download(paper)}
    >
      Скачать
    </Button>
  );
}
