import { Hono } from 'hono';
import { asText, textsOf, type WireRecord } from '@/lib/wire/record';
import { DAY } from '../../access';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { NO_TEXT } from '../../sample/content/plans';
import {
  ARTICLE_FIELDS,
  type ArticleText,
  revisionsOf,
  type StoredPlan,
  writeRevision,
} from '../../sample/content/records';
import type { Sample } from '../../sample/sample';
import { planAnswer, planRow, publishErrors, requireRevision, slugOf } from './content/planAnswer';

/** The media plan: its materials, their texts and what of them stands on the site. */
export default function contentEditorRoutes({ content, articles, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { plans } = content;

  function findPlan(id: unknown): StoredPlan {
    const plan = plans.find(id);
    if (!plan) throw new ApiError(404, 'Материал не найден');
    return plan;
  }

  routes.get('/admin-content-editor', (c) => {
    const id = c.req.query('id');
    if (id !== undefined) return c.json(planAnswer(findPlan(id), content));
    return c.json({ plans: plans.newestFirst().map((plan) => planRow(plan, content)) });
  });

  routes.post('/admin-content-editor', async (c) => {
    const { title, ...body } = await readBody(c);
    if (!asText(title)) throw new ApiError(400, 'Укажите тему материала');
    const plan = plans.save({
      id: plans.nextId(),
      title: asText(title),
      ...readFrame(body, { planned_date: '', brief: '', target_keywords: '', channels: [] }),
      current: { revision: 1, actor: c.get('administrator').login, created_at: clock().toISOString(), text: NO_TEXT },
      earlier: [],
      site_revision: null,
    });
    return c.json(planAnswer(plan, content), 201);
  });

  routes.patch('/admin-content-editor', async (c) => {
    const body = await readBody(c);
    const plan = findPlan(body.id);
    requireRevision(plan, body.expected_revision);
    const written = (text: ArticleText, generated?: boolean) =>
      writeRevision(plan, {
        actor: c.get('administrator').login,
        created_at: clock().toISOString(),
        text,
        ...(generated && { generated }),
      });

    switch (body.action) {
      case 'save':
        plans.save({ ...written(readText(body, plan.current.text)), ...readFrame(body, plan) });
        break;
      case 'restore': {
        const wanted = revisionsOf(plan).find((entry) => entry.revision === body.restore_revision);
        if (!wanted) throw new ApiError(404, 'Такой версии нет');
        plans.save(written(wanted.text, wanted.generated));
        break;
      }
      case 'publish':
        if (body.confirm_review !== true) throw new ApiError(400, 'Подтвердите, что материал проверен');
        publish(plan);
        break;
      default:
        throw new ApiError(400, 'Неизвестное действие');
    }
    return c.json(planAnswer(findPlan(plan.id), content));
  });

  function publish(plan: StoredPlan): void {
    const errors = publishErrors(plan, content);
    const slug = slugOf(plan.current);
    if (errors.length > 0 || slug === null) throw new ApiError(400, errors.join('\n'));
    const { article_title, meta_description, body_markdown } = plan.current.text;
    articles.save({ id: plan.id, slug, title: article_title.trim(), meta_description, body_markdown });
    plans.save({ ...plan, site_revision: plan.current.revision });
  }

  return routes;
}

type PlanFrame = Pick<StoredPlan, 'planned_date' | 'brief' | 'target_keywords' | 'channels'>;

/** What a plan says about its article; fields that a body leaves out stay as they are. */
function readFrame(body: WireRecord, known: PlanFrame): PlanFrame {
  const text = (value: unknown, old: string) => (typeof value === 'string' ? value : old);
  const planned_date = text(body.planned_date, known.planned_date);
  if (planned_date && !DAY.test(planned_date)) throw new ApiError(400, 'Укажите дату');
  return {
    planned_date,
    brief: text(body.brief, known.brief),
    target_keywords: text(body.target_keywords, known.target_keywords),
    channels: Array.isArray(body.channels) ? textsOf(body.channels) : known.channels,
  };
}

function readText(body: WireRecord, known: ArticleText): ArticleText {
  const text = { ...known };
  for (const field of ARTICLE_FIELDS) {
    const value = body[field];
    if (typeof value === 'string') text[field] = value;
  }
  return text;
}
