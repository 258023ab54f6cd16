/*
 * Closes the editor with a list of pending changes, the journal of earlier ones and the buttons to
 * save or cancel. Everything comes from the editor object: the diff lines arrive as finished text,
 * and the journal has a load state of its own, separate from the saving. ChangeJournal draws the
 * filter and the entries, while JournalState explains what stands in their place or above them.
 */
import { Button, TextInput } from '@mantine/core';
import { formatShortDateTime } from '@/lib/dates/format';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { useScrollBox } from '@/ui/useScrollBox';
import { BusyButton } from '../../controls/BusyButton';
import styles from './UserPermissionsEditor.module.css';
import type { UserEditor } from './useUserPermissionsEditor';

interface UserEditorReviewProps {
  editor: UserEditor;
}

/** What will change, what has been changed before, and the decision. */
export function UserEditorReview({ editor }: UserEditorReviewProps) {
  const { editorDiffItems, editorBusy, editorError } = editor;
  // Each diff line is its own key, so the lines must differ from one another. The footer shows
  // only errors of a save; those of other actions appear in the header. Saving is locked while any
  // action runs, but cancelling stays possible.
  return (
    <>
      <div className={styles.review}>
        <div>
          <h4>Дифф перед сохранением</h4>
          {editorDiffItems.length === 0 && <p className={styles.quiet}>Изменений нет</p>}
          <ul className={styles.changes}>
            {editorDiffItems.map((item) => (
              <li key={item}>{item}</li>
            ))}
          </ul>
        </div>
        <ChangeJournal editor={editor} />
      </div>
      <footer className={styles.footer}>
        <div className={styles.failure}>
          {editorError?.action === 'save' && <FormError>{editorError.text}</FormError>}
        </div>
        <div className={styles.actions}>
          <BusyButton
            busy={editorBusy === 'save'}
            disabled={editorBusy !== null}
            onClick={() => void editor.handleSaveUserPermissions()}
          >
            Сохранить
          </BusyButton>
          <Button variant="default" aria-label="Отмена редактирования прав" onClick={editor.closePermissionsEditor}>
            Отмена
          </Button>
        </div>
      </footer>
    </>
  );
}

function ChangeJournal({ editor }: UserEditorReviewProps) {
  // The journal holds the load and its full data; userChangeEntries are those that remain after
  // the filter, and they are what is listed.
  const { journal, userChangeEntries, userChangeQuery, setUserChangeQuery } = editor;
  // Its result is spread onto the list element, so it applies only while the list is drawn.
  const box = useScrollBox<HTMLUListElement>('Журнал изменений пользователя', 'list');
  // The filter stays in place in every state, so a text that matches nothing can be changed.
  // Entries are hidden during a load but remain under an error, where the alert marks them as
  // stale.
  return (
    <div>
      <div className={styles.journalHead}>
        <h4>Журнал изменений пользователя</h4>
        <TextInput
          type="search"
          placeholder="Фильтр по логину"
          aria-label="Фильтр по логину"
          autoComplete="off"
          value={userChangeQuery}
          onChange={(event) => setUserChangeQuery(event.currentTarget.value)}
        />
      </div>
      <JournalState editor={editor} />
      {!journal.loading && userChangeEntries.length > 0 && (
        <ul {...box} className={styles.journal}>
          {userChangeEntries.map((entry) => (
            <li key={entry.id}>
              {formatShortDateTime(entry.created_at, { seconds: true })} · {entry.action}
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

/**
 * The order of the tests matters: loading hides an error, and an error goes before the texts about
 * an empty list, so a failed load is not taken for an empty journal.
 */
function JournalState({ editor: { journal, userChangeEntries } }: UserEditorReviewProps) {
  const { data, loading, error, reload } = journal;
  if (loading) return <p className={styles.quiet}>Загрузка…</p>;
  if (error) {
    return (
      <InlineErrorAlert message={error} stale={userChangeEntries.length > 0} retryText="Повторить" onRetry={reload} />
    );
  }
  // Entries are drawn by ChangeJournal, so there is nothing to explain.
  if (userChangeEntries.length > 0) return null;
  // Reached only with no entries to list. Twelve loaded entries of which none match give the text
  // about the filter; an empty or absent answer gives the one about no entries yet.
  return <p className={styles.quiet}>{data && data.length > 0 ? 'Нет записей по фильтру' : 'Пока нет записей'}</p>;
}
