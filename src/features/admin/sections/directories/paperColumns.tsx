import { formatDisplayDate } from '@/lib/dates/format';
import { edoStatusOfDocument } from '@/lib/documents/edoStatus';
import { stripCompanyForm } from '@/lib/format/names';
import { asText, type WireRecord } from '@/lib/wire/record';
import { EdoStatusBadge } from '@/ui/documents/EdoBadges';
import type { Column } from '@/ui/tables/columns';

/** What every paper of the accounting system has. */
interface Paper extends WireRecord {
  id: string | number;
  docDate: string;
  docNumber: string;
  customerName: string;
}

export const paperId = ({ id }: Paper) => String(id);

// Columns that several of the lists have.
export const DATE: Column<Paper> = {
  key: 'docDate',
  title: 'Дата',
  width: 8.5,
  grow: 0,
  cell: ({ docDate }) => formatDisplayDate(docDate),
};
export const NUMBER: Column<Paper> = {
  key: 'docNumber',
  title: 'Номер',
  width: 7,
  cell: ({ docNumber }) => docNumber || '—',
};
export const CUSTOMER: Column<Paper> = {
  key: 'customerName',
  title: 'Контрагент',
  // Narrow enough for the last columns to be in sight on a small desktop.
  width: 10.25,
  cell: ({ customerName }) => stripCompanyForm(customerName) || '—',
};
export const TAX_NUMBER: Column<Paper> = {
  key: 'customerInn',
  title: 'ИНН',
  width: 8,
  grow: 0,
  cell: ({ customerInn }) => asText(customerInn) || '—',
};
export const EDO: Column<Paper> = {
  key: 'edo',
  title: 'ЭДО',
  width: 12,
  cell: (paper) => <EdoStatusBadge info={edoStatusOfDocument(paper)} wraps />,
};
