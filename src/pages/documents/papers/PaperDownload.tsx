import { Button, Loader } from '@mantine/core';
import { IconDownload } from '@tabler/icons-react';

/** How the files of a list are downloaded. Made anew only when something in it changes. */
export interface PaperFiles<Paper> {
  /** Whether the paper names its file. */
  hasFile: (paper: Paper) => boolean;
  /** One downloads now; the buttons of the others wait. */
  busy: boolean;
  isBusy: (paper: Paper) => boolean;
  download: (paper: Paper) => void;
  /** Why the last download failed. */
  error: string | null;
}

interface PaperDownloadProps<Paper> {
  paper: Paper;
  files: PaperFiles<Paper>;
}

export function PaperDownload<Paper>({ paper, files }: PaperDownloadProps<Paper>) {
  if (!files.hasFile(paper)) return '—';
  const busy = files.isBusy(paper);
  return (
    <Button
      variant="default"
      size="xs"
      leftSection={busy ? <Loader size={16} color="currentColor" /> : <IconDownload size={16} stroke={2} />}
      aria-busy={busy}
      // The pressed one keeps the focus.
      disabled={files.busy && !busy}
      onClick={() => files.download(paper)}
    >
      Скачать
    </Button>
  );
}
