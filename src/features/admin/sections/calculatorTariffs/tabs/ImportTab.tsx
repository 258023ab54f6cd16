/*
 * Uploads a tariff file of a chosen kind to the back end through the shared tariff state. The kind
 * decides which file extensions the picker accepts and whether the note on the version date is
 * shown. Since an import discards unsaved edits, the tabs that have some are named before the
 * button is pressed.
 */
import { NativeSelect } from '@mantine/core';
import { useState } from 'react';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import { Hint } from '../../../controls/Hint';
import { BACKEND_FOLDER } from '../../../deployment';
import styles from '../calculatorTariffs.module.css';
import { inForceNote } from '../inForce';
import type { ImportKind } from '../tariffApi';
import { labelsOfTabs } from '../tariffTabs';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

const KINDS: readonly { value: ImportKind; label: string; accept: string }[] = [
  { value: 'pickup_xlsx', label: 'пикап.xlsx (забор + последняя миля)', accept: '.xlsx,.xls' },
  { value: 'mkad_mxl', label: 'Список.MXL (съезды МКАД)', accept: '.mxl' },
];

export function ImportTab({ tariffs }: { tariffs: CalculatorTariffsState }) {
  const [kind, setKind] = useState<ImportKind>('pickup_xlsx');
  const [file, setFile] = useState<File | null>(null);
  // The same 'import' key is used for the busy mark and for the error message, so both belong to
  // this upload and not to the save of a set.
  const isBusy = tariffs.busyKeys.has('import');
  // Needed only for the note on when the new version takes effect. It is undefined as long as the
  // set has not been created.
  const pickupSet = tariffs.sets.find(({ code }) => code === 'pickup_matrix');
  // The file is dropped only when the import reports success. After a failure it stays chosen, so
  // the upload can be repeated without picking it again. With no file the button is disabled.
  const load = async (chosen: File) => {
    // A second press would save the same version again.
    if (await tariffs.importTariffs(kind, chosen)) setFile(null);
  };
  return (
    <div className={styles.import}>
      <NativeSelect
        label="Тип файла"
        data={KINDS.map(({ value, label }) => ({ value, label }))}
        value={kind}
        onChange={({ currentTarget: { value } }) => setKind(value === 'mkad_mxl' ? value : 'pickup_xlsx')}
      />
      <FilePick
        label={file?.name ?? 'Файл'}
        hint={file ? 'Выбрать другой' : 'Выберите или перетащите сюда'}
        accept={KINDS.find(({ value }) => value === kind)?.accept ?? ''}
        busy={isBusy}
        onPick={([picked]) => setFile(picked ?? null)}
      />
      {kind === 'pickup_xlsx' && <Hint>{inForceNote(tariffs.versionDate, pickupSet, tariffs.today)}</Hint>}
      {tariffs.unsaved.length > 0 && (
        <p className={styles.warning}>Несохранённые правки пропадут: {labelsOfTabs(tariffs.unsaved)}.</p>
      )}
      <div>
        <BusyButton busy={isBusy} disabled={!file} onClick={() => file && void load(file)}>
          Загрузить
        </BusyButton>
      </div>
      <FormError>{tariffs.messages.errorOf('import')}</FormError>
      <Hint>
        То же загружает на сервере команда <code>npm run seed:calculator</code> из папки{' '}
        <code>{BACKEND_FOLDER}/seed/calculator</code>.
      </Hint>
    </div>
  );
}
