import {
  type ContentDesk,
  type ContentFact,
  type ContentJob,
  isFactConfirmed,
  type JobAttempt,
  type StoredPlan,
  writeRevision,
} from '../../../sample/content/records';

export const FACTORY_SETTINGS = { generation_enabled: true, daily_budget_usd: 2 };

/** What one generation may cost at most. */
const RESERVE_USD = 0.4;
const USD_PER_TOKEN = 0.00004;
const RISKY_PROMISE = /гарантир[а-яё]*|100\s?%|дешевле всех|без риска/giu;

type Outcome = Pick<ContentJob, 'state' | 'reasons'> & {
  result_revision?: number;
  attempt?: Partial<JobAttempt>;
};

const held = (reasons: readonly string[], attempt: Partial<JobAttempt> = {}): Outcome => {
  return { state: 'held', reasons, attempt: { state: 'остановлена', ...attempt } };
};

export function factsOf({ facts }: ContentDesk, { fact_ids }: ContentJob): ContentFact[] {
  return fact_ids.flatMap((id) => facts.find(id) ?? []);
}

/** Works on the oldest job that waits. One that is still marked as running was cut off: nothing runs between requests. */
export function runNextJob(desk: ContentDesk, now: Date): ContentJob | null {
  const job = desk.jobs
    .newestFirst()
    .reverse()
    .find(({ state }) => state === 'queued' || state === 'running');
  if (!job) return null;
  const { attempt, result_revision = null, ...outcome } = workOn(job, desk, now);
  const attempts = desk.jobs.newestFirst().flatMap((other) => other.attempts);
  const made: JobAttempt = {
    id: 1 + Math.max(0, ...attempts.map(({ id }) => id)),
    state: 'завершена',
    created_at: now.toISOString(),
    provider_started: false,
    input_tokens: null,
    output_tokens: null,
    estimated_usd: null,
    reserved_usd: 0,
    ...attempt,
  };
  return desk.jobs.save({ ...job, ...outcome, result_revision, attempts: [...job.attempts, made] });
}

function workOn(job: ContentJob, desk: ContentDesk, now: Date): Outcome {
  const plan = desk.plans.find(job.plan_id);
  if (!plan) return held(['Материал удалён']);
  if (plan.current.revision !== job.revision) return held(['После постановки в очередь текст изменили']);
  const outdated = factsOf(desk, job)
    .filter((fact) => !isFactConfirmed(fact, now))
    .map(({ id }) => `Факт ${id} нужно подтвердить заново`);
  if (job.kind === 'check') {
    const findings = [...outdated, ...findingsIn(plan, desk)];
    return findings.length > 0 ? held(findings) : { state: 'done', reasons: [] };
  }
  if (outdated.length > 0) return held(outdated);
  if (spentToday(desk, now) + RESERVE_USD > FACTORY_SETTINGS.daily_budget_usd) {
    return held(['Лимит генерации на сегодня исчерпан']);
  }
  return generate(plan, factsOf(desk, job), desk, now);
}

function findingsIn(plan: StoredPlan, { plans }: ContentDesk): string[] {
  const body = plan.current.text.body_markdown.trim();
  if (!body) return ['В материале ещё нет текста'];
  const promises = new Set(body.match(RISKY_PROMISE) ?? []);
  const copies = plans
    .newestFirst()
    .filter((other) => other.id !== plan.id && other.current.text.body_markdown.trim() === body);
  return [
    ...[...promises].map((promise) => `Рискованное обещание: «${promise}»`),
    ...copies.map(({ title }) => `Текст повторяет материал «${title}»`),
  ];
}

function spentToday({ jobs }: ContentDesk, now: Date): number {
  const today = now.toISOString().slice(0, 10);
  return jobs
    .newestFirst()
    .flatMap(({ attempts }) => attempts)
    .filter(({ created_at }) => created_at.startsWith(today))
    .reduce((sum, { estimated_usd, reserved_usd }) => sum + (estimated_usd ?? reserved_usd), 0);
}

/** Stands in for the language model: the brief and the facts, put in order. */
function generate(plan: StoredPlan, facts: readonly ContentFact[], { plans }: ContentDesk, now: Date): Outcome {
  const { text } = plan.current;
  const body_markdown = [
    plan.brief || plan.title,
    '## Коротко',
    facts.map(({ claim }) => `- ${claim}`).join('\n'),
    '## Что сделать сейчас',
    'Соберите вес и размеры мест и посчитайте цену в калькуляторе.',
  ].join('\n\n');
  const written = writeRevision(plan, {
    actor: 'Модель',
    created_at: now.toISOString(),
    text: {
      ...text,
      article_title: text.article_title || plan.title,
      meta_description: text.meta_description || plan.brief,
      source_notes: `Черновик модели по фактам: ${facts.map(({ id }) => id).join(', ')}.`,
      body_markdown,
    },
    generated: true,
  });
  plans.save(written);
  const input_tokens = 900 + plan.brief.length;
  const output_tokens = body_markdown.length;
  return {
    state: 'done',
    reasons: [],
    result_revision: written.current.revision,
    attempt: {
      provider_started: true,
      input_tokens,
      output_tokens,
      estimated_usd: Math.round((input_tokens + output_tokens) * USD_PER_TOKEN * 100) / 100,
      reserved_usd: RESERVE_USD,
    },
  };
}
