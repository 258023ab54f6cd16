/*
 * Fits pages of other sections into the profile by translating the props of a profile view into
 * those that the page expects. The pages come through dynamic imports, so their code is fetched
 * apart from this module. Where a page needs sign-in data, its wrapper takes them from useAuth,
 * while rights are read from the account. The two pickup views share one page and differ in mode,
 * and the three analyses are made by one factory.
 */
import type { ComponentType } from 'react';
import { rightsOfUser } from '@/lib/accounts/permissionRules';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { useListContext } from '@/lib/shell/listContext';
import { RETURNS_PAGE_TITLE } from '@/lib/shell/paths';
import { PageHead } from '@/ui/PageHead';
import type { ProfileViewProps } from './viewTypes';

// Pages of other sections that open from the profile, each a bundle of its own.

const GuestAboutPage = lazyWithChunkReload(async () => (await import('@/pages/guest/GuestAboutPage')).GuestAboutPage);

/**
 * The page gets no props, so the title and the way back are drawn here above it.
 */
export function AboutView({ title, onBack }: Pick<ProfileViewProps, 'title' | 'onBack'>) {
  return (
    <>
      <PageHead title={title} onBack={onBack} />
      <GuestAboutPage />
    </>
  );
}

const QuarnCalculatorPage = lazyWithChunkReload(
  async () => (await import('@/pages/QuarnCalculatorPage')).QuarnCalculatorPage,
);

type CalculatorViewProps = Pick<ProfileViewProps, 'draftId' | 'onSubjectTaken' | 'onBack' | 'onOpenView'>;

/**
 * The draft to restore goes in under another name, and the page's wish to see the requests becomes
 * the opening of the calcRequests view.
 */
export function CalculatorView({ draftId, onSubjectTaken, onBack, onOpenView }: CalculatorViewProps) {
  const { auth } = useAuth();
  return (
    <QuarnCalculatorPage
      auth={auth}
      onBack={onBack}
      restoreDraftId={draftId}
      onDraftConsumed={onSubjectTaken}
      onOpenRequests={() => onOpenView('calcRequests')}
    />
  );
}

/** Few open it, and it brings a request editor along. */
export const ApiView = lazyWithChunkReload(async () => (await import('./api/ApiView')).ApiView);

const PickupPage = lazyWithChunkReload(async () => (await import('@/pages/pickup/PickupPage')).PickupPage);

type PickupViewProps = Pick<ProfileViewProps, 'account' | 'onBack'>;

export function PickupDispatchView(props: PickupViewProps) {
  return <PickupView {...props} mode="dispatch" />;
}

export function PickupDriverView(props: PickupViewProps) {
  return <PickupView {...props} mode="driver" />;
}

/** Begins anew in service mode, where the same page works on the pickups of everybody. */
function PickupView({ account, mode, onBack }: PickupViewProps & { mode: 'dispatch' | 'driver' }) {
  // Despite its name this is a value and not a hook. It is part of the React key below: for
  // account 7 as a driver, switching from "7:driver:false" to "7:driver:true" unmounts the page
  // and drops its state.
  const { useServiceRequest } = useListContext();
  return (
    <PickupPage key={`${account.id}:${mode}:${useServiceRequest}`} account={account} mode={mode} onBack={onBack} />
  );
}

const QuarnReturnsPage = lazyWithChunkReload(
  async () => (await import('@/pages/returns/QuarnReturnsPage')).QuarnReturnsPage,
);

export function ReturnsView({ onBack }: Pick<ProfileViewProps, 'onBack'>) {
  const { auth } = useAuth();
  // Without sign-in data nothing is drawn, so the page can count on having them.
  return auth && <QuarnReturnsPage auth={auth} onBack={onBack} pageTitle={RETURNS_PAGE_TITLE} />;
}

const QuarnSendingsAnalysisPage = lazyWithChunkReload(
  async () => (await import('@/pages/analysis/sendings/QuarnSendingsAnalysisPage')).QuarnSendingsAnalysisPage,
);
const QuarnCargoTimelinePage = lazyWithChunkReload(
  async () => (await import('@/pages/analysis/timeline/QuarnCargoTimelinePage')).QuarnCargoTimelinePage,
);
const QuarnDeliveredWithoutAppPage = lazyWithChunkReload(
  async () => (await import('@/pages/analysis/withoutApp/QuarnDeliveredWithoutAppPage')).QuarnDeliveredWithoutAppPage,
);

type AnalysisViewProps = Pick<ProfileViewProps, 'account' | 'onBack'>;

/** The analyses look at all customers when the account may, whatever the header's switch says. */
const hostAnalysis = (Page: ComponentType<AnalysisPageProps>) =>
  function AnalysisView({ account, onBack }: AnalysisViewProps) {
    const { auth } = useAuth();
    // A right that is missing counts as not given, and the page then asks as an ordinary customer.
    const useServiceRequest = rightsOfUser(account).service_mode === true;
    return auth && <Page auth={auth} useServiceRequest={useServiceRequest} onBack={onBack} />;
  };

interface AnalysisPageProps {
  auth: AuthRecord;
  useServiceRequest: boolean;
  onBack: () => void;
}

/**
 * Made once at module level: a component created during a render would be a new type each time,
 * and React would throw away its state.
 */
export const SendingsAnalysisView = hostAnalysis(QuarnSendingsAnalysisPage);
export const CargoTimelineView = hostAnalysis(QuarnCargoTimelinePage);
export const DeliveredWithoutAppView = hostAnalysis(QuarnDeliveredWithoutAppPage);
