/*
 * Draws the filters for the chosen tab of documents, the action bars beside them, the dialog for a
 * custom period and, when there are totals, the summary card. The tables in tabFilters.ts decide
 * which shared filters a tab shows, while TabFilters picks the ones that belong to a single tab.
 * Filter values are not kept here: they arrive through catalogToolbars and dateFilterProps, and a
 * choice goes back through the setters that come with them. The only local state is whether the
 * period dialog is open.
 */
import { IconArrowDown, IconArrowUp } from '@tabler/icons-react';
import { useState } from 'react';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { FilterBar } from '@/ui/filters/FilterBar';
import { PeriodMenu } from '@/ui/filters/PeriodMenu';
import { ResetAllFiltersButton } from '@/ui/filters/ResetAllFiltersButton';
import { IconButton } from '@/ui/IconButton';
import { cargoEntranceMotion } from '@/ui/motion';
import { CustomerFilter } from '../CustomerFilter';
import { ClaimsFilters } from '../claims/ClaimsFilters';
import { DogovorsCustomerFilter } from '../contracts/DogovorsCustomerFilter';
import { DocumentsSummaryCard } from '../DocumentsSummaryCard';
import { EdoCounterpartyFilter } from '../edo/EdoCounterpartyFilter';
import { OrdersToolbarFilters } from '../orders/OrdersToolbarFilters';
import type { DocumentsToolbarProps } from '../page/useDocumentsToolbarProps';
import { SverkiCustomerFilter } from '../reconciliation/SverkiCustomerFilter';
import { SendingsToolbarFilters } from '../sendings/SendingsToolbarFilters';
import { TariffsToolbarFilters } from '../tariffs/TariffsToolbarFilters';
import { UpdCustomerFilter } from '../upd/UpdCustomerFilter';
import { ActionBars } from './ActionBars';
import { CustomPeriodModal } from './CustomPeriodModal';
import styles from './DocumentsToolbar.module.css';
import { EdoStatusFilter, InvoiceFilters } from './InvoiceFilters';
import { showsDateOrder, showsVehicleFilter, tabHasFilter } from './tabFilters';
import { VehicleFilterDropdown } from './VehicleFilterDropdown';

/** Below the tabs: the filters of the chosen one, then its totals or what a customer can start there. */
export function DocumentsToolbar(props: DocumentsToolbarProps) {
  // The props stay whole as well, because TabFilters takes the same set.
  const { docSection, effectiveServiceMode, catalogToolbars, summaryProps, actionBars } = props;
  const { filters, catalogs, uniqueCustomers } = catalogToolbars;
  // The period and the order of dates travel together, although tabs differ in which they show:
  // "Тарифы" and "Акты сверок" have a period but no date order button.
  const { period, apiDateRange, sortOrder, onToggleSort } = props.dateFilterProps;
  const { menu } = filters;
  // Held here because two siblings share it: the period menu inside the filter bar opens the
  // dialog, and the dialog itself is drawn outside the row.
  const [customOpen, setCustomOpen] = useState(false);
  return (
    <>
      <div className={styles.row}>
        <FilterBar>
          <ResetAllFiltersButton />
          {tabHasFilter(docSection, 'period') && (
            <PeriodMenu {...menu('period')} state={period} range={apiDateRange} onCustom={() => setCustomOpen(true)} />
          )}
          {showsDateOrder(docSection, props.isGroupedByCustomer) && (
            <DateOrderButton order={sortOrder} onToggle={onToggleSort} />
          )}
          {effectiveServiceMode && tabHasFilter(docSection, 'customer') && (
            <CustomerFilter
              {...menu('customer')}
              customers={uniqueCustomers}
              selected={filters.customerFilter}
              onChange={filters.setCustomerFilter}
            />
          )}
          <TabFilters {...props} />
          {tabHasFilter(docSection, 'edoStatus') && (
            <EdoStatusFilter filters={filters} uniqueEdoStatuses={catalogToolbars.uniqueEdoStatuses} />
          )}
          {docSection === 'ЭДО' && <EdoCounterpartyFilter {...menu('edoCounterparty')} {...catalogs.edoCatalog} />}
          {showsVehicleFilter(docSection, effectiveServiceMode) && (
            <VehicleFilterDropdown
              {...menu('vehicle')}
              transportFilter={filters.transportFilter}
              setTransportFilter={filters.setTransportFilter}
              transportOptions={catalogToolbars.transportOptionsCurrentSection}
              loading={catalogToolbars.vehiclesLoading}
              error={catalogToolbars.vehiclesError}
            />
          )}
          {docSection === 'Счета' && <InvoiceFilters filters={filters} />}
        </FilterBar>
        <ActionBars docSection={docSection} {...actionBars} />
      </div>
      <CustomPeriodModal
        isOpen={customOpen}
        onClose={() => setCustomOpen(false)}
        dateFrom={period.customDateFrom}
        dateTo={period.customDateTo}
        onApply={(from, to) => {
          // Both dates are handed over before the filter turns to "период", so that the mode is
          // not chosen while the old ends still stand. Applying does not close the dialog here;
          // customOpen turns false only through onClose.
          period.setCustomDateFrom(from);
          period.setCustomDateTo(to);
          period.setDateFilter('период');
        }}
      />
      {summaryProps.hasSummary && (
        <div {...(summaryProps.docsMotionEnabled && cargoEntranceMotion)}>
          <DocumentsSummaryCard
            summary={summaryProps.summary}
            showSums={summaryProps.showSums}
            useServiceRequest={effectiveServiceMode}
            expandedMetrics={summaryProps.tableModeFlatDirect}
          />
        </div>
      )}
    </>
  );
}

/** The filters that live in the folder of their tab. */
function TabFilters({ docSection, effectiveServiceMode, catalogToolbars }: DocumentsToolbarProps) {
  const { filters, catalogs, transportOptionsCurrentSection } = catalogToolbars;
  const { menu } = filters;
  // Spread after the catalog in the cases below, so menu and effectiveServiceMode from here win
  // over fields of the same name in a catalog.
  const frame = { menu, effectiveServiceMode };
  switch (docSection) {
    // The list is named "actCustomer", not "customer". The shared customer filter leaves out "УПД"
    // in its table of tabs, so the two never stand side by side.
    case 'УПД':
      return (
        <UpdCustomerFilter
          {...menu('actCustomer')}
          effectiveServiceMode={effectiveServiceMode}
          actCustomerFilter={filters.actCustomerFilter}
          setActCustomerFilter={filters.setActCustomerFilter}
          uniqueActCustomers={catalogs.actsCatalog.uniqueActCustomers}
        />
      );
    case 'Заявки':
      // Orders get the menu without effectiveServiceMode, so the whole frame is not spread here.
      return <OrdersToolbarFilters {...catalogs.ordersCatalog} menu={menu} />;
    case 'Отправки':
      // Sendings take the whole filters object, and menu reaches them as a part of it.
      return <SendingsToolbarFilters {...filters} transportOptionsCurrentSection={transportOptionsCurrentSection} />;
    case 'Претензии':
      return <ClaimsFilters {...catalogs.claimsCatalog} {...frame} />;
    case 'Договоры':
      return <DogovorsCustomerFilter {...catalogs.dogovorsCatalog} {...frame} />;
    case 'Акты сверок':
      return <SverkiCustomerFilter {...catalogs.sverkiCatalog} {...frame} />;
    case 'Тарифы':
      return <TariffsToolbarFilters {...catalogs.tariffsCatalog} {...frame} />;
    // "ЭДО" and "Счета" end up here: their own filters are placed directly in DocumentsToolbar,
    // after the shared ones.
    default:
      return null;
  }
}

interface DateOrderButtonProps {
  /**
   * "desc" puts the newest papers first.
   */
  order: SortOrder;
  onToggle: () => void;
}

/**
 * The title is the same in both directions and the arrow is hidden from screen readers, so
 * aria-description is what tells them the current order.
 */
function DateOrderButton({ order, onToggle }: DateOrderButtonProps) {
  // The arrow shows the order in force, not the one a click would bring: "desc" points down,
  // anything else up.
  const Arrow = order === 'desc' ? IconArrowDown : IconArrowUp;
  return (
    <IconButton
      title="Сортировка"
      aria-description={order === 'desc' ? 'Сначала новые' : 'Сначала старые'}
      className={styles.order}
      onClick={onToggle}
    >
      <Arrow size={20} stroke={1.75} aria-hidden="true" />
    </IconButton>
  );
}
