import type { AuthRecord } from '@/lib/accounts/types';
import { DocumentCard } from './DocumentCard';

export interface ActDetailModalProps {
  item: unknown;
  isOpen: boolean;
  onClose: () => void;
  onOpenInvoice: (invoice: unknown) => void;
  onOpenCargo: (number: string) => void;
  invoices?: unknown[];
  auth: AuthRecord;
}

export function ActDetailModal({ item, isOpen, onClose }: ActDetailModalProps) {
  return isOpen ? <DocumentCard title="УПД" document={item} onClose={onClose} /> : null;
}
