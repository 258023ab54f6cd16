import { ComingSection } from '../../controls/ComingSection';

interface LegalDocumentsSectionProps {
  adminToken: string;
}

export function LegalDocumentsSection(_props: LegalDocumentsSectionProps) {
  return <ComingSection title="Оферта и согласие" />;
}
