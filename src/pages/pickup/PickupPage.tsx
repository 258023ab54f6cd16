/*
 * Lays out the pickup page in one of two modes, dispatch or driver, around the state that
 * usePickupPageState keeps. That state goes down through PickupPageContext and, for the
 * navigation, the outbox and the error alert, as plain props. Actions come back through its
 * functions, such as openDriverTab and refresh, and through setCity and setDate. Without access
 * the page ends at a short refusal. With access the header and messages stay while the area below
 * passes from spinner to workspace.
 */
import { Button } from '@mantine/core';
import { IconRefresh } from '@tabler/icons-react';
import { useLayoutEffect, useRef } from 'react';
import type { Account } from '@/lib/accounts/types';
import { IconButton } from '@/ui/IconButton';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PageBody, PageHead } from '@/ui/PageHead';
import { SectionTabs } from '@/ui/SectionTabs';
import { Spinner } from '@/ui/Spinner';
import { DayControls } from './DayControls';
import { DispatcherWorkspace } from './dispatch/DispatcherWorkspace';
import { DRIVER_MENU, DRIVER_NAV_TABS, DriverBottomNav } from './driver/DriverBottomNav';
import { DriverSideTab } from './driver/DriverSideTab';
import { OutboxPanel } from './outbox/OutboxPanel';
import styles from './PickupPage.module.css';
import { type DriverTab, PickupPageContext } from './pickupContext';
import { RouteWorkspace } from './route/RouteWorkspace';
import { usePickupPageState } from './usePickupPageState';

export interface PickupPageProps {
  account: Account;
  /**
   * Picks the title, the driver's navigation and the badge named in the refusal. The choice
   * between the two workspaces goes by page.isDispatcher instead.
   */
  mode: 'dispatch' | 'driver';
  onBack: () => void;
  /** There is nothing to go back to: the page is the person's whole portal. */
  hideBackNav?: boolean;
}

/**
 * As a Record over DriverTab this fails to compile when a new tab has no title.
 */
const DRIVER_TITLES: Record<DriverTab, string> = { home: 'Мой день', route: 'Мой маршрут', profile: 'Профиль' };

/** The pickups of a city's day: dispatchers plan them, drivers carry them out. */
export function PickupPage({ account, mode, onBack, hideBackNav = false }: PickupPageProps) {
  // Called above the access check, like the ref and the effect below, because React needs the same
  // hooks in the same order at each render.
  const { page, hasAccess, notice, setCity, setDate } = usePickupPageState({ account, mode });
  const { driverTab } = page;
  const isDriverMode = mode === 'driver';
  const pageRef = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every tab of the driver begins at its top
  useLayoutEffect(() => {
    // Runs after the first render too, and before the browser paints, so a new tab isn't seen at
    // the old scroll position. The ref is null while the refusal is shown, hence the optional
    // call.
    pageRef.current?.scrollIntoView();
  }, [driverTab]);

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

  // The header repeats an error when a snapshot has been loaded and no notice takes the place.
  // With syncedAt set and no notice text, the error stands in both header and alert; as soon as a
  // notice has text, this is null and the alert alone carries it. Before the first snapshot it is
  // null as well, and the alert offers a retry.
  const failure = !notice.text && page.snapshot.syncedAt ? page.error : null;
  // Browsing outranks the tab: with serviceBrowse set, even the home tab is headed «Маршруты
  // водителей».
  const driverTitle = page.serviceBrowse ? 'Маршруты водителей' : DRIVER_TITLES[driverTab];
  // In the last block the order of checks counts: loading first, then a missing syncedAt, which
  // leaves the place empty, and then the role. A workspace is therefore mounted only once a
  // snapshot exists.
  return (
    <PickupPageContext value={page}>
      <div ref={pageRef} className={styles.page} data-mode={mode}>
        {isDriverMode && hideBackNav && <DriverBottomNav active={driverTab} onChange={page.openDriverTab} />}
        <PageHead
          title={isDriverMode ? driverTitle : 'Диспетчеризация'}
          eyebrow="КВАРН / ЗАБОРНАЯ ЛОГИСТИКА"
          onBack={hideBackNav ? undefined : onBack}
          backTitle="Назад в Кварн"
          backDisabled={isDriverMode && page.hasStopInput}
          aside={
            <div className={styles.aside}>
              <div role="status">
                {/* The same words once more are news too. */}
                {notice.text && (
                  <p key={notice.count} className={styles.notice}>
                    {notice.text}
                  </p>
                )}
              </div>
              {/* For the eyes alone: the alert on the page says it, too. */}
              {failure && (
                <p key={failure} className={styles.notice} data-failed aria-hidden="true">
                  {failure}
                </p>
              )}
              <IconButton title="Обновить" disabled={page.busy} onClick={() => void page.refresh()}>
                <IconRefresh size={20} stroke={1.75} />
              </IconButton>
            </div>
          }
        >
          {/* The portal around the page has a bar at the bottom already. */}
          {isDriverMode && !hideBackNav && (
            <SectionTabs label={DRIVER_MENU} tabs={DRIVER_NAV_TABS} value={driverTab} onChoose={page.openDriverTab} />
          )}
          {!(isDriverMode && driverTab === 'profile') && <DayControls onCity={setCity} onDate={setDate} />}
        </PageHead>
        <PageBody>
          {isDriverMode && <DriverSideTab onDate={setDate} />}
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
            {page.stale && page.snapshot.syncedAt && <p>Сохранённая копия маршрута. Статусы могут быть неактуальны.</p>}
            <OutboxPanel
              items={page.outbox.items}
              sending={page.outbox.sending}
              jobs={page.snapshot.jobs}
              busy={page.busy}
              stale={page.stale || page.loading}
              onSave={page.outbox.save}
              onSync={page.outbox.sync}
              onRefresh={page.refresh}
            />
          </div>
          {/* A driver's route stays in the page behind the other tabs: the open stop keeps its input, the position goes on. */}
          <div hidden={isDriverMode && driverTab !== 'route'}>
            {page.loading ? (
              <Spinner height="small" label="Загрузка маршрутов…" />
            ) : !page.snapshot.syncedAt ? null : page.isDispatcher ? (
              <DispatcherWorkspace />
            ) : (
              <RouteWorkspace />
            )}
          </div>
        </PageBody>
      </div>
    </PickupPageContext>
  );
}
