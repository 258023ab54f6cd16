import type { AuthRecord } from '@/lib/accounts/types';
import type { Direction } from '@/lib/calculator/transportModes';
import { CustomerCalculator } from './calculator/CustomerCalculator';
import { GuestCalculator } from './calculator/GuestCalculator';

interface QuarnCalculatorPageProps {
  auth: AuthRecord | null;
  onBack: () => void;
  /** A saved draft to open; `onDraftConsumed` says that it is in the form. */
  restoreDraftId?: string | null;
  onDraftConsumed?: () => void;
  /** Shows a customer the saved calculations and orders. */
  onOpenRequests?: () => void;
  guestMode?: boolean;
  /** A guest wants something that needs an account. */
  onRequireAuth?: () => void;
  initialDirection?: Direction | null;
}

/** The tariff calculator, for customers and, in guest mode, for everybody. */
export function QuarnCalculatorPage(props: QuarnCalculatorPageProps) {
  const { auth, onBack, restoreDraftId = null, onDraftConsumed, guestMode = false, onRequireAuth } = props;
  const { onOpenRequests, initialDirection = null } = props;
  if (auth) {
    return (
      <CustomerCalculator
        key={auth.login}
        auth={auth}
        onBack={onBack}
        restoreDraftId={restoreDraftId}
        onDraftConsumed={() => onDraftConsumed?.()}
        onOpenRequests={() => onOpenRequests?.()}
        initialDirection={initialDirection}
      />
    );
  }
  if (!guestMode) return <p>Нет авторизации</p>;
  return <GuestCalculator onBack={onBack} onRequireAuth={onRequireAuth} initialDirection={initialDirection} />;
}
