import { useState } from 'react';
import { CardList } from '@/ui/lists/CardList';
import { ListStateView } from '@/ui/lists/ListStateView';
import { CardStack } from '../../controls/CardStack';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { SteadyHeight } from '../../controls/SteadyHeight';
import type { ReportError } from '../../sectionTypes';
import type { Employee } from '../../staff/employee';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { EmployeeCreateForm } from './EmployeeCreateForm';
import { EmployeeRow } from './EmployeeRow';
import { useEmployeeDirectoryMutations } from './useEmployeeDirectoryMutations';

interface EmployeeDirectorySectionProps {
  adminToken: string;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
}

const keyOf = ({ id }: Employee) => String(id);

/** The carrier's own people: what they do and what they are paid for it. */
export function EmployeeDirectorySection({ adminToken, onError, employeeDir }: EmployeeDirectorySectionProps) {
  const mutations = useEmployeeDirectoryMutations(adminToken, onError, employeeDir);
  const { items, loading, error, fetch } = employeeDir;
  const isFirstLoad = useIsFirstLoad(loading);
  const hasRows = !isFirstLoad && items.length > 0;
  const reload = () => {
    onError(null);
    return fetch();
  };
  return (
    <CardStack>
      <ConsoleCard
        title="Справочник сотрудников QUARN"
        note="Назначение атрибутов сотруднику (email опционален): ФИО, структурное подразделение, должность, тип сотрудничества и роль."
      >
        <EmployeeCreateForm employeeDir={employeeDir} mutations={mutations} />
      </ConsoleCard>
      <SteadyHeight loading={isFirstLoad}>
        <ListStateView
          loading={loading}
          loadingText="Загрузка..."
          error={error}
          onRetry={reload}
          emptyText="Сотрудники пока не заведены."
          hasRows={hasRows}
        />
        {hasRows && (
          <CardList items={items} keyOf={keyOf} usualHeight={64}>
            {(employee) => <EmployeeRow emp={employee} employeeDir={employeeDir} mutations={mutations} />}
          </CardList>
        )}
      </SteadyHeight>
    </CardStack>
  );
}

/**
 * Until the section's own first load has ended, the rates may be those of a month that the timesheet asked for. Later the
 * list stays while it loads anew: somebody may be typing in an editor.
 */
function useIsFirstLoad(loading: boolean): boolean {
  const [wasLoading, setWasLoading] = useState(loading);
  const [hasEnded, setHasEnded] = useState(false);
  if (loading !== wasLoading) {
    setWasLoading(loading);
    if (!loading) setHasEnded(true);
  }
  return loading && !hasEnded;
}
