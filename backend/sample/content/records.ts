import type { Store } from '../store';

/** What people write for a material, in the order in which it is edited. */
export const ARTICLE_FIELDS = [
  'article_title',
  'article_slug',
  'meta_description',
  'author_name',
  'source_notes',
  'body_markdown',
  'telegram_teaser',
  'email_subject',
  'email_teaser',
] as const;

export type ArticleText = Record<(typeof ARTICLE_FIELDS)[number], string>;

export interface PlanRevision {
  revision: number;
  actor: string;
  /** ISO */
  created_at: string;
  text: ArticleText;
  /** Written by the language model; somebody has to check it before it may be published. */
  generated?: boolean;
}

/** One material of the media plan. */
export interface StoredPlan {
  id: number;
  title: string;
  /** "YYYY-MM-DD" */
  planned_date: string;
  brief: string;
  target_keywords: string;
  channels: readonly string[];
  cancelled?: boolean;
  /** What is being worked on. */
  current: PlanRevision;
  /** The newest first. */
  earlier: readonly PlanRevision[];
  /** The one that visitors read. */
  site_revision: number | null;
}

/** The plan with a new text; the one before stays in its history. */
export function writeRevision(plan: StoredPlan, written: Omit<PlanRevision, 'revision'>): StoredPlan {
  const { current, earlier } = plan;
  return { ...plan, current: { revision: current.revision + 1, ...written }, earlier: [current, ...earlier] };
}

export const revisionsOf = ({ current, earlier }: StoredPlan): PlanRevision[] => [current, ...earlier];

export interface ContentFact {
  id: string;
  claim: string;
  status: 'owner_confirmed' | 'code_verified' | 'needs_review';
  /** "YYYY-MM-DD" or empty */
  valid_until: string;
  /** Where it is written down. */
  source: string;
}

export interface JobAttempt {
  id: number;
  state: string;
  /** ISO; the budget counts by day. */
  created_at: string;
  provider_started: boolean;
  input_tokens: number | null;
  output_tokens: number | null;
  estimated_usd: number | null;
  reserved_usd: number;
}

export interface ContentJob {
  id: number;
  plan_id: number;
  kind: 'check' | 'generate';
  revision: number;
  state: 'queued' | 'running' | 'held' | 'done';
  fact_ids: readonly string[];
  reasons: readonly string[];
  result_revision: number | null;
  attempts: readonly JobAttempt[];
}

/** Where articles are planned, written and checked. */
export interface ContentDesk {
  plans: Store<StoredPlan>;
  facts: Store<ContentFact>;
  /** One queue for all materials. */
  jobs: Store<ContentJob>;
}

export const isFactConfirmed = ({ status, valid_until }: ContentFact, now: Date): boolean =>
  status !== 'needs_review' && Date.parse(valid_until) > now.getTime();
