/*
 * Shows the rows of the orders catalog through one `PaperList`, as a table or as cards. The open
 * order is a single key kept in the catalog; table and cards both compare with it and change it
 * through `toggle`, so at most one order is open and it is the same one in either form. The
 * details get the same values in both forms, apart from `asTable`.
 */
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { useFittingColumns } from '@/ui/tables/useFittingColumns';
import { PaperList } from '../papers/PaperList';
import { OrderCard } from './OrderCard';
import { OrderDetails } from './OrderDetails';
import { narrowOrderColumns, orderColumns } from './orderColumns';
import { orderKey } from './orderValues';
import type { OrdersCatalog } from './useOrdersCatalog';

interface OrdersSectionProps extends OrdersCatalog {
  active: boolean;
  ordersLoading: boolean;
  ordersError: string | null;
  onRetry: () => void;
  tableModeEffective: boolean;
  docsMotionEnabled: boolean;
  effectiveServiceMode: boolean;
  effectiveSearchText: string;
  onDeletePendingOrder: (row: WireRecord) => void;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  showSums?: boolean;
}

/** The journal of orders, one of which can be opened to its parcels. */
export function OrdersSection(props: OrdersSectionProps) {
  const { orderRowsSorted, expandedOrderRow, setExpandedOrderRow, effectiveServiceMode } = props;
  const { onDeletePendingOrder, deletingPendingOrderId, onOpenCargo, effectiveSearchText, ordersParcelsSort } = props;
  // `toggle`, the open row and the cards must all go by this function. A key taken straight from
  // `orderKey` need not equal the one in `expandedOrderRow`.
  const keyOf = useMemo(() => uniqueKeys(orderRowsSorted, orderKey), [orderRowsSorted]);
  // The delete buttons are part of the columns, so these are made anew when a deletion starts or
  // ends.
  const columns = useMemo(
    () => orderColumns({ effectiveServiceMode, onDeletePendingOrder, deletingPendingOrderId }),
    [effectiveServiceMode, onDeletePendingOrder, deletingPendingOrderId],
  );
  // It is given the full and the narrow columns and answers with those to draw, or with cards. Its
  // `ref` and `className` belong on the element around the list.
  const list = useFittingColumns(
    columns,
    useMemo(() => narrowOrderColumns(columns), [columns]),
  );
  // A press on the open order closes it; a press on another one opens that in its place.
  const toggle = (key: string) => setExpandedOrderRow(key === expandedOrderRow ? null : key);
  const details = {
    effectiveSearchText,
    effectiveServiceMode,
    ordersParcelsSort,
    onOpenCargo,
    showSums: props.showSums,
  };
  // This must stay below the hooks: React needs them to run in the same order at each render,
  // whether the tab is active or not.
  if (!props.active) return null;
  return (
    <div ref={list.ref} className={list.className}>
      <PaperList
        {...props}
        label="Заявки"
        rows={orderRowsSorted}
        keyOf={keyOf}
        sort={props.ordersSort}
        choices={[props.orderReceiverFilter, props.orderSenderFilter, props.orderRouteFilter]}
        loading={props.ordersLoading}
        loadingText="Загрузка заявок…"
        error={props.ordersError}
        actionError={props.deleteOrderError}
        emptyText="Нет заявок за выбранный период"
        columns={list.columns}
        asCards={list.asCards}
        opening={{
          openKeys: new Set(expandedOrderRow === null ? [] : [expandedOrderRow]),
          toggle,
          content: (order) => <OrderDetails {...details} order={order} asTable />,
          hint: 'Показать детали заявки',
          closeHint: 'Свернуть',
        }}
        card={(order) => (
          <OrderCard
            order={order}
            effectiveServiceMode={effectiveServiceMode}
            isOpen={keyOf(order) === expandedOrderRow}
            onToggle={() => toggle(keyOf(order))}
            deletingId={deletingPendingOrderId}
            onDelete={onDeletePendingOrder}
          >
            <OrderDetails {...details} order={order} />
          </OrderCard>
        )}
      />
    </div>
  );
}
