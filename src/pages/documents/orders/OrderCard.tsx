/*
 * Draws one order as a card that opens in place. The card and the button in its head share one
 * `onToggle`; the button stops its press, which would otherwise reach the card and call it a
 * second time. The opened part stops its presses as well, so that work in the details does not
 * close them. The card keeps no state: the parent says through `isOpen` whether it is open.
 */
import type { ReactNode } from 'react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { orderRowStatusText } from '@/lib/cargo/cargoStatus';
import { stripCompanyForm } from '@/lib/format/names';
import type { WireRecord } from '@/lib/wire/record';
import { AppBadge } from '@/ui/AppBadge';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { ExpandToggleButton } from './ExpandToggleButton';
import { DeleteOrderButton, OrderRoute } from './orderColumns';
import styles from './orders.module.css';
import {
  orderClientNumber,
  orderCustomer,
  orderDate,
  orderNumber,
  orderPickupDate,
  orderReceiver,
  orderSender,
} from './orderValues';

interface OrderCardProps {
  order: WireRecord;
  effectiveServiceMode: boolean;
  isOpen: boolean;
  onToggle: () => void;
  /**
   * The id of the order that is being deleted, null if there is none. Each card gets it, not only
   * the one concerned, so that the delete buttons of the others can be locked meanwhile.
   */
  deletingId: number | null;
  onDelete: (order: WireRecord) => void;
  /** What an open card shows. */
  children: ReactNode;
}

export function OrderCard(props: OrderCardProps) {
  const { order, effectiveServiceMode, isOpen, onToggle, deletingId, onDelete, children } = props;
  const number = orderNumber(order);
  // If it is empty, its whole line is left out, unlike the parties, which show a dash.
  const clientNumber = orderClientNumber(order);
  // The dash is chosen after the company form is taken off, so a name of which nothing remains
  // gets one, too.
  const sender = stripCompanyForm(orderSender(order)) || '—';
  const receiver = stripCompanyForm(orderReceiver(order)) || '—';
  return (
    <DocumentCardFrame
      head={
        <ExpandToggleButton label={`Заявка ${number || 'без номера'}`} expanded={isOpen} onToggle={onToggle}>
          {formatCargoNumber(number)}
        </ExpandToggleButton>
      }
      date={orderDate(order)}
      onOpen={onToggle}
      openTitle={isOpen ? 'Свернуть детали заявки' : 'Показать детали заявки'}
    >
      {clientNumber && (
        <DocumentCardLine>
          <AppBadge tone="purple">№ клиента {clientNumber}</AppBadge>
        </DocumentCardLine>
      )}
      <DocumentCardLine
        wraps
        end={
          <>
            {orderRowStatusText(order)}
            <DeleteOrderButton order={order} deletingId={deletingId} onDelete={onDelete} />
          </>
        }
      >
        <OrderRoute order={order} />
      </DocumentCardLine>
      <DocumentCardLine>
        Забор: <DateWithWeekday value={orderPickupDate(order)} />
      </DocumentCardLine>
      <p className={styles.parties}>
        <span title={sender}>{sender}</span>
        <span title={receiver}>{receiver}</span>
      </p>
      {effectiveServiceMode && (
        <DocumentCardLine>{`Заказчик: ${stripCompanyForm(orderCustomer(order)) || '—'}`}</DocumentCardLine>
      )}
      {isOpen && (
        // biome-ignore lint/a11y/noStaticElementInteractions: a press in here is none on the card
        // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps the press to itself
        <div onClick={(event) => event.stopPropagation()}>{children}</div>
      )}
    </DocumentCardFrame>
  );
}
