/*
 * Guards the step from saved version to public article. The editor supplies the local conditions
 * (no unsaved edits, preview open, box ticked) and the server state supplies its errors; the
 * button works only when all of them agree. A press sends `publish` through `act`, whose answer
 * replaces the state and clears the tick.
 */
import { CheckBox } from '@/ui/forms/CheckBox';
import { BusyButton } from '../../../controls/BusyButton';
import type { ContentEditorState } from './contentEditorApi';
import styles from './editor.module.css';
import type { ContentEditor } from './useContentEditor';

interface PublicationPartProps {
  editor: ContentEditor;
  server: ContentEditorState;
}

/** Puts the saved version on the site, once somebody has seen and checked it. */
export function PublicationPart({ editor, server: { errors, publication } }: PublicationPartProps) {
  const { dirty, previewOpen, reviewed, setReviewed, busyKey, act } = editor;
  // The tick cannot carry over to another text, because the editor clears `reviewed` on each edit
  // and each state it takes from the server. Closing the preview blocks the button but keeps the
  // tick.
  const isReady = !dirty && previewOpen && reviewed && errors.length === 0;
  return (
    <section className={styles.part} aria-label="Публикация">
      <p role="status" className={styles.obstacle}>
        {obstacle(editor, errors)}
      </p>
      <CheckBox checked={reviewed} disabled={dirty} onChange={setReviewed}>
        Проверил(а) предпросмотр, источники и факты сохранённой версии
      </CheckBox>
      <div className={styles.buttons}>
        <BusyButton
          h="auto"
          mih="var(--q-control)"
          styles={{ label: { whiteSpace: 'normal', lineHeight: 1.3 } }}
          busy={busyKey === 'publish'}
          disabled={!isReady}
          onClick={() => void act({ action: 'publish' })}
        >
          Опубликовать сохранённую версию на сайт
        </BusyButton>
        {publication && (
          <a href={`/blog/${encodeURIComponent(publication.slug)}`} target="_blank" rel="noopener noreferrer">
            Открыть опубликованную статью
          </a>
        )}
      </div>
    </section>
  );
}

/**
 * Unsaved edits come first, since the errors describe the saved version and not the text being
 * written. An empty result leaves only the tick to be set.
 */
function obstacle({ dirty, previewOpen }: ContentEditor, errors: readonly string[]): string {
  if (dirty) return 'Сначала сохраните изменения.';
  if (errors.length > 0) return errors.join(' · ');
  return previewOpen ? '' : 'Перед публикацией откройте предпросмотр.';
}
