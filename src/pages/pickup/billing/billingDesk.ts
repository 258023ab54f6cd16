import { createContext, useContext } from 'react';
import type { WireRecord } from '@/lib/wire/record';
import type { useBillingJournal } from './useBillingJournal';
import type { useBillingPanels } from './useBillingPanels';

type Journal = ReturnType<typeof useBillingJournal>;
type Panels = ReturnType<typeof useBillingPanels>;

/** What the cells of the journal work with. It comes past the table, which draws a row anew only for new data. */
export type BillingDesk = Omit<Journal, 'act' | 'setNotice'> &
  Pick<Panels, 'findTransports' | 'findInvoices' | 'diagnose'> & { onOpenInvoice: (invoice: WireRecord) => void };

export const BillingDeskContext = createContext<BillingDesk | null>(null);

export function useBillingDesk(): BillingDesk {
  const desk = useContext(BillingDeskContext);
  if (!desk) throw new Error('useBillingDesk needs the billing journal around it');
  return desk;
}
