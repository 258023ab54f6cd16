/*
 * Lays out the documents page: one hook turns the props into the state of the page, and the head
 * with its tabs, the toolbar and the list below all draw from it. A tab press goes back into the
 * hook, which makes both the tabs and the list change together.
 */
import { TableSwitch } from '@/ui/lists/TableSwitch';
import { PageBody, PageHead } from '@/ui/PageHead';
import { DocumentSectionTabs } from './DocumentSectionTabs';
import { DocumentTabBody } from './DocumentTabBody';
import { type DocumentsPageProps, useDocumentsPage } from './page/useDocumentsPage';
import { DocumentsToolbar } from './toolbar/DocumentsToolbar';

/** The papers of the customers, one kind to a tab. */
export function DocumentsPage(props: DocumentsPageProps) {
  // Call it once, here: a second call further down would keep a second state of its own.
  const page = useDocumentsPage(props);
  return (
    <>
      <PageHead
        title="Документы"
        aside={<TableSwitch name="Табличный вид документов" mode={page.tableMode} />}
        scrollsAway={page.docSection === 'Заявки' && page.documentsOrderFormOpen}
      >
        <DocumentSectionTabs
          allowedDocSections={page.allowedDocSections}
          docSection={page.docSection}
          onSelectSection={page.setDocSection}
        />
        <DocumentsToolbar {...page.toolbarProps} />
      </PageHead>
      <PageBody>
        <div ref={page.place.listRef}>
          <DocumentTabBody {...page} />
        </div>
      </PageBody>
    </>
  );
}
