/*
 * Holds the chosen tab and the state of the order form, and mirrors both to the address and to the
 * browser's storage. At the start the address is read before the storage. On each render the
 * chosen tab is checked against the allowed ones, and an effect then brings state, address and
 * storage in line with what is shown.
 */
import { useEffect, useMemo, useState } from 'react';
import type { Permissions } from '@/lib/accounts/types';
import { readQuery, replaceAddress } from '@/lib/browser/address';
import { readStored, writeStored } from '@/lib/browser/storage';
import {
  allowedDocumentSections,
  type DocumentSectionKey,
  readDocumentSection,
} from '@/lib/documents/documentSections';

const SECTION_KEY = 'quarn.docs.section';
const ORDER_FORM_KEY = 'quarn.docs.orders.newFormOpen';
const FIRST_SECTION: DocumentSectionKey = 'ЭДО';

interface DocumentSectionsInputs {
  permissions: Permissions | undefined;
  effectiveServiceMode: boolean;
}

/** The chosen tab and whether the form of a new order is open; both survive a reload and can be linked to. */
export function useDocumentSections({ permissions, effectiveServiceMode }: DocumentSectionsInputs) {
  const allowedDocSections = useMemo(
    () => allowedDocumentSections(permissions, effectiveServiceMode),
    [permissions, effectiveServiceMode],
  );
  // Both readers are passed uncalled, so React runs them on the first render only; a later change
  // of the address is not read here.
  const [chosen, setChosen] = useState(readSection);
  const [documentsOrderFormOpen, setOrderFormOpen] = useState(readOrderFormOpen);
  // A tab whose right is gone must not be drawn nor load anything, not even once.
  const docSection = allowedDocSections.includes(chosen) ? chosen : FIRST_SECTION;

  const setDocSection = (section: DocumentSectionKey) => {
    setChosen(section);
    writeSection(section);
  };
  // If 'Заявки' is chosen but no longer allowed, `docSection` is already 'ЭДО' in that render, and
  // this makes the rest follow. The next run finds both equal and only stores the value, so it
  // settles. That branch also stores a tab that came from a link.
  useEffect(() => {
    if (docSection === chosen) {
      writeStored(SECTION_KEY, chosen);
    } else {
      setChosen(docSection);
      writeSection(docSection);
    }
  }, [docSection, chosen]);

  const setDocumentsOrderFormOpenPersist = (open: boolean) => {
    setOrderFormOpen(open);
    writeStored(ORDER_FORM_KEY, open ? '1' : null);
    replaceAddress(({ searchParams }) => {
      if (open) searchParams.set('newOrder', '1');
      else searchParams.delete('newOrder');
    });
    // Opening leads to the orders tab; closing leaves the tab as it is.
    if (open) setDocSection('Заявки');
  };

  return {
    allowedDocSections,
    docSection,
    setDocSection,
    documentsOrderFormOpen,
    setDocumentsOrderFormOpenPersist,
  };
}

function readSection(): DocumentSectionKey {
  // A value that `readDocumentSection` turns down with null or undefined gives way to the next
  // source.
  return readDocumentSection(readQuery('section')) ?? readDocumentSection(readStored(SECTION_KEY)) ?? FIRST_SECTION;
}

function readOrderFormOpen(): boolean {
  // Either source is enough to open the form, so closing it has to change both.
  return readQuery('newOrder') === '1' || readStored(ORDER_FORM_KEY) === '1';
}

function writeSection(section: DocumentSectionKey): void {
  replaceAddress(({ searchParams }) => searchParams.set('section', section));
  writeStored(SECTION_KEY, section);
}
