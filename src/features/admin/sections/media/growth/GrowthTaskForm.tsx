/*
 * Lets an admin edit the status, owner, notes and evidence of one growth task. The values shown
 * come from the draft editor and each change goes back through its `edit`, so the form keeps no
 * state of its own. `DraftForm` wraps the fields and does the sending, the locking and the
 * conflict handling.
 */
import { NativeSelect, Textarea, TextInput } from '@mantine/core';
import { DraftForm } from './draftParts';
import type { DraftEditor, GrowthTaskDraft } from './growthDrafts';
import { GROWTH_TASK_STATUSES, type GrowthTask, taskStatusLook } from './growthModel';

interface GrowthTaskFormProps {
  editor: DraftEditor<GrowthTaskDraft>;
  /** As the server has it. */
  saved: GrowthTask;
  readOnly: boolean;
  /**
   * Locks the fields as `readOnly` does, but also puts the save button into its busy state.
   */
  busy: boolean;
}

export function GrowthTaskForm({ editor, saved, readOnly, busy }: GrowthTaskFormProps) {
  const { shown, edit } = editor;
  // Read from the draft, not from `saved`: picking "done" makes the evidence required at once, and
  // the browser then holds back the submit while that field is empty, so `editor.save` is not
  // reached.
  const isDone = shown.status === 'done';
  // `versions` is passed on every render but appears only during a conflict; statuses go through
  // `taskStatusLook` so that labels are compared, not keys. `restText` has to be undefined when
  // editing is allowed, because any string would replace the date of the last save.
  return (
    <DraftForm
      editor={editor}
      locked={readOnly || busy}
      busy={busy}
      discardText="Отменить правки"
      savedAt={saved.updated_at}
      restText={readOnly ? 'Доступен просмотр. Сохранение появится после настройки хранилища.' : undefined}
      versions={[
        { label: 'Статус', server: taskStatusLook(saved.status).label, draft: taskStatusLook(shown.status).label },
        { label: 'Ответственный', server: saved.owner, draft: shown.owner },
        { label: 'Заметки', server: saved.notes, draft: shown.notes },
        { label: 'Подтверждение', server: saved.evidence, draft: shown.evidence },
      ]}
    >
      <NativeSelect
        label="Статус"
        value={shown.status}
        data={[...GROWTH_TASK_STATUSES].map(([value, { label }]) => ({ value, label }))}
        onChange={(event) => edit({ status: event.currentTarget.value })}
      />
      <TextInput
        label="Ответственный"
        placeholder="Имя или команда"
        maxLength={160}
        autoComplete="off"
        value={shown.owner}
        onChange={(event) => edit({ owner: event.currentTarget.value })}
      />
      <Textarea
        label="Заметки"
        placeholder="Решения, текущий шаг, причины блокировки"
        rows={3}
        maxLength={10_000}
        value={shown.notes}
        onChange={(event) => edit({ notes: event.currentTarget.value })}
      />
      <Textarea
        label={`Подтверждение результата${isDone ? ' · обязательно' : ''}`}
        placeholder="Ссылки, результаты проверки, путь к отчёту"
        rows={2}
        maxLength={10_000}
        required={isDone}
        withAsterisk={false}
        value={shown.evidence}
        onChange={(event) => edit({ evidence: event.currentTarget.value })}
      />
    </DraftForm>
  );
}
