import { Button } from '@mantine/core';
import { IconDeviceFloppy } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import { DraftConflictNotice, type DraftDifference } from './DraftConflictNotice';
import styles from './draftParts.module.css';
import type { DraftEditor } from './growthDrafts';
import { formatProgramDate } from './growthModel';

/** As much of an editor as the form around its fields needs, whatever it edits. */
type AnyEditor = Pick<DraftEditor<never>, 'isEdited' | 'isConflict' | 'outcome' | 'discard' | 'keep' | 'save'>;

interface DraftButtonsProps {
  editor: AnyEditor;
  /** The save button tells of a save. */
  busy: boolean;
  discardText: string;
}

interface DraftFeedbackProps {
  editor: AnyEditor;
  savedAt: string | null;
  /** In place of the time of the last save. */
  restText?: string;
}

interface DraftFormProps extends DraftButtonsProps, DraftFeedbackProps {
  /** Nothing can be changed now. */
  locked: boolean;
  /** The saved record beside its draft. */
  versions: readonly DraftDifference[];
  /** The fields. */
  children: ReactNode;
}

/** Sends the draft of a record, and has it compared first when somebody else has saved the record. */
export function DraftForm({ locked, versions, children, ...props }: DraftFormProps) {
  const { editor, busy, discardText, savedAt, restText } = props;
  return (
    <form
      className={styles.form}
      onSubmit={(event) => {
        event.preventDefault();
        if (!locked) void editor.save();
      }}
    >
      <fieldset disabled={locked}>
        {children}
        {editor.isConflict && <DraftConflictNotice fields={versions} disabled={locked} onAccept={editor.keep} />}
        <DraftButtons editor={editor} busy={busy} discardText={discardText} />
      </fieldset>
      <DraftFeedback editor={editor} savedAt={savedAt} restText={restText} />
    </form>
  );
}

function DraftButtons({ editor, busy, discardText }: DraftButtonsProps) {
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
        <Button variant="default" data-one-press onClick={discard}>
          {discardText}
        </Button>
      )}
    </div>
  );
}

/** Where the record stands between the last save and the next one. */
function DraftFeedback({ editor, savedAt, restText }: DraftFeedbackProps) {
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
