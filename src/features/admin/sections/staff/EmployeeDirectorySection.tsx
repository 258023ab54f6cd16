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
      <SteadyHeight loading={loading}>
        {/* Until they are loaded anew, the rates may be those of a month that the timesheet asked for. */}
        {loading || items.length === 0 ? (
          <ListStateView
            loading={loading}
            loadingText="Загрузка..."
            error={error}
            onRetry={reload}
            emptyText="Сотрудники пока не заведены."
          />
        ) : (
          <CardList items={items} keyOf={keyOf} usualHeight={64}>
            {(employee) => <EmployeeRow emp={employee} employeeDir={employeeDir} mutations={mutations} />}
          </CardList>
        )}
      </SteadyHeight>
    </CardStack>
  );
}
