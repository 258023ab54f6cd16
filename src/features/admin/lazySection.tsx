import type { ComponentType, ReactNode } from 'react';
import type { Account } from '@/lib/accounts/types';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import styles from './console.module.css';
import type { PermissionPresets } from './permissions/permissionPresets';
import type { AccountingSubsection, CarryOn, EndSession, PnlExpensePrefill, ReportError } from './sectionTypes';
import type { EmployeeDirectory } from './staff/useEmployeeDirectory';
import type { UsersSectionState } from './users/useUsersSectionState';

/** Handed to every section; each names those that it reads. */
interface SectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  onLogout: EndSession;
}

/** What the console keeps for its sections while the tabs change. */
export interface SectionHost extends SectionProps {
  /** Sections lead to these two. */
  setTab: (tab: 'users' | 'pnl') => void;
  accountingSubsection: AccountingSubsection;
  setAccountingSubsection: (subsection: AccountingSubsection) => void;
  expensePrefill: PnlExpensePrefill | null;
  setExpensePrefill: (prefill: PnlExpensePrefill) => void;
  sandboxAccount: Account | null;
  carryOn: CarryOn;
  presets: PermissionPresets;
  users: UsersSectionState;
  employeeDir: EmployeeDirectory;
}

export type DrawSection = (host: SectionHost) => ReactNode;

/** A section in a bundle of its own. `pick` hands it what it needs besides the props of every section. */
export function lazySection(load: () => Promise<ComponentType<SectionProps>>): DrawSection;
export function lazySection<Picked extends object>(
  load: () => Promise<ComponentType<SectionProps & Picked>>,
  pick: (host: SectionHost) => Picked,
): DrawSection;
export function lazySection(load: () => Promise<ComponentType<SectionProps>>, pick?: (host: SectionHost) => object) {
  const Section = lazyWithChunkReload(load);
  return (host: SectionHost) => (
    <Section
      adminToken={host.adminToken}
      isSuperAdmin={host.isSuperAdmin}
      onError={host.onError}
      onLogout={host.onLogout}
      {...pick?.(host)}
    />
  );
}

/** A section that asks as the administrator's own account. After a reload only the token is left, and `missing` is shown. */
export function lazySandbox(
  missing: string,
  load: () => Promise<ComponentType<{ activeAccount: Account; carryOn: CarryOn; onBack: () => void }>>,
): DrawSection {
  const Sandbox = lazyWithChunkReload(load);
  return ({ sandboxAccount, carryOn, setTab }) =>
    sandboxAccount ? (
      <Sandbox activeAccount={sandboxAccount} carryOn={carryOn} onBack={() => setTab('users')} />
    ) : (
      <p className={styles.hint}>{missing}</p>
    );
}
