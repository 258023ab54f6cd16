/*
 * Lists the expense requests that match the shell's search and opens the dialogs for making,
 * editing and sending them. The hook supplies the requests and one save function, which the form,
 * the sending dialog and withdrawal from a card share. A single state value says which dialog is
 * open and for which request, so moving from the form to sending replaces one with the other.
 */
import { Button } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { ExpenseRequest } from '@/lib/expenses/expenseRequest';
import { useListContext } from '@/lib/shell/listContext';
import { EmptyNote } from '@/ui/EmptyNote';
import { ListStateView } from '@/ui/lists/ListStateView';
import { PageBody, PageHead } from '@/ui/PageHead';
import { ExpenseCard } from './ExpenseCard';
import { ExpenseForm } from './ExpenseForm';
import { fieldsToFileAgain, matchesExpenseSearch, newExpenseRequest } from './expenseForm';
import styles from './expenses.module.css';
import { SendExpenseDialog } from './SendExpenseDialog';
import { useExpenseRequests } from './useExpenseRequests';

export interface ExpenseRequestsPageProps {
  auth: AuthRecord;
  /**
   * Prefills a new request when the first one in the list has no department or there is none yet.
   */
  departmentName?: string;
  saasAnalyticsShell?: boolean;
  onBack?: () => void;
}

/**
 * Holds the request as it was when the dialog opened; a reload of the list does not change it
 * under the user's hands.
 */
type OpenDialog = { kind: 'edit' | 'new' | 'send'; request: ExpenseRequest };

/** What staff have paid for the carrier, and how far each request has got. */
export function ExpenseRequestsPage({ auth, departmentName = 'Моё подразделение', onBack }: ExpenseRequestsPageProps) {
  const { requests, loading, error, reload, save } = useExpenseRequests(auth);
  const { searchText } = useListContext();
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const close = () => setDialog(null);
  // An empty search matches every request.
  const shown = requests.filter((request) => matchesExpenseSearch(request, searchText));
  // The request is built at the click and kept in state, not during rendering. Its id therefore
  // stays the same for as long as the form is open, and a repeated save means the same record.
  const create = (fields: Partial<ExpenseRequest>) =>
    setDialog({ kind: 'new', request: newExpenseRequest(auth, fields) });
  // Used in two places, one at a time: in the page head once there are requests, and in the empty
  // note before that.
  const newButton = (
    <Button
      leftSection={<IconPlus size={18} />}
      onClick={() => create({ department: requests[0]?.department || departmentName })}
    >
      Новая заявка
    </Button>
  );
  return (
    <>
      <PageHead title="Заявки на расходы" onBack={onBack} aside={requests.length > 0 && newButton} />
      <PageBody>
        <ListStateView
          loading={loading}
          error={error}
          onRetry={reload}
          hasRows={requests.length > 0}
          coming="cards"
          emptyText={
            <EmptyNote
              title="Заявок пока нет"
              hint="Сохраните черновик сразу, а чек приложите, когда отправите заявку на согласование."
            >
              {newButton}
            </EmptyNote>
          }
        />
        {requests.length > 0 && shown.length === 0 && <p>Ничего не найдено.</p>}
        <div className={styles.cards}>
          {shown.map((request) => (
            <ExpenseCard
              key={request.id}
              request={request}
              reloading={loading}
              onEdit={() => setDialog({ kind: 'edit', request })}
              onSend={() => setDialog({ kind: 'send', request })}
              onWithdraw={() => save({ ...request, status: 'draft' })}
              onFileAgain={() => create(fieldsToFileAgain(request))}
            />
          ))}
        </div>
      </PageBody>
      {dialog?.kind === 'send' && <SendExpenseDialog request={dialog.request} save={save} onClose={close} />}
      {dialog && dialog.kind !== 'send' && (
        <ExpenseForm
          auth={auth}
          request={dialog.request}
          isNew={dialog.kind === 'new'}
          earlier={requests}
          save={save}
          onClose={close}
          onSend={(request) => setDialog({ kind: 'send', request })}
        />
      )}
    </>
  );
}
