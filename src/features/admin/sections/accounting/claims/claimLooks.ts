/*
 * Turns the status and event texts of a claim into labels and badge colours for the list, the card
 * and the timeline. The texts are plain strings, so each lookup has a fallback for values it does
 * not know. The timeline borrows the card's colours, but for selected steps only.
 */
import { CLAIM_STATUS_LABELS, type ClaimStatus, isClaimStatus } from '@/lib/claims/claimModel';
import type { BadgeTone } from '@/ui/AppBadge';

/** A status that this build does not know shows its own text. */
export const claimStatusLabel = (status: string): string =>
  isClaimStatus(status) ? CLAIM_STATUS_LABELS[status] : status || '—';

const SETTLED_WELL = ['approved', 'paid', 'offset'];

/** In the list only a decision stands out. */
export function claimListTone(status: string): BadgeTone {
  if (status === 'rejected') return 'danger';
  // An unknown or empty status ends here as 'info', while the card shows it as 'neutral'.
  return SETTLED_WELL.includes(status) ? 'success' : 'info';
}

/**
 * Typed by `ClaimStatus`, so a status added there does not compile until it has a tone here.
 */
const CARD_TONES: Record<ClaimStatus, BadgeTone> = {
  draft: 'neutral',
  new: 'info',
  under_review: 'info',
  waiting_docs: 'warning',
  in_progress: 'info',
  awaiting_leader: 'purple',
  sent_to_accounting: 'info',
  approved: 'success',
  rejected: 'danger',
  paid: 'success',
  offset: 'success',
  closed: 'neutral',
};

export const claimCardTone = (status: string): BadgeTone => (isClaimStatus(status) ? CARD_TONES[status] : 'neutral');

/** What happens between them is coloured nowhere in the timeline. */
const TIMELINE_STEPS = ['draft', 'new', 'in_progress', 'waiting_docs', 'approved', 'rejected', 'paid', 'closed'];

export function claimTimelineTone(status: string): BadgeTone {
  // 'Approved' becomes 'approved' and gives 'success'; 'under_review' is no step, so it stays
  // 'neutral'.
  const key = status.toLowerCase();
  return TIMELINE_STEPS.includes(key) ? claimCardTone(key) : 'neutral';
}

/**
 * Keys must be in lower case, because the lookup lowers the event type first.
 */
const CLAIM_EVENT_LABELS = new Map([
  ['claim_draft_saved', 'Черновик сохранён'],
  ['claim_created', 'Претензия создана'],
  ['status_changed', 'Изменение статуса'],
  ['claim_updated', 'Обновление претензии'],
  ['documents_uploaded', 'Загружены документы'],
]);

export const claimEventLabel = (type: string): string => CLAIM_EVENT_LABELS.get(type.toLowerCase()) ?? (type || '—');
