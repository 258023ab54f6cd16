/*
 * Supplies the navigation context through which a screen sends the user elsewhere, in one of two
 * ways. A jump leaves what the target needs in state, in the search text or in browser storage,
 * and switches the tab. An opening in place fills the cargo, invoice or act state instead, from
 * which InPlaceCards draws over the current screen while the tab stays put. Jumps that the
 * account's rights rule out are left out of the context value, so a caller can tell by the
 * function's absence.
 */
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { useAuth } from '@/lib/accounts/useAuth';
import { writeStored } from '@/lib/browser/storage';
import { isCargoRow } from '@/lib/cargo/perevozka';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { allowedDocumentSections, type DocumentSectionKey } from '@/lib/documents/documentSections';
import { type AppNavigation, AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { useAppShell } from '@/lib/shell/useAppShell';
import { isRecord } from '@/lib/wire/record';
import { type CargoOpening, type DocumentOpening, InPlaceCards } from './InPlaceCards';
import { cargoNumberOfStartParam, readStartParam } from './startParam';
import { isTabAllowed } from './upkeep/tabRights';

interface AppNavigationProviderProps {
  setSearchText: (text: string) => void;
  useServiceRequest: boolean;
  children: ReactNode;
}

/** The ways from one section into another, and the cards that open over whatever screen is there. */
export function AppNavigationProvider({ setSearchText, useServiceRequest, children }: AppNavigationProviderProps) {
  const { setActiveTab } = useAppShell();
  const { activeAccount } = useAuth();
  // Permissions count for a registered user only. With another account, or none, the tab and
  // section rules below receive undefined.
  const rights = activeAccount?.isRegisteredUser ? activeAccount.permissions : undefined;
  const [contextCargoNumber, setContextCargoNumber] = useState<string | null>(null);
  const [aisOpenWithMmsi, setAisOpenWithMmsi] = useState<string | null>(null);
  const [cargo, setCargo] = useState<CargoOpening | null>(null);
  const [invoice, setInvoice] = useState<DocumentOpening | null>(null);
  const [act, setAct] = useState<DocumentOpening | null>(null);

  // A row that is not a record is ignored. Each opening gets a fresh id, so opening the same row
  // twice still gives two distinct openings.
  const openInvoiceInPlace = useCallback((row: unknown) => isRecord(row) && setInvoice(openingOf(row)), []);
  const openActInPlace = useCallback((row: unknown) => isRecord(row) && setAct(openingOf(row)), []);
  const openCargoInPlace = useCallback<AppNavigation['openCargoInPlace']>((number, rowOrInn, inn) => {
    if (!number) return;
    // The second argument is either a loaded row or a company's INN. With ('117', '3905182644')
    // the string becomes inn; with ('117', row) inn comes from the third argument, or is ''
    // without one.
    const row = isCargoRow(rowOrInn) ? rowOrInn : null;
    const company = typeof rowOrInn === 'string' ? rowOrInn : inn;
    setCargo({ id: nextId(), number, inn: company ?? '', row });
  }, []);

  // As an effect event it can use the current setActiveTab without being a dependency of the
  // effect below.
  const openFromMessengerLink = useEffectEvent(() => {
    const param = readStartParam();
    if (!param) return;
    console.log('📱 Start param:', param);
    const number = cargoNumberOfStartParam(param);
    if (!number) return;
    setContextCargoNumber(number);
    setActiveTab('cargo');
  });
  // The empty list ties the link to mounting. A later rerun would pull the user back to the cargo
  // tab.
  useEffect(() => openFromMessengerLink(), []);

  const jumps = useMemo(() => {
    const openCargo = (number?: string) => {
      if (!number) return;
      setContextCargoNumber(number.trim());
      setActiveTab('cargo');
    };
    const isCargoOpen = isTabAllowed('cargo', rights);
    // Without the docs tab the list is empty, which removes the claim and order jumps and makes
    // mayOpenDocuments answer false for every section.
    const documents = isTabAllowed('docs', rights) ? allowedDocumentSections(rights, useServiceRequest) : [];
    const openDocumentsWithSection = (section: string) => {
      // Stored before the switch, so that a screen mounted by it can already read the section.
      writeStored('quarn.docs.section', section);
      setActiveTab('docs');
    };
    return {
      openCargoWithFilters: (filters: { search?: string }) => {
        if (filters.search) setSearchText(filters.search.toLowerCase().trim());
        setActiveTab('cargo');
      },
      ...(isCargoOpen && {
        openCargoFromChat: openCargo,
        openCargoFromDocuments: (number?: string) => {
          if (number) writeStored('quarn.cargo.tableMode', 'true');
          openCargo(number);
        },
      }),
      ...(documents.includes('Претензии') && {
        openClaimFromCargo: (number: string) => {
          // A blank number ends here, before anything is stored or the tab changes.
          const wanted = number.trim();
          if (!wanted) return;
          writeStored(CLAIM_PREFILL_CARGO_KEY, wanted);
          setActiveTab('docs');
        },
      }),
      openDocumentsWithSection,
      mayOpenDocuments: (section: DocumentSectionKey) => documents.includes(section),
      ...(documents.includes('Заявки') && {
        openOrderByNumber: (number: string) => {
          const wanted = number.trim();
          if (!wanted) return;
          setSearchText(wanted.toLowerCase());
          openDocumentsWithSection('Заявки');
        },
      }),
      openAisWithMmsi: (mmsi: string) => {
        // Digits are only counted: '273 456 780' has nine and passes, and is then handed on with
        // its spaces.
        if (mmsi.replace(/\D/g, '').length !== 9) return;
        setAisOpenWithMmsi(mmsi);
        setActiveTab('profile');
      },
    };
  }, [rights, useServiceRequest, setSearchText, setActiveTab]);

  // The three card states are not part of this value, so opening or closing a card does not redraw
  // the context's consumers.
  const value = useMemo<AppNavigation>(
    () => ({
      contextCargoNumber,
      setContextCargoNumber,
      aisOpenWithMmsi,
      setAisOpenWithMmsi,
      openCargoInPlace,
      openInvoiceInPlace,
      openActInPlace,
      ...jumps,
    }),
    [contextCargoNumber, aisOpenWithMmsi, openCargoInPlace, openInvoiceInPlace, openActInPlace, jumps],
  );

  return (
    <AppNavigationContext value={value}>
      {children}
      <InPlaceCards
        useServiceRequest={useServiceRequest}
        cargo={cargo}
        invoice={invoice}
        act={act}
        onCloseCargo={() => setCargo(null)}
        onCloseInvoice={() => setInvoice(null)}
        onCloseAct={() => setAct(null)}
      />
    </AppNavigationContext>
  );
}

/**
 * Kept outside the component and shared by cargo, invoice and act openings, so an id does not
 * repeat while the page lives, even if the provider is mounted anew.
 */
let lastId = 0;

function nextId(): number {
  lastId += 1;
  return lastId;
}

function openingOf(row: unknown): DocumentOpening {
  return { id: nextId(), row };
}
