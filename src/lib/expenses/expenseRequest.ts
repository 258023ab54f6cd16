import { isoDate, parseDateOnly } from '@/lib/dates/calendar';
import { readNumber } from '@/lib/wire/numbers';
import { asText, firstNonEmptyText, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';

export type ExpenseStatus = 'draft' | 'pending_approval' | 'approved' | 'rejected' | 'sent' | 'paid';

/** A file that the back end keeps, or one that travels with the request. */
export type ExpenseAttachment = { id: string; fileName: string } | { name: string; dataUrl: string };

/** What somebody had to pay for the carrier. */
export interface ExpenseRequest {
  id: string;
  login: string;
  createdAt: string;
  docNumber: string;
  /** "YYYY-MM-DD" */
  docDate: string;
  /** "YYYY-MM" */
  period: string;
  department: string;
  categoryId: string;
  categoryName: string;
  /** Roubles. */
  amount: number;
  /** Per cent; "" without VAT. */
  vatRate: string;
  comment: string;
  vehicleOrEmployee: string;
  transportType: 'auto' | 'ferry';
  employeeName: string;
  supplierName: string;
  supplierInn: string;
  attachments: ExpenseAttachment[];
  /** Of older records, whose files were not kept. */
  attachmentNames: string[];
  status: ExpenseStatus;
  rejectionReason: string;
}

/** A field that is "" here is read as text. */
export const BLANK_EXPENSE: ExpenseRequest = {
  id: '',
  login: '',
  createdAt: '',
  docNumber: '',
  docDate: '',
  period: '',
  department: '',
  categoryId: '',
  categoryName: '',
  amount: 0,
  vatRate: '',
  comment: '',
  vehicleOrEmployee: '',
  transportType: 'auto',
  employeeName: '',
  supplierName: '',
  supplierInn: '',
  attachments: [],
  attachmentNames: [],
  status: 'draft',
  rejectionReason: '',
};

export const EXPENSE_VAT_RATES = ['', '0', '5', '7', '10', '20', '22'] as const;

const STATUSES = {
  draft: { label: 'Черновик', tone: 'warning' },
  pending_approval: { label: 'На согласовании', tone: 'info' },
  approved: { label: 'Согласовано', tone: 'success' },
  rejected: { label: 'Отклонено', tone: 'danger' },
  sent: { label: 'Отправлено', tone: 'success' },
  paid: { label: 'Оплачено', tone: 'purple' },
} as const satisfies Record<ExpenseStatus, { label: string; tone: string }>;

export const isExpenseStatus = (status: string): status is ExpenseStatus => Object.hasOwn(STATUSES, status);

/** A status of a newer back end reads like a draft. */
export function expenseStatusBadge(status: string) {
  return STATUSES[isExpenseStatus(status) ? status : 'draft'];
}

function readAttachment(file: WireRecord): ExpenseAttachment {
  const dataUrl = asText(file.dataUrl);
  return dataUrl
    ? { name: firstNonEmptyText(file, ['name', 'fileName']), dataUrl }
    : { id: asText(file.id), fileName: firstNonEmptyText(file, ['fileName', 'name']) };
}

export function readExpenseRequest(row: WireRecord): ExpenseRequest {
  const textFields = Object.entries(BLANK_EXPENSE).filter(([, blank]) => blank === '');
  const status = asText(row.status);
  return {
    ...BLANK_EXPENSE,
    ...Object.fromEntries(textFields.map(([field]) => [field, asText(row[field])])),
    amount: readNumber(row.amount) ?? 0,
    transportType: row.transportType === 'ferry' ? 'ferry' : 'auto',
    attachments: rowsOf(row, ['attachments']).map(readAttachment),
    attachmentNames: textsOf(row.attachmentNames),
    status: isExpenseStatus(status) ? status : 'draft',
  };
}

/** The month whose cost it is, "YYYY-MM". Many leave the period empty. */
export function expenseMonth({
  period,
  docDate,
  createdAt,
}: Pick<ExpenseRequest, 'period' | 'docDate' | 'createdAt'>): string {
  return period || isoDate(parseDateOnly(docDate) ?? new Date(createdAt)).slice(0, 7);
}

/** The number of the document, or what tells requests without one apart. */
export function expenseTitle({ docNumber, id }: Pick<ExpenseRequest, 'docNumber' | 'id'>): string {
  return docNumber || id.slice(-8);
}

export const expenseFileName = (file: ExpenseAttachment | File): string =>
  'fileName' in file ? file.fileName : file.name;

export function expenseFileNames({ attachments, attachmentNames }: ExpenseRequest): string[] {
  const kept = attachments.map(expenseFileName);
  return kept.length > 0 ? kept : attachmentNames;
}
