/*
 * Shows how many papers of each type are signed, as customers that unfold into their invoices or,
 * when a flat list is given, as one table of invoices. A customer's figures are counted from the
 * invoices of its group, while the total row of the type columns takes figures that the caller has
 * counted. The two agree only as long as those totals cover the same invoices as the groups. Both
 * layouts share one set of invoice columns, and which customer is open is decided outside.
 */
import { useMemo } from 'react';
import { documentInn, innInSet } from '@/lib/documents/documentNumbers';
import type { CustomerGroup } from '@/lib/documents/documentTotals';
import {
  countEdoSignedByDoc,
  EDO_DOC_TYPES,
  type EdoDocType,
  type EdoSummary,
  edoStatusForDoc,
  formatSignedRatio,
} from '@/lib/documents/edoStatus';
import { stripCompanyForm } from '@/lib/format/names';
import { formatWhole } from '@/lib/format/numbers';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { InvoiceLink } from '@/ui/cargo/links';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { EdoPartnerBadge, EdoStatusBadge } from '@/ui/documents/EdoBadges';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import { DocumentRowsTable, SORT_HINT } from '../DocumentTables';
import { CustomerName } from '../documentColumns';
import { documentDate, documentNumber } from '../documentRows';
import type { ExpandedCustomer } from '../documentTabs';
import styles from './EdoMonitorTable.module.css';
import { InnCopyCell } from './InnCopyCell';

interface EdoMonitorTableProps extends ExpandedCustomer {
  /** In display order. */
  groups: readonly CustomerGroup[];
  /** Of all invoices in the table. */
  totals: EdoSummary['byDoc'];
  /** When given, they stand in one table without customers. */
  flatItems?: readonly WireRecord[];
  /**
   * useEdoCatalog fills this with normalized numbers. An empty set marks nobody as a partner.
   */
  edoPartnerInns: ReadonlySet<string>;
  tableSort: ColumnSort;
  onOpenInvoice: (invoice: WireRecord) => void;
  docsMotionEnabled: boolean;
}

/** How far the papers of the invoices have gone through the electronic document interchange. */
export function EdoMonitorTable(props: EdoMonitorTableProps) {
  const { groups, flatItems, totals, edoPartnerInns, onOpenInvoice, docsMotionEnabled } = props;
  const { expandedTableCustomer, setExpandedTableCustomer } = props;
  // The cells close over the totals and the partners, so new columns are needed when either
  // changes, for instance when the partners' list arrives after the invoices.
  const columns = useMemo(() => monitorColumns(totals, edoPartnerInns), [totals, edoPartnerInns]);
  const invoiceColumns = useMemo(() => edoInvoiceColumns(onOpenInvoice), [onOpenInvoice]);
  // Shared by the flat table and the tables inside customers, so that an invoice looks and opens
  // the same in both.
  const invoices = {
    columns: invoiceColumns,
    narrow: 'cards' as const,
    onOpen: onOpenInvoice,
    openHint: 'Открыть счёт',
  };
  // A flat list wins even when it is empty, since an empty array is truthy; only a missing one
  // brings up the groups. With it the groups, the totals, the sort and the open customer have no
  // effect on what is shown. Among the groups one customer at most is open: a press on the open
  // one sets null, a press on another replaces it.
  return (
    <>
      <p className={styles.hint}>Монитор ЭДО по счетам: подписано / всего с непустым статусом по типу документа.</p>
      {flatItems ? (
        <DocumentRowsTable {...invoices} label="ЭДО по счетам" rows={flatItems} motionEnabled={docsMotionEnabled} />
      ) : (
        <GroupedTable
          label="ЭДО по заказчикам"
          columns={columns}
          rows={groups}
          keyOf={customerOf}
          totals="below"
          sort={props.tableSort}
          sortHint={SORT_HINT}
          openKey={expandedTableCustomer}
          onToggle={(customer) => setExpandedTableCustomer(customer === expandedTableCustomer ? null : customer)}
          openHint="Показать счета"
          closeHint="Свернуть"
          content={({ customer, items }) => (
            <DocumentRowsTable {...invoices} label={stripCompanyForm(customer)} rows={items} />
          )}
          motionEnabled={docsMotionEnabled}
        />
      )}
    </>
  );
}

/**
 * The name is both the key of the row and the value kept in expandedTableCustomer, so two groups
 * of the same name would open together.
 */
const customerOf = ({ customer }: CustomerGroup): string => customer;

/** As heads above counted invoices write it. */
export const typeInPlural = (type: EdoDocType): string => (type === 'СЧЕТ' ? 'СЧЕТА' : type);

/**
 * Each type's column asks for the counts of the same group and takes its own entry, so the result
 * is remembered by group instead of being counted again for every column.
 */
const signedOf = rememberObjects(({ items }: CustomerGroup) => countEdoSignedByDoc(items));
/**
 * The first number that isn't empty, in the order of the invoices: '' followed by '3906204178'
 * gives the latter. If no invoice has one, the result is '' and InnCopyCell shows a dash.
 */
const innOf = rememberObjects(({ items }: CustomerGroup) => items.map(documentInn).find(Boolean) ?? '');

function monitorColumns(totals: EdoSummary['byDoc'], partnerInns: ReadonlySet<string>): Column<CustomerGroup>[] {
  // One invoice with a known number is enough, even if innOf shows a different number of the same
  // customer. While the set is empty, no invoices are searched.
  const isPartner = ({ items }: CustomerGroup) =>
    partnerInns.size > 0 && items.some((invoice) => innInSet(partnerInns, documentInn(invoice)));
  const ratio = ({ signed, total }: EdoSummary['byDoc'][EdoDocType]) => formatSignedRatio(signed, total);
  return [
    {
      key: 'customer',
      title: 'Заказчик',
      sortBy: true,
      width: 16,
      cell: (group) => (
        <span className={styles.customer}>
          <CustomerName name={group.customer} />
          {isPartner(group) && <EdoPartnerBadge />}
        </span>
      ),
      total: 'Итого',
    },
    {
      key: 'inn',
      title: 'ИНН',
      width: 9.5,
      grow: 0,
      cell: (group) => (
        // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps a press beside the button from opening the customer
        <div role="presentation" onClick={(event) => event.stopPropagation()}>
          <InnCopyCell inn={innOf(group)} />
        </div>
      ),
      total: '—',
    },
    {
      key: 'count',
      title: 'Счетов',
      sortBy: true,
      figures: true,
      width: 4.5,
      grow: 1,
      cell: ({ items }) => formatWhole(items.length),
      // Adds up the invoices, not the groups: two customers with 3 and 4 invoices give 7.
      total: (groups) => formatWhole(groups.reduce((total, { items }) => total + items.length, 0)),
    },
    ...EDO_DOC_TYPES.map((type) => ({
      key: type,
      title: typeInPlural(type),
      hint: 'ЭДО: подписано / всего (счета с непустым статусом по этому документу)',
      figures: true,
      width: 5.5,
      grow: 1,
      // As the column's hint says, the second figure counts invoices with a status for this type,
      // so it may be smaller than the number under "Счетов".
      cell: (group: CustomerGroup) => (
        <span title="Подписано / всего по ЭДО для этого типа документа">{ratio(signedOf(group)[type])}</span>
      ),
      total: <span title="Итого по всем счетам в выборке">{ratio(totals[type])}</span>,
    })),
  ];
}

/**
 * Unlike the customers' columns, these carry neither sortBy nor totals.
 */
function edoInvoiceColumns(onOpen: (invoice: WireRecord) => void): Column<WireRecord>[] {
  return [
    {
      key: 'number',
      title: 'Номер',
      width: 6,
      // The link gets the same callback as the row, so pressing either leads to the same invoice.
      cell: (invoice) => <InvoiceLink number={documentNumber(invoice)} invoice={invoice} onOpen={onOpen} />,
    },
    {
      key: 'date',
      title: 'Дата',
      width: 7,
      cell: (invoice) => <DateWithWeekday value={documentDate(invoice)} />,
    },
    ...EDO_DOC_TYPES.map((type) => ({
      key: type,
      title: type === 'СЧЕТ' ? 'Счёт' : type,
      width: 9,
      cell: (invoice: WireRecord) => <EdoStatusBadge info={edoStatusForDoc(invoice, type)} wraps />,
    })),
  ];
}
