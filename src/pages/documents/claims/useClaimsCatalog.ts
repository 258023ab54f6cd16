import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAuthOnScreen } from '@/lib/accounts/useAuthOnScreen';
import { reloadViews } from '@/lib/async/changedData';
import { useLatestLoad } from '@/lib/async/latest';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import { readStored, writeStored } from '@/lib/browser/storage';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { Claim, ClaimStatus } from '@/lib/claims/claimModel';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import type { DateFilterState } from '@/lib/dates/dateFilterState';
import type { DateRange } from '@/lib/dates/periods';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { useFilterResetListener } from '@/lib/filters/events';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { distinctSorted, sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { readInstantMs } from '@/lib/wire/instants';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { useCustomerChoice } from '../papers/usePaperList';
import { type ClaimAction, fetchClaimsList, OWN_CLAIMS, postClaimAction } from './claimsClient';

export interface ClaimsCatalogInputs {
  /** The claims are the chosen tab. */
  active: boolean;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  sortOrder: SortOrder;
  period: DateFilterState;
  allowedDocSections: readonly DocumentSectionKey[];
  onNavigateToClaims: () => void;
  /** Invoices and cargo as far as earlier tabs have loaded them: their cargo numbers are offered to a new claim. */
  items: readonly WireRecord[];
  perevozkiItems: readonly Perevozka[];
}

/** The dialog over the claims; one at a time. */
export type ClaimDialog =
  { kind: 'editor'; editingId: number | null; cargoNumber: string } | { kind: 'detail' | 'reply'; id: number };

export interface ClaimsCatalog {
  /** Credentials of the claims' calls, with the tax number of the company on the screen; null without login or password. */
  claimsAuth: AuthRecord | null;
  claimsLoading: boolean;
  claimsError: string | null;
  reloadClaims: () => void;
  filteredClaims: readonly Claim[];
  /** The days that the list is about. */
  claimsPeriod: DateRange;
  claimsStatusFilter: ClaimStatus | 'all';
  setClaimsStatusFilter: (status: ClaimStatus | 'all') => void;
  /** A company's name, "" for all. */
  claimsCustomerFilter: string;
  setClaimsCustomerFilter: (customer: string) => void;
  uniqueClaimsCustomers: readonly string[];
  claimCargoOptions: readonly string[];
  /** All that is known of those shipments. */
  claimCargoRows: readonly Perevozka[];
  claimDialog: ClaimDialog | null;
  /** Opens the form of a new claim. */
  openClaimsCreateModal: (cargoNumber?: string) => void;
  openDraftEditor: (id: number) => void;
  openClaimDetailModal: (id: number) => void;
  openClaimReplyModal: (id: number) => void;
  closeClaimDialog: () => void;
  /** Closes the form. */
  onClaimSaved: (id: number | null) => void;
  /** The claim saved last is not in the list: its period or status is another one. */
  isSavedClaimHidden: boolean;
  /** Claims whose sending or withdrawal is on its way, or not in the list yet. */
  runningClaimIds: ReadonlySet<number>;
  /** Why the last of them failed; goes with the next thing that the customer does. */
  claimActionError: string | null;
  runClaimAction: (id: number, action: ClaimAction) => Promise<void>;
  /** The status of this claim has changed otherwise: loads the list anew, with the claim locked meanwhile. */
  lockUntilListed: (id: number) => Promise<void>;
}

/** The claims of the chosen company and period, and everything that the tab opens and does. */
export function useClaimsCatalog(inputs: ClaimsCatalogInputs): ClaimsCatalog {
  const { active, effectiveServiceMode, sortOrder, items, perevozkiItems } = inputs;
  const [claimsStatusFilter, setClaimsStatusFilter] = useState<ClaimStatus | 'all'>('all');
  const [customer, setClaimsCustomerFilter] = useCustomerChoice(effectiveServiceMode);
  useFilterResetListener(() => setClaimsStatusFilter('all'));

  const claimsAuth = useAuthOnScreen(inputs);
  const { dateFrom, dateTo } = useDateFilterRanges(inputs.period).apiDateRange;
  const asked = [claimsAuth, effectiveServiceMode, claimsStatusFilter, dateFrom, dateTo];
  const { data, loading, error, reload } = useLatestLoad(
    active && claimsAuth ? () => fetchClaimsList(claimsAuth, { status: claimsStatusFilter, dateFrom, dateTo }) : null,
    asked,
    asked,
    OWN_CLAIMS,
  );
  const filteredClaims = useMemo(() => {
    const shown = customer ? data?.filter((claim) => claim.customerCompanyName === customer) : data;
    return sortBy(shown ?? [], (claim) => readInstantMs(claim.createdAt) ?? 0, sortOrder);
  }, [data, customer, sortOrder]);
  const uniqueClaimsCustomers = useMemo(
    () => distinctSorted((data ?? []).map((claim) => claim.customerCompanyName)),
    [data],
  );

  const actions = useClaimActions(claimsAuth);
  const { login, inn } = claimsAuth ?? {};
  const listed = JSON.stringify([login, inn, claimsStatusFilter, customer, dateFrom, dateTo]);
  /** With the list in which its customer looks for it. */
  const [savedClaim, setSavedClaim] = useState<{ id: number | null; listed: string } | null>(null);
  const { forgetRefusal } = actions;
  const dialog = useClaimDialog(
    inputs,
    useCallback(() => {
      forgetRefusal();
      setSavedClaim(null);
    }, [forgetRefusal]),
  );
  const isEditorOpen = dialog.claimDialog?.kind === 'editor';
  const claimCargoOptions = useMemo(
    () => (isEditorOpen ? cargoNumbersFor(items, perevozkiItems) : []),
    [isEditorOpen, items, perevozkiItems],
  );

  return {
    claimsAuth,
    claimsLoading: loading,
    claimsError: error,
    reloadClaims: reload,
    filteredClaims,
    claimsPeriod: { dateFrom, dateTo },
    claimsStatusFilter,
    setClaimsStatusFilter,
    claimsCustomerFilter: customer,
    setClaimsCustomerFilter,
    uniqueClaimsCustomers,
    claimCargoOptions,
    claimCargoRows: perevozkiItems,
    ...dialog,
    ...actions,
    onClaimSaved: (id) => {
      dialog.closeClaimDialog();
      setSavedClaim({ id, listed });
    },
    isSavedClaimHidden:
      savedClaim?.listed === listed && !loading && !filteredClaims.some(({ id }) => id === savedClaim.id),
  };
}

/** Cargo numbers that a claim may be about, each once and written as on its shipment. */
export function cargoNumbersFor(invoices: readonly WireRecord[], cargo: readonly Perevozka[]): string[] {
  const named = [
    ...invoices.map((invoice) => firstCargoNumberOfInvoice(invoice) ?? ''),
    ...cargo.map((row) => firstText(row, ['Number', 'number'])),
  ];
  return distinctSorted([...new Map(named.map((number) => [cargoNumberKey(number), number])).values()]);
}

function useClaimDialog(
  { active, allowedDocSections, onNavigateToClaims }: ClaimsCatalogInputs,
  /** Made once. */
  onOpen: () => void,
) {
  const [claimDialog, setClaimDialog] = useState<ClaimDialog | null>(null);
  const openers = useMemo(() => {
    const open = (dialog: ClaimDialog) => {
      onOpen();
      setClaimDialog(dialog);
    };
    return {
      openClaimsCreateModal: (cargoNumber = '') =>
        open({ kind: 'editor', editingId: null, cargoNumber: cargoNumber.trim() }),
      openDraftEditor: (id: number) => open({ kind: 'editor', editingId: id, cargoNumber: '' }),
      openClaimDetailModal: (id: number) => open({ kind: 'detail', id }),
      openClaimReplyModal: (id: number) => open({ kind: 'reply', id }),
      closeClaimDialog: () => setClaimDialog(null),
    };
  }, [onOpen]);

  // A cargo card leaves its number behind and opens the documents, on whatever tab they were.
  const isAllowed = allowedDocSections.includes('Претензии');
  const takeWaitingNumber = useEffectEvent(() => {
    const waiting = readStored(CLAIM_PREFILL_CARGO_KEY)?.trim();
    if (!waiting) return;
    if (!active) {
      onNavigateToClaims();
      return;
    }
    writeStored(CLAIM_PREFILL_CARGO_KEY, null);
    openers.openClaimsCreateModal(waiting);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the number waits until the tab is there
  useEffect(() => {
    if (isAllowed) takeWaitingNumber();
  }, [isAllowed, active]);

  return { claimDialog, ...openers };
}

const WITHDRAWAL_QUESTION = 'Отозвать претензию? Она закроется, вернуть её нельзя.';
const ACTION_FAILURE = 'Не удалось обновить статус претензии';

/** Each claim is sent or withdrawn by itself: the others stay free meanwhile. It is locked until the list shows what has become of it. */
function useClaimActions(auth: AuthRecord | null) {
  const { busyKeys: runningClaimIds, run } = useBusyKeys<number>();
  const [claimActionError, setClaimActionError] = useState<string | null>(null);

  const runClaimAction = useCallback(
    (id: number, action: ClaimAction) =>
      run(id, async () => {
        if (!auth || (action === 'withdraw' && !askUser(WITHDRAWAL_QUESTION))) return;
        setClaimActionError(null);
        try {
          await postClaimAction(auth, id, { action }, ACTION_FAILURE);
        } catch (failure) {
          console.error('Claim action failed:', failure);
          setClaimActionError(changeFailureText(failure, ACTION_FAILURE));
        }
        await reloadViews(OWN_CLAIMS);
      }),
    [auth, run],
  );
  const lockUntilListed = useCallback((id: number) => run(id, () => reloadViews(OWN_CLAIMS)), [run]);
  const forgetRefusal = useCallback(() => setClaimActionError(null), []);
  return { runningClaimIds, claimActionError, runClaimAction, lockUntilListed, forgetRefusal };
}
