import { useState } from 'react';
import { ListStateView } from '@/ui/lists/ListStateView';
import { ConsoleCard } from '../../controls/ConsoleCard';
import type { AdminExpense } from './adminExpenseApi';
import { ExpenseDetailModal } from './ExpenseDetailModal';
import { ExpenseEditModal } from './ExpenseEditModal';
import { ExpenseFiltersRow } from './ExpenseFiltersRow';
import { ExpenseRejectModal } from './ExpenseRejectModal';
import { ExpenseRequestsTable } from './ExpenseRequestsTable';
import { roubles } from './expenseFilters';
import styles from './expenses.module.css';
import { ReconciliationRequestsTable } from './ReconciliationRequestsTable';
import { type AdminExpenseOptions, type ExpenseDesk, useAdminExpenseRequests } from './useAdminExpenseRequests';

type StandaloneExpenseRequestsViewProps = Omit<AdminExpenseOptions, 'isAccounting'>;

interface ExpenseRequestsViewProps extends StandaloneExpenseRequestsViewProps {
  mode: 'standalone' | 'accounting_expenses' | 'accounting_sverki';
}

/** Where requests for expenses are approved or refused. */
export function StandaloneExpenseRequestsView(props: StandaloneExpenseRequestsViewProps) {
  return <ExpenseRequestsView {...props} mode="standalone" />;
}

interface OpenDialog {
  kind: 'detail' | 'reject' | 'edit';
  request: AdminExpense;
}

/** The expenses of the staff; for accounting also the reconciliation acts, so that a look at them costs no filter. */
export function ExpenseRequestsView({ mode, ...options }: ExpenseRequestsViewProps) {
  const { adminToken, onError, employeeDir } = options;
  const desk = useAdminExpenseRequests({ ...options, isAccounting: mode !== 'standalone' });
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const opener = (kind: OpenDialog['kind']) => (request: AdminExpense) => setDialog({ kind, request });
  /** A save may end when its dialog has given way to another one. */
  const close = () => setDialog((open) => (open === dialog ? null : open));
  const shown = dialog && desk.allRequests.find(({ id }) => id === dialog.request.id);

  if (mode === 'accounting_sverki') {
    return (
      <ConsoleCard title="Бухгалтерия — акты сверок">
        <ReconciliationRequestsTable adminToken={adminToken} onError={onError} />
      </ConsoleCard>
    );
  }
  return (
    <ConsoleCard title={titleOf(desk)}>
      <ExpenseFiltersRow {...desk} />
      <p className={styles.total} role="status">
        Итого: {desk.isKnown ? roubles(desk.totalAmount) : '—'}
      </p>
      <ListStateView
        loading={!desk.isLoaded}
        loadingText="Загрузка..."
        error={desk.error}
        onRetry={desk.reload}
        emptyText="Нет заявок"
        hasRows={desk.sorted.length > 0}
      />
      {desk.sorted.length > 0 && (
        <ExpenseRequestsTable
          desk={desk}
          adminToken={adminToken}
          onError={onError}
          onOpen={opener('detail')}
          onReject={opener('reject')}
          onEdit={opener('edit')}
        />
      )}
      {dialog?.kind === 'detail' && shown && (
        <ExpenseDetailModal
          request={shown}
          requesterName={desk.getLoginDisplayName(shown.login)}
          isAccounting={desk.isAccounting}
          isBusy={desk.busyRequests.has(shown.id)}
          adminToken={adminToken}
          onEdit={() => opener('edit')(shown)}
          onClose={close}
        />
      )}
      {dialog?.kind === 'reject' && (
        <ExpenseRejectModal
          key={dialog.request.id}
          request={shown ?? dialog.request}
          requesterName={desk.getLoginDisplayName(dialog.request.login)}
          isListed={shown !== undefined}
          onReject={(reason) => void desk.updateExpenseStatus(shown ?? dialog.request, 'rejected', reason)}
          onClose={close}
        />
      )}
      {dialog?.kind === 'edit' && (
        <ExpenseEditModal
          key={dialog.request.id}
          request={dialog.request}
          isListed={shown !== undefined}
          desk={desk}
          employees={employeeDir.items}
          adminToken={adminToken}
          onError={onError}
          onClose={close}
        />
      )}
    </ConsoleCard>
  );
}

function titleOf({ isAccounting, isKnown, sorted }: ExpenseDesk): string {
  if (!isAccounting) return 'Заявки на расходы';
  return `Бухгалтерия — согласованные заявки${isKnown ? ` (${sorted.length})` : ''}`;
}
