/*
 * Lists the warnings for the chosen period, with the thresholds explained in a card below. The
 * answer is reduced to plain text fields and then drawn by AlertList, which also covers the case
 * of no warnings. Until there is data, ListStateView stands in its place with the loading text or
 * the error and a retry. The card of thresholds appears in either case.
 */
import { IconAlertTriangle, IconCircleCheck } from '@tabler/icons-react';
import { asText, rowsOf } from '@/lib/wire/record';
import { Card } from '@/ui/Card';
import { ListStateView } from '@/ui/lists/ListStateView';
import { acceptedAnswer, pnlGet } from '../../../pnl/pnlClient';
import { PnlViewFrame } from '../PnlViewFrame';
import { usePnlView } from '../usePnlView';
import styles from './alerts.module.css';

interface PnlAlert {
  /**
   * Only 'error' has a meaning here and gives the danger tone. Another value, an empty one
   * included, is drawn as a warning.
   */
  severity: string;
  message: string;
  type: string;
}

interface PnlAlertsViewProps {
  adminToken: string;
}

/** What the back end warns of in a period. */
export function PnlAlertsView({ adminToken }: PnlAlertsViewProps) {
  const view = usePnlView(async (query) => {
    // The check comes before the rows are read: a refusal without rows would otherwise turn into
    // an empty list, and that is shown as everything being in order.
    const answer = acceptedAnswer(await pnlGet(adminToken, '/api/alerts', query));
    return rowsOf(answer, ['alerts']).map((row) => ({
      severity: asText(row.severity),
      message: asText(row.message),
      type: asText(row.type),
    }));
  });
  const { data, error, loading, reload } = view;
  // An empty array is truthy, so a period without warnings goes to AlertList and its success
  // message, and only missing data leads to ListStateView. The thresholds in the card are fixed
  // text and do not come from the answer; the success message repeats them, so both places have to
  // change together.
  return (
    <PnlViewFrame title="Алерты" note="Уведомления о превышении порогов" view={view}>
      {data ? (
        <AlertList alerts={data} />
      ) : (
        <ListStateView loading={loading} loadingText="Загрузка..." error={error} emptyText="" onRetry={reload} />
      )}
      <Card title="Пороги алертов">
        <ul className={styles.limits}>
          <li>Себестоимость / кг ↑ &gt; 10%</li>
          <li>Магистраль &gt; 60% COGS</li>
          <li>Маржа / кг ↓ &lt; 5 ₽</li>
          <li>Overhead &gt; 15% выручки</li>
        </ul>
      </Card>
    </PnlViewFrame>
  );
}

function AlertList({ alerts }: { alerts: readonly PnlAlert[] }) {
  if (alerts.length === 0) {
    return (
      <div className={styles.alert} data-tone="success">
        <IconCircleCheck size={20} stroke={1.75} aria-hidden="true" />
        <p>
          <b>Все показатели в норме</b>
          <small>Пороги: себестоимость/кг ↑ &gt;10%, магистраль &gt;60% COGS, маржа/кг &lt;5₽, overhead &gt;15%</small>
        </p>
      </div>
    );
  }
  return (
    <ul className={styles.alerts} aria-label="Алерты">
      {alerts.map(({ severity, message, type }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same warning may come twice
        <li key={place} className={styles.alert} data-tone={severity === 'error' ? 'danger' : 'warning'}>
          <IconAlertTriangle size={20} stroke={1.75} aria-hidden="true" />
          <p>
            <b>{message}</b>
            <small>Тип: {type}</small>
          </p>
        </li>
      ))}
    </ul>
  );
}
