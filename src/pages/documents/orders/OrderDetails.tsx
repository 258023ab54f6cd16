/*
 * Lists the facts of one order and below them its goods. `orderTableRows` decides how the goods
 * are shown: if one of its two lists has rows, they go into the journal table, else `OrderParcels`
 * draws them from the order itself. `asTable` changes two of the facts and whether the parcels can
 * be sorted.
 */
import { journalRowPoint } from '@/lib/orders/journalRows';
import { orderTableRows } from '@/lib/orders/orderRows';
import { OrderJournalTable } from '@/ui/orders/OrderJournalTable';
import { OrderParcels, type OrderParcelsProps } from './OrderParcels';
import styles from './orders.module.css';
import { orderClientNumber, orderComment, orderCustomer, orderReceiver, orderSender } from './orderValues';

/**
 * `sortable` is not for the caller to choose: it follows from `asTable`.
 */
interface OrderDetailsProps extends Omit<OrderParcelsProps, 'sortable'> {
  effectiveServiceMode: boolean;
  /** Below a row of the table; else inside a card, which says part of it itself. */
  asTable?: boolean;
}

/** Who and where in full, and what the order consists of. */
export function OrderDetails({ order, effectiveServiceMode, asTable = false, ...parcels }: OrderDetailsProps) {
  const tables = orderTableRows(order);
  const hasTable = tables.fivepostRows.length > 0 || tables.legacyRows.length > 0;
  // The labels are also the React keys, so no two may be equal. An empty value keeps its line and
  // shows a dash.
  const facts = [
    ['Заказчик:', orderCustomer(order)],
    ...(asTable ? [['Номер заявки заказчика:', orderClientNumber(order)]] : []),
    ['Пункт отправки:', journalRowPoint(order, 'from')],
    ['Отправитель:', orderSender(order)],
    ['Пункт назначения:', journalRowPoint(order, 'to')],
    ['Получатель:', orderReceiver(order)],
    ...(!asTable && effectiveServiceMode ? [['Комментарий:', orderComment(order)]] : []),
  ];
  return (
    <div className={styles.details}>
      <dl className={styles.facts}>
        {facts.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value || '—'}</dd>
          </div>
        ))}
      </dl>
      {hasTable ? (
        <OrderJournalTable {...tables} showSums={parcels.showSums} />
      ) : (
        <OrderParcels {...parcels} order={order} sortable={asTable} />
      )}
    </div>
  );
}
