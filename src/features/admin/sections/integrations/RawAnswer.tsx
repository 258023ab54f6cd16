import { Textarea } from '@mantine/core';
import styles from './integrations.module.css';

interface RawAnswerProps {
  /** Whose answer it is, for screen readers. */
  label: string;
  placeholder?: string;
  value: string;
}

/** An answer to read and to copy, as it came. */
export function RawAnswer({ label, placeholder = 'Ответ API появится здесь...', value }: RawAnswerProps) {
  return (
    <Textarea
      readOnly
      aria-label={label}
      className={styles.raw}
      resize="vertical"
      rows={6}
      spellCheck={false}
      placeholder={placeholder}
      value={value}
    />
  );
}
