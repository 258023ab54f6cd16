import { Button } from '@mantine/core';
import { loginKey } from '@/lib/accounts/loginKey';
import { askUser } from '@/lib/browser/ask';
import type { CalcDraft } from '@/lib/calculator/records';
import { useListContext } from '@/lib/shell/listContext';
import { EmptyNote } from '@/ui/EmptyNote';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { CalcRequestCard } from './CalcRequestCard';
import styles from './profile.module.css';
import { useCalcRequests } from './useCalcRequests';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

type CalcRequestsJournalProps = Pick<ProfileViewProps, 'title' | 'account' | 'onBack' | 'onOpenView'>;

/** Own calculations and requests; managers in service mode work on those of all customers. */
export function CalcRequestsJournal(props: CalcRequestsJournalProps) {
  const { useServiceRequest } = useListContext();
  const asManager = useServiceRequest && props.account.permissions?.quarn === true;
  return <Journal key={`${loginKey(props.account.login)}:${asManager}`} asManager={asManager} {...props} />;
}

function Journal({ title, account, asManager, ...props }: CalcRequestsJournalProps & { asManager: boolean }) {
  const { requests, loading, error, reload, busyId, outcome, ...actions } = useCalcRequests(account, asManager);
  const owner = loginKey(account.login);
  const remove = ({ id, title: name, nomerZayavki }: CalcDraft) => {
    const number = nomerZayavki && ` (заявка № ${nomerZayavki})`;
    if (askUser(`Удалить из списка «${name}»${number}?`)) void actions.remove(id);
  };
  return (
    <ViewFrame title={title} onBack={props.onBack}>
      <div className={styles.cards}>
        {error && <InlineErrorAlert message={error} stale={requests !== null} busy={loading} onRetry={reload} />}
        {!requests && loading && <Spinner label="Загрузка…" />}
        {requests?.length === 0 && (
          <EmptyNote title="Здесь пока пусто" hint="Сохраните расчёт как черновик или оформите заявку в калькуляторе.">
            <Button mt="md" onClick={() => props.onOpenView('calculator')}>
              Рассчитать доставку
            </Button>
          </EmptyNote>
        )}
        {requests?.map((request) => (
          <CalcRequestCard
            key={request.id}
            request={request}
            busy={busyId === request.id}
            message={outcome?.id === request.id ? outcome.message : ''}
            error={outcome?.id === request.id ? outcome.error : ''}
            onOpen={
              request.loginKey === owner ? () => props.onOpenView('calculator', { draftId: request.id }) : undefined
            }
            onRemove={() => remove(request)}
            manager={
              asManager
                ? {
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
