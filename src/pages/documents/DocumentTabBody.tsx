/*
 * Draws the list of the section that is chosen on the documents page. The whole page state comes
 * in as props; a switch over the section name picks one component and hands it the shared tab
 * props, its own catalog and, for several sections, the state of a loaded list. Nothing is fetched
 * or kept here: lists, filters and selections belong to the page state, so they outlast a change
 * of tab. The УПД and Заявки sections have components of their own, since they combine two lists
 * or choose between a journal and a form.
 */
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { RowList } from '@/lib/lists/useCachedList';
import { EmptyNote } from '@/ui/EmptyNote';
import { LazyPart } from '@/ui/LazyPart';
import { Spinner } from '@/ui/Spinner';
import { DogovorsSection } from './contracts/DogovorsSection';
import { cargoSideList } from './DocumentList';
import { focusSectionTab } from './DocumentSectionTabs';
import { EdoSection } from './edo/EdoSection';
import { InvoicesSection } from './invoices/InvoicesSection';
import { OrdersSection } from './orders/OrdersSection';
import type { DocumentsPageState } from './page/useDocumentsPage';
import { SverkiSection } from './reconciliation/SverkiSection';
import { TariffsSection } from './tariffs/TariffsSection';
import { UpdSection } from './upd/UpdSection';

// Large, and never opened by most visitors of the page. The form brings maps and workbooks.
const ClaimsSection = lazyWithChunkReload(async () => (await import('./claims/ClaimsSection')).ClaimsSection);
const SendingsSection = lazyWithChunkReload(async () => (await import('./sendings/SendingsSection')).SendingsSection);
const DocumentsOrderFormHost = lazyWithChunkReload(
  async () => (await import('./orders/form/DocumentsOrderFormHost')).DocumentsOrderFormHost,
);

/** The list of the chosen tab. */
export function DocumentTabBody(page: DocumentsPageState) {
  // The key makes each section a new subtree: on a change of tab React drops the old list with its
  // local state instead of reusing it.
  return (
    <LazyPart key={page.docSection} placeholder={<Spinner height="small" />}>
      <ChosenTab {...page} />
    </LazyPart>
  );
}

function ChosenTab(page: DocumentsPageState) {
  const { docSection, tabProps, data, catalogs, favorites, filters } = page;
  // Only the sections that take `paperProps` get the favourites; where names meet, they win over
  // the tab props.
  const paperProps = { ...tabProps, ...favorites };
  switch (docSection) {
    case 'Счета':
      return (
        <InvoicesSection
          {...tabProps}
          {...catalogs.invoicesCatalog}
          {...listState(data.invoices)}
          innerTableSort={filters.innerTableSort}
        />
      );
    case 'ЭДО':
      // Reads the same invoices as "Счета". The catalog of the exchange is spread after that of
      // the invoices, so its values win where both have a name.
      return (
        <EdoSection
          {...tabProps}
          {...catalogs.invoicesCatalog}
          {...catalogs.edoCatalog}
          {...listState(data.invoices)}
        />
      );
    case 'УПД':
      return <UpdTab {...page} />;
    case 'Заявки':
      return <OrdersTab {...page} />;
    case 'Отправки':
      // The side list is told whether a delivery status is chosen: an empty set gives false, a set
      // of one status gives true.
      return (
        <SendingsSection
          {...page.sendingsPage}
          setDeliveryStatusFilterSet={filters.setDeliveryStatusFilterSet}
          onRetry={data.sendings.mutate}
          cargoList={cargoSideList(tabProps, filters.deliveryStatusFilterSet.size > 0)}
        />
      );
    case 'Договоры':
      return <DogovorsSection {...paperProps} {...catalogs.dogovorsCatalog} />;
    case 'Акты сверок':
      return <SverkiSection {...paperProps} {...catalogs.sverkiCatalog} />;
    case 'Тарифы':
      return <TariffsSection {...paperProps} {...catalogs.tariffsCatalog} />;
    case 'Претензии':
      return <ClaimsSection {...paperProps} {...catalogs.claimsCatalog} />;
  }
}

/**
 * Picks the five fields by name, so nothing else of the list leaks into a section's props, and
 * renames `mutate` to the `onRetry` that sections expect.
 */
const listState = <Row,>({ items, loading, error, stale, mutate }: RowList<Row>) => ({
  items,
  loading,
  error,
  stale,
  onRetry: mutate,
});

/**
 * Joins two lists, each with its own loading, error and retry, so that a failure of the invoices
 * can be retried without loading the acts again. `stale` tells of the acts alone.
 */
function UpdTab({ tabProps, data, catalogs, allowedDocSections, setDocSection }: DocumentsPageState) {
  const { actsCatalog, invoicesCatalog } = catalogs;
  return (
    <UpdSection
      {...tabProps}
      {...invoicesCatalog}
      {...actsCatalog}
      items={data.invoices.items}
      actsItems={data.acts.items}
      actsLoading={data.acts.loading}
      actsError={data.acts.error}
      stale={data.acts.stale}
      onRetry={data.acts.mutate}
      invoicesLoading={data.invoices.loading}
      invoicesError={data.invoices.error}
      onRetryInvoices={data.invoices.mutate}
      onOpenInvoice={(invoice) => {
        // Without the right to "Счета" the tab stays as it is and only the selection below is
        // made.
        if (allowedDocSections.includes('Счета')) {
          // The pressed link goes away together with this tab, so the focus moves first to a tab
          // button, which stays. Otherwise closing the invoice would leave the keyboard without a
          // place.
          focusSectionTab('Счета');
          setDocSection('Счета');
        }
        // The selection lives in the page's catalog and not in this tab, so it survives the switch
        // made just above.
        invoicesCatalog.setSelectedInvoice(invoice);
      }}
    />
  );
}

/** The journal of orders or, until it is placed or given up, the form of a new one. */
function OrdersTab(page: DocumentsPageState) {
  const { tabProps, data, catalogs, effectiveActiveInn, activeCustomerName } = page;
  const { ordersCatalog } = catalogs;
  const closeForm = () => page.setDocumentsOrderFormOpenPersist(false);
  // The journal is left out while the form is open. The flag belongs to the page, so going to
  // another tab does not close the form.
  if (!page.documentsOrderFormOpen) {
    return (
      <OrdersSection
        {...ordersCatalog}
        active
        ordersLoading={data.orders.loading}
        ordersError={data.orders.error}
        onRetry={data.orders.mutate}
        tableModeEffective={tabProps.tableModeEffective}
        docsMotionEnabled={tabProps.docsMotionEnabled}
        effectiveServiceMode={tabProps.effectiveServiceMode}
        effectiveSearchText={page.effectiveSearchText}
        onDeletePendingOrder={ordersCatalog.handleDeletePendingOrder}
        onOpenCargo={tabProps.onOpenCargo}
        showSums={tabProps.showSums}
      />
    );
  }
  // Either the INN or the name is enough to go on; the note appears only when both are empty.
  if (!effectiveActiveInn && !activeCustomerName) {
    return <EmptyNote title="Выберите заказчика в хедере" hint="Заявка оформляется от его имени." />;
  }
  return (
    <DocumentsOrderFormHost
      auth={tabProps.auth}
      activeInn={effectiveActiveInn}
      activeCustomerName={activeCustomerName}
      onBack={closeForm}
      onSuccess={() => {
        // The form closes at once and the journal reloads behind it; `void` drops the promise, so
        // nobody waits for the new list.
        closeForm();
        void data.orders.mutate();
      }}
    />
  );
}
