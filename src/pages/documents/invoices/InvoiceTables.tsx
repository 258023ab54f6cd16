/*
 * Draws the filtered invoices either as one flat table or as customers that open to their
 * invoices, with the same columns and the same way of opening an invoice in both. Filtering,
 * grouping and the chosen invoice come from the catalog in the props. The two sort settings and
 * the row sorter go to the grouped table alone.
 */
import { useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { InvoiceLink } from '@/ui/cargo/links';
import type { ColumnSort } from '@/ui/tables/columns';
import { CustomerDocumentsTable, DocumentRowsTable } from '../DocumentTables';
import { documentColumns } from '../documentColumns';
import { documentNumber } from '../documentRows';
import type { DocumentTabProps } from '../documentTabs';
import { invoiceColumns } from './invoiceColumns';
import type { InvoicesCatalog } from './useInvoicesCatalog';

interface InvoiceTablesProps
  extends InvoicesCatalog,
    Pick<DocumentTabProps, 'cargo' | 'showSums' | 'tableSort' | 'docsMotionEnabled'> {
  /** One table without customers, in the order of the list. */
  flat: boolean;
  /**
   * The order of the invoices inside an opened customer, apart from `tableSort`, which is for the
   * customers.
   */
  innerTableSort: ColumnSort;
}

const COUNT = { title: 'Счетов', short: 'Сч.' };

export function InvoiceTables(props: InvoiceTablesProps) {
  const { flat, showSums, docsMotionEnabled, viewInvoice, setSelectedInvoice } = props;
  const { perevozkiLoading } = props.cargo;
  const isMobile = useIsMobile();
  // The cells close over these values, so one missing from the dependencies would leave the table
  // with outdated cells.
  const columns = useMemo(
    () =>
      documentColumns({
        isMobile,
        perevozkiLoading,
        viewOf: viewInvoice,
        number: (invoice) => (
          <InvoiceLink number={documentNumber(invoice)} invoice={invoice} onOpen={setSelectedInvoice} />
        ),
        ownColumns: invoiceColumns({ viewOf: viewInvoice, isMobile, showSums }),
      }),
    [isMobile, perevozkiLoading, viewInvoice, setSelectedInvoice, showSums],
  );
  const table = { columns, onOpen: setSelectedInvoice, openHint: 'Открыть счёт', motionEnabled: docsMotionEnabled };
  // Takes the filtered rows as they come; no sort is passed on.
  if (flat) return <DocumentRowsTable {...table} label="Счета" rows={props.filteredInvoiceItems} />;
  return (
    <CustomerDocumentsTable
      {...table}
      label="Счета по заказчикам"
      groups={props.sortedGroupedByCustomer}
      count={COUNT}
      groupHint="Показать счета"
      showSums={showSums}
      tableSort={props.tableSort}
      expandedCustomer={props.expandedTableCustomer}
      onExpandCustomer={props.setExpandedTableCustomer}
      innerSort={props.innerTableSort}
      sortRows={props.sortInvoices}
    />
  );
}
