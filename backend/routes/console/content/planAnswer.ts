import { blogSlugOfPath } from '@/lib/guest/guestRoutes';
import { ApiError } from '../../../request';
import { type ContentDesk, type PlanRevision, revisionsOf, type StoredPlan } from '../../../sample/content/records';

/** Under which name visitors find the article; null when the text is no address. */
export function slugOf({ text }: PlanRevision): string | null {
  return blogSlugOfPath(`/blog/${text.article_slug.trim()}`);
}

function publishedRevision(plan: StoredPlan): PlanRevision | undefined {
  return revisionsOf(plan).find(({ revision }) => revision === plan.site_revision);
}

/** What stands in the way of a publication. */
export function publishErrors(plan: StoredPlan, { plans, jobs }: ContentDesk): string[] {
  const { current } = plan;
  const { text, revision, generated } = current;
  const slug = slugOf(current);
  const isTaken = plans.newestFirst().some((other) => {
    const published = publishedRevision(other);
    return other.id !== plan.id && published && slugOf(published) === slug;
  });
  const isChecked = jobs.newestFirst().some((job) => {
    return job.plan_id === plan.id && job.revision === revision && job.kind === 'check' && job.state === 'done';
  });
  const errors: (string | false | undefined)[] = [
    plan.cancelled && 'Материал отменён',
    !plan.channels.includes('site') && 'Среди каналов нет сайта',
    !text.article_title.trim() && 'Нет заголовка',
    slug === null && 'Адрес статьи: латинские буквы, цифры и дефисы',
    slug !== null && isTaken && 'Этот адрес занят другой статьёй',
    !text.source_notes.trim() && 'Не записаны источники',
    !text.body_markdown.trim() && 'Нет текста статьи',
    generated &&
      !isChecked &&
      `Версию ${revision} написала модель: проверьте её источники, затем обновите материал с сервера`,
  ];
  return errors.filter((error) => typeof error === 'string');
}

function statusOf(plan: StoredPlan, desk: ContentDesk): string {
  const { current, site_revision, cancelled } = plan;
  if (cancelled) return 'cancelled';
  if (site_revision === current.revision) return 'published';
  if (!current.text.body_markdown) return 'planned';
  return publishErrors(plan, desk).length > 0 ? 'draft' : 'ready';
}

/** A plan as it is listed and edited. */
export function planRow(plan: StoredPlan, desk: ContentDesk) {
  const { id, title, planned_date, brief, target_keywords, channels, site_revision, current } = plan;
  return {
    id,
    revision: current.revision,
    title,
    planned_date,
    brief,
    target_keywords,
    channels,
    status: statusOf(plan, desk),
    site_revision,
    ...current.text,
  };
}

/** All that the editor shows. */
export function planAnswer(plan: StoredPlan, desk: ContentDesk) {
  const published = publishedRevision(plan);
  return {
    plan: planRow(plan, desk),
    publication: published ? { revision: published.revision, slug: slugOf(published), snapshot: published.text } : null,
    revisions: revisionsOf(plan).map(({ revision, actor, created_at }) => ({ revision, actor, created_at })),
    errors: publishErrors(plan, desk),
  };
}

/** Nobody overwrites or sends on what somebody else has changed since. */
export function requireRevision({ current: { revision } }: StoredPlan, expected: unknown): void {
  if (expected !== revision) {
    throw new ApiError(409, `Материал уже изменили: сейчас это версия ${revision}. Обновите его с сервера.`);
  }
}
