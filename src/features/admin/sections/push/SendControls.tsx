/*
 * Shows the send button or, once it is pressed, a question with a confirming and a cancelling
 * button in the same place. Whether the question is open, and whether a request is running, comes
 * from the broadcast state passed in as props. Any running request disables the buttons, while the
 * busy look is kept for the sending itself. Since the swap removes the pressed button, a hook
 * moves the focus on.
 */
import { Button } from '@mantine/core';
import { useEffect, useRef } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { BusyButton } from '../../controls/BusyButton';
import styles from './broadcast.module.css';
import type { PushBroadcast } from './usePushBroadcast';

/** The button that sends, and the question that takes its place. */
export function SendControls(broadcast: PushBroadcast) {
  const { ready, preview, limit, sending, confirming, askToSend, cancelSend } = broadcast;
  const place = useFocusAfterChange(confirming);
  return (
    <div ref={place} className={styles.sending} data-confirming={confirming}>
      {confirming ? (
        <>
          <div id="push-question">
            <p>Подтвердите отправку push {preview && `(${formatWhole(preview.withToken)} получателей)`}</p>
            {preview && preview.withToken > limit && (
              <p className={styles.warning}>Лимит: получат только {formatWhole(limit)}</p>
            )}
          </div>
          <BusyButton
            color="red"
            busy={sending === 'send'}
            disabled={!ready || sending !== null}
            aria-describedby="push-question"
            onClick={() => void broadcast.send()}
          >
            Да, отправить
          </BusyButton>
          <Button variant="default" disabled={sending !== null} aria-describedby="push-question" onClick={cancelSend}>
            Отмена
          </Button>
        </>
      ) : (
        <Button disabled={!ready || sending !== null} onClick={askToSend}>
          Отправить
        </Button>
      )}
    </div>
  );
}

/** The button that was pressed goes with the change: the keyboard finds the last one of those that have come. */
function useFocusAfterChange(confirming: boolean) {
  const place = useRef<HTMLDivElement>(null);
  // Starts equal to the current value, so the first render does not take the focus.
  const before = useRef(confirming);
  useEffect(() => {
    // Browsers fall back to the body when the focused element is removed; a focus that is
    // elsewhere by now is left alone.
    if (before.current !== confirming && document.activeElement === document.body) {
      // While the question is open the last button is the cancelling one, so pressing Enter twice
      // does not send.
      place.current?.querySelector<HTMLElement>('button:last-of-type')?.focus();
    }
    // Has to follow the comparison, which needs the value from before the change.
    before.current = confirming;
  }, [confirming]);
  return place;
}
