import { ComingSection } from '../../controls/ComingSection';
import type { PnlExpensePrefill } from '../../sectionTypes';

interface PnlWorkspaceProps {
  adminToken: string;
  initialView: 'dashboard' | 'ref-expenses';
  expenseCategoryPrefill: PnlExpensePrefill | null;
}

export function PnlWorkspace(_props: PnlWorkspaceProps) {
  return <ComingSection title="PNL" />;
}
