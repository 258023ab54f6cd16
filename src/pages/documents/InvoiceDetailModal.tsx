import type { AuthRecord } from '@/lib/accounts/types';
import { DocumentCard } from './DocumentCard';

export interface InvoiceDetailModalProps {
  item: unknown;
  isOpen: boolean;
  onClose: () => void;
  onOpenCargo: (number: string) => void;
  auth: AuthRecord;
  useServiceRequest?: boolean;
}

export function InvoiceDetailModal({ item, isOpen, onClose }: InvoiceDetailModalProps) {
  return isOpen ? <DocumentCard title="Счёт" document={item} onClose={onClose} /> : null;
}
