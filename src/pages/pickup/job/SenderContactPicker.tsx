/*
 * Searches the directory for contacts of the chosen sender and hands the picked one to the parent.
 * Answers from the server are turned into complete PickupContact objects before they reach the
 * list, so the parent can put a pick straight into its form.
 */
import { BLANK_PICKUP_CONTACT } from '@/lib/pickup/jobData';
import type { PickupContact } from '@/lib/pickup/records';
import { asText, rowsOf } from '@/lib/wire/record';
import type { PickupCall } from '../pickupClient';
import { DirectorySearch } from './DirectorySearch';
import styles from './jobEditor.module.css';

interface SenderContactPickerProps {
  senderInn: string;
  call: PickupCall;
  /**
   * Gets a contact with all four fields as text; adding it to the existing contacts is left to the
   * parent.
   */
  onPick: (contact: PickupContact) => void;
}

/** People whom drivers have met at this sender's before. */
export function SenderContactPicker({ senderInn, call, onPick }: SenderContactPickerProps) {
  // The query is tied to the sender's INN, so without one there is nothing to search in.
  if (!senderInn) return null;
  // The INN as key makes React build the search anew for another sender, which drops the typed
  // text and the old results. A row without a purpose gets that of the blank contact, the same one
  // a row added by hand starts with.
  return (
    <div className={styles.picker}>
      <p className={styles.caption}>Из справочника контактных лиц отправителя</p>
      <DirectorySearch
        // What was found belongs to one sender.
        key={senderInn}
        label="Поиск контакта отправителя"
        placeholder="Имя или телефон"
        noneText="Контактов пока нет — сохраните забор с телефоном"
        find={async (q) =>
          rowsOf(await call({ action: 'directory', kind: 'sender_contact', sender_inn: senderInn, q })).map((row) => ({
            name: asText(row.name),
            phone: asText(row.phone),
            extension: asText(row.extension),
            purpose: asText(row.purpose) || BLANK_PICKUP_CONTACT.purpose,
          }))
        }
        textOf={({ name, phone, extension }) => `${name || 'Без имени'} · ${phone}${extension && ` доб. ${extension}`}`}
        onPick={onPick}
      />
    </div>
  );
}
