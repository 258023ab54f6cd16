/*
 * Puts the P&L menu beside the open view and decides which view that is. The open view follows the
 * latest of three sources: a press in the menu, a new initialView or a new request for an expense
 * category. useOpenView merges them into one state, and drawView turns the resulting id into a
 * component. Only the expense directory receives the request itself.
 */
import { type ReactNode, useState } from 'react';
import { mayLeaveScreen } from '@/lib/forms/unsavedWork';
import type { PnlExpensePrefill } from '../../sectionTypes';
import { PerKgDashboard } from './analytics/PerKgDashboard';
import { PnlAlertsView } from './analytics/PnlAlertsView';
import { PnlDashboard } from './analytics/PnlDashboard';
import { PnlOperationsTable } from './analytics/PnlOperationsTable';
import { PnlReport } from './analytics/PnlReport';
import { UnitEconomicsView } from './analytics/UnitEconomicsView';
import { ExpensesBySubdivision } from './costs/ExpensesBySubdivision';
import { ExpenseCategoriesDirectory } from './directories/ExpenseCategoriesDirectory';
import { IncomeCategoriesDirectory } from './directories/IncomeCategoriesDirectory';
import { SalesAggregationView } from './income/SalesAggregationView';
import { BankStatementUpload } from './other/BankStatementUpload';
import { CreditsView } from './other/CreditsView';
import { MetricSettingsView } from './other/MetricSettingsView';
import { PnlNav } from './PnlNav';
import styles from './pnl.module.css';
import { StatementUploadView } from './statement/StatementUploadView';

interface PnlWorkspaceProps {
  adminToken: string;
  /** The id of a view. */
  initialView?: string;
  /** Opens the directory of expenses, whatever the first view is. */
  expenseCategoryPrefill?: PnlExpensePrefill | null;
}

export function PnlWorkspace(props: PnlWorkspaceProps) {
  const { adminToken, initialView = 'dashboard', expenseCategoryPrefill = null } = props;
  const [view, setView] = useOpenView(initialView, expenseCategoryPrefill);
  // Pressing the entry that is already open skips mayLeaveScreen, as nothing is given up. For
  // another entry a refusal there keeps the present view with all that was typed into it.
  return (
    <div className={styles.workspace}>
      <PnlNav value={view} onChoose={(next) => (next === view || mayLeaveScreen()) && setView(next)} />
      {drawView(view, adminToken, expenseCategoryPrefill)}
    </div>
  );
}

/** The view chosen last, by the reader or from outside. */
function useOpenView(initialView: string, prefill: PnlExpensePrefill | null) {
  // The props are stored next to the view so that a later render can tell whether they have
  // changed. On the first render a prefill wins over initialView.
  const [open, setOpen] = useState({ view: prefill ? 'ref-expenses' : initialView, initialView, prefill });
  // State is set during rendering, so React repeats the render before it draws the children, and
  // the outdated view is not shown. setOpen must store both props as they are now: otherwise the
  // condition would hold again and the render would loop. The prefill is compared by identity, so
  // the parent has to keep one object for one request.
  if (open.initialView !== initialView || open.prefill !== prefill) {
    const isHandedOver = prefill !== null && prefill !== open.prefill;
    // Example: 'operations' is open and the prefill goes back to null. That is no handover and
    // initialView is the same, so 'operations' stays. Had initialView changed as well, the new one
    // would open.
    const chosen = open.initialView === initialView ? open.view : initialView;
    setOpen({ view: isHandedOver ? 'ref-expenses' : chosen, initialView, prefill });
  }
  // Only the view is replaced. The stored props stay, so a choice in the menu does not look like a
  // change from outside on the next render.
  return [open.view, (view: string) => setOpen((old) => ({ ...old, view }))] as const;
}

function drawView(view: string, adminToken: string, prefill: PnlExpensePrefill | null): ReactNode {
  switch (view) {
    case 'pl':
      return <PnlReport adminToken={adminToken} />;
    case 'unit-economics':
      return <UnitEconomicsView adminToken={adminToken} />;
    case 'per-kg':
      return <PerKgDashboard adminToken={adminToken} />;
    case 'alerts':
      return <PnlAlertsView adminToken={adminToken} />;
    case 'upload-sales':
      return <SalesAggregationView adminToken={adminToken} />;
    case 'ref-expenses':
      return <ExpenseCategoriesDirectory adminToken={adminToken} initialPrefill={prefill} />;
    case 'ref-income':
      return <IncomeCategoriesDirectory adminToken={adminToken} />;
    case 'upload-statement':
      return <StatementUploadView adminToken={adminToken} />;
    case 'upload-expenses':
      return <ExpensesBySubdivision adminToken={adminToken} />;
    case 'credits':
      return <CreditsView adminToken={adminToken} />;
    case 'operations':
      return <PnlOperationsTable adminToken={adminToken} />;
    case 'upload-bank':
      return <BankStatementUpload adminToken={adminToken} />;
    case 'settings':
      return <MetricSettingsView />;
    // Takes 'dashboard' and also an id that no case knows, so a wrong initialView still shows
    // something.
    default:
      return <PnlDashboard adminToken={adminToken} />;
  }
}
