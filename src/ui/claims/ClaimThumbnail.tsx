import { IconPhoto } from '@tabler/icons-react';
import type { ClaimPhoto } from '@/lib/claims/claimModel';
import styles from './ClaimThumbnail.module.css';

/** A photo of a claim; an icon where its content is missing. */
export function ClaimThumbnail({ photo: { mimeType, base64, caption, fileName } }: { photo: ClaimPhoto }) {
  return (
    <span className={styles.thumbnail}>
      {base64 ? (
        <img src={`data:${mimeType};base64,${base64}`} alt={caption || fileName || 'Фото'} />
      ) : (
        <IconPhoto size={24} stroke={1.5} aria-label="Фото" />
      )}
    </span>
  );
}
