import { useState } from 'react';
import { Card } from '@/ui/Card';
import { ChoiceRow } from '../../../controls/ChoiceRow';
import { PnlViewFrame } from '../PnlViewFrame';
import frame from '../pnl.module.css';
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

interface CreditsViewProps {
  adminToken: string;
}

/** What is paid on credits and leases, which counts below the operating result. */
export function CreditsView({ adminToken }: CreditsViewProps) {
  const [type, setType] = useState<CreditType | 'all'>('all');
  const view = usePnlView<CreditPayment[]>(
    (query) => fetchCredits(adminToken, query),
    type === 'all' ? undefined : { type },
  );
  const { setData } = view;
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
            onSaved={(payment) => setData((payments) => [payment, ...(payments ?? [])])}
          />
        </Card>
        <div className={frame.body} data-former={(view.loading && view.data !== null) || undefined}>
          <CreditPaymentsTable {...view} />
        </div>
      </div>
    </PnlViewFrame>
  );
}
