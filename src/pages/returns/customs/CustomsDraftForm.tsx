/*
 * Draws the changeable texts of a customs paper as a row of fields and reports an edit as the
 * field's key with its new value. The form stores no texts: the parent owns them, takes the edit
 * through `onChange` and hands the new texts down again. A field's key decides its kind of input:
 * free text, a masked number or a date. The date input is exported because the head of an
 * instruction uses it too.
 */
import type { SpecificationDraft } from '@/lib/returns/types';
import { MaskedInput } from '@/ui/forms/MaskedInput';
import styles from './customs.module.css';
import { fieldDate, syncTitleDates, withFieldDate } from './customsTexts';
import { InlineTextField } from './InlineTextField';
import { RuDateField } from './RuDateField';
import { todayRu } from './ruDates';
import { editTdNumber, TD_NUMBER_PLACEHOLDER, tdNumberDisplay } from './tdNumber';

type DraftField = keyof SpecificationDraft;

/**
 * `Field` ties the callback to the listed keys: a form whose `fields` lack 'headerTd' takes an
 * `onChange` that need not know of it.
 */
interface CustomsDraftFormProps<Field extends DraftField> {
  /** In the order of the form. */
  fields: readonly Field[];
  texts: SpecificationDraft;
  onChange: (field: Field, value: string) => void;
}

/** The texts of «Спецификация» or «Проформа» that can be changed. */
export function CustomsDraftForm<Field extends DraftField>({ fields, texts, onChange }: CustomsDraftFormProps<Field>) {
  return (
    <div className={styles.fields}>
      {fields.map((field) => (
        <CustomsDraftField
          key={field}
          field={field}
          value={texts[field] ?? ''}
          fts={texts.fts}
          onChange={(value) => onChange(field, value)}
        />
      ))}
    </div>
  );
}

interface CustomsDraftFieldProps {
  field: DraftField;
  value: string;
  /** Its date is that of the title. */
  fts: string | undefined;
  onChange: (value: string) => void;
}

function CustomsDraftField({ field, value, fts, onChange }: CustomsDraftFieldProps) {
  switch (field) {
    case 'productEaeu':
      return <InlineTextField label="ТОВАР ЕАЭС" value={value} onChange={onChange} />;
    case 'zpu':
      return <InlineTextField label="01 ЗПУ №" value={value} onChange={onChange} />;
    // The title is shown after its dates were brought in line with `fts`, so it can differ from
    // the stored title. This field writes nothing back until somebody types in it.
    case 'title':
      return (
        <InlineTextField
          wide
          label="Заголовок"
          name="Заголовок документа"
          value={syncTitleDates(value, fts)}
          onChange={onChange}
        />
      );
    // Where `tdNumberDisplay` gives an empty string, the raw value is shown, so a stored text does
    // not vanish from the field.
    case 'headerTd':
      return (
        <div className={styles.field}>
          <span aria-hidden="true">ТД в шапке</span>
          <MaskedInput
            aria-label="ТД в шапке"
            placeholder={TD_NUMBER_PLACEHOLDER}
            inputMode="numeric"
            value={tdNumberDisplay(value) || value}
            edit={editTdNumber}
            onChange={onChange}
          />
        </div>
      );
    case 'exportPermit':
    // Today's date is shown when the text holds none, but that alone stores nothing: the text
    // changes when a date is picked. For 'exportPermit' the old text goes into `withFieldDate`
    // along with the date. For 'fts' it is left out, so the new text comes from the date alone.
    case 'fts': {
      // For 'fts' the visible label becomes "02 ФТС № от" and the accessible name "02 ФТС №:
      // дата"; for 'exportPermit' they are "ВЫВОЗ" and "ВЫВОЗ: дата".
      const label = field === 'fts' ? '02 ФТС №' : 'ВЫВОЗ';
      return (
        <InlineDateField
          label={field === 'fts' ? `${label} от` : label}
          name={`${label}: дата`}
          value={fieldDate(field, value) ?? todayRu()}
          onChange={(date) => onChange(withFieldDate(field, field === 'fts' ? '' : value, date))}
        />
      );
    }
  }
}

interface InlineDateFieldProps {
  label: string;
  name: string;
  value: string;
  onChange: (date: string) => void;
}

/** A paper can't be without its date: a cleared field hands nothing over. */
export function InlineDateField({ label, name, value, onChange }: InlineDateFieldProps) {
  return (
    <div className={styles.field}>
      <span aria-hidden="true">{label}</span>
      <RuDateField aria-label={name} value={value} onChange={(date) => date && onChange(date)} />
    </div>
  );
}
