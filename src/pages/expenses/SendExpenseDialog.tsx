/*
 * Asks for receipts and sends a stored draft for approval. The list of files mixes attachments the
 * request already has with newly picked ones; on sending, the new ones are read into data URLs and
 * saved with the request under its new status. The dialog closes only after the save has
 * succeeded, so after a failure the files are still there for another try.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import {
  type ExpenseAttachment,
  type ExpenseRequest,
  expenseFileName,
  expenseMonth,
} from '@/lib/expenses/expenseRequest';
import { readFileAsBase64 } from '@/lib/files/readFile';
import { formatRub } from '@/lib/format/money';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './expenses.module.css';

interface SendExpenseDialogProps {
  request: ExpenseRequest;
  save: (request: ExpenseRequest) => Promise<void>;
  onClose: () => void;
}

const TITLE = 'Отправить на согласование';

/** The last step: the back end keeps files only with this one. */
export function SendExpenseDialog({ request, save, onClose }: SendExpenseDialogProps) {
  // Starts as the request's own array, not a copy: the close guard below compares the two by
  // reference to see whether anything was added or removed.
  const [files, setFiles] = useState<(ExpenseAttachment | File)[]>(request.attachments);
  const { busyKey, error, run } = useAction();
  const busy = busyKey !== null;
  // Adds to what is there, so photos can be taken one by one and combined with chosen files.
  const add = (picked: File[]) => setFiles((old) => [...old, ...picked]);

  const send = () =>
    run('send', async () => {
      // Keeps the order of the list. If one file cannot be read, the whole step fails before
      // anything is saved.
      const attachments = await Promise.all(
        files.map(async (file) => {
          // Already in stored form from an earlier sending, so it goes along as it is.
          if (!(file instanceof File)) return file;
          // The browser leaves the type empty for a file it does not recognise, and a data URL
          // should still name one.
          const type = file.type || 'application/octet-stream';
          // A picked "чек.png" of type image/png becomes "data:image/png;base64," followed by its
          // content.
          return { name: file.name, dataUrl: `data:${type};base64,${await readFileAsBase64(file)}` };
        }),
      );
      // Nobody notices an empty period. Until now the date of the document could still come, or change.
      const sent = { ...request, attachments, period: expenseMonth(request), status: 'pending_approval' } as const;
      // Sent once more, it would be refused: what has gone out can't be changed.
      await save(sent).catch((failure: unknown) => {
        // Only failures of the save are reworded here; one from reading a file keeps its own
        // message.
        throw new Error(changeFailureText(failure));
      });
      // Bypasses the guard, which would otherwise ask about files that have just been sent.
      onClose();
    });
  const close = useCloseGuard(onClose, files !== request.attachments, busy);
  return (
    <ModalDialog title={TITLE} busy={busy} onClose={close}>
      <DialogHead title={TITLE} onClose={close} />
      <div className={styles.form}>
        <p>
          {request.categoryName} · {formatRub(request.amount)}
        </p>
        <FilePick label="Сфотографировать чек" accept="image/*" capture="environment" busy={busy} onPick={add} />
        <FilePick label="Выбрать файлы" accept="image/*,application/pdf" multiple busy={busy} onPick={add} />
        {files.length > 0 && (
          <ul className={styles.files}>
            {files.map((file, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two photos may share their name
              <li key={place}>
                {expenseFileName(file)}
                <button
                  type="button"
                  aria-label={`Убрать ${expenseFileName(file)}`}
                  disabled={busy}
                  data-one-press
                  onClick={() => setFiles(files.toSpliced(place, 1))}
                >
                  Убрать
                </button>
              </li>
            ))}
          </ul>
        )}
        <FormError>{error}</FormError>
        <div className={styles.actions}>
          <Button disabled={busy} data-one-press onClick={() => void send()}>
            {busy ? 'Отправляем заявку и файлы…' : 'На согласование'}
          </Button>
          <Button variant="default" disabled={busy} onClick={close}>
            Отмена
          </Button>
        </div>
      </div>
    </ModalDialog>
  );
}
