import { IconFileText } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { useAction } from '@/lib/async/useAction';
import { photoName, storedClaimFile } from '@/lib/claims/claimFiles';
import type { ClaimDetail, ClaimDocument, ClaimPhoto, ClaimVideoLink } from '@/lib/claims/claimModel';
import { openStoredFile, type StoredFile, safeExternalUrl, saveStoredFile } from '@/lib/download/storedFile';
import { ClaimThumbnail } from '@/ui/claims/ClaimThumbnail';
import { FormError } from '@/ui/forms/FormError';
import styles from './claimCard.module.css';

/** More would push the decision out of sight. */
const MOST_PHOTOS = 12;

/** What the customer and the carrier have attached, to look at and to save. */
export function ClaimFiles({
  photos,
  documents,
  videoLinks,
}: Pick<ClaimDetail, 'photos' | 'documents' | 'videoLinks'>) {
  const { error, run } = useAction();
  const buttonsOf = (file: ClaimPhoto | ClaimDocument, name: string) => {
    const take = (hand: (stored: StoredFile) => Promise<void>) =>
      run('file', () => hand(storedClaimFile(file, name)), 'Не удалось открыть файл');
    return (
      <span className={styles.links}>
        <FileButton disabled={!file.base64} onClick={() => void take(openStoredFile)}>
          Открыть
        </FileButton>
        <FileButton disabled={!file.base64} onClick={() => void take(saveStoredFile)}>
          Скачать
        </FileButton>
      </span>
    );
  };
  return (
    <>
      {photos.length > 0 && (
        <div>
          <h4>Фото</h4>
          <ul className={styles.photos}>
            {photos.slice(0, MOST_PHOTOS).map((photo, place) => (
              <li key={photo.id ?? place}>
                <ClaimThumbnail photo={photo} />
                {buttonsOf(photo, photoName(photo))}
              </li>
            ))}
          </ul>
          {photos.length > MOST_PHOTOS && (
            <p className={styles.second}>
              Показаны первые {MOST_PHOTOS} из {photos.length}
            </p>
          )}
        </div>
      )}
      {documents.length > 0 && (
        <div>
          <h4>PDF</h4>
          <ul className={styles.chips}>
            {documents.map((document, place) => (
              <li key={document.id ?? place}>
                <IconFileText size={20} stroke={1.75} aria-hidden="true" />
                <span className={styles.name}>{document.fileName || 'Документ'}</span>
                {buttonsOf(document, document.fileName || 'document.pdf')}
              </li>
            ))}
          </ul>
        </div>
      )}
      {videoLinks.length > 0 && (
        <div>
          <h4>Видео-ссылки</h4>
          <ul className={styles.chips}>
            {videoLinks.map((link, place) => (
              <li key={link.id ?? place}>
                <VideoLink {...link} />
              </li>
            ))}
          </ul>
        </div>
      )}
      <FormError>{error}</FormError>
    </>
  );
}

interface FileButtonProps {
  disabled: boolean;
  onClick: () => void;
  children: ReactNode;
}

function FileButton(props: FileButtonProps) {
  return <button type="button" className={styles.link} {...props} />;
}

/** People type these addresses by hand. One that leads to no web page is shown as it is. */
function VideoLink({ url, title }: ClaimVideoLink) {
  const address = safeExternalUrl(url);
  return (
    <>
      <span className={styles.name}>
        {title || 'Видео'}
        {!address && <span className={styles.second}> {url}</span>}
      </span>
      {address && (
        <a className={styles.link} href={address} target="_blank" rel="noopener noreferrer">
          Открыть
        </a>
      )}
    </>
  );
}
