/*
 * Draws the phone and the name of a contact side by side; both values live with the parent, and
 * edits go straight up through the two setters.
 */
import { TextInput } from '@mantine/core';
import { RuPhoneInput } from '../forms/RuPhoneInput';
import styles from './orders.module.css';

interface PartyContactFieldsProps {
  /**
   * Held as RuPhoneInput reports it, unfinished numbers included: typing 8900 leaves "+7 (900)".
   */
  phone: string;
  setPhone: (phone: string) => void;
  contactName: string;
  setContactName: (name: string) => void;
}

/** Whom the driver meets at a new address. */
export function PartyContactFields({ phone, setPhone, contactName, setContactName }: PartyContactFieldsProps) {
  return (
    <div className={styles.pair}>
      <RuPhoneInput
        label="Телефон"
        placeholder="+7 (___) ___-__-__"
        autoComplete="off"
        value={phone}
        onChange={setPhone}
      />
      <TextInput
        label="ФИО контактного лица"
        placeholder="Иванов Иван Иванович"
        autoComplete="off"
        value={contactName}
        onChange={(event) => setContactName(event.currentTarget.value)}
      />
    </div>
  );
}
