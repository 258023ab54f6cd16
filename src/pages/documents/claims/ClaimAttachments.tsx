/*
 * Lists the photos, PDFs and video links of a claim under a line with their counts. Photos and
 * PDFs are turned into stored files, which are opened or saved through one shared action, and its
 * error appears below all the lists. Links take no part in that: they are plain anchors, or text
 * when the address cannot be used.
 */
import { IconFileText } from '@tabler/icons-react';
import { useAction } from '@/lib/async/useAction';
import { photoName, storedClaimFile } from '@/lib/claims/claimFiles';
import type { ClaimDetail, ClaimDocument, ClaimPhoto, ClaimVideoLink } from '@/lib/claims/claimModel';
import { openStoredFile, safeExternalUrl, saveStoredFile } from '@/lib/download/storedFile';
import { ClaimThumbnail } from '@/ui/claims/ClaimThumbnail';
import { FormError } from '@/ui/forms/FormError';
import styles from './ClaimAttachments.module.css';

type ClaimAttachmentsProps = Pick<ClaimDetail, 'photos' | 'documents' | 'videoLinks'>;

/** More would push the answers out of sight. */
const MOST_THUMBNAILS = 16;

/** Photos, PDFs and links of a claim, to look at and to save. */
export function ClaimAttachments({ photos, documents, videoLinks }: ClaimAttachmentsProps) {
  const { error, run } = useAction();
  // Reached only for files that have `base64`, as the buttons of the others are disabled. The name
  // is passed in because photos and PDFs get theirs in different ways.
  const open = (file: ClaimPhoto | ClaimDocument, name: string) =>
    run('open', () => openStoredFile(storedClaimFile(file, name)), 'Не удалось открыть файл');
  const save = (photo: ClaimPhoto) =>
    run('save', () => saveStoredFile(storedClaimFile(photo, photoName(photo))), 'Не удалось сохранить файл');
  // The counts cover all files, while thumbnails stop at the limit: of 20 photos the line says 20
  // and the first 16 are drawn.
  return (
    <div className={styles.files}>
      <p>
        Фото: {photos.length} | PDF: {documents.length} | Видео: {videoLinks.length}
      </p>
      {photos.length > 0 && (
        <div>
          <h4>Фото</h4>
          <ul className={styles.photos}>
            {photos.slice(0, MOST_THUMBNAILS).map((photo, place) => (
              <li key={photo.id ?? place}>
                <button type="button" disabled={!photo.base64} onClick={() => void open(photo, photoName(photo))}>
                  <ClaimThumbnail photo={photo} />
                </button>
                <button type="button" className={styles.link} disabled={!photo.base64} onClick={() => void save(photo)}>
                  Скачать
                </button>
              </li>
            ))}
          </ul>
        </div>
      )}
      {documents.length > 0 && (
        <div>
          <h4>PDF</h4>
          <ul className={styles.rows}>
            {documents.map((document, place) => {
              // An empty name falls back as well as a missing one. Without an id the place counts
              // from one, so the second document becomes `Документ #2`.
              const name = document.fileName || `Документ #${document.id ?? place + 1}`;
              return (
                <li key={document.id ?? place}>
                  <button
                    type="button"
                    className={styles.link}
                    disabled={!document.base64}
                    onClick={() => void open(document, name)}
                  >
                    <IconFileText size={20} stroke={1.75} aria-hidden="true" />
                    {name}
                  </button>
                </li>
              );
            })}
          </ul>
        </div>
      )}
      {videoLinks.length > 0 && (
        <div>
          <h4>Видео-ссылки</h4>
          <ul className={styles.rows}>
            {videoLinks.map((link, place) => (
              <li key={link.id ?? place}>
                <VideoLink {...link} />
              </li>
            ))}
          </ul>
        </div>
      )}
      <FormError>{error}</FormError>
    </div>
  );
}

/** Customers type these addresses by hand. One that leads to no web page is shown as it is. */
function VideoLink({ url, title }: ClaimVideoLink) {
  // Only the checked address may go into `href`, never `url` itself, which is free text. When the
  // check gives nothing, the typed text is still shown, so that staff or customer can read it.
  const address = safeExternalUrl(url);
  const name = title || 'Видео';
  if (!address) return <span>{`${name}: ${url}`}</span>;
  return (
    <a className={styles.link} href={address} target="_blank" rel="noopener noreferrer">
      {name}
    </a>
  );
}
