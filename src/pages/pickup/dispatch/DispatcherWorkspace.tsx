/*
 * Puts together the dispatcher's screen: the counters, two rows of tabs, the content of the chosen
 * tab and the open editor. The day's data and the current tab come from `usePickupPage`. The view
 * of the plan and the journal's count are kept here, above the tab content, so they outlive a
 * switch of tabs that unmounts it. Values go down and callbacks come up: a counter sets the plan's
 * filter and opens the plan, and the journal reports its count for the label of its tab.
 */
import { useMemo, useState } from 'react';
import { resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { getDateInfo } from '@/lib/dates/format';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobForBilling, isPickupJobPending } from '@/lib/pickup/statuses';
import { useAppNavigation } from '@/lib/shell/useAppNavigation';
import { SectionTabs } from '@/ui/SectionTabs';
import { BillingJournal } from '../billing/BillingJournal';
import { DayPlan, type DayPlanChange, type DayPlanView, FRESH_PLAN } from '../dayPlan/DayPlan';
import { DayPlanCounters } from '../dayPlan/DayPlanCounters';
import { JobResolutionForm } from '../job/JobResolutionForm';
import { RouteMonitor } from '../monitor/RouteMonitor';
import { usePickupPage } from '../pickupContext';
import { RouteWorkspace } from '../route/RouteWorkspace';
import { showChosenRoute } from '../route/showChosenRoute';
import { AttentionList } from './AttentionList';
import { type AttentionItem, DispatcherAttentionItems } from './attention';
import styles from './DispatcherWorkspace.module.css';
import { OpenEditor } from './OpenEditor';
import { ResourceDirectories } from './ResourceDirectories';

/** The dispatcher's day of a city. A change of day or city takes it off the screen, and its choices with it. */
export function DispatcherWorkspace() {
  const page = usePickupPage();
  const { snapshot, routes, city, now, tab, openTab } = page;
  const [plan, setPlan] = useState(FRESH_PLAN);
  // The key records which city and period the count was made for, so that it is not shown for
  // another one.
  const [journalCount, setJournalCount] = useState<{ key: string; count: number } | null>(null);
  // `now` is an input because the passing of time alone can change the list.
  const attention = useMemo(
    () => DispatcherAttentionItems(snapshot.jobs, routes, city, now),
    [snapshot.jobs, routes, city, now],
  );
  const period = resolveDateFilterToRange(page.billingPeriod.dateFilter, page.billingPeriod);
  // Comma-joined city and period bounds. The journal also has it as its React key, so any change
  // of the three mounts a new journal.
  const journalKey = [city, period.dateFrom, period.dateTo].join();
  // Null means that the journal has not reported for this key yet, which differs from a count of
  // 0.
  const counted = journalCount?.key === journalKey ? journalCount.count : null;
  // On the billing tab the number covers the journal's whole period, on the others just the jobs
  // of the day. Null leaves the number off the label, while 0 is shown.
  const toBill = tab === 'billing' ? counted : snapshot.jobs.filter(isPickupJobForBilling).length;

  // The plan's changes are merged inside the state updater, so a function gets the latest plan and
  // two changes in a row do not undo each other.
  return (
    <div className={styles.workspace}>
      <DayPlanCounters
        jobs={snapshot.jobs}
        shown={tab === 'jobs' ? plan.filter : null}
        day={tab === 'billing' ? getDateInfo(page.date).text.slice(0, 5) : undefined}
        onChoose={(filter) => {
          // The number on a counter ignores the search, so an old search text would make the list
          // shorter than the number just pressed. Ticks are kept.
          setPlan((old) => ({ ...old, filter, search: '' }));
          openTab('jobs');
        }}
      />
      <div className={styles.tabs}>
        <SectionTabs
          label="Разделы диспетчеризации"
          value={tab}
          onChoose={openTab}
          tabs={[
            { key: 'jobs', text: 'План дня' },
            { key: 'routes', text: 'Маршруты' },
            { key: 'monitor', text: 'Монитор рейсов' },
            {
              key: 'attention',
              text: <span data-alert={attention.length > 0}>Внимание · {attention.length}</span>,
            },
          ]}
        />
        <SectionTabs
          label="Справочники и выставление счетов"
          value={tab === 'driver' || tab === 'vehicle' ? 'directories' : tab}
          onChoose={openTab}
          tabs={[
            { key: 'directories', text: 'Справочники' },
            { key: 'billing', text: `Выставление счетов${toBill === null ? '' : ` · ${toBill}`}` },
          ]}
        />
      </div>
      <TabContent
        attention={attention}
        plan={plan}
        onPlan={(change) => setPlan((old) => ({ ...old, ...(typeof change === 'function' ? change(old) : change) }))}
        period={period}
        journalKey={journalKey}
        onJournalCount={(count) => setJournalCount({ key: journalKey, count })}
      />
      <OpenEditor />
    </div>
  );
}

interface TabContentProps {
  attention: readonly AttentionItem[];
  plan: DayPlanView;
  onPlan: (change: DayPlanChange) => void;
  period: { dateFrom: string; dateTo: string };
  journalKey: string;
  /**
   * The parent stores the count together with the `journalKey` of the render that made this
   * callback.
   */
  onJournalCount: (count: number) => void;
}

function TabContent({ attention, plan, onPlan, period, journalKey, onJournalCount }: TabContentProps) {
  const { snapshot, city, now, stale, call, busy, act, tab, openTab, selectRoute, openEditor, billingDrafts } =
    usePickupPage();
  const { openInvoiceInPlace } = useAppNavigation();
  // The id is null when a job that is no longer pending has no route; it is passed on as it is,
  // and the routes tab opens all the same.
  const openRoute = (id: string | null) => {
    selectRoute(id);
    openTab('routes');
    showChosenRoute();
  };
  const openJob = (job: PickupJob) => {
    // A pending job can still be edited; any other is looked at through its route.
    if (isPickupJobPending(job.status)) openEditor({ kind: 'job', job });
    else openRoute(job.route_id);
  };

  // A repeat pickup goes to the editor as `copyFrom` and not as `job`, which keeps it apart from
  // editing the old one.
  switch (tab) {
    case 'jobs':
      return <DayPlan view={plan} onView={onPlan} />;
    case 'monitor':
      return <RouteMonitor snapshot={snapshot} now={now} stale={stale} onOpenRoute={openRoute} />;
    case 'attention':
      return (
        <AttentionList
          items={attention}
          onJob={openJob}
          onRoute={(route) => openRoute(route.id)}
          onRepeat={(job) => openEditor({ kind: 'job', copyFrom: job })}
          renderResolution={(job) => <JobResolutionForm job={job} busy={busy} act={act} />}
        />
      );
    // The key gives another city or period a journal with fresh state, while `billingDrafts` comes
    // from the page and so outlives the remount.
    case 'billing':
      return (
        <BillingJournal
          key={journalKey}
          city={city}
          date={period.dateFrom}
          dateTo={period.dateTo}
          call={call}
          {...billingDrafts}
          jobs={snapshot.jobs}
          onCount={onJournalCount}
          onOpenInvoice={openInvoiceInPlace}
        />
      );
    // The two kinds of directory are tabs of their own but share one screen, and the tab row above
    // marks «Справочники» for all three.
    case 'directories':
    case 'driver':
    case 'vehicle':
      return <ResourceDirectories />;
    // 'routes' has no case of its own and lands here.
    default:
      return <RouteWorkspace />;
  }
}
