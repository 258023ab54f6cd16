/*
 * Typed access to three admin endpoints: the SEO checklist, the content plans and the ad
 * placements. Every call goes through `mediaRequest` with the administrator's token. What comes
 * back from a fetch is untyped and is rebuilt field by field with the wire readers, so the screens
 * receive the declared shapes and no extra fields. Changes to the checklist and to placements
 * return nothing; a caller that needs the new state has to fetch again.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, readId, rowsOf, type WireRecord } from '@/lib/wire/record';
import { mediaRequest, type RecordId } from './mediaRequest';

const CHECKLIST = '/api/admin-media-seo-checklist';
const PLANS = '/api/admin-content-editor';
const PLACEMENTS = '/api/admin-media-ad-placements';

export interface SeoChecklistItem {
  id: RecordId;
  category: string;
  title: string;
  description: string;
  /** What only the owner of the site can do. */
  owner_action: string;
  doc_link: string;
  is_done: boolean;
  notes?: string;
}

export interface SeoChecklistSummary {
  done: number;
  total: number;
  pending: number;
  pending_owner_actions: Pick<SeoChecklistItem, 'id' | 'title' | 'owner_action'>[];
}

/**
 * `summary` is null when the answer carries no record for it, which differs from a summary whose
 * counts are all 0.
 */
export interface SeoChecklist {
  items: SeoChecklistItem[];
  summary: SeoChecklistSummary | null;
}

/**
 * Reads the fields that checklist items and pending owner actions have in common, so both show the
 * same id and title for the same row.
 */
const readAction = (row: WireRecord) => ({
  id: readId(row.id),
  title: asText(row.title),
  owner_action: asText(row.owner_action),
});

export async function fetchSeoChecklist(token: string): Promise<SeoChecklist> {
  const { items, summary } = await mediaRequest(token, CHECKLIST);
  // `is_done` holds just for a real `true`; 1 or "true" counts as not done. Spreading `false` adds
  // nothing, so `notes` is absent unless the row has a text there, and an empty text is kept.
  // Counts that can't be read become 0.
  return {
    items: rowsOf(items).map((row) => ({
      ...readAction(row),
      category: asText(row.category),
      description: asText(row.description),
      doc_link: asText(row.doc_link),
      is_done: row.is_done === true,
      ...(typeof row.notes === 'string' && { notes: row.notes }),
    })),
    summary: isRecord(summary)
      ? {
          done: readNumber(summary.done) ?? 0,
          total: readNumber(summary.total) ?? 0,
          pending: readNumber(summary.pending) ?? 0,
          pending_owner_actions: rowsOf(summary.pending_owner_actions).map(readAction),
        }
      : null,
  };
}

export async function updateSeoChecklistItem(
  token: string,
  { id, is_done, notes }: Pick<SeoChecklistItem, 'id' | 'is_done' | 'notes'>,
): Promise<void> {
  // The endpoint expects the id as `checklist_id`, unlike the placements, which send it as `id`.
  // `notes` may be undefined, and JSON has no such value.
  await mediaRequest(token, CHECKLIST, { method: 'PATCH', json: { checklist_id: id, is_done, notes } });
}

/** A plan as it is listed. */
export interface PlannedMaterial {
  id: RecordId;
  planned_date: string;
  title: string;
  status: string;
  /** The version that visitors read; empty when there is none. */
  site_revision: string;
  article_slug: string;
}

export async function fetchContentPlans(token: string): Promise<PlannedMaterial[]> {
  const answer = await mediaRequest(token, PLANS);
  // Texts go through `asText`, and a status isn't checked against a list here; screens must cope
  // with one they don't know.
  return rowsOf(answer, ['plans']).map((row) => ({
    id: readId(row.id),
    planned_date: asText(row.planned_date),
    title: asText(row.title),
    status: asText(row.status),
    site_revision: asText(row.site_revision),
    article_slug: asText(row.article_slug),
  }));
}

export interface NewContentPlan {
  planned_date: string;
  title: string;
  brief: string;
  target_keywords: string;
  channels: readonly string[];
}

/** Gives the id of the new plan. */
export async function createContentPlan(token: string, plan: NewContentPlan): Promise<RecordId> {
  // Renamed because `plan` is already the parameter. An answer without a record there passes null
  // to `readId`.
  const { plan: created } = await mediaRequest(token, PLANS, { json: plan });
  return readId(isRecord(created) ? created.id : null);
}

export interface AdPlacement {
  id: RecordId;
  placement_type: string;
  partner_name: string;
  platform: string;
  contact: string;
  description: string;
  /**
   * Null when the cost can't be read as a number. It isn't turned into 0 as the checklist counts
   * are, since 0 would be a real price.
   */
  cost_amount: number | null;
  /** Set by the back end. */
  cost_currency: string;
  /** "YYYY-MM-DD" or empty */
  start_date: string;
  end_date: string;
  url: string;
  utm_campaign: string;
  status: string;
}

/**
 * The back end supplies the id and the currency; all other fields must be given, if need be as an
 * empty text or a null cost.
 */
export type NewAdPlacement = Omit<AdPlacement, 'id' | 'cost_currency'>;

export async function fetchAdPlacements(token: string): Promise<AdPlacement[]> {
  const answer = await mediaRequest(token, PLACEMENTS);
  return rowsOf(answer, ['placements']).map((row) => ({
    id: readId(row.id),
    placement_type: asText(row.placement_type),
    partner_name: asText(row.partner_name),
    platform: asText(row.platform),
    contact: asText(row.contact),
    description: asText(row.description),
    cost_amount: readNumber(row.cost_amount),
    cost_currency: asText(row.cost_currency),
    start_date: asText(row.start_date),
    end_date: asText(row.end_date),
    url: asText(row.url),
    utm_campaign: asText(row.utm_campaign),
    status: asText(row.status),
  }));
}

export async function createAdPlacement(token: string, placement: NewAdPlacement): Promise<void> {
  await mediaRequest(token, PLACEMENTS, { json: placement });
}

/**
 * The type asks for the id and the status, but the object is sent whole: further fields on a
 * variable passed in here would travel along.
 */
export async function updateAdPlacement(token: string, change: Pick<AdPlacement, 'id' | 'status'>): Promise<void> {
  await mediaRequest(token, PLACEMENTS, { method: 'PATCH', json: change });
}

export async function deleteAdPlacement(token: string, id: RecordId): Promise<void> {
  // The id goes into the query; this request has no JSON body.
  await mediaRequest(token, PLACEMENTS, { method: 'DELETE', query: { id } });
}
