/*
 * Keeps which sending is open, the view and sorting of its parcels, and which customers or
 * receivers are ticked or unfolded. Opening another sending or choosing a view goes through one
 * step that clears the party state, here and, by `resetPartyUiState`, in the caller.
 */
import { useState } from 'react';
import { useTableSort } from '@/lib/lists/useTableSort';
import type { DetailColumn } from './details/detailRows';

/** One line for each parcel, shipment, customer or receiver. */
export type SendingsDetailsView = 'general' | 'byCargo' | 'customer' | 'receiver';

export type SendingDetailsState = ReturnType<typeof useSendingDetails>;

const firstOrder = (column: DetailColumn) => (column === 'index' ? 'asc' : 'desc');

/** Which sending is open, and how its parcels are looked at. The view stays for the next one that is opened. */
export function useSendingDetails(resetPartyUiState: () => void) {
  const [expandedSendingRow, setExpandedSendingRow] = useState<string | null>(null);
  const [sendingsDetailsView, setSendingsDetailsView] = useState<SendingsDetailsView>('general');
  const sendingsSummarySort = useTableSort<DetailColumn>({ column: 'index', order: 'asc' }, firstOrder);
  const [selectedPartyKeys, setSelectedPartyKeys] = useState<ReadonlySet<string>>(new Set());
  const [expandedPartyKey, setExpandedPartyKey] = useState<string | null>(null);

  const forgetParties = () => {
    setSelectedPartyKeys(new Set());
    setExpandedPartyKey(null);
    resetPartyUiState();
  };
  const expandSending = (rowKey: string | null) => {
    // Asking for the row that is already open, or closing when none is, must not clear the ticked
    // parties.
    if (rowKey === expandedSendingRow) return;
    setExpandedSendingRow(rowKey);
    // The receiver view doesn't carry over to another sending: it goes back to customers, while
    // the other views stay.
    setSendingsDetailsView((view) => (view === 'receiver' ? 'customer' : view));
    forgetParties();
  };
  return {
    expandedSendingRow,
    expandSending,
    sendingsDetailsView,
    changeDetailsView: (view: SendingsDetailsView) => {
      setSendingsDetailsView(view);
      // The order is given outright, because `firstOrder` would start this column with "desc".
      if (view === 'customer' || view === 'receiver') sendingsSummarySort.change({ column: 'customer', order: 'asc' });
      forgetParties();
    },
    sendingsSummarySort,
    selectedPartyKeys,
    setSelectedPartyKeys,
    expandedPartyKey,
    setExpandedPartyKey,
  };
}
