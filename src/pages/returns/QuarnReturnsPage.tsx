import type { AuthRecord } from '@/lib/accounts/types';
import { SectionPlaceholder } from '@/ui/SectionPlaceholder';

export interface QuarnReturnsPageProps {
  auth: AuthRecord;
  onBack?: () => void;
  pageTitle?: string;
}

export function QuarnReturnsPage({ onBack, pageTitle = 'Возврат из КГД' }: QuarnReturnsPageProps) {
  return <SectionPlaceholder title={pageTitle} onBack={onBack} />;
}
