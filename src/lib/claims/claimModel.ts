import { parseJson } from '@/lib/wire/json';
import { readNumber } from '@/lib/wire/numbers';
import { asText, firstPresent, isRecord, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';

/** A customer's demand for compensation over one shipment. */
export interface Claim extends WireRecord {
  id: number;
  /** "" until the back end gives one. */
  claimNumber: string;
  createdAt: string;
  /** As the customer typed it. */
  cargoNumber: string;
  claimType: string;
  /** A key of `CLAIM_STATUS_LABELS`, or one that this build does not know. */
  status: string;
  description: string;
  /** In roubles. */
  requestedAmount: number | null;
  customerPhone: string;
  customerEmail: string;
  customerCompanyName: string;
  customerInn: string;
  /** Answers that the customer sees. */
  managerNote: string;
  leaderComment: string;
  accountingNote: string;
}

/** A file of a claim. Its content is Base64 without the head of a data address. */
export interface ClaimPhoto {
  id?: number;
  fileName: string;
  mimeType: string;
  caption?: string;
  base64: string;
}

export interface ClaimDocument {
  id?: number;
  fileName: string;
  mimeType: string;
  docType?: string;
  base64: string;
}

export interface ClaimVideoLink {
  id?: number;
  url: string;
  title: string;
}

export interface ClaimComment {
  id: number;
  /** "manager", "leader" or another role. */
  authorRole: string;
  commentText: string;
  createdAt: string;
}

/** One entry of a claim's history; the payload is an object, or the same object as JSON text. */
export interface ClaimEvent {
  eventType: string;
  payload: unknown;
}

export interface ClaimDetail {
  claim: Claim | null;
  photos: ClaimPhoto[];
  documents: ClaimDocument[];
  videoLinks: ClaimVideoLink[];
  comments: ClaimComment[];
  /** Oldest first. */
  events: ClaimEvent[];
}

/** A place of the accepted cargo that the claim is about. */
export interface ClaimSelectedPlace {
  /** The barcode. */
  placeNumber: string | null;
  name: string;
  sourceDoc: 'accepted_cargo';
}

/** What the customer sends for a new claim and for a changed draft. */
export interface ClaimDraftBody {
  cargoNumber: string;
  claimType: ClaimType;
  description: string;
  requestedAmount: number;
  customerContactName: string;
  customerPhone: string;
  customerEmail: string;
  customerInn?: string;
  photos: ClaimPhoto[];
  documents: ClaimDocument[];
  selectedPlaces: ClaimSelectedPlace[];
  manipulationSigns: string[];
  packagingTypes: string[];
  videoLinks: ClaimVideoLink[];
}

export const CLAIM_TYPE_LABELS = {
  cargo_damage: 'Повреждение груза',
  quantity_mismatch: 'Недовоз',
  other: 'Прочее',
} as const;
export type ClaimType = keyof typeof CLAIM_TYPE_LABELS;
export const CLAIM_TYPES: readonly ClaimType[] = ['cargo_damage', 'quantity_mismatch', 'other'];

/** A type that is not in the table stands for itself. */
export function claimTypeLabel(type: string): string {
  const known = CLAIM_TYPES.find((key) => key === type);
  return known ? CLAIM_TYPE_LABELS[known] : type;
}

/** In the order in which a claim usually goes through them. */
export const CLAIM_STATUS_LABELS = {
  draft: 'Черновик',
  new: 'Новая',
  under_review: 'На рассмотрении',
  waiting_docs: 'Ожидает документы',
  in_progress: 'В работе',
  awaiting_leader: 'Ожидает решения руководителя',
  sent_to_accounting: 'Передана в бухгалтерию',
  approved: 'Удовлетворена',
  rejected: 'Отказ',
  paid: 'Выплачено',
  offset: 'Зачтено',
  closed: 'Закрыта',
} as const;
export type ClaimStatus = keyof typeof CLAIM_STATUS_LABELS;

type StatusTone = 'neutral' | 'warning' | 'info' | 'success' | 'danger';

/** Tones of the badges. */
export const CLAIM_STATUS_COLORS: Record<ClaimStatus, StatusTone> = {
  draft: 'neutral',
  new: 'neutral',
  under_review: 'warning',
  waiting_docs: 'warning',
  in_progress: 'info',
  awaiting_leader: 'info',
  sent_to_accounting: 'info',
  approved: 'success',
  rejected: 'danger',
  paid: 'success',
  offset: 'success',
  closed: 'neutral',
};

export const isClaimStatus = (key: string): key is ClaimStatus => Object.hasOwn(CLAIM_STATUS_LABELS, key);

export const CLAIM_STATUSES: readonly ClaimStatus[] = Object.keys(CLAIM_STATUS_LABELS).filter(isClaimStatus);

/** Label and tone of any status: one that is not in the tables shows its own text. */
export function claimStatusLook(status: string): { label: string; tone: StatusTone } {
  const key = status || 'new';
  return isClaimStatus(key)
    ? { label: CLAIM_STATUS_LABELS[key], tone: CLAIM_STATUS_COLORS[key] }
    : { label: key, tone: CLAIM_STATUS_COLORS.new };
}

interface Labelled {
  id: string;
  label: string;
}

const labelsOf = (entries: readonly Labelled[]): Record<string, string> =>
  Object.fromEntries(entries.map(({ id, label }) => [id, label]));

/** Handling marks on the goods. */
export const CLAIM_MANIPULATION_SIGNS: readonly Labelled[] = [
  { id: 'fragile', label: 'Хрупкое' },
  { id: 'keep_dry', label: 'Беречь от влаги' },
  { id: 'this_side_up', label: 'Верх / Не кантовать' },
  { id: 'do_not_stack', label: 'Не штабелировать' },
  { id: 'temperature_control', label: 'Температурный режим' },
  { id: 'handle_with_care', label: 'Осторожно, обращаться бережно' },
];
export const CLAIM_MANIPULATION_LABELS = labelsOf(CLAIM_MANIPULATION_SIGNS);

export const CLAIM_PACKAGING_TYPES: readonly Labelled[] = [
  { id: 'box', label: 'Коробка' },
  { id: 'pallet', label: 'Паллет' },
  { id: 'crate', label: 'Ящик' },
  { id: 'bag', label: 'Мешок' },
  { id: 'film', label: 'Стретч-пленка' },
  { id: 'wooden_frame', label: 'Обрешетка' },
  { id: 'without_packaging', label: 'Без упаковки' },
];
export const CLAIM_PACKAGING_LABELS = labelsOf(CLAIM_PACKAGING_TYPES);

/** Of every single photo and PDF as they are sent. */
export const CLAIM_MAX_FILE_BYTES = 5 * 1024 * 1024;
export const CLAIM_MAX_PHOTOS = 10;

/** Marks and packaging for people; an id that is not in the table stands for itself. */
export function mapIdsToLabels(ids: readonly string[], labels: Record<string, string>): string[] {
  return ids.map((id) => (Object.hasOwn(labels, id.trim()) ? (labels[id.trim()] ?? id) : id));
}

/** What the customer stated beside the claim's own fields. */
export interface ClaimCustomerPayload {
  contactName: string;
  selectedPlaces: string[];
  manipulationSigns: string[];
  packagingTypes: string[];
}

const FORM_EVENTS = ['claim_draft_saved', 'claim_created'];

/** Reads it back from the claim's history, where the last saved form counts. */
export function readClaimPrefillFromEvents(events: unknown): ClaimCustomerPayload {
  const saved = rowsOf(events).findLast(({ eventType }) => FORM_EVENTS.includes(asText(eventType).toLowerCase()));
  const payload = typeof saved?.payload === 'string' ? parseJson(saved.payload) : saved?.payload;
  const form = isRecord(payload) ? payload : {};
  return {
    contactName: asText(form.customerContactName),
    selectedPlaces: placeNumbersOf(form.selectedPlaces),
    manipulationSigns: textsOf(form.manipulationSigns),
    packagingTypes: textsOf(form.packagingTypes),
  };
}

/** A place may stand there as it was sent, as an object. */
function placeNumbersOf(list: unknown): string[] {
  if (!Array.isArray(list)) return [];
  return list
    .map((entry) => asText(isRecord(entry) ? firstPresent(entry, ['placeNumber', 'name']) : entry))
    .filter(Boolean);
}

export function readClaim(row: WireRecord): Claim {
  return {
    ...row,
    id: readNumber(row.id) ?? 0,
    claimNumber: asText(row.claimNumber),
    createdAt: asText(row.createdAt),
    cargoNumber: asText(row.cargoNumber),
    claimType: asText(row.claimType),
    status: asText(row.status) || 'new',
    description: asText(row.description),
    requestedAmount: readNumber(row.requestedAmount),
    customerPhone: asText(row.customerPhone),
    customerEmail: asText(row.customerEmail),
    customerCompanyName: asText(row.customerCompanyName),
    customerInn: asText(row.customerInn),
    managerNote: asText(row.managerNote),
    leaderComment: asText(row.leaderComment),
    accountingNote: asText(row.accountingNote),
  };
}

const idOf = (row: WireRecord) => readNumber(row.id) ?? undefined;

/** Some files come with the head of a data address. */
export const bareBase64 = (value: unknown): string => asText(value).replace(/^data:[^,]*,/, '');

/** The answer of the detail request; a missing list counts as empty. */
export function readClaimDetail(answer: unknown): ClaimDetail {
  const detail = isRecord(answer) ? answer : {};
  return {
    claim: isRecord(detail.claim) ? readClaim(detail.claim) : null,
    photos: rowsOf(detail.photos).map((row) => ({
      id: idOf(row),
      fileName: asText(row.fileName),
      mimeType: asText(row.mimeType) || 'image/jpeg',
      caption: asText(row.caption),
      base64: bareBase64(row.base64),
    })),
    documents: rowsOf(detail.documents).map((row) => ({
      id: idOf(row),
      fileName: asText(row.fileName),
      mimeType: asText(row.mimeType) || 'application/pdf',
      docType: asText(row.docType),
      base64: bareBase64(row.base64),
    })),
    videoLinks: rowsOf(detail.videoLinks).map((row) => ({
      id: idOf(row),
      url: asText(row.url),
      title: asText(row.title),
    })),
    comments: rowsOf(detail.comments).map((row) => ({
      id: readNumber(row.id) ?? 0,
      authorRole: asText(row.authorRole),
      commentText: asText(row.commentText),
      createdAt: asText(row.createdAt),
    })),
    events: rowsOf(detail.events).map((row) => ({ eventType: asText(row.eventType), payload: row.payload })),
  };
}
