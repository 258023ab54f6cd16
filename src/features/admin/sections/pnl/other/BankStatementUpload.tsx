/*
 * Lets the user pick a bank statement, uploads it and tells how many operations were added.
 * Picking a file clears the result of the former upload; the upload button appears only with a
 * file. A success empties the choice again, while a failure leaves it for another try.
 */
import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { asText } from '@/lib/wire/record';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { PNL_DATA, uploadPnlFile } from '../../../pnl/pnlClient';
import styles from './other.module.css';

interface BankStatementUploadProps {
  adminToken: string;
}

/** Sends a bank's statement to the back end, which turns its lines into operations. */
export function BankStatementUpload({ adminToken }: BankStatementUploadProps) {
  const [file, setFile] = useState<File | null>(null);
  // Null until an upload succeeds; the message depends on this and not on the count's value.
  const [created, setCreated] = useState<string | null>(null);
  const { busyKey, error, run } = useAction();
  // The error belongs to useAction and can't be cleared from here, so this flag hides it once
  // another file is picked.
  const [shownError, setShownError] = useState(true);
  // Takes the first file of the list; an empty list resets the choice to null.
  const choose = ([chosen]: File[]) => {
    setFile(chosen ?? null);
    setCreated(null);
    setShownError(false);
  };
  const upload = async (chosen: File) => {
    const form = new FormData();
    form.append('file', chosen);
    // If this throws, the lines below don't run: no success is shown and the file stays chosen.
    const answer = await uploadPnlFile(adminToken, '/api/upload/bank', form);
    setCreated(asText(answer.created));
    setFile(null);
  };
  return (
    <ConsoleCard title="Загрузка банковской выписки" note="XLS / XLSX / CSV — авто-парсинг и классификация">
      <div className={styles.upload}>
        <FilePick
          label={file?.name ?? 'Выберите файл выписки'}
          hint="Поддерживаются: дата, контрагент, назначение, сумма"
          accept=".xls,.xlsx,.csv"
          busy={busyKey !== null}
          onPick={choose}
        />
        {file && (
          <BusyButton
            fullWidth
            busy={busyKey !== null}
            busyText="Загрузка..."
            onClick={() => {
              // Set back before the run, or a failure of this attempt would stay hidden after the
              // pick.
              setShownError(true);
              void run('upload', () => upload(file), 'Ошибка загрузки', PNL_DATA);
            }}
          >
            Загрузить
          </BusyButton>
        )}
        {created !== null && (
          <p className={styles.done} role="status">
            <b>Успешно загружено</b>
            Добавлено операций: {created}
          </p>
        )}
        <FormError>{shownError ? error : null}</FormError>
      </div>
    </ConsoleCard>
  );
}
