/*
 * Shows one expense request in a dialog for reading, with its facts and its attached files. The
 * facts are a plain list of label and value, drawn in one loop. Files are not loaded with the
 * dialog: a press on a button fetches the one attachment and hands it on to be opened or saved.
 * The dialog changes nothing itself; "Изменить" calls the parent's `onEdit`.
 */
import { Button } from '@mantine/core';
import { useAction } from '@/lib/async/useAction';
import { formatDisplayDate } from '@/lib/dates/format';
import { openStoredFile, saveStoredFile } from '@/lib/download/storedFile';
import { type ExpenseAttachment, expenseTitle } from '@/lib/expenses/expenseRequest';
import { AppBadge } from '@/ui/AppBadge';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { type AdminExpense, attachmentLabel, fetchExpenseAttachment } from './adminExpenseApi';
import { roubles, supplierLabel } from './expenseFilters';
import { adminExpenseBadge } from './expenseStatuses';
import styles from './expenses.module.css';

interface ExpenseDetailModalProps {
  request: AdminExpense;
  requesterName: string;
  isAccounting: boolean;
  /** The request is being changed. */
  isBusy: boolean;
  /**
   * May be empty. Then the buttons are left out for files that do not carry their own `dataUrl`.
   */
  adminToken: string;
  onEdit: () => void;
  onClose: () => void;
}

export function ExpenseDetailModal(props: ExpenseDetailModalProps) {
  const { request, requesterName, isAccounting, isBusy, adminToken, onEdit, onClose } = props;
  const title = `Заявка ${expenseTitle(request)}`;
  // The same status can read differently for accounting, so the badge needs both values.
  const { label, tone } = adminExpenseBadge(request.status, isAccounting);
  const badge = <AppBadge tone={tone}>{label}</AppBadge>;
  // The order here is the order on the screen. Each label is also the React key of its line, so no
  // two may be alike. An empty value is kept in the list and shown as a dash, which keeps the
  // dialog's lines the same for every request. `as const` makes each entry a pair, so that the
  // label is typed as text even though one value is an element.
  const facts = [
    ['Создано:', formatDisplayDate(request.createdAt)],
    ['№ док.:', request.docNumber],
    ['Дата док.:', request.docDate],
    ['Период:', request.period],
    ['ФИО:', requesterName],
    ['Подразделение:', request.department],
    ['Статья:', request.categoryName],
    ['Сумма:', roubles(request.amount)],
    ['Статус:', badge],
    ['Комментарий:', request.comment],
    ['ТС:', request.vehicleOrEmployee],
    ['Сотрудник:', request.employeeName],
    ['Поставщик услуг:', supplierLabel(request)],
  ] as const;
  return (
    <ModalDialog title={title} className={styles.dialog} onClose={onClose}>
      <DialogHead title={title} onClose={onClose} />
      <div className={styles.form}>
        <dl className={styles.facts}>
          {facts.map(([name, value]) => (
            <div key={name}>
              <dt>{name}</dt>
              <dd>{value || '—'}</dd>
            </div>
          ))}
        </dl>
        <AttachedFiles request={request} adminToken={adminToken} />
        <div className={styles.answers}>
          <Button variant="default" onClick={onClose}>
            Закрыть
          </Button>
          <Button disabled={isBusy} onClick={onEdit}>
            Изменить
          </Button>
        </div>
      </div>
    </ModalDialog>
  );
}

/**
 * The list of files with the state of their buttons. It stands apart from the dialog, so a
 * download redraws this part and not the facts.
 */
function AttachedFiles({ request, adminToken }: Pick<ExpenseDetailModalProps, 'request' | 'adminToken'>) {
  // `busyKey` is `null` while nothing runs. One `error` serves all the files and is shown under
  // the list.
  const { busyKey, error, run } = useAction();
  // Opening and saving differ only in `take`, the function that receives the fetched file, so both
  // share the fetch, the busy state and the failure text. Every call runs under the same key
  // `'file'`, and the buttons look only at whether there is a key: while one file is on its way,
  // the buttons of all files are disabled.
  const hand = (attachment: ExpenseAttachment, take: typeof openStoredFile) =>
    run(
      'file',
      async () => take(await fetchExpenseAttachment(adminToken, request.id, attachment)),
      'Не удалось открыть файл',
    );
  // The note about missing files appears only for an empty list. A file has its two buttons when
  // there is a token to fetch it with or when its content is already in `dataUrl`; otherwise its
  // name stands alone.
  return (
    <section className={styles.files}>
      <h3>Прикреплённые документы</h3>
      {request.attachments.length === 0 && (
        <p>
          Нет. Вложения сохраняются в БД при отправке заявки «На согласование» из мини-приложения. Заявки, созданные до
          обновления, могли не содержать файлов.
        </p>
      )}
      <ul>
        {request.attachments.map((attachment, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two files may share their name, and files of a request stay in order
          <li key={place}>
            <span className={styles.fileName}>{attachmentLabel(attachment)}</span>
            {(adminToken || 'dataUrl' in attachment) && (
              <>
                <Button
                  size="xs"
                  variant="default"
                  disabled={busyKey !== null}
                  onClick={() => void hand(attachment, openStoredFile)}
                >
                  Открыть
                </Button>
                <Button
                  size="xs"
                  variant="default"
                  disabled={busyKey !== null}
                  onClick={() => void hand(attachment, saveStoredFile)}
                >
                  Скачать
                </Button>
              </>
            )}
          </li>
        ))}
      </ul>
      <FormError>{error}</FormError>
    </section>
  );
}
