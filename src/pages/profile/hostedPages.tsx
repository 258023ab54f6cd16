import { useAuth } from '@/lib/accounts/useAuth';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { ProfileViewProps } from './viewTypes';

// Pages of other sections that open from the profile, each a bundle of its own.

export const GuestAboutPage = lazyWithChunkReload(
  async () => (await import('@/pages/guest/GuestAboutPage')).GuestAboutPage,
);

const QuarnCalculatorPage = lazyWithChunkReload(
  async () => (await import('@/pages/QuarnCalculatorPage')).QuarnCalculatorPage,
);

type CalculatorViewProps = Pick<ProfileViewProps, 'draftId' | 'onSubjectTaken' | 'onBack'>;

export function CalculatorView({ draftId, onSubjectTaken, onBack }: CalculatorViewProps) {
  const { auth } = useAuth();
  return <QuarnCalculatorPage auth={auth} onBack={onBack} restoreDraftId={draftId} onDraftConsumed={onSubjectTaken} />;
}
