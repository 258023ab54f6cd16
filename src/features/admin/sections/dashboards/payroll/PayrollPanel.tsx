/*
 * Switches between the payroll of a year and that of a single month, beginning with the year. The
 * choice is held here; the views receive only the token and load their own data.
 */
import { useState } from 'react';
import { CardStack } from '../../../controls/CardStack';
import { ChoiceRow } from '../../../controls/ChoiceRow';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { PayrollMonthView } from './PayrollMonthView';
import { PayrollYearView } from './PayrollYearView';

const VIEWS = [
  { value: 'year', label: 'По месяцам (год)' },
  { value: 'month', label: 'Один месяц' },
] as const;

interface PayrollPanelProps {
  adminToken: string;
}

export function PayrollPanel({ adminToken }: PayrollPanelProps) {
  const [view, setView] = useState<(typeof VIEWS)[number]['value']>('year');
  // The views are two different components, so a switch unmounts one and mounts the other, and
  // whatever a view holds in its own state starts afresh.
  const View = view === 'year' ? PayrollYearView : PayrollMonthView;
  return (
    <CardStack>
      <ConsoleCard title="ФОТ" note="Фонд оплаты труда в разрезе подразделений и стоимости на 1 кг платного веса">
        <div>
          <ChoiceRow label="Вид ФОТ" options={VIEWS} value={view} onChange={setView} />
        </div>
      </ConsoleCard>
      <View adminToken={adminToken} />
    </CardStack>
  );
}
