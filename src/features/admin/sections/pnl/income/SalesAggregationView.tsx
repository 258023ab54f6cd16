/*
 * Shows a month's shipments summed by direction and transport, and lets the user store those sums
 * as the month's revenue. useSales holds the chosen month, the loaded groups and the outcome of
 * the last save; the only state kept here is which groups are unfolded. A new month or a reload
 * goes to the hook, and the groups that come back feed the tiles, the blocks and the total in the
 * foot. Saving needs rows and a finished load.
 */
import { Button } from '@mantine/core';
import { IconCheck, IconRefresh } from '@tabler/icons-react';
import { useState } from 'react';
import { currentMonth } from '@/lib/dates/periods';
import { toggled } from '@/lib/lists/toggled';
import { FormError } from '@/ui/forms/FormError';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { ListStateView } from '@/ui/lists/ListStateView';
import { StatTile } from '@/ui/StatTile';
import { BusyButton } from '../../../controls/BusyButton';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import view from '../pnl.module.css';
import { formatNumber0, formatNumber1 } from '../pnlFormat';
import { SalesGroupBlock } from './SalesGroupBlock';
import styles from './sales.module.css';
import { sumSales } from './salesGroups';
import { useSales } from './useSales';

interface SalesAggregationViewProps {
  adminToken: string;
}

/** What the shipments of a month brought, to be taken over as its revenue. */
export function SalesAggregationView({ adminToken }: SalesAggregationViewProps) {
  const sales = useSales(adminToken);
  // While another month loads, month and year are already the new ones, but groups may still be
  // the former month's. That is why the save button is disabled on loading: it would store the old
  // sums under the new month.
  const { month, year, groups, error, loading, saving, outcome } = sales;
  // Holds group keys such as "MSK_TO_KGD:AUTO". They carry no month, so a group opened in one
  // month is also open in the next one that has it.
  const [openKeys, setOpenKeys] = useState<ReadonlySet<string>>(new Set());
  // The middle of the five years on offer: 2025 gives 2023 to 2027, whichever year is chosen.
  const thisYear = currentMonth().year;
  // Adds up the groups, not their rows; the result is the same, as a group carries the sums of its
  // rows. Groups of 3 and 4 shipments give 7, no groups give 0.
  const totals = sumSales(groups);
  // Without rows the foot shows a dash while loading or after an error, but 0 for a month that
  // loaded empty.
  const hasRows = groups.length > 0;
  const toggle = (key: string) => setOpenKeys((old) => toggled(old, key));

  return (
    <div className={view.view}>
      <ConsoleCard title="Продажи" note="Автоматическая агрегация перевозок по заказчикам, направлениям и типу.">
        <div className={styles.choices}>
          <div className={styles.month}>
            <MonthYearSelect
              month={month}
              year={year}
              years={[-2, -1, 0, 1, 2].map((step) => thisYear + step)}
              onChange={sales.choose}
            />
          </div>
          <Button
            variant="default"
            disabled={loading}
            leftSection={
              <IconRefresh size={16} stroke={2} aria-hidden="true" className={loading ? styles.turning : undefined} />
            }
            onClick={sales.reload}
          >
            Обновить
          </Button>
        </div>
      </ConsoleCard>
      <div>
        <ListStateView
          loading={loading}
          loadingText="Загрузка данных из перевозок..."
          error={error}
          hasRows={hasRows}
          emptyText="Нет перевозок за выбранный период."
          onRetry={sales.reload}
        />
        {hasRows && (
          <div className={view.body} data-former={loading || undefined}>
            <div className={styles.tiles}>
              <StatTile label="Перевозок" value={formatNumber0(totals.count)} />
              <StatTile label="Выручка" value={`${formatNumber0(totals.revenue)}\u00a0₽`} />
              <StatTile label="Вес" value={`${formatNumber1(totals.weightKg)}\u00a0кг`} />
              <StatTile label="Платный вес" value={`${formatNumber1(totals.paidWeightKg)}\u00a0кг`} />
            </div>
            {groups.map((group) => (
              <SalesGroupBlock key={group.key} group={group} isOpen={openKeys.has(group.key)} onToggle={toggle} />
            ))}
          </div>
        )}
      </div>
      <div className={`q-card ${styles.foot}`}>
        <p>
          Итого выручка: <b>{hasRows || !(loading || error) ? `${formatNumber0(totals.revenue)}\u00a0₽` : '—'}</b>
        </p>
        <BusyButton
          busy={saving}
          busyText="Сохранение..."
          disabled={loading || !hasRows}
          onClick={() => void sales.save()}
        >
          Сохранить в PNL
        </BusyButton>
        <p role="status" className={styles.saved}>
          {outcome?.error === null && (
            <>
              <IconCheck size={16} stroke={2} aria-hidden="true" />
              {outcome.month}Сохранено
            </>
          )}
        </p>
        <FormError>{outcome?.error ? outcome.month + outcome.error : null}</FormError>
      </div>
    </div>
  );
}
