/*
 * Lists the versions in the server's order and offers each as a new draft. A restore runs through
 * `act`, and its answer refills both the editor and this list.
 */
import { Button } from '@mantine/core';
import { formatShortDateTime } from '@/lib/dates/format';
import type { ContentEditorState } from './contentEditorApi';
import styles from './editor.module.css';
import type { ContentEditor } from './useContentEditor';

interface RevisionHistoryProps {
  editor: ContentEditor;
  server: ContentEditorState;
}

/**
 * Unsaved edits block a restore because its answer would replace them. The current version has
 * nothing to restore: with `plan.revision` 5, row 5 is disabled and row 4 is not.
 */
export function RevisionHistory({ editor: { dirty, act }, server: { plan, revisions } }: RevisionHistoryProps) {
  return (
    <section className={styles.part}>
      <h3>История версий</h3>
      <ul className={styles.revisions}>
        {revisions.map(({ revision, actor, created_at }) => (
          <li key={revision}>
            <span>
              Версия {revision} · {actor} · {formatShortDateTime(created_at)}
            </span>
            <Button
              variant="default"
              size="xs"
              disabled={dirty || revision === plan.revision}
              aria-label={`Восстановить в черновик версию ${revision}`}
              data-one-press
              onClick={() => void act({ action: 'restore', revision })}
            >
              Восстановить в черновик
            </Button>
          </li>
        ))}
      </ul>
    </section>
  );
}
