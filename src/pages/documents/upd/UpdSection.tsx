/*
 * Shows the UPD of the period as cards, as one flat table or as a table by customer, and opens the
 * chosen one in a dialog. The catalog from useActsCatalog supplies the filtered rows, groups,
 * sorting and selection; DocumentList picks the view and receives the states of loading. A click
 * on a row or card sets selectedAct, which brings up ActDetailModal, and closing it sets null.
 * Invoices are needed too, for the cards, the dialog and the favourites, so their list is passed
 * along with its own loading and error.
 */
import { useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { formatRub } from '@/lib/format/money';
import type { WireRecord } from '@/lib/wire/record';
import { ActLink } from '@/ui/cargo/links';
import { ActDetailModal } from '../ActDetailModal';
import { UpdCardList } from '../cards/UpdCard';
import { cargoSideList, DocumentList } from '../DocumentList';
import { CustomerDocumentsTable, DocumentRowsTable } from '../DocumentTables';
import { documentColumns } from '../documentColumns';
import { type DocumentColumn, documentNumber } from '../documentRows';
import type { DocumentTabProps } from '../documentTabs';
import { OpenInvoice } from '../invoices/OpenInvoice';
import type { InvoicesCatalog } from '../invoices/useInvoicesCatalog';
import type { ActsCatalog } from './useActsCatalog';

interface UpdSectionProps
  extends DocumentTabProps,
    ActsCatalog,
    Pick<InvoicesCatalog, 'isInvoiceFavorite' | 'toggleInvoiceFavorite' | 'selectedInvoice' | 'setSelectedInvoice'> {
  /** The loaded UPD and the state of their list. */
  actsItems: readonly WireRecord[];
  actsLoading: boolean;
  actsError: string | null;
  /**
   * Neither this nor onRetry is named again below: they reach DocumentList through the spread of
   * the props.
   */
  stale: boolean;
  onRetry: () => unknown;
  /** The loaded invoices and the state of their list. */
  items: readonly WireRecord[];
  /**
   * Goes into the side list "invoices", apart from actsLoading. That list is marked as deciding
   * only while an exchange status is chosen, since hangsOnInvoices follows the size of that
   * filter.
   */
  invoicesLoading: boolean;
  invoicesError: string | null;
  onRetryInvoices: () => unknown;
  /** Where the user may see that tab, the invoice opens on "Счета", else over this one. */
  onOpenInvoice: (invoice: WireRecord) => void;
}

/** The UPD of the period. Their hearts are those of the invoices. */
export function UpdSection(props: UpdSectionProps) {
  // Here filteredActs is what the views draw, while DocumentList also gets actsItems as the loaded
  // rows, so an empty result can be told from an empty period. The props named after the spread
  // override fields of the same name in it.
  const { filteredActs, items, selectedAct, setSelectedAct, cargo, showSums } = props;
  return (
    <>
      <DocumentList
        {...props}
        sideLists={[
          cargoSideList(props, props.hangsOnCargo),
          {
            name: 'invoices',
            loading: props.invoicesLoading,
            error: props.invoicesError,
            onRetry: props.onRetryInvoices,
            decides: props.hangsOnInvoices,
          },
        ]}
        loading={props.actsLoading}
        error={props.actsError}
        loadedRows={props.actsItems}
        rows={filteredActs}
        loadingText="Загружаем УПД…"
        emptyTitle="Нет УПД за выбранный период"
      >
        {(view) =>
          view === 'cards' ? (
            <UpdCardList
              acts={filteredActs}
              invoices={items}
              onOpenAct={setSelectedAct}
              isActFavorite={props.isInvoiceFavorite}
              onToggleActFavorite={props.toggleInvoiceFavorite}
              docsMotionEnabled={props.docsMotionEnabled}
              showSums={showSums}
            />
          ) : (
            <UpdTables {...props} flat={view === 'flat'} />
          )
        }
      </DocumentList>
      {selectedAct && (
        <ActDetailModal
          item={selectedAct}
          isOpen
          onClose={() => setSelectedAct(null)}
          onOpenInvoice={props.onOpenInvoice}
          invoices={items}
          acts={props.actsItems}
          cargoRows={cargo.perevozkiItems}
          onOpenCargo={props.onOpenCargo}
          auth={props.auth}
          useServiceRequest={props.effectiveServiceMode}
          cargoStateByNumber={cargo.cargoStateByNumber}
          cargoRouteByNumber={cargo.cargoRouteByNumber}
          perevozkiLoading={cargo.perevozkiLoading}
          showSums={showSums}
        />
      )}
      <OpenInvoice {...props} />
    </>
  );
}

interface UpdTablesProps extends UpdSectionProps {
  /** One table without customers, in the order of the list. */
  flat: boolean;
}

/**
 * Kept outside the component so that the table gets the same object at each render.
 */
const COUNT = { title: 'УПД' };

/**
 * Draws the flat table or the one by customer from the same columns, so a change to a column shows
 * in both.
 */
function UpdTables(props: UpdTablesProps) {
  const { flat, showSums, docsMotionEnabled, viewAct, setSelectedAct } = props;
  const { perevozkiLoading } = props.cargo;
  const isMobile = useIsMobile();
  const columns = useMemo(() => {
    // Built inside the memo because its cell calls viewAct; it joins the columns only when
    // showSums is true.
    const sum: DocumentColumn = {
      key: 'sum',
      title: 'Сумма',
      short: 'Сум.',
      sortBy: true,
      figures: true,
      width: 7,
      grow: 0,
      // The sum comes through viewAct, which reads it from the row. A UPD without a sum shows that
      // of its invoice because withSum has filled it in beforehand.
      cell: (act) => <strong>{formatRub(viewAct(act).sum, true)}</strong>,
    };
    // As viewAct is a new function once invoices or shipments change, the columns are then rebuilt
    // and the cells do not keep old statuses or routes.
    return documentColumns({
      isMobile,
      perevozkiLoading,
      viewOf: viewAct,
      // The number is a link that opens the same dialog as a click on the row.
      number: (act) => <ActLink number={documentNumber(act)} act={act} onOpen={setSelectedAct} />,
      ownColumns: showSums ? [sum] : [],
    });
  }, [isMobile, perevozkiLoading, viewAct, setSelectedAct, showSums]);
  const table = { columns, onOpen: setSelectedAct, openHint: 'Открыть УПД', motionEnabled: docsMotionEnabled };
  // Stands after the hooks, which must run in the same order whichever table is drawn. The rows
  // keep the order of filteredActs; tableSort and the open customer matter only to the grouped
  // table.
  if (flat) return <DocumentRowsTable {...table} label="УПД" rows={props.filteredActs} />;
  return (
    <CustomerDocumentsTable
      {...table}
      label="УПД по заказчикам"
      groups={props.sortedGroupedActsByCustomer}
      count={COUNT}
      groupHint="Показать УПД"
      showSums={showSums}
      tableSort={props.tableSort}
      expandedCustomer={props.expandedTableActCustomer}
      onExpandCustomer={props.setExpandedTableActCustomer}
      innerSort={props.innerTableActSort}
      sortRows={props.sortActs}
    />
  );
}
