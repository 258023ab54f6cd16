import { createContext, useContext } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import type { WireRecord } from '@/lib/wire/record';

export interface AppNavigation {
  /** Cargo number that the cargo list is to open; the list clears it. */
  contextCargoNumber: string | null;
  setContextCargoNumber: (number: string | null) => void;
  /** Vessel that the profile's vessel lookup is to open; the profile clears it. */
  aisOpenWithMmsi: string | null;
  setAisOpenWithMmsi: (mmsi: string | null) => void;
  openCargoWithFilters: (filters: { search?: string }) => void;
  /** This way and those below that may be absent lead to what is not open to every user. */
  openCargoFromChat?: (number?: string) => void;
  openCargoFromDocuments?: (number?: string) => void;
  /** Shows the cargo card over the current screen; the second argument is a known row or the company's tax number. */
  openCargoInPlace: (number: string, rowOrInn?: Perevozka | WireRecord | string, inn?: string) => void;
  openInvoiceInPlace: (invoice: unknown) => void;
  openActInPlace: (act: unknown) => void;
  openClaimFromCargo?: (number: string) => void;
  openDocumentsWithSection: (section: string) => void;
  /** Ask before offering the way to a tab of the documents. */
  mayOpenDocuments: (section: DocumentSectionKey) => boolean;
  openOrderByNumber?: (number: string) => void;
  openAisWithMmsi: (mmsi: string) => void;
}

export const AppNavigationContext = createContext<AppNavigation | null>(null);

export function useAppNavigation(): AppNavigation {
  const navigation = useContext(AppNavigationContext);
  if (!navigation) throw new Error('useAppNavigation must be used within AppNavigationProvider');
  return navigation;
}
