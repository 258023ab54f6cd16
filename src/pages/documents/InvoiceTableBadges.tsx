import { CargoStatusBadge, RouteLabelBadge } from '@/ui/cargo/badges';
import { CellSpinner } from '@/ui/Spinner';
import { InvoiceStatusBadge } from './cards/cardParts';
import styles from './InvoiceTableBadges.module.css';

interface InvoiceTableBadgesProps {
  /** As lists word it. */
  billStatus?: string;
  /** Of the shipment. */
  deliveryState?: string;
  routeLabel?: string;
  /** Some shipments are still on their way, and with them state and route. */
  perevozkiLoading?: boolean;
}

/** What stands with the number of a paper in a table; nothing while nothing is known. */
export function InvoiceTableBadges(props: InvoiceTableBadgesProps) {
  const { billStatus = '', deliveryState, routeLabel = '', perevozkiLoading = false } = props;
  const route = routeLabel.trim().replace(/^—$/, '');
  if (!billStatus && !route && !deliveryState && !perevozkiLoading) return null;
  return (
    <span className={styles.badges}>
      {(perevozkiLoading || deliveryState) && (
        <span title="Статус перевозки">
          {deliveryState ? <CargoStatusBadge status={deliveryState} /> : <CellSpinner />}
        </span>
      )}
      {route && <RouteLabelBadge route={route} />}
      <InvoiceStatusBadge status={billStatus} />
    </span>
  );
}
