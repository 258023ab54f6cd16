import { Button } from '@mantine/core';
import { IconRefresh } from '@tabler/icons-react';
import { useState } from 'react';
import type { Account } from '@/lib/accounts/types';
import { IconButton } from '@/ui/IconButton';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PageBody, PageHead } from '@/ui/PageHead';
import { Spinner } from '@/ui/Spinner';
import { DayControls } from './DayControls';
import { DispatcherWorkspace } from './dispatch/DispatcherWorkspace';
import { DriverApplication } from './driver/DriverApplication';
import { OutboxPanel } from './outbox/OutboxPanel';
import styles from './PickupPage.module.css';
import { type DriverTab, PickupPageContext } from './pickupContext';
import { RouteWorkspace } from './route/RouteWorkspace';
import { usePickupPageState } from './usePickupPageState';

export interface PickupPageProps {
  account: Account;
  mode: 'dispatch' | 'driver';
  onBack: () => void;
  /** There is nothing to go back to: the page is the person's whole portal. */
  hideBackNav?: boolean;
}

const DRIVER_TITLES: Record<DriverTab, string> = { home: 'Мой день', route: 'Мой маршрут', profile: 'Профиль' };

/** The pickups of a city's day: dispatchers plan them, drivers carry them out. */
export function PickupPage({ account, mode, onBack, hideBackNav = false }: PickupPageProps) {
  const { page, hasAccess, notice, setCity, setDate } = usePickupPageState({ account, mode });
  const [driverTab, setDriverTab] = useState<DriverTab>('home');
  const isDriverMode = mode === 'driver';

  if (!hasAccess) {
    return (
      <PageBody>
        <Button variant="default" onClick={onBack}>
          Назад
        </Button>
        <p role="alert">Нет доступа. Нужен бейдж «{isDriverMode ? 'Водитель' : 'Диспетчер'}».</p>
      </PageBody>
    );
  }

  const driverTitle = page.serviceBrowse ? 'Маршруты водителей' : DRIVER_TITLES[driverTab];
  return (
    <PickupPageContext value={page}>
      <div className={styles.page} data-mode={mode}>
        <PageHead
          title={isDriverMode ? driverTitle : 'Диспетчеризация'}
          onBack={hideBackNav || (isDriverMode && page.hasStopInput) ? undefined : onBack}
          aside={
            <IconButton title="Обновить" disabled={page.busy} onClick={() => void page.refresh()}>
              <IconRefresh size={20} stroke={1.75} />
            </IconButton>
          }
        >
          {!(isDriverMode && driverTab === 'profile') && (
            <DayControls folded={isDriverMode} onCity={setCity} onDate={setDate} />
          )}
        </PageHead>
        <PageBody>
          <div className={styles.messages}>
            {page.error && (
              <InlineErrorAlert
                message={page.error}
                onRetry={page.snapshot.syncedAt ? undefined : () => void page.refresh()}
              />
            )}
            {page.serviceBrowse && (
              <p>Служебный режим: видны маршруты всех водителей. Отметки и GPS — только на своём рейсе.</p>
            )}
            {notice && <p role="status">{notice}</p>}
            {page.stale && page.snapshot.syncedAt && <p>Сохранённая копия маршрута. Статусы могут быть неактуальны.</p>}
            <OutboxPanel />
          </div>
          {page.loading ? (
            <Spinner height="small" label="Загрузка маршрутов…" />
          ) : isDriverMode ? null : page.isDispatcher ? (
            <DispatcherWorkspace />
          ) : (
            <RouteWorkspace />
          )}
          {isDriverMode && <DriverApplication tab={driverTab} onTab={setDriverTab} onDate={setDate} />}
        </PageBody>
      </div>
    </PickupPageContext>
  );
}
