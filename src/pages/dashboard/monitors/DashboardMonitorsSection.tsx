/*
 * Shows the monitor of electronic documents and the monitor of debts together, and hands each its
 * part of the page state. Each has its own invoices, loading flag, error and retry, so one can
 * wait or fail while the other shows its figures.
 */
import type { DashboardPageState } from '../useDashboardPage';
import styles from './DashboardMonitorsSection.module.css';
import { UnpaidPlanMonitor } from './debt/UnpaidPlanMonitor';
import { EdoHealthMonitor } from './EdoHealthMonitor';

/** Papers that wait for a signature, and invoices that wait for their money. */
export function DashboardMonitorsSection({ page }: { page: DashboardPageState }) {
  // The order and the open row of the debt list come from the page, so they are kept when the
  // monitor gets new data or swaps its list for a spinner.
  return (
    <div className={styles.monitors}>
      <EdoHealthMonitor
        invoices={page.calendarInvoiceItems}
        loading={page.monitorInvoicesLoading}
        error={page.monitorInvoicesError}
        onRetry={page.reloadMonitorInvoices}
        onOpen={page.onOpenDocumentsEdo}
      />
      <UnpaidPlanMonitor
        invoices={page.unpaidPlanMonitorInvoices}
        cargoItems={page.unpaidPlanMonitorCargo}
        loading={page.unpaidPlanInvoicesLoading}
        cargoLoading={page.unpaidPlanCargoLoading}
        error={page.unpaidPlanError}
        onRetry={page.retryUnpaidPlan}
        showSums={page.showSums}
        onOpen={page.onOpenDocumentsInvoices}
        onOpenInvoice={page.onOpenInvoice}
        onOpenCargo={page.onOpenCargo}
        sort={page.debtSort}
        openKey={page.openDebtKey}
        setOpenKey={page.setOpenDebtKey}
      />
    </div>
  );
}
