import { Hono } from 'hono';
import { textsOf } from '@/lib/wire/record';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { type ContentJob, isFactConfirmed } from '../../sample/content/records';
import type { Sample } from '../../sample/sample';
import { requireRevision } from './content/planAnswer';
import { FACTORY_SETTINGS, factsOf, runNextJob } from './content/queue';

/** Checks of the articles against confirmed facts, and drafts of the language model. */
export default function contentFactoryRoutes({ content, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { plans, facts, jobs } = content;

  routes.get('/admin-content-factory', (c) => {
    const plan = plans.find(c.req.query('id'));
    if (!plan) throw new ApiError(404, 'Материал не найден');
    const own = jobs.newestFirst().filter((job) => job.plan_id === plan.id);
    return c.json({
      settings: FACTORY_SETTINGS,
      facts: facts
        .newestFirst()
        .reverse()
        .map(({ source, ...fact }) => fact),
      jobs: own.map(jobRow),
      attempts: own.flatMap(({ id, attempts }) => attempts.map((attempt) => ({ ...attempt, job_id: id }))),
    });
  });

  routes.post('/admin-content-factory', async (c) => {
    const body = await readBody(c);
    switch (body.action) {
      case 'enqueue': {
        const kind = body.kind === 'check' || body.kind === 'generate' ? body.kind : null;
        const plan = plans.find(body.id);
        if (!plan) throw new ApiError(404, 'Материал не найден');
        if (!kind) throw new ApiError(400, 'Неизвестное задание');
        requireRevision(plan, body.expected_revision);
        const fact_ids = textsOf(body.fact_ids).filter((id) => facts.find(id));
        if (fact_ids.length === 0) throw new ApiError(400, 'Выберите факты');
        jobs.save({
          id: jobs.nextId(),
          plan_id: plan.id,
          kind,
          revision: plan.current.revision,
          state: 'queued',
          fact_ids,
          reasons: [],
          result_revision: null,
          attempts: [],
        });
        break;
      }
      case 'run':
        if (!runNextJob(content, clock())) throw new ApiError(409, 'В очереди нет заданий');
        break;
      case 'retry': {
        const job = jobs.find(body.job_id);
        if (!job || !canRetry(job)) throw new ApiError(409, 'Это задание нельзя повторить');
        jobs.save({ ...job, state: 'queued', reasons: [] });
        break;
      }
      default:
        throw new ApiError(400, 'Неизвестное действие');
    }
    return c.json({ ok: true });
  });

  function canRetry({ state, plan_id, revision, attempts }: ContentJob): boolean {
    const isCurrent = plans.find(plan_id)?.current.revision === revision;
    return state === 'held' && isCurrent && !attempts.some(({ provider_started }) => provider_started);
  }

  function jobRow(job: ContentJob) {
    const { id, kind, revision, state, reasons, result_revision } = job;
    const sources = factsOf(content, job).map((fact) => ({
      reference: `${fact.id} — ${fact.source}`,
      state: isFactConfirmed(fact, clock()) ? 'актуален' : 'нужно подтверждение',
    }));
    return { id, kind, revision, state, reasons, result_revision, fact_pack: { sources } };
  }

  return routes;
}
