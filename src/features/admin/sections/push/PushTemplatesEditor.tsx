/*
 * Lets an administrator edit the texts of automatic notifications and save them together. The
 * state lives in usePushTemplates: rows report edits and folding by event id, and one button saves
 * for the whole list. Beside the list stands a reference of the placeholders that a text may
 * contain. When there is nothing to edit, the list gives way to a spinner or to a failure with a
 * retry.
 */
import { Button } from '@mantine/core';
import { useIsMobile } from '@/lib/browser/media';
import { FormError } from '@/ui/forms/FormError';
import { Spinner } from '@/ui/Spinner';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { BACKEND_FOLDER, BACKEND_SERVER_NAME } from '../../deployment';
import { PushTemplateRow } from './PushTemplateRow';
import { TEMPLATE_PLACEHOLDERS } from './pushTemplates';
import styles from './templates.module.css';
import { type PushTemplatesState, usePushTemplates } from './usePushTemplates';
import type { PushCardProps } from './useReportedLoad';

/** The words of the notifications that are sent by themselves. */
export function PushTemplatesEditor({ adminToken, onError }: PushCardProps) {
  const editor = usePushTemplates(adminToken, onError);
  const { templates, notice, loading, saving, expandedId } = editor;
  // A running load counts as having no templates: it hides the rows and disables saving, even if
  // earlier templates are still in the state.
  const hasTemplates = !loading && templates.length > 0;
  return (
    <ConsoleCard
      title="Шаблоны push по статусам"
      note="Тексты автоматических push и Telegram по каждому событию. Переменные в фигурных скобках подставляются при отправке."
    >
      <div className={styles.editor}>
        <Placeholders />
        <div>
          {/* Stays in sight while somebody writes further down. */}
          <div className={styles.saving}>
            <BusyButton busy={saving} disabled={!hasTemplates} onClick={() => void editor.save()}>
              Сохранить
            </BusyButton>
            <p role="status">
              {editor.hasUnsavedChanges && !saving && 'Изменения не сохранены: отправляются прежние тексты.'}
            </p>
          </div>
          {notice && <p className="q-warning">{notice}</p>}
          {hasTemplates ? (
            <ul className={styles.templates}>
              {templates.map((template) => (
                <PushTemplateRow
                  key={template.eventId}
                  template={template}
                  isExpanded={template.eventId === expandedId}
                  saving={saving}
                  onToggle={() => editor.toggle(template.eventId)}
                  onEdit={(change) => editor.edit(template.eventId, change)}
                />
              ))}
            </ul>
          ) : (
            <NoTemplates {...editor} />
          )}
        </div>
      </div>
    </ConsoleCard>
  );
}

/** Folded on a phone, where it would keep the templates a whole page away. */
function Placeholders() {
  // React touches the open attribute only when this value changes, so a reader who folds or
  // unfolds the list by hand keeps that choice through later renders, until the screen crosses the
  // mobile boundary.
  return (
    <details className={styles.placeholders} open={!useIsMobile()}>
      <summary>Переменные шаблона</summary>
      <p>Вставляйте в текст в фигурных скобках — при отправке подставятся данные перевозки из 1С.</p>
      <ul>
        {TEMPLATE_PLACEHOLDERS.map(({ key, hint }) => (
          <li key={key}>
            <code className="allow-text-select">{`{${key}}`}</code> {hint}
          </li>
        ))}
      </ul>
    </details>
  );
}

/**
 * Loading is checked first, so an error left from an earlier attempt does not show during a new
 * one. A load that ends without an error but with an empty list also arrives here and gets the
 * general text.
 */
function NoTemplates({ loading, error, retry }: PushTemplatesState) {
  if (loading) return <Spinner height="small" label="Загрузка шаблонов…" />;
  return (
    <div className={styles.failure}>
      <FormError>{error ?? 'Шаблоны не загружены'}</FormError>
      {error && lacksMigration(error) && (
        <>
          <p>Если после обновления API ошибка сохраняется, на {BACKEND_SERVER_NAME} выполните:</p>
          <code className="allow-text-select">{MIGRATION_COMMAND}</code>
        </>
      )}
      <Button variant="default" onClick={retry}>
        Повторить
      </Button>
    </div>
  );
}

/**
 * Shown for copying, never run from here. "set -a" exports whatever .env defines until "set +a",
 * and the "&&" chain stops at the first step that fails, so psql does not start without the folder
 * or the settings.
 */
const MIGRATION_COMMAND = `cd ${BACKEND_FOLDER} && set -a && . ./.env && set +a && psql "$DATABASE_URL" -f migrations/095_push_notification_templates.sql`;

/** The failure looks as if the back end had no table for the templates yet. */
function lacksMigration(error: string): boolean {
  // Postgres reports a missing table as: relation "..." does not exist. The test is broad, since a
  // match merely adds the hint and the command below the error, which is shown either way.
  return error.includes('Internal server error') || /relation|бд/i.test(error);
}
