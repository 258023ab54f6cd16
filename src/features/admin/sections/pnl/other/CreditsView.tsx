/*
 * Shows the credit and lease payments of a period next to a form for new ones. usePnlView loads
 * the list for the period and type; payments saved since are kept apart in added and laid on top
 * of it. They last until the period or the type changes.
 */
import { useMemo, useState } from 'react';
import { Card } from '@/ui/Card';
import { ChoiceRow } from '../../../controls/ChoiceRow';
import { PnlFigures, PnlViewFrame } from '../PnlViewFrame';
import { usePnlView } from '../usePnlView';
import { CreditPaymentForm } from './CreditPaymentForm';
import { CreditPaymentsTable } from './CreditPaymentsTable';
import { CREDIT_TYPE_LABELS, type CreditPayment, type CreditType, fetchCredits } from './credits';
import styles from './other.module.css';

const TYPES = [
  { value: 'all', label: 'Все' },
  { value: 'CREDIT', label: CREDIT_TYPE_LABELS.CREDIT },
  { value: 'LEASING', label: CREDIT_TYPE_LABELS.LEASING },
] as const;

/**
 * One shared empty array, so that useMemo doesn't see a new value at each render.
 */
const NONE: readonly CreditPayment[] = [];

interface Added {
  /** The filter under which they were added. */
  shown: string;
  /**
   * Newest first.
   */
  payments: readonly CreditPayment[];
}

interface CreditsViewProps {
  adminToken: string;
}

/** What is paid on credits and leases, which counts below the operating result. */
export function CreditsView({ adminToken }: CreditsViewProps) {
  const [type, setType] = useState<CreditType | 'all'>('all');
  // For "all" no type goes into the query.
  const view = usePnlView<CreditPayment[]>(
    (query) => fetchCredits(adminToken, query),
    type === 'all' ? undefined : { type },
  );
  // A string, because filter objects with equal contents needn't be the same object.
  const shown = JSON.stringify([view.filter, type]);
  // onSaved keeps the shown of the render in which the save began. If the filter has changed by
  // the time the answer comes, the two differ and the payment isn't added.
  const [added, setAdded] = useState<Added>({ shown, payments: NONE });
  // Whatever the filter lets through, a new payment stays on top until another filter is chosen.
  if (added.shown !== shown) setAdded({ shown, payments: NONE });
  const payments = useMemo(() => {
    // A reload may bring an added payment too. With 9 added and 9, 8 loaded, the list is 9, 8 and
    // not 9, 9, 8.
    const ids = new Set(added.payments.map(({ id }) => id));
    return [...added.payments, ...(view.data ?? NONE).filter(({ id }) => !ids.has(id))];
  }, [added.payments, view.data]);
  return (
    <PnlViewFrame title="Кредиты" note="Платежи по кредитам и лизингу (ниже EBITDA)" view={view} isMixed>
      <div className={styles.types}>
        Тип:
        <ChoiceRow label="Тип" options={TYPES} value={type} onChange={setType} />
      </div>
      <div className={styles.credits}>
        <Card title="Добавить платёж">
          <CreditPaymentForm
            adminToken={adminToken}
            onSaved={(payment) =>
              setAdded((now) => (now.shown === shown ? { shown, payments: [payment, ...now.payments] } : now))
            }
          />
        </Card>
        <PnlFigures view={view} hasOthers={added.payments.length > 0}>
          <CreditPaymentsTable {...view} payments={payments} />
        </PnlFigures>
      </div>
    </PnlViewFrame>
  );
}
