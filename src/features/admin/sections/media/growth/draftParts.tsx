import { Button } from '@mantine/core';
import { IconDeviceFloppy } from '@tabler/icons-react';
import { FormError } from '@/ui/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import styles from './draftParts.module.css';
import type { DraftEditor } from './growthDrafts';
import { formatProgramDate } from './growthModel';

/** As much of an editor as its buttons and its last line need, whatever it edits. */
type AnyEditor = Pick<DraftEditor<never>, 'isEdited' | 'isConflict' | 'outcome' | 'discard'>;

interface DraftButtonsProps {
  editor: AnyEditor;
  busy: boolean;
  discardText: string;
}

export function DraftButtons({ editor, busy, discardText }: DraftButtonsProps) {
  const { isEdited, isConflict, discard } = editor;
  return (
    <div className={styles.buttons}>
      <BusyButton
        type="submit"
        busy={busy}
        busyText="Сохраняем…"
        disabled={!isEdited || isConflict}
        leftSection={<IconDeviceFloppy size={16} stroke={2} aria-hidden="true" />}
      >
        Сохранить
      </BusyButton>
      {isEdited && (
        <Button variant="default" onClick={discard}>
          {discardText}
        </Button>
      )}
    </div>
  );
}

interface DraftFeedbackProps {
  editor: AnyEditor;
  savedAt: string;
  /** In place of the time of the last save. */
  restText?: string;
}

/** Where the record stands between the last save and the next one. */
export function DraftFeedback({ editor, savedAt, restText }: DraftFeedbackProps) {
  const { outcome, isEdited } = editor;
  return (
    <div className={styles.feedback} aria-live="polite">
      {typeof outcome === 'object' ? (
        <FormError>{outcome.error}</FormError>
      ) : outcome === 'saved' ? (
        <p className={styles.saved}>Сохранено на сервере</p>
      ) : (
        <p>{isEdited ? 'Есть несохранённые изменения' : (restText ?? `Обновлено: ${formatProgramDate(savedAt)}`)}</p>
      )}
    </div>
  );
}
