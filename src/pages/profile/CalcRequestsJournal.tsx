/*
 * Shows saved calculations and requests as cards, with loading, error and empty states above them
 * and, for managers, controls that move a request on. useCalcRequests holds the rows and carries
 * out the actions; the component decides which of them a card is given. That choice rests on
 * whether the viewer works as a manager, whose login the request bears and whether it is still a
 * draft.
 */
import { Button } from '@mantine/core';
import { loginKey } from '@/lib/accounts/loginKey';
import { askUser } from '@/lib/browser/ask';
import type { CalcDraft } from '@/lib/calculator/records';
import { useListContext } from '@/lib/shell/listContext';
import { EmptyNote } from '@/ui/EmptyNote';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import { CalcRequestCard } from './CalcRequestCard';
import styles from './profile.module.css';
import { useCalcRequests } from './useCalcRequests';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

type CalcRequestsJournalProps = Pick<ProfileViewProps, 'title' | 'account' | 'onBack' | 'onOpenView'>;

/** Own calculations and requests; managers in service mode work on the requests of all customers. */
export function CalcRequestsJournal({ title, account, onBack, onOpenView }: CalcRequestsJournalProps) {
  const { useServiceRequest } = useListContext();
  // Both are needed: the permission alone leaves a manager in the customer's role until service
  // mode is on, and the mode alone gives a customer nothing here.
  const asManager = useServiceRequest && account.permissions?.quarn === true;
  const { data, loading, error, reload, busy, outcomeOf, errorOfGone, ...actions } = useCalcRequests(
    account,
    asManager,
  );
  // Requests are matched by login key because a manager's list can hold those of other customers;
  // only a card with the viewer's own key gets onOpen and so can lead into the calculator.
  const owner = loginKey(account.login);

  const remove = ({ id, title: name, nomerZayavki }: CalcDraft) => {
    const number = nomerZayavki && ` (заявка № ${nomerZayavki})`;
    if (askUser(`Удалить из списка «${name}»${number}?`)) void actions.remove(id);
  };
  return (
    <ViewFrame title={title} onBack={onBack}>
      <ListStateView
        loading={loading}
        error={error}
        onRetry={reload}
        hasRows={data !== null && data.length > 0}
        coming="cards"
        emptyText={
          <EmptyNote title="Здесь пока пусто" hint="Сохраните расчёт как черновик или оформите заявку в калькуляторе.">
            <Button mt="md" onClick={() => onOpenView('calculator')}>
              Рассчитать доставку
            </Button>
          </EmptyNote>
        }
      />
      <FormError>{errorOfGone}</FormError>
      <div className={styles.cards}>
        {data?.map((request) => (
          <CalcRequestCard
            key={request.id}
            request={request}
            busy={busy}
            {...outcomeOf(request.id)}
            onOpen={request.loginKey === owner ? () => onOpenView('calculator', { draftId: request.id }) : undefined}
            onRemove={() => remove(request)}
            manager={
              asManager && request.status !== 'draft'
                ? {
                    // A draft does not get these controls, even for a manager: the condition above
                    // passes undefined for it.
                    onStatus: (status) => actions.setStatus(request.id, status),
                    onSubmit: () => actions.submitTo1c(request.id),
                  }
                : undefined
            }
          />
        ))}
      </div>
    </ViewFrame>
  );
}
