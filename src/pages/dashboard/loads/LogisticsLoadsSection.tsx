/*
 * Lays out the load cards that users of service requests see: the weekday card first, then three
 * breakdowns of the period's shipments into coloured buckets. It computes no totals itself; loads,
 * mode, selection and setters all come in through `page`. The three breakdowns draw their blocks
 * with `Buckets`, but just the last one hands it a selection and a setter. Pressing a block there
 * stores its key in the page state, and the page answers with the matching bucket and customer
 * rows for the table underneath.
 */
import { Card } from '@/ui/Card';
import text from '../dashboardText.module.css';
import type { DashboardPageState } from '../useDashboardPage';
import { CombinedLoadCustomers } from './CombinedLoadCustomers';
import { LoadBucketCard } from './LoadBucketCard';
import styles from './LogisticsLoadsSection.module.css';
import type { LogisticsLoad } from './logisticsLoads';
import { WeekdayLoadCard } from './WeekdayLoadCard';

/** For staff: how busy the terminals are, by weekday and by the way shipments start and end. */
export function LogisticsLoadsSection({ page }: { page: DashboardPageState }) {
  // Other users get nothing at all from this section, the weekday card included.
  if (!page.useServiceRequest) return null;
  const { showSums, selectedCombinedLogisticsKey: selected, selectedCombinedLogisticsBucket: bucket } = page;
  // `logisticsLoads` gives its three loads the same totals, so asking one of them is enough to
  // show or hide all three cards. The weekday card stands outside this test, since deliveries are
  // a list of their own and may have figures when these loads have none.
  const hasRows = page.figures === 'ready' && page.lastMileTerminalLoad.totals.count > 0;
  return (
    <>
      <WeekdayLoadCard
        days={page.weekdayDistribution}
        mode={page.weekdayDistributionMode}
        onMode={page.setWeekdayDistributionMode}
        ready={page.figures === 'ready'}
        deliveriesLoading={page.deliveredLoading}
        deliveriesError={page.deliveredError}
        onRetry={page.reloadDelivered}
      />
      {hasRows && (
        <>
          <LoadCard
            title="Загрузка терминалов: самовывоз / доставка"
            note="Разбивка текущего периода по последней миле. Проценты считаются от общего итога по каждой метрике."
            load={page.lastMileTerminalLoad}
            showSums={showSums}
          />
          <LoadCard
            title="Загрузка заборной логистики: PickUP / terminal-to"
            note="Разбивка текущего периода по месту старта груза. Проценты считаются от общего итога по каждой метрике."
            load={page.pickupLogisticsLoad}
            showSums={showSums}
          />
          <Card title="Загрузка: заборная логистика / терминалы">
            <p className={text.desc}>
              Сводная разбивка текущего периода по заборной логистике и последней миле. Нажмите на блок, чтобы открыть
              таблицу.
            </p>
            <Buckets
              load={page.pickupByLastMileLoad}
              showSums={showSums}
              selected={selected}
              onSelect={page.setSelectedCombinedLogisticsKey}
            />
            {bucket && (
              <CombinedLoadCustomers
                bucket={bucket}
                customers={page.combinedLogisticsCustomerRows}
                openCustomer={page.expandedCombinedLogisticsCustomer}
                onOpenCustomer={page.setExpandedCombinedLogisticsCustomer}
                onClose={() => page.setSelectedCombinedLogisticsKey(null)}
                showSums={showSums}
                onOpenCargo={page.onOpenCargo}
              />
            )}
          </Card>
        </>
      )}
    </>
  );
}

interface BucketsProps {
  load: LogisticsLoad;
  showSums: boolean;
  selected?: string | null;
  /**
   * Left out, the blocks get no toggle handler, and `selected` matches no key.
   */
  onSelect?: (key: string | null) => void;
}

/**
 * Everything except the title and the note goes on to `Buckets` untouched. Both callers leave out
 * `selected` and `onSelect`, so these cards are for reading only.
 */
function LoadCard({ title, note, ...buckets }: BucketsProps & { title: string; note: string }) {
  return (
    <Card title={title}>
      <p className={text.desc}>{note}</p>
      <Buckets {...buckets} />
    </Card>
  );
}

/**
 * The selection lives with the caller. Pressing the selected block sends null and closes it, and
 * pressing another sends that block's key, so at most one is open. Each block also gets the totals
 * of the whole load, which its shares need.
 */
function Buckets({ load, showSums, selected, onSelect }: BucketsProps) {
  return (
    <div className={styles.buckets}>
      {load.rows.map((bucket, index) => (
        <LoadBucketCard
          key={bucket.key}
          bucket={bucket}
          totals={load.totals}
          showSums={showSums}
          place={index}
          selected={selected === bucket.key}
          onToggle={onSelect && (() => onSelect(selected === bucket.key ? null : bucket.key))}
        />
      ))}
    </div>
  );
}
