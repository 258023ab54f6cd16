import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, readId, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { mediaRequest, type RecordId } from '../mediaRequest';

const PATH = '/api/admin-content-editor';

/** What is written for a material, with the height of each field in lines. */
export const CONTENT_EDITOR_FIELDS = [
  { field: 'article_title', label: 'Заголовок', rows: 2 },
  { field: 'article_slug', label: 'Адрес статьи', rows: 2 },
  { field: 'meta_description', label: 'Краткий ответ / описание', rows: 2 },
  { field: 'author_name', label: 'Автор', rows: 2 },
  { field: 'source_notes', label: 'Источники и результат проверки фактов', rows: 4 },
  { field: 'body_markdown', label: 'Текст (Markdown)', rows: 14 },
  { field: 'telegram_teaser', label: 'Telegram: текст анонса', rows: 2 },
  { field: 'email_subject', label: 'Email: тема', rows: 2 },
  { field: 'email_teaser', label: 'Email: текст', rows: 2 },
] as const;

export type ArticleField = (typeof CONTENT_EDITOR_FIELDS)[number]['field'];

/** The texts of an article; fields that nobody has written may be missing. Read them through `articleText`. */
export type ArticleTexts = WireRecord;

/** The back end's whole record: what is not edited here goes back with a save as it came. */
export interface ContentPlan extends ArticleTexts {
  id: RecordId;
  revision: number;
  title: string;
  channels: readonly string[];
}

export interface ContentPublication {
  revision: number;
  slug: string;
  snapshot: ArticleTexts;
}

export interface ContentRevision {
  revision: number;
  actor: string;
  created_at: string;
}

export interface ContentEditorState {
  plan: ContentPlan;
  /** Null until the first one. */
  publication: ContentPublication | null;
  revisions: ContentRevision[];
  /** What prevents a publication now. */
  errors: string[];
}

/** With the blanks at its ends, which somebody may just be typing. */
export function articleText(texts: ArticleTexts, field: ArticleField): string {
  const text = texts[field];
  return typeof text === 'string' ? text : asText(text);
}

/** Without a plan an editor would open on nothing, and save it. */
function readState({ plan, publication, revisions, errors }: WireRecord): ContentEditorState {
  if (!isRecord(plan)) throw new Error('Сервер ответил не полностью. Откройте материал ещё раз.');
  return {
    plan: {
      ...plan,
      id: readId(plan.id),
      revision: readNumber(plan.revision) ?? 0,
      title: asText(plan.title),
      channels: textsOf(plan.channels),
    },
    publication: isRecord(publication)
      ? {
          revision: readNumber(publication.revision) ?? 0,
          slug: asText(publication.slug),
          snapshot: isRecord(publication.snapshot) ? publication.snapshot : {},
        }
      : null,
    revisions: rowsOf(revisions).map((row) => ({
      revision: readNumber(row.revision) ?? 0,
      actor: asText(row.actor),
      created_at: asText(row.created_at),
    })),
    errors: textsOf(errors),
  };
}

export async function fetchContentPlan(token: string, id: RecordId): Promise<ContentEditorState> {
  return readState(await mediaRequest(token, PATH, { query: { id } }));
}

export type ContentAction =
  { action: 'save'; plan: ContentPlan } | { action: 'publish' } | { action: 'restore'; revision: number };

/** `seen` is the plan as it was last loaded: the back end refuses to change one that has moved on since. */
export async function changeContentPlan(
  token: string,
  seen: ContentPlan,
  change: ContentAction,
): Promise<ContentEditorState> {
  const { action } = change;
  const json = {
    ...(action === 'save' && change.plan),
    id: seen.id,
    expected_revision: seen.revision,
    action,
    ...(action === 'publish' && { confirm_review: true }),
    ...(action === 'restore' && { restore_revision: change.revision }),
  };
  return readState(await mediaRequest(token, PATH, { method: 'PATCH', json }));
}
