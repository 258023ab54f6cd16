import { Button, type ButtonProps, Loader } from '@mantine/core';
import { holdsFaultyAmount } from '@/lib/wire/numbers';
import { FormError } from '@/ui/forms/FormError';
import styles from './calculatorTariffs.module.css';
import { inForceNote } from './inForce';
import type { TariffEdits } from './tariffEdits';
import type { CalculatorTariffsState } from './useCalculatorTariffs';
import type { PayloadOf } from './versionToSave';

interface SaveButtonProps extends ButtonProps {
  tariffs: CalculatorTariffsState;
  tab: keyof TariffEdits;
  /** Of the set. */
  code: string;
  /** What the new version will hold. */
  payloadOf: PayloadOf;
  'aria-label'?: string;
  children: string;
}

/** Saves a new version. The button keeps its focus while it works, but a second press does nothing. */
export function SaveButton({ tariffs, tab, code, payloadOf, children, ...button }: SaveButtonProps) {
  const isBusy = tariffs.busyKeys.has(code);
  const save = () => {
    if (holdsFaultyAmount(payloadOf(tariffs.edits))) tariffs.messages.report.error('Исправьте отмеченные поля', code);
    else void tariffs.saveTariffVersion(code, tab, payloadOf);
  };
  return (
    <Button
      {...button}
      aria-busy={isBusy}
      leftSection={isBusy && <Loader size="1rem" color="currentColor" />}
      onClick={save}
    >
      {children}
    </Button>
  );
}

/** Stays in sight below a tab's fields: the button, and from when on what it saves will hold. */
export function SaveVersion(button: SaveButtonProps) {
  const { tariffs, code } = button;
  const set = tariffs.sets.find((known) => known.code === code);
  return (
    <div className={styles.save}>
      <SaveButton {...button} />
      <div className={styles.saveNotes}>
        <FormError>{tariffs.messages.errorOf(code)}</FormError>
        <p>{inForceNote(tariffs.versionDate, set, tariffs.today)}</p>
      </div>
    </div>
  );
}
