import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { SectionTabs } from '@/ui/SectionTabs';

interface DocumentSectionTabsProps {
  allowedDocSections: readonly DocumentSectionKey[];
  docSection: DocumentSectionKey;
  onSelectSection: (section: DocumentSectionKey) => void;
}

const LABEL = 'Раздел документов';

export function DocumentSectionTabs({ allowedDocSections, docSection, onSelectSection }: DocumentSectionTabsProps) {
  return (
    <SectionTabs
      label={LABEL}
      tabs={allowedDocSections.map((section) => ({ key: section, text: section }))}
      value={docSection}
      onChoose={onSelectSection}
    />
  );
}

/**
 * For a card that opens along with another tab. What had the focus goes with the former tab; so the card gives it back to
 * the tab's button when it closes.
 */
export function focusSectionTab(section: DocumentSectionKey): void {
  const buttons = document.querySelectorAll<HTMLElement>(`[role="toolbar"][aria-label="${LABEL}"] button`);
  [...buttons].find((button) => button.textContent === section)?.focus({ preventScroll: true });
}
