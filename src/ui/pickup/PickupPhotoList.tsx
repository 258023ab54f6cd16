/*
 * Shows loaded pickup photos, or a spinner, an error with a button to try again, or a line saying
 * there are none. The pictures are built from their base64 data as data URLs, which serve both as
 * image source and as download address.
 */
import { Button } from '@mantine/core';
import type { Load } from '@/lib/async/latest';
import type { PickupPhoto } from '@/lib/pickup/photos';
import { Spinner } from '../Spinner';
import styles from './PickupPhotoList.module.css';

interface PickupPhotoListProps {
  load: Load<PickupPhoto[]>;
  /** Where it is given, a press on a picture saves it under this name; the first one is number 1. */
  fileName?: (number: number) => string;
}

export function PickupPhotoList({ load: { data, loading, error, reload }, fileName }: PickupPhotoListProps) {
  // Checked first: while loading runs, neither an error nor data is looked at.
  if (loading) return <Spinner height="small" label="Загрузка фотографий…" />;
  if (error) {
    return (
      <div className={styles.notice} role="alert">
        <p>{error}</p>
        <Button variant="default" onClick={reload}>
          Повторить
        </Button>
      </div>
    );
  }
  // Takes in missing data and an empty list alike, as a length of 0 is falsy too.
  if (!data?.length) return <p className={styles.notice}>Фотографии не найдены</p>;
  return data.map(({ contentType, base64 }, index) => {
    const number = index + 1;
    const address = `data:${contentType};base64,${base64}`;
    const picture = <img key={number} className={styles.photo} src={address} alt={`Фото забора ${number}`} />;
    if (!fileName) return picture;
    return (
      <a key={number} href={address} download={fileName(number)}>
        {picture}
      </a>
    );
  });
}
