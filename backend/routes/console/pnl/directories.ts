/*
 * Lists, adds, changes and removes the subdivisions, cost articles and income categories of the
 * finance books. Subdivisions and cost articles are tied by their place, a department with a
 * logistics stage, and not by an id. So an article may exist once per place, and articles can hold
 * back the removal of their subdivision. The handlers finish their checks before they save or
 * remove, and a successful change answers with nothing but `ok`.
 */
import { asText } from '@/lib/wire/record';
import { ApiError, readBody } from '../../../request';
import { EXPENSE_CATEGORIES } from '../../../sample/expenses';
import { subdivisionCode } from '../../../sample/pnl/directories';
import { samePlace } from '../../../sample/pnl/records';
import type { Sample } from '../../../sample/sample';
import type { Store } from '../../../sample/store';
import { type AddPnlRoute, readChoice, refuseMarked } from './request';

const COST_TYPES = ['COGS', 'OPEX', 'CAPEX'] as const;
const DIRECTIONS = ['MSK_TO_KGD', 'KGD_TO_MSK'] as const;
/**
 * The empty text is a choice of its own: an income category may go without a transport.
 */
const TRANSPORTS = ['', 'AUTO', 'FERRY', 'AIR'] as const;

/**
 * Ends a request for an unknown id with 404, so the callers can use the row without checking it
 * again.
 */
function found<T extends { id: string | number }>(store: Store<T>, id: unknown): T {
  const row = store.find(id);
  if (!row) throw new ApiError(404, 'Запись не найдена');
  return row;
}

export function addDirectoryRoutes(add: AddPnlRoute, { pnl }: Sample): void {
  const { subdivisions, categories, incomeCategories } = pnl;
  const oldestFirst = <T extends { id: string | number }>(store: Store<T>) => store.oldestFirst();

  add('GET', 'subdivisions', (c) => c.json(oldestFirst(subdivisions)));
  add('POST', 'subdivisions', async (c) => {
    const name = asText((await readBody(c)).name);
    if (!name) throw new ApiError(400, 'Укажите название');
    refuseMarked(name);
    // Whoever heads several has their names in one text.
    if (name.includes(',')) throw new ApiError(400, 'В названии не должно быть запятой');
    // Case is ignored: "склад тула" collides with "Склад Тула".
    if (subdivisions.newestFirst().some((row) => row.name.toLowerCase() === name.toLowerCase())) {
      throw new ApiError(409, 'Такое подразделение уже есть');
    }
    subdivisions.save({
      id: subdivisions.nextId(),
      name,
      code: subdivisionCode(name),
      // A place of its own: its costs are nobody else's.
      department: name,
      logisticsStage: null,
    });
    return c.json({ ok: true });
  });
  add('DELETE', 'subdivisions', (c) => {
    const row = found(subdivisions, c.req.query('id'));
    // Subdivisions may share a place. While a twin remains, the articles still have a subdivision,
    // so this row may go; the last one at a place with articles may not. `other !== row` compares
    // objects, so it counts on the store handing out the same object from `find` and
    // `newestFirst`.
    const hasTwin = subdivisions.newestFirst().some((other) => other !== row && samePlace(other, row));
    if (!hasTwin && categories.newestFirst().some((category) => samePlace(category, row))) {
      throw new ApiError(409, 'У подразделения есть статьи расходов: сначала удалите их');
    }
    subdivisions.remove(row.id);
    return c.json({ ok: true });
  });

  add('GET', 'expense-categories', (c) => c.json(oldestFirst(categories)));
  add('POST', 'expense-categories', async (c) => {
    const body = await readBody(c);
    const article = EXPENSE_CATEGORIES.find(({ id }) => id === body.expenseCategoryId);
    if (!article) throw new ApiError(400, 'Выберите статью расхода');
    // A missing stage is kept as null, the form that new subdivisions have too, so that
    // `samePlace` compares like with like.
    const place = { department: asText(body.department), logisticsStage: asText(body.logisticsStage) || null };
    // Goes by the article's id, not its name. Categories made from a statement have null there and
    // do not count as known.
    const isKnown = categories
      .newestFirst()
      .some((row) => row.expenseCategoryId === article.id && samePlace(row, place));
    if (isKnown) throw new ApiError(409, 'Эта статья у подразделения уже есть');
    const type = readChoice(body.type, COST_TYPES, 'Неизвестный тип расхода');
    categories.save({ id: categories.nextId(), name: article.name, ...place, type, expenseCategoryId: article.id });
    return c.json({ ok: true });
  });
  add('PATCH', 'expense-categories', async (c) => {
    const row = found(categories, c.req.query('id'));
    const type = readChoice((await readBody(c)).type, COST_TYPES, 'Неизвестный тип расхода');
    // Nothing but the type changes. Costs point to a category by its id, so the id has to stay.
    categories.save({ ...row, type });
    return c.json({ ok: true });
  });
  add('DELETE', 'expense-categories', (c) => {
    const row = found(categories, c.req.query('id'));
    // Manual costs and corrected requests hold the category's id and would point to nothing after
    // a removal.
    if (pnl.hasCosts(row)) throw new ApiError(409, 'По этой статье уже есть затраты: её нельзя удалить');
    categories.remove(row.id);
    return c.json({ ok: true });
  });

  add('GET', 'income-categories', (c) => c.json(oldestFirst(incomeCategories)));
  add('POST', 'income-categories', async (c) => {
    const body = await readBody(c);
    const name = asText(body.name);
    if (!name) throw new ApiError(400, 'Укажите название');
    refuseMarked(name);
    incomeCategories.save({
      id: incomeCategories.nextId(),
      name,
      direction: readChoice(body.direction, DIRECTIONS, 'Неизвестное направление'),
      transportType: readChoice(body.transportType, TRANSPORTS, 'Неизвестный тип перевозки'),
    });
    return c.json({ ok: true });
  });
  add('PATCH', 'income-categories', async (c) => {
    const row = found(incomeCategories, c.req.query('id'));
    // The defaults fill in only what is missing, so a body with a direction alone leaves the
    // transport as it was. A null is not missing: it reaches `readChoice` and is refused.
    const { direction = row.direction, transportType = row.transportType } = await readBody(c);
    incomeCategories.save({
      ...row,
      direction: readChoice(direction, DIRECTIONS, 'Неизвестное направление'),
      transportType: readChoice(transportType, TRANSPORTS, 'Неизвестный тип перевозки'),
    });
    return c.json({ ok: true });
  });
  add('DELETE', 'income-categories', (c) => {
    incomeCategories.remove(found(incomeCategories, c.req.query('id')).id);
    return c.json({ ok: true });
  });
}
