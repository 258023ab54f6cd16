import { Loader } from '@mantine/core';
import { IconCamera, IconUpload } from '@tabler/icons-react';
import { type ChangeEvent, type DragEvent, useState } from 'react';
import { acceptsFile } from './acceptsFile';
import styles from './FilePick.module.css';
import { FormError } from './FormError';

interface FilePickProps {
  /** What is to be chosen, or the name of the file that has been. */
  label: string;
  /** A second line in small type, for example which kinds fit. */
  hint?: string;
  /** As the platform's file field takes it: ".xlsx,.csv", "image/*". */
  accept: string;
  multiple?: boolean;
  /** Phones open their camera: the rear one, or the one that faces the user. */
  capture?: 'environment' | 'user';
  /** The chosen file is being worked on; another one has to wait. */
  busy?: boolean;
  /** Never called without a file. */
  onPick: (files: File[]) => void;
}

/** Takes files from the platform's chooser and dropped ones. It keeps none, so that the same file can be chosen again. */
export function FilePick({ label, hint, accept, multiple = false, capture, busy = false, onPick }: FilePickProps) {
  const [over, setOver] = useState(false);
  const [refusal, setRefusal] = useState<string | null>(null);

  const take = (files: File[], refused: string | null = null) => {
    setRefusal(refused);
    if (files.length > 0) onPick(files);
  };
  const choose = (event: ChangeEvent<HTMLInputElement>) => {
    const files = [...(event.currentTarget.files ?? [])];
    event.currentTarget.value = '';
    take(files);
  };
  // The platform's chooser offers only what fits; whatever is dropped comes as it is.
  const drop = (event: DragEvent) => {
    event.preventDefault();
    setOver(false);
    if (busy) return;
    const files = [...event.dataTransfer.files];
    const fitting = files.filter((file) => acceptsFile(accept, file));
    const others = files.filter((file) => !fitting.includes(file)).map(({ name }) => name);
    if (fitting.length > 1 && !multiple) take([], 'Можно выбрать только один файл');
    else take(fitting, others.length > 0 ? `Не подходит: ${others.join(', ')}` : null);
  };

  const Icon = capture ? IconCamera : IconUpload;
  return (
    <div className={styles.field}>
      <label
        className={styles.pick}
        data-over={over}
        onDragOver={(event) => {
          // Else the browser would open the file in place of the page.
          event.preventDefault();
          setOver(!busy);
        }}
        onDragLeave={() => setOver(false)}
        onDrop={drop}
      >
        {busy ? <Loader size={20} /> : <Icon size={20} stroke={1.75} aria-hidden="true" />}
        <span className={styles.text}>
          <b>{label}</b>
          {hint && <small>{hint}</small>}
        </span>
        <input type="file" accept={accept} multiple={multiple} capture={capture} disabled={busy} onChange={choose} />
      </label>
      <FormError>{refusal}</FormError>
    </div>
  );
}
