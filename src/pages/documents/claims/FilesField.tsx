import type { ClaimDocument, ClaimPhoto } from '@/lib/claims/claimModel';
import { FilePick } from '@/ui/forms/FilePick';
import { FieldGroup } from './FieldGroup';
import styles from './FilesField.module.css';
import { PickedFiles } from './PickedFiles';

interface FilesFieldProps {
  title: string;
  kind: keyof typeof KINDS;
  /** Phones get a button for their camera. */
  camera?: boolean;
  /** They are with the claim already, and stay there. */
  saved?: readonly (ClaimPhoto | ClaimDocument)[];
  files: readonly File[];
  /** More than this is too many. */
  most?: number;
  onChange: (files: File[]) => void;
}

const KINDS = {
  photos: { label: 'Выбрать фото', accept: 'image/*' },
  documents: { label: 'Выбрать PDF', accept: 'application/pdf,.pdf' },
};

/** Files for a claim. What is picked joins the earlier ones, and each can be taken out again. */
export function FilesField(props: FilesFieldProps) {
  const { title, kind, camera = false, saved = [], files, most = Number.POSITIVE_INFINITY, onChange } = props;
  const count = saved.length + files.length;
  const add = (more: File[]) => onChange([...files, ...more]);
  const status = (
    <span role="status" data-over={count > most}>
      {count > 0 ? `Выбрано: ${count}` : 'Файлы не выбраны'}
    </span>
  );
  return (
    <FieldGroup title={title} aside={status}>
      <div className={styles.buttons}>
        <FilePick {...KINDS[kind]} multiple onPick={add} />
        {camera && <FilePick label="Сделать фото" accept="image/*" capture="environment" onPick={add} />}
      </div>
      <PickedFiles saved={saved} files={files} onChange={onChange} />
    </FieldGroup>
  );
}
