/*
 * Shows the pickup routes of one city and day and lets finished ones be deleted. All state lives
 * in usePickupDispatch: the city, date and refresh controls call its setters, and the routes,
 * errors and notice it returns are drawn here. The result of a deletion has a block of its own
 * above the list, while a failed load is reported in the list's place with a retry. The whole hook
 * result is handed on to DispatchRoutes, so a field added to the hook also arrives there as a
 * prop.
 */
import { NativeSelect, TextInput } from '@mantine/core';
import { IconRefresh } from '@tabler/icons-react';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { SteadyHeight } from '../../controls/SteadyHeight';
import { useFocusBack } from '../../controls/useFocusBack';
import { DispatchRoutes } from './DispatchRoutes';
import styles from './pickupDispatch.module.css';
import { isDispatchCity, usePickupDispatch } from './usePickupDispatch';

/**
 * Each value has to pass isDispatchCity as well: the select drops a choice that the guard refuses,
 * so a city added only here could be picked without any effect.
 */
const DISPATCH_CITY_OPTIONS = [
  { value: 'moscow', label: 'Москва' },
  { value: 'kaliningrad', label: 'Калининград' },
];

interface PickupDispatchSectionProps {
  adminToken: string;
}

/** The pickup routes of one city and day, as dispatchers planned them and drivers drive them. */
export function PickupDispatchSection({ adminToken }: PickupDispatchSectionProps) {
  const dispatch = usePickupDispatch(adminToken);
  const { city, date, routes, loading, error, deletionError, notice } = dispatch;
  // While a load runs the rows count as absent, even if the hook still holds former routes.
  // ListStateView gets the same flag, so the table and the state text are decided by one
  // condition.
  const hasRows = !loading && routes.length > 0;
  // The button that was pressed may be far below, or gone with its route: the keyboard goes on from how it ended.
  const outcome = useFocusBack<HTMLDivElement>(dispatch.deletingIds.size > 0);
  return (
    <ConsoleCard
      title="Диспетчеризация заборов"
      note="Просмотр маршрутов по городу и дате. Завершённые маршруты можно удалить — заборы останутся в списке дня без маршрута (история заборов и фото сохраняются)."
    >
      <div className={styles.choice}>
        <NativeSelect
          label="Город"
          data={DISPATCH_CITY_OPTIONS}
          value={city}
          onChange={({ currentTarget: { value } }) => isDispatchCity(value) && dispatch.setCity(value)}
        />
        <TextInput
          type="date"
          label="Дата"
          value={date}
          onChange={(event) => dispatch.setDate(event.currentTarget.value)}
        />
        <BusyButton
          variant="default"
          busy={loading}
          leftSection={<IconRefresh size={16} stroke={2} aria-hidden="true" />}
          onClick={dispatch.refresh}
        >
          Обновить
        </BusyButton>
      </div>
      <div ref={outcome} tabIndex={-1} className={styles.outcome}>
        <FormError>{deletionError}</FormError>
        <p role="status" className={styles.notice}>
          {notice}
        </p>
      </div>
      <SteadyHeight loading={loading}>
        <ListStateView
          loading={loading}
          error={error}
          emptyText={date ? 'На выбранную дату маршрутов нет.' : 'Выберите дату.'}
          onRetry={dispatch.refresh}
          hasRows={hasRows}
        />
        {hasRows && <DispatchRoutes {...dispatch} />}
      </SteadyHeight>
    </ConsoleCard>
  );
}
