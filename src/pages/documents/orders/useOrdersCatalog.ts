/*
 * Turns the loaded orders into the rows, filter options and actions of one tab. The rows pass
 * through `filterOrders`, then the three filters held here, then the sort that the table keeps;
 * the options come from the list before any filtering. Deletion stands apart: it runs through
 * `useAction` and has the list loaded again through `onOrdersMutate`. The deletion state is spread
 * into the same result, so the caller gets one flat object.
 */
import { useCallback, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { askUser, tellUser } from '@/lib/browser/ask';
import { filterOrders } from '@/lib/documents/documentFilters';
import { useFilterResetListener } from '@/lib/filters/events';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { distinctSorted } from '@/lib/lists/sorting';
import { type SortOrder, useTableSort } from '@/lib/lists/useTableSort';
import type { WireRecord } from '@/lib/wire/record';
import { useReadySearchTexts } from '../useReadySearchTexts';
import { deleteDocumentsOrder } from './orderClient';
import {
  type OrderColumn,
  orderCustomer,
  orderNumber,
  orderReceiver,
  orderRouteKey,
  orderSender,
  pendingOrderId,
  sortOrders,
} from './orderValues';

export interface OrdersCatalogInputs {
  /** The tab is chosen and shows its list, not the form of a new order. */
  active: boolean;
  ordersItems: readonly WireRecord[];
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  activeCustomerName: string;
  effectiveServiceMode: boolean;
  customerFilter: string;
  effectiveSearchText: string;
  sortBy: string;
  sortOrder: SortOrder;
  /** The list has changed at the back end: load it again. */
  onOrdersMutate: () => Promise<void>;
}

export type OrdersCatalog = ReturnType<typeof useOrdersCatalog>;

/**
 * One shared array keeps `orders` the same between renders of a hidden tab. A fresh `[]` each time
 * would make the memos below run again.
 */
const NONE: readonly WireRecord[] = [];

const NEWEST_FIRST = { column: 'date', order: 'desc' } as const;
/**
 * For 'date' and 'pickupDate' this gives 'desc', for another column such as the receiver 'asc'.
 */
const firstOrder = (column: OrderColumn) => (column === 'date' || column === 'pickupDate' ? 'desc' : 'asc');

/** What the tab "Заявки" makes of the loaded orders. While another tab is shown it works out nothing. */
export function useOrdersCatalog(inputs: OrdersCatalogInputs) {
  const { active, effectiveActiveInn, activeCustomerName, effectiveServiceMode, customerFilter } = inputs;
  const { effectiveSearchText, sortBy, sortOrder } = inputs;
  // The hooks below still run while the tab is hidden, as React needs the same ones on each
  // render; they just get an empty list. The chosen filters stay in state meanwhile.
  const orders = active ? inputs.ordersItems : NONE;
  useReadySearchTexts(orders);

  const ordersSort = useTableSort<OrderColumn>(NEWEST_FIRST, firstOrder);
  const [orderReceiverFilter, setOrderReceiverFilter] = useState('');
  const [orderSenderFilter, setOrderSenderFilter] = useState('');
  // Here "no filter" is 'all', while the receiver and the sender use ''. The reset and the test in
  // `filteredOrders` rely on these very values.
  const [orderRouteFilter, setOrderRouteFilter] = useState('all');
  useFilterResetListener(() => {
    setOrderReceiverFilter('');
    setOrderSenderFilter('');
    setOrderRouteFilter('all');
    ordersSort.change(NEWEST_FIRST);
  });
  // Taken from the unfiltered orders, so choosing one receiver doesn't remove the others from the
  // list. The same functions read the value again when filtering, so a chosen option matches with
  // `===`.
  const options = useMemo(
    () => ({
      uniqueOrderCustomers: distinctSorted(orders.map(orderCustomer)),
      uniqueOrderReceivers: distinctSorted(orders.map(orderReceiver)),
      uniqueOrderSenders: distinctSorted(orders.map(orderSender)),
      uniqueOrderRoutes: distinctSorted(orders.map(orderRouteKey)),
    }),
    [orders],
  );

  // An order must pass every filter that is set. With receiver "A", no sender and route 'all',
  // only the receiver is compared.
  const filteredOrders = useMemo(
    () =>
      filterOrders({
        items: orders,
        activeInn: effectiveActiveInn,
        activeCustomerName,
        useServiceRequest: effectiveServiceMode,
        customerFilter,
        searchText: effectiveSearchText,
        sortBy,
        sortOrder,
      }).filter(
        (order) =>
          (!orderReceiverFilter || orderReceiver(order) === orderReceiverFilter) &&
          (!orderSenderFilter || orderSender(order) === orderSenderFilter) &&
          (orderRouteFilter === 'all' || orderRouteKey(order) === orderRouteFilter),
      ),
    [
      orders,
      effectiveActiveInn,
      activeCustomerName,
      effectiveServiceMode,
      customerFilter,
      effectiveSearchText,
      sortBy,
      sortOrder,
      orderReceiverFilter,
      orderSenderFilter,
      orderRouteFilter,
    ],
  );
  // Taken apart so that the memo depends on the two values and not on the sort object. With no
  // column chosen the rows go by date, in whatever direction `order` has.
  const { column, order } = ordersSort;
  const orderRowsSorted = useMemo(
    () => sortOrders(filteredOrders, column ?? 'date', order),
    [filteredOrders, column, order],
  );

  const [expandedOrderRow, setExpandedOrderRow] = useState<string | null>(null);
  // Hooks are called inside this object, so no early return may be put before it.
  // `resetExpandedOrderRow` keeps its identity, which lets a caller use it in an effect.
  return {
    ...options,
    orderReceiverFilter,
    setOrderReceiverFilter,
    orderSenderFilter,
    setOrderSenderFilter,
    orderRouteFilter,
    setOrderRouteFilter,
    orderRowsSorted,
    ordersSort,
    ordersParcelsSort: useTableSort<string>({ column: 'parcel', order: 'asc' }),
    expandedOrderRow,
    setExpandedOrderRow,
    resetExpandedOrderRow: useCallback(() => setExpandedOrderRow(null), []),
    ...useOrderDeletion(inputs),
  };
}

/** Only orders that still wait for the accounting system can be deleted. */
function useOrderDeletion(inputs: OrdersCatalogInputs) {
  const { auth, effectiveActiveInn, activeCustomerName, onOrdersMutate } = inputs;
  const { busyKey, error, run } = useAction();

  const handleDeletePendingOrder = (row: WireRecord) => {
    const id = pendingOrderId(row);
    // The question comes last, so nobody is asked about a deletion that can't start: without an
    // id, a login or a password, or while another one runs.
    if (id === null || !auth?.login || !auth.password || busyKey !== null || !askUser('Удалить заявку?')) return;
    const { login, password } = auth;
    // An empty chosen company falls back to that of the login, and to '' if the login has none.
    const scope = { login, password, inn: effectiveActiveInn || (auth.inn ?? ''), customerName: activeCustomerName };
    // The key is the id as text: 42 runs as '42', and `deletingPendingOrderId` turns it back into
    // 42.
    void run(String(id), async () => {
      try {
        await deleteDocumentsOrder(scope, id, orderNumber(row));
      } catch (cause) {
        const message = changeFailureText(cause, 'Не удалось удалить заявку');
        tellUser(message);
        // Thrown again after the user was told, so that `run` sees a failure too.
        throw new Error(message);
      } finally {
        // Also after a failure, since the order may be gone though the answer got lost. If this
        // load itself fails, its error replaces the one thrown above.
        await onOrdersMutate();
      }
    });
  };
  return {
    deletingPendingOrderId: busyKey === null ? null : Number(busyKey),
    deleteOrderError: error,
    handleDeletePendingOrder,
  };
}
