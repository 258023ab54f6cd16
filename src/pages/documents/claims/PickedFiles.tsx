import { IconFileText, IconX } from '@tabler/icons-react';
import { memo, useEffect, useState } from 'react';
import { isTooLarge } from '@/lib/claims/claimFiles';
import type { ClaimDocument, ClaimPhoto } from '@/lib/claims/claimModel';
import { IconButton } from '@/ui/IconButton';
import styles from './PickedFiles.module.css';

interface PickedFilesProps {
  saved: readonly (ClaimPhoto | ClaimDocument)[];
  files: readonly File[];
  onChange: (files: File[]) => void;
}

/** The chosen files, each to be taken out again. A phone's camera gives all photos one name, so they are shown, too. */
export function PickedFiles({ saved, files, onChange }: PickedFilesProps) {
  if (saved.length + files.length === 0) return null;
  return (
    <ul className={styles.files}>
      {saved.map((file, place) => (
        <SavedFile key={file.id ?? place} file={file} />
      ))}
      {files.map((file, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names and times of photos may be equal
        <li key={`${place} ${file.name} ${file.lastModified}`} data-over={isTooLarge(file)}>
          <Preview file={file} />
          <span className={styles.name}>{file.name}</span>
          {isTooLarge(file) && <span className={styles.size}>больше 5MB</span>}
          <IconButton
            title={`Удалить ${file.name}`}
            data-one-press
            onClick={() => onChange(files.filter((_, position) => position !== place))}
          >
            <IconX size={20} stroke={1.75} />
          </IconButton>
        </li>
      ))}
    </ul>
  );
}

/** Comparing the content of all photos on each letter that is typed would take too long. */
const SavedFile = memo(function SavedFile({ file }: { file: ClaimPhoto | ClaimDocument }) {
  return (
    <li>
      <FileSign type={file.mimeType} address={`data:${file.mimeType};base64,${file.base64}`} />
      <span className={styles.name}>{file.fileName || 'Без названия'}</span>
      <span className={styles.saved}>сохранено</span>
    </li>
  );
});

function Preview({ file }: { file: File }) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    const made = URL.createObjectURL(file);
    setAddress(made);
    return () => URL.revokeObjectURL(made);
  }, [file]);
  return <FileSign type={file.type} address={address} />;
}

function FileSign({ type, address }: { type: string; address?: string }) {
  if (!type.startsWith('image/')) return <IconFileText size={24} stroke={1.5} />;
  // In the background, because not every browser can draw what a phone saves.
  return <span className={styles.preview} style={{ backgroundImage: address && `url(${address})` }} />;
}
