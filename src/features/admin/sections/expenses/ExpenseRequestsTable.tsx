import { useAction } from '@/lib/async/useAction';
import { useIsMobile } from '@/lib/browser/media';
import { formatDisplayDate } from '@/lib/dates/format';
import { openStoredFile, saveStoredFile } from '@/lib/download/storedFile';
import { type ExpenseAttachment, expenseTitle } from '@/lib/expenses/expenseRequest';
import { AppBadge } from '@/ui/AppBadge';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { ActionsInSight } from '../../controls/RowActions';
import type { ReportError } from '../../sectionTypes';
import { type AdminExpense, attachmentLabel, fetchExpenseAttachment } from './adminExpenseApi';
import { ExpenseActions } from './ExpenseActions';
import { formatExpenseDate, roubles, supplierLabel } from './expenseFilters';
import { adminExpenseBadge } from './expenseStatuses';
import styles from './expenses.module.css';
import { LoginText } from './LoginText';
import type { ExpenseDesk } from './useAdminExpenseRequests';

interface ExpenseRequestsTableProps {
  desk: ExpenseDesk;
  adminToken: string;
  onError: ReportError;
  onOpen: (request: AdminExpense) => void;
  onReject: (request: AdminExpense) => void;
  onEdit: (request: AdminExpense) => void;
}

const keyOf = ({ id }: AdminExpense) => id;
/** What is pressed in this cell does not open the request. */
const ownPresses = () => ({ onClick: (event: { stopPropagation: () => void }) => event.stopPropagation() });

export function ExpenseRequestsTable(props: ExpenseRequestsTableProps) {
  const { desk, adminToken, onError, onOpen, onReject, onEdit } = props;
  const isMobile = useIsMobile();
  // On a phone a press shows the rest. On a small desktop sum and state are still in sight beside the actions: dates and
  // buttons take two lines there, as names and departments do anyway.
  const columns: readonly Column<AdminExpense>[] = [
    {
      key: 'createdAt',
      title: 'Создано',
      width: 5.5,
      grow: 0,
      sortBy: true,
      // The button is for the keyboard; its click is the row's.
      cell: (request) => (
        <button type="button" className={styles.opener} title={`Открыть заявку ${expenseTitle(request)}`}>
          {formatDisplayDate(request.createdAt)}
        </button>
      ),
    },
    { key: 'docNumber', title: '№ док.', width: 5.75, sortBy: true, cell: ({ docNumber }) => docNumber || '—' },
    {
      key: 'docDate',
      title: 'Дата док.',
      width: 5.5,
      only: 'wide',
      sortBy: true,
      cell: ({ docDate }) => formatExpenseDate(docDate),
    },
    { key: 'period', title: 'Период', width: 4.5, only: 'wide', sortBy: true, cell: ({ period }) => period || '—' },
    {
      key: 'login',
      title: 'ФИО',
      width: 8.25,
      sortBy: true,
      cell: ({ login }) => <LoginText login={desk.getLoginDisplayName(login)} />,
    },
    { key: 'department', title: 'Подразделение', width: 7, sortBy: true, cell: ({ department }) => department },
    { key: 'categoryName', title: 'Статья', width: 7.25, sortBy: true, cell: ({ categoryName }) => categoryName },
    {
      key: 'amount',
      title: 'Сумма',
      width: 7.25,
      figures: true,
      sortBy: true,
      cell: ({ amount, vatRate }) => (
        <span className={styles.amount}>
          <strong>{roubles(amount)}</strong>
          {vatRate && ` (${vatRate}%)`}
        </span>
      ),
    },
    {
      key: 'status',
      title: 'Статус',
      width: 7.75,
      sortBy: true,
      cell: ({ status }) => {
        const { label, tone } = adminExpenseBadge(status, desk.isAccounting);
        return <AppBadge tone={tone}>{label}</AppBadge>;
      },
    },
    {
      key: 'comment',
      title: 'Комментарий',
      width: 10.5,
      cell: ({ comment, rejectionReason }) => (
        <>
          <div className={styles.comment} title={comment}>
            {comment || '—'}
          </div>
          {rejectionReason && <div className={styles.reason}>Причина: {rejectionReason}</div>}
        </>
      ),
    },
    { key: 'vehicle', title: 'ТС', width: 7, only: 'wide', cell: ({ vehicleOrEmployee }) => vehicleOrEmployee || '—' },
    { key: 'employee', title: 'Сотрудник', width: 10, only: 'wide', cell: ({ employeeName }) => employeeName || '—' },
    { key: 'supplier', title: 'Поставщик услуг', width: 11, only: 'wide', cell: supplierLabel },
    {
      key: 'attachments',
      title: 'Вложения',
      width: 10,
      only: 'wide',
      cell: (request) => <Attachments request={request} adminToken={adminToken} onError={onError} />,
      cellProps: ownPresses,
    },
    {
      key: 'actions',
      title: 'Действия',
      width: desk.isAccounting ? 10.25 : 12.25,
      grow: 0,
      cell: (request) => (
        <ExpenseActions
          request={request}
          desk={desk}
          onReject={() => onReject(request)}
          onEdit={() => onEdit(request)}
        />
      ),
      cellProps: ownPresses,
    },
  ];
  return (
    <ActionsInSight>
      <DataTable
        label="Заявки на расходы"
        columns={columns}
        rows={desk.sorted}
        keyOf={keyOf}
        sort={desk.sort}
        box={isMobile ? undefined : '600px'}
        onPress={onOpen}
        pressHint="Открыть заявку"
      />
    </ActionsInSight>
  );
}

type AttachmentsProps = Pick<ExpenseRequestsTableProps, 'adminToken' | 'onError'> & { request: AdminExpense };

function Attachments({ request, adminToken, onError }: AttachmentsProps) {
  const { busyKey, run } = useAction(onError);
  const { attachments, attachmentNames } = request;
  if (attachments.length === 0) return attachmentNames.join(', ') || '—';
  const open = (attachment: ExpenseAttachment) =>
    run(
      attachmentLabel(attachment),
      async () => {
        const file = await fetchExpenseAttachment(adminToken, request.id, attachment);
        await ('dataUrl' in attachment ? saveStoredFile(file) : openStoredFile(file));
      },
      'Не удалось открыть файл',
    );
  return attachments.map((attachment, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two files may share their name, and files of a request stay in order
    <span key={place}>
      {place > 0 && ', '}
      <button
        type="button"
        className={styles.link}
        aria-busy={busyKey === attachmentLabel(attachment)}
        onClick={() => void open(attachment)}
      >
        {attachmentLabel(attachment)}
      </button>
    </span>
  ));
}
