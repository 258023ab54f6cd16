import type { CSSProperties } from 'react';
import { distinctSorted } from '@/lib/lists/sorting';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

export const EDO_DOC_TYPES = ['ЭР', 'АПП', 'УПД', 'СЧЕТ'] as const;
export type EdoDocType = (typeof EDO_DOC_TYPES)[number];

export type EdoTone = 'success' | 'warning' | 'danger' | 'info' | 'muted';

/** How the recipient answered a document sent through the electronic document interchange. */
export interface EdoStatusInfo {
  /** As received; "" means that there is no status. */
  raw: string;
  label: string;
  shortLabel: string;
  tone: EdoTone;
}

type StatusLook = Omit<EdoStatusInfo, 'raw'>;

export const EDO_STATUSES = {
  WaitingForRecipientSignature: { label: 'Ожидает подписи получателя', shortLabel: 'ОП', tone: 'warning' },
  RecipientResponseStatusAccepted: { label: 'Принят получателем', shortLabel: 'П', tone: 'success' },
  RecipientResponseStatusSigned: { label: 'Подписан получателем', shortLabel: 'П', tone: 'success' },
  RecipientResponseStatusNotAcceptable: { label: 'Не принят получателем', shortLabel: 'НП', tone: 'danger' },
  RecipientResponseStatusRejected: { label: 'Отклонен получателем', shortLabel: 'НП', tone: 'danger' },
  RecipientSignatureRequestRejected: { label: 'Запрос подписи отклонен получателем', shortLabel: 'НП', tone: 'danger' },
  RecipientResponseStatusPartlySigned: { label: 'Подписан частично', shortLabel: 'П', tone: 'success' },
} as const satisfies Record<string, StatusLook>;

export type EdoStatusKey = keyof typeof EDO_STATUSES;

export const EDO_NO_STATUS: EdoStatusInfo = { raw: '', label: 'Нет статуса', shortLabel: 'НС', tone: 'muted' };
/** The carrier's own invoice needs no acceptance: a refusal only says that it was sent. */
const SENT_INVOICE: StatusLook = { label: 'Отправлен', shortLabel: 'ОТ', tone: 'info' };

const isStatusKey = (text: string): text is EdoStatusKey => Object.hasOwn(EDO_STATUSES, text);

/** Other spellings of the operator, without blanks, hyphens, underscores and capitals. */
const EDO_STATUS_ALIASES = new Map<string, EdoStatusKey>([
  ...Object.keys(EDO_STATUSES)
    .filter(isStatusKey)
    .map((key): [string, EdoStatusKey] => [key.toLowerCase(), key]),
  ['awaitingrecipientsignature', 'WaitingForRecipientSignature'],
  ['waitingforrecipientsign', 'WaitingForRecipientSignature'],
  ['withrecipientsignature', 'RecipientResponseStatusSigned'],
  ['withrecipientssignature', 'RecipientResponseStatusSigned'],
  ['recipientresponsenotacceptable', 'RecipientResponseStatusNotAcceptable'],
  ['notacceptable', 'RecipientResponseStatusNotAcceptable'],
]);

export function canonicalEdoStatus(text: string): EdoStatusKey | null {
  const trimmed = text.trim();
  if (isStatusKey(trimmed)) return trimmed;
  const alias = EDO_STATUS_ALIASES.get(
    trimmed
      .normalize('NFKC')
      .toLowerCase()
      .replace(/[\s_-]/g, ''),
  );
  if (alias) return alias;
  if (/with\s+recipients?\s+signature/i.test(trimmed)) return 'RecipientResponseStatusSigned';
  return /waiting\s+for\s+recipient/i.test(trimmed) && /signature/i.test(trimmed)
    ? 'WaitingForRecipientSignature'
    : null;
}

export function edoStatusFromText(value: unknown): EdoStatusInfo {
  return readStatus(asText(value));
}

const readStatus = rememberTexts((raw): EdoStatusInfo => {
  if (!raw) return EDO_NO_STATUS;
  const key = canonicalEdoStatus(raw);
  return key
    ? { raw, ...EDO_STATUSES[key] }
    : { raw, label: `Неизвестный статус: ${raw}`, shortLabel: '?', tone: 'info' };
});

const DOC_STATUS_FIELDS: Record<EdoDocType, string[]> = {
  ЭР: ['DDRecipientResponseStatus_Raspiska', 'ddRecipientResponseStatusRaspiska', 'recipientResponseStatusRaspiska'],
  АПП: ['DDRecipientResponseStatus_APP', 'ddRecipientResponseStatusAPP', 'recipientResponseStatusAPP'],
  УПД: ['DDRecipientResponseStatus_UPD', 'ddRecipientResponseStatusUPD', 'recipientResponseStatusUPD'],
  СЧЕТ: ['DDRecipientResponseStatus_bill', 'ddRecipientResponseStatusBill', 'recipientResponseStatusBill'],
};
const EDO_STATUS_FIELDS = `RecipientResponseStatus recipientResponseStatus DDRecipientResponseStatus
  ddRecipientResponseStatus EdoStatus edoStatus EdoState EDO StatusEDO ЭДО DocumentStatus documentStatus`.split(/\s+/);

/** Numbers and records in these fields are no statuses. */
function firstStatusText(row: WireRecord, fields: readonly string[]): string {
  for (const field of fields) {
    const value = row[field];
    if (typeof value === 'string' && value.trim()) return value.trim();
  }
  return '';
}

export function edoRawStatusForDoc(row: WireRecord, type: EdoDocType): string {
  return firstStatusText(row, DOC_STATUS_FIELDS[type]);
}

/** The status of one of the four documents that an invoice row reports. */
export function edoStatusForDoc(row: WireRecord, type: EdoDocType): EdoStatusInfo {
  const status = edoStatusFromText(edoRawStatusForDoc(row, type));
  const isSentInvoice = type === 'СЧЕТ' && status.label === EDO_STATUSES.RecipientResponseStatusNotAcceptable.label;
  return isSentInvoice ? { raw: status.raw, ...SENT_INVOICE } : status;
}

/** The one status of a document such as a reconciliation act or a contract. */
export function edoStatusOfDocument(row: unknown): EdoStatusInfo {
  if (!isRecord(row)) return EDO_NO_STATUS;
  const own = firstStatusText(row, ['edoStatus']);
  return edoStatusFromText(own || firstStatusText(isRecord(row.data) ? row.data : row, EDO_STATUS_FIELDS));
}

export function isEdoSigned(status: EdoStatusInfo): boolean {
  return status.raw !== '' && status.tone === 'success';
}

export interface EdoCount {
  signed: number;
  total: number;
}

export interface EdoSummary extends EdoCount {
  byDoc: Record<EdoDocType, EdoCount>;
  /** Of all statuses, in whole percent; null when there are none. */
  percent: number | null;
  pending: number;
  issues: number;
  invoiceCount: number;
}

export function countEdoSignedByDoc(rows: readonly WireRecord[] | null | undefined): EdoSummary['byDoc'] {
  return summarizeEdo(rows).byDoc;
}

export function summarizeEdo(rows: readonly WireRecord[] | null | undefined): EdoSummary {
  const nothing = (): EdoCount => ({ signed: 0, total: 0 });
  const byDoc = { ЭР: nothing(), АПП: nothing(), УПД: nothing(), СЧЕТ: nothing() };
  const summary: EdoSummary = {
    byDoc,
    ...nothing(),
    percent: null,
    pending: 0,
    issues: 0,
    invoiceCount: rows?.length ?? 0,
  };
  for (const row of rows ?? []) {
    for (const type of EDO_DOC_TYPES) {
      const status = edoStatusForDoc(row, type);
      if (!status.raw || status.label === SENT_INVOICE.label) continue;
      for (const count of [summary, byDoc[type]]) {
        count.total += 1;
        if (isEdoSigned(status)) count.signed += 1;
      }
      if (status.tone === 'warning') summary.pending += 1;
      if (status.tone === 'danger') summary.issues += 1;
    }
  }
  if (summary.total > 0) summary.percent = Math.round((summary.signed / summary.total) * 100);
  return summary;
}

export function edoHealthLabel(percent: number | null, issues: number): string {
  if (percent === null) return 'Нет данных';
  if (issues > 0 && percent < 70) return 'Риск';
  if (issues > 0 || percent < 50) return 'Внимание';
  if (percent >= 90) return 'Отлично';
  return percent >= 70 ? 'Хорошо' : 'Норма';
}

export function edoPercentColor(percent: number): string {
  if (percent >= 90) return 'var(--q-share-90)';
  if (percent >= 70) return 'var(--q-share-70)';
  return percent >= 50 ? 'var(--q-share-50)' : 'var(--q-share-low)';
}

export function formatSignedRatio(signed: number, total: number): string {
  return total > 0 ? `${signed}/${total}` : '—';
}

export function edoStatusText(status: EdoStatusInfo): string {
  return status.raw ? status.label : EDO_NO_STATUS.label;
}

export function edoDocLabel(type: EdoDocType): string {
  return type === 'СЧЕТ' ? 'Сч' : type;
}

export function edoDocShortLabel(type: EdoDocType, status: EdoStatusInfo): string {
  return `${edoDocLabel(type)} ${status.raw ? status.shortLabel : '—'}`;
}

export function edoBadgeTitle(status: EdoStatusInfo): string {
  return `ЭДО ${edoStatusText(status)}`;
}

const TONE_COLORS: Record<EdoTone, { color: string; background: string; border: string }> = {
  success: toneColors('success'),
  warning: toneColors('warning'),
  danger: toneColors('danger'),
  info: toneColors('info'),
  muted: { color: 'var(--q-text-2)', background: 'var(--q-neutral-bg)', border: 'var(--q-line-strong)' },
};

function toneColors(tone: string) {
  const color = `var(--q-${tone}-text)`;
  return { color, background: `var(--q-${tone}-bg)`, border: `color-mix(in srgb, ${color} 35%, transparent)` };
}

export function edoToneColor(tone: EdoTone): string {
  return TONE_COLORS[tone].color;
}

export function edoStatusTextStyle(tone: EdoTone): CSSProperties {
  return { fontSize: '0.8rem', fontWeight: 500, whiteSpace: 'nowrap', color: edoToneColor(tone) };
}

/** The look of a badge. */
export function edoToneStyle(tone: EdoTone): CSSProperties {
  const { color, background, border } = TONE_COLORS[tone];
  return { color, background, border: `1px solid ${border}` };
}

// Filters compare labels: a status that nobody knows can be chosen by its whole text, and so can the lack of one.

export function matchesEdoStatusFilter(row: WireRecord, labels: ReadonlySet<string>): boolean {
  return labels.size === 0 || labels.has(edoStatusOfDocument(row).label);
}

export function matchesEdoDocFilter(row: WireRecord, labels: ReadonlySet<string>): boolean {
  return labels.size === 0 || EDO_DOC_TYPES.some((type) => labels.has(edoStatusForDoc(row, type).label));
}

export function edoStatusFilterOptions(rows: readonly WireRecord[]): string[] {
  return sortedLabels(rows.map(edoStatusOfDocument));
}

export function edoDocFilterOptions(rows: readonly WireRecord[]): string[] {
  return sortedLabels(rows.flatMap((row) => EDO_DOC_TYPES.map((type) => edoStatusForDoc(row, type))));
}

function sortedLabels(statuses: EdoStatusInfo[]): string[] {
  const labels = distinctSorted(statuses.map((status) => status.label));
  const withStatus = labels.filter((label) => label !== EDO_NO_STATUS.label);
  return withStatus.length < labels.length ? [...withStatus, EDO_NO_STATUS.label] : labels;
}
