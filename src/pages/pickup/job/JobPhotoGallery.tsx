/*
 * Puts a photo count on a button that unfolds the photos beneath it. The fetching sits in a
 * component of its own that is mounted only while the gallery is open, so rendering the button
 * requests nothing.
 */
import { IconPhoto } from '@tabler/icons-react';
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { readPickupPhotos } from '@/lib/pickup/photos';
import { PickupPhotoList } from '@/ui/pickup/PickupPhotoList';
import type { PickupCall } from '../pickupClient';
import styles from './JobStatusTimeline.module.css';

interface JobPhotoGalleryProps {
  id: string;
  /**
   * Given by the caller and not counted from the fetched photos, so it can be shown before they
   * load.
   */
  count: number;
  call: PickupCall;
}

/** How many photos the driver took; they are heavy, so a press fetches them, and closing lets them go. */
export function JobPhotoGallery({ id, count, call }: JobPhotoGalleryProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button
        type="button"
        className={styles.count}
        title={`Фото забора (${count})`}
        aria-label={`Фото забора: ${count}`}
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <IconPhoto size={18} stroke={1.75} aria-hidden="true" />
        {count}
      </button>
      {isOpen && <JobPhotos id={id} call={call} />}
    </>
  );
}

function JobPhotos({ id, call }: Omit<JobPhotoGalleryProps, 'count'>) {
  // Another `id` or `call` loads again, so the caller should keep `call` the same function between
  // renders.
  const load = useLatestLoad(async () => readPickupPhotos(await call({ action: 'photos', id })), [id, call]);
  return (
    <div className={styles.photos}>
      <PickupPhotoList load={load} fileName={(number) => `pickup-${id}-${number}.jpg`} />
    </div>
  );
}
