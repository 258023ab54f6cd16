import { IconFileText, IconX } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { isTooLarge } from '@/lib/claims/claimFiles';
import { IconButton } from '@/ui/IconButton';
import styles from './PickedFiles.module.css';

interface PickedFilesProps {
  files: readonly File[];
  onChange: (files: File[]) => void;
}

/** The chosen files, each to be taken out again. A phone's camera gives all photos one name, so they are shown, too. */
export function PickedFiles({ files, onChange }: PickedFilesProps) {
  if (files.length === 0) return null;
  return (
    <ul className={styles.files}>
      {files.map((file, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names and times of photos may be equal
        <li key={`${place} ${file.name} ${file.lastModified}`} data-over={isTooLarge(file)}>
          {file.type.startsWith('image/') ? <Preview file={file} /> : <IconFileText size={24} stroke={1.5} />}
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

function Preview({ file }: { file: File }) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    const made = URL.createObjectURL(file);
    setAddress(made);
    return () => URL.revokeObjectURL(made);
  }, [file]);
  // In the background, because not every browser can draw what a phone saves.
  return <span className={styles.preview} style={{ backgroundImage: address && `url(${address})` }} />;
}
