import { useIsMobile } from '@/lib/browser/media';
import { formatDisplayDate } from '@/lib/dates/format';
import { AppBadge } from '@/ui/AppBadge';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { ActionsInSight, RowActions } from '../../controls/RowActions';
import type { ReportError } from '../../sectionTypes';
import styles from './expenses.module.css';
import { LoginText } from './LoginText';
import { type AdminSverkaRequest, useReconciliationRequests } from './useReconciliationRequests';

interface ReconciliationRequestsTableProps {
  adminToken: string;
  onError: ReportError;
}

const TITLE = 'Акты сверок — заявки на формирование';
const keyOf = ({ id }: AdminSverkaRequest) => String(id);

/** The reconciliation acts that customers have ordered. Loads them each time it is opened. */
export function ReconciliationRequestsTable({ adminToken, onError }: ReconciliationRequestsTableProps) {
  const desk = useReconciliationRequests(adminToken, onError);
  const { requests, loading, error, reload } = desk;
  const isMobile = useIsMobile();
  const columns: readonly Column<AdminSverkaRequest>[] = [
    { key: 'created', title: 'Создано', width: 7.25, grow: 0, cell: ({ createdAt }) => formatDisplayDate(createdAt) },
    { key: 'login', title: 'Логин', width: 10, cell: ({ login }) => <LoginText login={login || '—'} /> },
    { key: 'inn', title: 'ИНН', width: 6.75, grow: 0, cell: ({ customerInn }) => customerInn || '—' },
    { key: 'contract', title: 'Договор', width: 9, grow: 16, cell: ({ contract }) => contract || '—' },
    {
      key: 'period',
      title: 'Период',
      width: 13.5,
      grow: 0,
      cell: ({ periodFrom, periodTo }) => `${formatDisplayDate(periodFrom)} - ${formatDisplayDate(periodTo)}`,
    },
    {
      key: 'status',
      title: 'Статус',
      width: 10.75,
      grow: 0,
      cell: ({ status }) =>
        status === 'pending' ? (
          <AppBadge tone="info">Ожидает формирования</AppBadge>
        ) : (
          <AppBadge tone="success">Отправлена в ЭДО</AppBadge>
        ),
    },
    {
      key: 'action',
      title: 'Действие',
      width: 13.5,
      grow: 0,
      cell: (request) => <ActActions request={request} desk={desk} />,
    },
  ];
  return (
    <section className={styles.acts} aria-label={TITLE}>
      <h3>{TITLE}</h3>
      <ListStateView
        loading={loading}
        loadingText="Загрузка заявок..."
        error={error}
        onRetry={reload}
        emptyText="Заявок пока нет"
        hasRows={requests.length > 0}
      />
      {requests.length > 0 && (
        <ActionsInSight>
          <DataTable
            label={TITLE}
            columns={columns}
            rows={requests}
            keyOf={keyOf}
            box={isMobile ? undefined : '260px'}
          />
        </ActionsInSight>
      )}
    </section>
  );
}

type ReconciliationDesk = ReturnType<typeof useReconciliationRequests>;

function ActActions({ request, desk }: { request: AdminSverkaRequest; desk: ReconciliationDesk }) {
  const isBusy = desk.busyRequests.has(request.id);
  return (
    <RowActions busy={isBusy}>
      {request.status === 'pending' && (
        <button
          type="button"
          className={styles.formed}
          data-tone="info"
          disabled={isBusy}
          onClick={() => void desk.markAsSent(request)}
        >
          {isBusy ? '...' : 'Сформировано'}
        </button>
      )}
      <button type="button" data-tone="danger" disabled={isBusy} onClick={() => void desk.deleteRequest(request)}>
        Удалить
      </button>
    </RowActions>
  );
}
