import { useState } from 'react';
import { isEmail } from '@/lib/format/email';
import { isFullPhone } from '@/lib/format/phone';
import { HALF_PHONE } from './calcForm';
import styles from './fieldFaults.module.css';

const PLACES = { root: styles.field, wrapper: styles.wrapper, error: styles.fault };

/**
 * Properties of a field that says what is wrong once it has been left, not while it is filled in for the first time.
 * The text moves nothing, or the press that leaves the field would miss its target: keep 20 px free below the field.
 */
export function useFaultWhenLeft(fault: string | null) {
  const [left, setLeft] = useState(false);
  return { error: left && fault, onBlur: () => setLeft(true), classNames: PLACES };
}

/** Why this is no e-mail address to write to, or null. */
export function emailFault(email: string): string | null {
  if (isEmail(email)) return null;
  return email.trim() ? 'Нужен адрес вида name@company.ru' : 'Укажите email';
}

/** Why this is no phone number to call, or null. */
export function phoneFault(phone: string): string | null {
  if (isFullPhone(phone)) return null;
  return phone ? HALF_PHONE : 'Укажите телефон';
}
