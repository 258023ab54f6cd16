/*
 * Puts a camera button on a shipment and, once pressed, a dialog with the driver's pickup photos.
 * The component that loads the photos is mounted only while the dialog is open, so closing the
 * dialog also ends a request that is still running. The open state lives in the button, and the
 * dialog changes it through its close callbacks.
 */
import { IconCamera } from '@tabler/icons-react';
import { useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { IconButton } from '@/ui/IconButton';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { PickupPhotoList } from '@/ui/pickup/PickupPhotoList';
import styles from './CargoPickupPhotoButton.module.css';
import { fetchPickupPhotos } from './pickupPhotos';

interface CargoPickupPhotoButtonProps {
  item: Perevozka;
  auth: AuthRecord;
  className?: string;
}

const TITLE = 'Фото забора от водителя';

export function CargoPickupPhotoButton({ item, auth, className }: CargoPickupPhotoButtonProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <IconButton
        title={TITLE}
        aria-label={isOpen ? 'Скрыть фото забора' : 'Показать фото забора от водителя'}
        aria-expanded={isOpen}
        className={className}
        onClick={() => setIsOpen(!isOpen)}
      >
        <IconCamera size={20} stroke={1.75} />
      </IconButton>
      {/* Outside the button's surroundings, whose colours and sizes it would inherit. */}
      {isOpen &&
        createPortal(
          <ModalDialog title={TITLE} onClose={() => setIsOpen(false)} className={styles.gallery}>
            <DialogHead title={TITLE} onClose={() => setIsOpen(false)} />
            <PickupPhotos item={item} auth={auth} />
          </ModalDialog>,
          document.body,
        )}
    </>
  );
}

function PickupPhotos({ item, auth }: { item: Perevozka; auth: AuthRecord }) {
  const request = useRef<AbortController>(null);
  // Each load aborts the one before it and puts a fresh controller into the ref, so at most one
  // request of this dialog is wanted at a time.
  const load = useLatestLoad(() => {
    request.current?.abort();
    request.current = new AbortController();
    return fetchPickupPhotos(item, auth, request.current.signal);
  }, []);
  // The ref is read at unmount, not when the effect is set up, so it is the latest controller that
  // gets aborted.
  useEffect(() => () => request.current?.abort(), []);
  return <PickupPhotoList load={load} />;
}
