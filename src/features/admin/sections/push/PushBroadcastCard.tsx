/*
 * Lets an administrator write a notification, look at its audience, try the send as a dry run and
 * then send it. The state and the requests are in `usePushBroadcast`; the card spreads what it
 * returns over the groups of fields and the send controls, so all of them work on one draft.
 * Preview and result appear below the buttons and are scrolled into view, unless the user has
 * moved on to another card.
 */
import { Button, NativeSelect, Textarea, TextInput } from '@mantine/core';
import { useEffect, useRef } from 'react';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { Hint } from '../../controls/Hint';
import { AudienceFields } from './AudienceFields';
import { PUSH_LINKS } from './broadcast';
import styles from './broadcast.module.css';
import { AudiencePreview, SendResult } from './broadcastAnswers';
import { SendControls } from './SendControls';
import { type PushBroadcast, usePushBroadcast } from './usePushBroadcast';
import type { PushCardProps } from './useReportedLoad';

/** A notification written and sent by hand. */
export function PushBroadcastCard({ adminToken, onError }: PushCardProps) {
  const broadcast = usePushBroadcast(adminToken, onError);
  // `sending` names the send under way, 'check' for the dry run, and is null when there is none. A
  // preview does not wait for a send, but a check does.
  const { ready, preview, previewing, result, sending } = broadcast;
  const answers = useRef<HTMLDivElement>(null);
  // They come below the buttons, where a low window shows nothing.
  useEffect(() => {
    const place = answers.current;
    // With nothing focused this is the body, which counts as still being here. The parent of the
    // answers holds all the fields and buttons of this card, so a focus in the title field of
    // another card is outside it, and the page stays where it is.
    const focused = document.activeElement;
    // Somebody may be writing in another card by now.
    const isElsewhere = focused !== document.body && !place?.parentElement?.contains(focused);
    // 'nearest' scrolls no further than needed, and not at all when the answer is already in view.
    // When both answers have been cleared there is nothing to show.
    if ((preview || result) && !isElsewhere) place?.scrollIntoView({ block: 'nearest' });
  }, [preview, result]);
  // The status element is there even while it is empty: a screen reader announces what is put into
  // such an element later, but may miss one that arrives together with its text.
  return (
    <ConsoleCard
      title="Push-уведомления"
      note="Ручная рассылка push в Android-приложение QUARN. Получат только пользователи с активным FCM-токеном."
    >
      <div className={styles.form}>
        <AudienceFields {...broadcast} />
        <MessageFields {...broadcast} />
        <div className={styles.buttons}>
          <BusyButton
            variant="default"
            busy={previewing}
            disabled={!ready}
            onClick={() => void broadcast.showPreview()}
          >
            Предпросмотр
          </BusyButton>
          <BusyButton
            variant="default"
            busy={sending === 'check'}
            disabled={!ready || sending !== null}
            onClick={() => void broadcast.checkSend()}
          >
            Проверка (dry run)
          </BusyButton>
          <SendControls {...broadcast} />
        </div>
        <div ref={answers} role="status" className={styles.answers}>
          {preview && <AudiencePreview preview={preview} />}
          {result && <SendResult result={result} />}
        </div>
      </div>
    </ConsoleCard>
  );
}

/**
 * Title and text go through `changeText`, the link through `change` and the limit through
 * `setLimitText`. They are not interchangeable: a text written after a send begins another
 * message, which may end the event of the former one.
 */
function MessageFields({ draft, change, changeText, setLimitText, announceNewVersion }: PushBroadcast) {
  // The template button is a switch: pressed a second time it turns the event back to 'broadcast'.
  const isNewVersion = draft.event === 'app_update';
  return (
    <fieldset className={styles.group}>
      <legend>Сообщение</legend>
      <div className={styles.ready}>
        <Button
          variant={isNewVersion ? 'light' : 'default'}
          size="xs"
          aria-pressed={isNewVersion}
          onClick={announceNewVersion}
        >
          Шаблон: новая версия
        </Button>
        {isNewVersion && (
          <Hint>Событие app_update — получат только с включённым пунктом «Новая версия приложения»</Hint>
        )}
      </div>
      <div className={styles.fields}>
        <TextInput
          label="Заголовок"
          placeholder="Заголовок"
          value={draft.title}
          onChange={(event) => changeText({ title: event.currentTarget.value })}
        />
        <NativeSelect
          label="Ссылка в приложении"
          data={PUSH_LINKS}
          value={draft.url}
          onChange={(event) => change({ url: event.currentTarget.value })}
        />
        <TextInput
          label="Лимит получателей"
          placeholder="Лимит получателей (макс. 5000)"
          inputMode="numeric"
          autoComplete="off"
          value={draft.limitText}
          onChange={(event) => setLimitText(event.currentTarget.value)}
        />
      </div>
      <Textarea
        label="Текст"
        placeholder="Текст уведомления"
        rows={3}
        value={draft.body}
        onChange={(event) => changeText({ body: event.currentTarget.value })}
      />
    </fieldset>
  );
}
