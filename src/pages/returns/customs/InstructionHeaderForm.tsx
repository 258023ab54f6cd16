/*
 * Previews the three lines at the head of an instruction and puts the inputs for its number,
 * contract and dates below. It holds no state: `header` comes from the parent, an edit goes up
 * with the name of its field, and the header that comes back redraws both the preview and the
 * inputs.
 */
import { InlineDateField } from './CustomsDraftForm';
import styles from './customs.module.css';
import {
  type InstructionHeader,
  instructionCityLine,
  instructionContractLine,
  instructionTitleLine,
} from './customsTexts';
import { InlineTextField } from './InlineTextField';

interface InstructionHeaderFormProps {
  header: InstructionHeader;
  onChange: (field: keyof InstructionHeader, value: string) => void;
}

/** The head of an instruction as it will be printed, and what can be changed in it. */
export function InstructionHeaderForm({ header, onChange }: InstructionHeaderFormProps) {
  // Gives an input its value and callback in one spread, both bound to the same key. Thus
  // `field('date')` reads `header.date` and reports a change as `onChange('date', value)`.
  const field = (name: keyof InstructionHeader) => ({
    value: header[name],
    onChange: (value: string) => onChange(name, value),
  });
  return (
    <>
      <section className={styles.preview} aria-label="Предпросмотр шапки поручения">
        <strong>{instructionTitleLine(header)}</strong>
        <span>{instructionCityLine(header)}</span>
        <span>{instructionContractLine(header)}</span>
      </section>
      <div className={styles.fields}>
        <InlineTextField label="Поручение №" name="Номер поручения" inputMode="numeric" {...field('number')} />
        <InlineDateField label="Дата от" name="Дата поручения" {...field('date')} />
        <InlineTextField label="Договор №" name="Номер агентского договора" {...field('contractNumber')} />
        <InlineDateField label="Дата договора от" name="Дата агентского договора" {...field('contractDate')} />
      </div>
    </>
  );
}
