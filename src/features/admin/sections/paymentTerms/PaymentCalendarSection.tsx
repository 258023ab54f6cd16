import { ComingSection } from '../../controls/ComingSection';
import type { ReportError } from '../../sectionTypes';

interface PaymentCalendarSectionProps {
  adminToken: string;
  onError: ReportError;
}

export function PaymentCalendarSection(_props: PaymentCalendarSectionProps) {
  return <ComingSection title="Платёжный календарь" />;
}
