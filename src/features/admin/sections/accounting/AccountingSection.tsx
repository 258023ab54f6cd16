/*
 * Puts a row of three choices above the desk that is chosen and loads that desk's code when it is
 * first shown. The choice itself is held by the parent: a click goes up through
 * `setAccountingSubsection` and comes back as `accountingSubsection`, which decides both the view
 * and its mode.
 */
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { LazyPart } from '@/ui/LazyPart';
import { Spinner } from '@/ui/Spinner';
import { CardStack } from '../../controls/CardStack';
import { ChoiceRow } from '../../controls/ChoiceRow';
import { ConsoleCard } from '../../controls/ConsoleCard';
import type { AccountingSubsection, PnlExpensePrefill, ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';

// Both are large, and the first one belongs to another section.
const ExpenseRequestsView = lazyWithChunkReload(
  async () => (await import('../expenses/ExpenseRequestsView')).ExpenseRequestsView,
);
const AdminClaimsSection = lazyWithChunkReload(
  async () => (await import('./claims/AdminClaimsSection')).AdminClaimsSection,
);

interface AccountingSectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
  onPnlPrefill: (prefill: PnlExpensePrefill) => void;
  onNavigateToPnl: () => void;
  accountingSubsection: AccountingSubsection;
  setAccountingSubsection: (subsection: AccountingSubsection) => void;
}

const TITLE = 'Бухгалтерия — подразделы';
/**
 * `as const` keeps the values as literals, so that they fit `AccountingSubsection` and a misspelt
 * one fails the type check.
 */
const SUBSECTIONS = [
  { value: 'expense_requests', label: 'Заявки на расходы' },
  { value: 'sverki', label: 'Акты сверок' },
  { value: 'claims', label: 'Претензии' },
] as const;

/** The desks of accounting. The first two are one view in two modes, which keeps its filters between them. */
export function AccountingSection({
  accountingSubsection,
  setAccountingSubsection,
  onPnlPrefill,
  onNavigateToPnl,
  ...desk
}: AccountingSectionProps) {
  // This also makes the key of `LazyPart` below. Going from "expense_requests" to "sverki" leaves
  // the key at "expenses", so the view stays mounted and just gets another mode; going to "claims"
  // changes the key, and what was mounted there is dropped with its state.
  const isClaims = accountingSubsection === 'claims';
  return (
    <CardStack>
      <ConsoleCard
        title={TITLE}
        actions={
          <ChoiceRow
            label={TITLE}
            options={SUBSECTIONS}
            value={accountingSubsection}
            onChange={setAccountingSubsection}
          />
        }
      >
        {null}
      </ConsoleCard>
      <LazyPart key={isClaims ? 'claims' : 'expenses'} placeholder={<Spinner label="Загрузка..." />}>
        {isClaims ? (
          <AdminClaimsSection {...desk} variant="accounting" />
        ) : (
          <ExpenseRequestsView
            {...desk}
            mode={accountingSubsection === 'sverki' ? 'accounting_sverki' : 'accounting_expenses'}
            onPnlPrefill={onPnlPrefill}
            onNavigateToPnl={onNavigateToPnl}
          />
        )}
      </LazyPart>
    </CardStack>
  );
}
