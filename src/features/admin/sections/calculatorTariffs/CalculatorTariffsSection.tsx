import { ComingSection } from '../../controls/ComingSection';

interface CalculatorTariffsSectionProps {
  adminToken: string;
}

export function CalculatorTariffsSection(_props: CalculatorTariffsSectionProps) {
  return <ComingSection title="Калькулятор QUARN" />;
}
