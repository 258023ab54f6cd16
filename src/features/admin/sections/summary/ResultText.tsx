import { FormError } from '@/ui/forms/FormError';
import styles from './summary.module.css';

interface ResultTextProps {
  message: { text: string; failed: boolean } | null;
}

/** How an action ended. The back end words some results itself: one that speaks of an error is no success. */
export function ResultText({ message }: ResultTextProps) {
  const isFailure = message !== null && (message.failed || message.text.includes('Ошиб'));
  return (
    <>
      <FormError>{isFailure ? message.text : null}</FormError>
      <p role="status" className={styles.success}>
        {!isFailure && message?.text}
      </p>
    </>
  );
}
