/*
 * Draws one notification template as a list item that is either folded to its rendered text or
 * opened into fields with a preview. It keeps no state of its own: each keystroke or tick goes up
 * through onEdit as a partial change and comes back as a new template. While a save is running the
 * text fields turn read-only and the tick box is disabled, but folding still works.
 */
import { Button, Textarea, TextInput } from '@mantine/core';
import { formatShortDateTime } from '@/lib/dates/format';
import { CheckBox } from '@/ui/forms/CheckBox';
import type { PushTemplate } from './pushTemplates';
import { previewPushTemplate } from './renderPushMessage';
import { SAMPLE_CARGO_RECORD } from './templates';
import styles from './templates.module.css';

interface PushTemplateRowProps {
  template: PushTemplate;
  /**
   * Decided by the parent, which compares one expanded id with each template, so opening a row
   * closes the one that was open.
   */
  isExpanded: boolean;
  /** What is typed meanwhile would be lost with the answer. */
  saving: boolean;
  onToggle: () => void;
  /**
   * Carries just the field that changed, for example { enabled: false }; the parent adds the event
   * id that says which template it belongs to.
   */
  onEdit: (change: Partial<PushTemplate>) => void;
}

export function PushTemplateRow({ template, isExpanded, saving, onToggle, onEdit }: PushTemplateRowProps) {
  const { eventId, label, titleTemplate, bodyTemplate, enabled, updatedAt } = template;
  // Worked out from the template as it is being edited, so the preview follows unsaved typing. The
  // folded row uses its body, the open one its title as well.
  const preview = previewPushTemplate(template);
  return (
    <li>
      <div className={styles.row}>
        <div className={styles.event}>
          <strong>{label}</strong>
          <small>
            {eventId}
            {updatedAt && (
              <>
                {' · '}
                <span>изменён {formatShortDateTime(updatedAt)}</span>
              </>
            )}
          </small>
        </div>
        {!isExpanded && <p className={styles.body}>{preview.body}</p>}
        <CheckBox
          checked={enabled}
          disabled={saving}
          name={`Активен: ${label}`}
          onChange={(checked) => onEdit({ enabled: checked })}
        >
          Активен
        </CheckBox>
        <Button
          className={styles.toggle}
          variant="default"
          size="xs"
          aria-expanded={isExpanded}
          aria-label={`${isExpanded ? 'Свернуть' : 'Редактировать'}: ${label}`}
          onClick={onToggle}
        >
          {isExpanded ? 'Свернуть' : 'Редактировать'}
        </Button>
      </div>
      {isExpanded && (
        <div className={styles.fields}>
          <TextInput
            label="Заголовок"
            placeholder="Заголовок push"
            readOnly={saving}
            value={titleTemplate}
            onChange={(event) => onEdit({ titleTemplate: event.currentTarget.value })}
          />
          <Textarea
            label="Текст"
            placeholder="Текст уведомления"
            rows={3}
            readOnly={saving}
            value={bodyTemplate}
            onChange={(event) => onEdit({ bodyTemplate: event.currentTarget.value })}
          />
          <div className={styles.preview}>
            <h3>Предпросмотр (перевозка {SAMPLE_CARGO_RECORD.Number})</h3>
            <strong>{preview.title}</strong>
            <p>{preview.body}</p>
          </div>
        </div>
      )}
    </li>
  );
}
