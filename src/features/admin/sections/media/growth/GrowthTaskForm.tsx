import { NativeSelect, Textarea, TextInput } from '@mantine/core';
import { useFocusKeptWhile } from '@/ui/useFocusKeptWhile';
import { DraftConflictNotice } from './DraftConflictNotice';
import { DraftButtons, DraftFeedback } from './draftParts';
import form from './draftParts.module.css';
import type { DraftEditor, GrowthTaskDraft } from './growthDrafts';
import { GROWTH_TASK_STATUSES, type GrowthTask, taskStatusLook } from './growthModel';

interface GrowthTaskFormProps {
  editor: DraftEditor<GrowthTaskDraft>;
  /** As the server has it. */
  saved: GrowthTask;
  readOnly: boolean;
  busy: boolean;
}

export function GrowthTaskForm({ editor, saved, readOnly, busy }: GrowthTaskFormProps) {
  const { shown, isConflict, edit } = editor;
  const isDone = shown.status === 'done';
  const locked = readOnly || busy;
  useFocusKeptWhile(busy);
  return (
    <form
      className={form.form}
      onSubmit={(event) => {
        event.preventDefault();
        if (!locked) void editor.save();
      }}
    >
      <fieldset disabled={locked}>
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
        {isConflict && (
          <DraftConflictNotice
            fields={[
              {
                label: 'Статус',
                server: taskStatusLook(saved.status).label,
                draft: taskStatusLook(shown.status).label,
              },
              { label: 'Ответственный', server: saved.owner, draft: shown.owner },
              { label: 'Заметки', server: saved.notes, draft: shown.notes },
              { label: 'Подтверждение', server: saved.evidence, draft: shown.evidence },
            ]}
            disabled={locked}
            onAccept={editor.keep}
          />
        )}
        <DraftButtons editor={editor} busy={busy} discardText="Отменить правки" />
      </fieldset>
      <DraftFeedback
        editor={editor}
        savedAt={saved.updated_at}
        restText={readOnly ? 'Доступен просмотр. Сохранение появится после настройки хранилища.' : undefined}
      />
    </form>
  );
}
