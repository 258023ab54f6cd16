/*
 * Shows one carrier instruction at a time: tabs to choose it, its head to edit and its rows. Which
 * instruction is shown, the texts and the state of the carriers' directory all belong to the
 * parent. An edit of the head is first sent through `entryFor`, which decides under which key it
 * is kept, and is then merged into the draft. Without an instruction to show, the tab explains
 * why.
 */
import type { InstructionDraft, TdDraft } from '@/lib/returns/types';
import { ulNumberOfId } from '@/lib/returns/ulNumbers';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { SectionTabs } from '@/ui/SectionTabs';
import { CustomsTableView } from './CustomsTableView';
import styles from './customs.module.css';
import { INSTRUCTION_TABLE_COLUMNS } from './customsTables';
import { INSTRUCTION_SHARED_KEY } from './customsTexts';
import { InstructionHeaderForm } from './InstructionHeaderForm';
import { type CustomsInstruction, contractKey, readWholeNumber } from './instructions';
import { ulTabs } from './WriteoffsTab';

interface InstructionsTabProps {
  instructions: readonly CustomsInstruction[];
  shown: CustomsInstruction | undefined;
  /** Packing lists for which nobody has chosen a carrier. */
  uncarriedUls: readonly string[];
  onShow: (sheetId: string) => void;
  texts: TdDraft;
  onDraftChange: (texts: TdDraft) => void;
  carriersLoading: boolean;
  carriersError: string | null;
  onReloadCarriers: () => void;
}

export function InstructionsTab(props: InstructionsTabProps) {
  const { instructions, shown, uncarriedUls, onShow, texts, onDraftChange } = props;
  const { carriersLoading, carriersError, onReloadCarriers } = props;
  // Without the directory nobody knows who takes a packing list.
  const isKnown = !carriersLoading && !carriersError;
  // Stands alone when there is no instruction, and above the shown one when some packing lists
  // still lack a carrier.
  const missing = isKnown && uncarriedUls.length > 0 && (
    <FormError>{`Выберите перевозчика для УЛ ${uncarriedUls.join(', ')}.`}</FormError>
  );
  // The order matters: the last text says that no instruction is needed, which holds only once the
  // directory has loaded without an error and no packing list waits for a carrier.
  if (!shown) {
    if (carriersError) return <InlineErrorAlert message={carriersError} onRetry={onReloadCarriers} />;
    if (carriersLoading) return <p className={styles.note}>Загрузка…</p>;
    if (missing) return missing;
    return <p className={styles.note}>Не требуется — все УЛ с перевозчиком Кварн или без строк «В итоге».</p>;
  }

  // Both levels are copied before the change, so entries under other keys and the other fields of
  // the same entry survive. An edit for which `entryFor` gives null is dropped and the draft stays
  // as it was.
  const change = (field: keyof InstructionDraft, value: string) => {
    const entry = entryFor(field, value, shown, instructions);
    if (!entry) return;
    const entries = texts.poruchenie ?? {};
    const changed = { ...entries[entry.key], [field]: entry.value };
    onDraftChange({ ...texts, poruchenie: { ...entries, [entry.key]: changed } });
  };
  // `assignmentNumber` is renamed because the header and the draft call it `number`. The header
  // form below is keyed by sheet, so half-typed text does not pass over to another instruction.
  const { sheetId, ulNumber, carrier, rows, assignmentNumber: number, date, contractNumber, contractDate } = shown;
  return (
    <>
      {missing}
      {instructions.length > 1 && (
        <SectionTabs label="Упаковочные листы" tabs={ulTabs(instructions)} value={sheetId} onChoose={onShow} />
      )}
      <p className={styles.note}>
        {carrier.name} · лист списания {ulNumber} · {rows.length} строк
      </p>
      <InstructionHeaderForm key={sheetId} header={{ number, date, contractNumber, contractDate }} onChange={change} />
      <CustomsTableView
        tableId={`poruchenie-${sheetId}`}
        label={`Поручение по УЛ ${ulNumber}`}
        columns={INSTRUCTION_TABLE_COLUMNS}
        rows={rows}
      />
    </>
  );
}

/** Where a value is kept: the number of the first instruction is one for all, from which the others go on. */
function entryFor(
  field: keyof InstructionDraft,
  value: string,
  shown: CustomsInstruction,
  instructions: readonly CustomsInstruction[],
): { key: string; value: string } | null {
  // The date belongs to one packing list and is kept under its number.
  if (field === 'date') return { key: ulNumberOfId(shown.sheetId), value };
  // Contract number and date are kept by `contractKey`, so an edit holds for all instructions
  // whose carriers give the same key.
  if (field !== 'number') return { key: contractKey(shown.carrier), value };
  // The typed number is counted back to that of the first instruction: 12 typed in the third one,
  // at index 2, is stored as "10". `shown` must be the very object that is in `instructions`; a
  // copy would give index -1 and store 13.
  const number = readWholeNumber(value);
  if (number === null) return null;
  return { key: INSTRUCTION_SHARED_KEY, value: String(number - instructions.indexOf(shown)) };
}
