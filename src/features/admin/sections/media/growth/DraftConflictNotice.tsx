import { Button } from '@mantine/core';
import styles from './draftParts.module.css';

/** A field of both versions, as people read it. */
export interface DraftDifference {
  label: string;
  server: string;
  draft: string;
}

interface DraftConflictNoticeProps {
  fields: readonly DraftDifference[];
  disabled: boolean;
  /** The draft is to replace what is on the server. */
  onAccept: () => void;
}

/** Somebody else has saved the record under the draft: shows what differs, and lets the reader decide. */
export function DraftConflictNotice({ fields, disabled, onAccept }: DraftConflictNoticeProps) {
  const different = fields.filter(({ server, draft }) => server !== draft);
  return (
    <div className={styles.conflict} role="alert">
      <h4>На сервере появилась новая версия</h4>
      <p>Сверьте изменения команды со своим черновиком. Можно отредактировать поля выше или отменить свои правки.</p>
      {different.length > 0 && (
        <dl>
          {different.map(({ label, server, draft }) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>
                <small>Сейчас на сервере</small>
                {server || 'Не заполнено'}
              </dd>
              <dd>
                <small>Ваш черновик</small>
                {draft || 'Не заполнено'}
              </dd>
            </div>
          ))}
        </dl>
      )}
      <Button
        variant="default"
        h="auto"
        py="xs"
        disabled={disabled}
        data-one-press
        onClick={onAccept}
        styles={{ label: { whiteSpace: 'normal' } }}
      >
        Сверил изменения — оставить мой вариант
      </Button>
      <p>После этого нажмите «Сохранить». До сохранения серверная версия не изменится.</p>
    </div>
  );
}
