import type { AppNavigation } from '@/lib/shell/useAppNavigation';

const nothing = () => undefined;

/** For parts that could lead to other sections, where a test stays with the part. */
export const NOWHERE: AppNavigation = {
  contextCargoNumber: null,
  setContextCargoNumber: nothing,
  aisOpenWithMmsi: null,
  setAisOpenWithMmsi: nothing,
  openCargoWithFilters: nothing,
  openCargoFromChat: nothing,
  openCargoFromDocuments: nothing,
  openCargoInPlace: nothing,
  openInvoiceInPlace: nothing,
  openActInPlace: nothing,
  openClaimFromCargo: nothing,
  openDocumentsWithSection: nothing,
  mayOpenDocuments: () => true,
  openOrderByNumber: nothing,
  openAisWithMmsi: nothing,
};
