import { asText, type WireRecord } from '@/lib/wire/record';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './parcel.module.css';

const TITLE = 'Отладка АПП';

/** The last attempt to fetch an act; the password in it is masked. */
export function WbActDebugModal({ payload, onClose }: { payload: WireRecord; onClose: () => void }) {
  return (
    <ModalDialog title={TITLE} onClose={onClose}>
      <DialogHead title={TITLE} onClose={onClose} />
      <p>{asText(payload.at)}</p>
      <pre className={`${styles.record} allow-text-select`}>{JSON.stringify(payload, null, 2)}</pre>
    </ModalDialog>
  );
}
