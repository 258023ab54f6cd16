/*
 * Draws the editor of one material from the state and actions that useContentEditor returns. Until
 * the material is there it shows a spinner or the load error; after that come the text fields, the
 * channels, the save and preview buttons, the queue of checks and drafts, the publication and the
 * history. They all stand inside one BusyFields, which is locked during the editor's own actions
 * and also while the queue works, because the queue may replace the draft being typed.
 */
import { Button, Textarea } from '@mantine/core';
import { toggled } from '@/lib/lists/toggled';
import { BusyFields } from '@/ui/forms/BusyFields';
import { CheckBox } from '@/ui/forms/CheckBox';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { BusyButton } from '../../../controls/BusyButton';
import { MEDIA_CHANNELS } from '../mediaChannels';
import { ArticleComparison } from './ArticleComparison';
import { ContentFactoryPanel } from './ContentFactoryPanel';
import { type ArticleField, articleText, CONTENT_EDITOR_FIELDS } from './contentEditorApi';
import styles from './editor.module.css';
import { PublicationPart } from './PublicationPart';
import { RevisionHistory } from './RevisionHistory';
import { type ContentEditorProps, useContentEditor } from './useContentEditor';

/**
 * Fields that get the long style. The others keep the default width of the grid.
 */
const WHOLE_ROWS: readonly ArticleField[] = ['source_notes', 'body_markdown', 'telegram_teaser'];

/** Writes one material, has it checked and puts it on the site. */
export function ContentEditorPanel(props: ContentEditorProps) {
  // The one source of state here. The publication and history parts receive this same object, so
  // an action started in them locks the text fields as well.
  const editor = useContentEditor(props);
  const { work, loadError, dirty, previewOpen, busyKey, error } = editor;
  // Decides by the material and not by the error: a load error replaces the editor only while
  // there is no material to show, so it cannot wipe out text being edited.
  if (!work) {
    // No material and no error means that the load is still going on.
    if (!loadError) return <Spinner label="Загружаем редактор…" />;
    return <InlineErrorAlert message={loadError} retryText="Повторить" onRetry={editor.loadAgain} />;
  }
  // plan is the draft as it stands in the fields, with unsaved edits; server is what the back end
  // last gave. The version numbers shown come from server, since an edit has no revision of its
  // own until it is saved.
  const { plan, server } = work;
  // Empty as long as the material has not been published. Otherwise it holds the published
  // revision and a snapshot of its texts, with which the preview compares the draft.
  const { publication } = server;
  return (
    <div className={styles.editor}>
      <p>
        Рабочая версия {server.plan.revision}.{' '}
        {publication
          ? `На сайте опубликована версия ${publication.revision}. Правки не меняют её до публикации.`
          : 'На сайте ещё не опубликовано.'}
      </p>
      {error && (
        <div className={styles.error}>
          <FormError>{error}</FormError>
        </div>
      )}
      <BusyFields className={styles.content} busy={busyKey !== null || editor.queueBusy}>
        <legend>Содержание</legend>
        <div className={styles.fields}>
          {CONTENT_EDITOR_FIELDS.map(({ field, label, rows }) => (
            <Textarea
              key={field}
              className={WHOLE_ROWS.includes(field) ? styles.long : undefined}
              label={label}
              rows={rows}
              resize="vertical"
              value={articleText(plan, field)}
              onChange={(event) => editor.setText(field, event.currentTarget.value)}
            />
          ))}
        </div>
        <fieldset className={styles.channels}>
          <legend>Каналы подготовки материала</legend>
          {MEDIA_CHANNELS.map(({ id, label }) => (
            <CheckBox
              key={id}
              checked={plan.channels.includes(id)}
              onChange={() => editor.setChannels([...toggled(plan.channels, id)])}
            >
              {label}
            </CheckBox>
          ))}
        </fieldset>
        <p>
          Сайт: {publication ? 'опубликован' : 'не опубликован'}. Остальные выбранные каналы: подготовка текста,
          отправка не выполнялась.
        </p>
        <div className={styles.buttons}>
          <BusyButton
            busy={busyKey === 'save'}
            disabled={!dirty}
            onClick={() => void editor.act({ action: 'save', plan })}
          >
            Сохранить черновик
          </BusyButton>
          <Button variant="default" aria-expanded={previewOpen} onClick={editor.togglePreview}>
            Предпросмотр и изменения
          </Button>
          <BusyButton variant="default" busy={busyKey === 'reload'} onClick={editor.reload}>
            Обновить с сервера
          </BusyButton>
        </div>
        {previewOpen && <ArticleComparison plan={plan} published={publication?.snapshot} />}
        <ContentFactoryPanel {...props} revision={server.plan.revision} dirty={dirty} onWork={editor.workOnQueue} />
        <PublicationPart editor={editor} server={server} />
        <RevisionHistory editor={editor} server={server} />
      </BusyFields>
    </div>
  );
}
