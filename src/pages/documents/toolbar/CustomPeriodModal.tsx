/*
 * Asks for a free period in the shared date dialog, and lets the two dates come in any order.
 */
import { DateRangeDialog } from '@/ui/filters/DateRangeDialog';

interface CustomPeriodModalProps {
  isOpen: boolean;
  onClose: () => void;
  dateFrom: string;
  dateTo: string;
  onApply: (from: string, to: string) => void;
}

export function CustomPeriodModal(props: CustomPeriodModalProps) {
  return <DateRangeDialog title="Произвольный период" labels={['Дата с', 'Дата по']} anyOrder {...props} />;
}
