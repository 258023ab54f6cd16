/*
 * Lists what a month cost and takes changes to it, either as manual amounts of a category or as
 * corrections laid over expense requests. A POST first turns each item into a function, which is
 * where reading and refusing happen, and then runs these functions in order on the month's book.
 * The requests themselves are only read here.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { ApiError, readBody } from '../../../request';
import { costKey, type MonthBook } from '../../../sample/pnl/records';
import type { PnlStore } from '../../../sample/pnl/store';
import type { Sample } from '../../../sample/sample';
import { type AddPnlRoute, readMonth, refuseMarked } from './request';

const LARGEST_COST = 1_000_000_000;

/** What a month cost, and the changes to it. */
export function addCostRoutes(add: AddPnlRoute, { pnl, expenses }: Sample): void {
  add('GET', 'manual-entry', (c) => c.json({ expenses: pnl.costs(readMonth(c.req.query())) }));

  add('POST', 'manual-entry', async (c) => {
    const body = await readBody(c);
    // Without a match both parts are undefined and `readMonth` refuses them, so 2026-04-15 fails
    // just like an empty period.
    const [, year, month] = /^(\d{4})-(\d{2})-01$/.exec(asText(body.period)) ?? [];
    const book = pnl.book(readMonth({ month, year }));
    const items = rowsOf(body, ['expenses']);
    // All or nothing: a refusal must not leave half of a move behind.
    const changes = items.map((item) =>
      asText(item.requestId) ? changeOfRequest(item, pnl, expenses) : changeOfCost(item, pnl),
    );
    for (const change of changes) change(book);
    return c.json({ ok: true });
  });

  add('GET', 'timesheet-accruals', (c) => {
    const { department = '', logisticsStage = null } = c.req.query();
    const accruals = pnl.accruals(readMonth(c.req.query()), { department, logisticsStage });
    return c.json({
      accruals: accruals.map(({ employee, day, amount, mark }) => ({
        employeeName: employee.full_name,
        amount: Math.round(amount * 100) / 100,
        workDate: day,
        valueText: mark,
      })),
    });
  });
}

/**
 * A change that has passed its checks; running it only writes to the book.
 */
type Change = (book: MonthBook) => void;

/**
 * Zero is let through, as it clears a manual cost. An unknown category is left to the callers,
 * because a correction to a request can do without one.
 */
function readCost(item: WireRecord, { categories }: PnlStore) {
  const amount = readNumber(item.amount);
  if (amount === null || amount < 0) throw new ApiError(400, 'Укажите сумму');
  if (amount > LARGEST_COST) throw new ApiError(400, 'Сумма больше миллиарда: проверьте её');
  const category = categories.find(item.categoryId);
  const comment = asText(item.comment);
  refuseMarked(comment);
  return { amount, category, comment };
}

/** Sets the month's amount of a category, direction and transport; nothing is left of one without an amount. */
function changeOfCost(item: WireRecord, pnl: PnlStore): Change {
  const { amount, category, comment } = readCost(item, pnl);
  if (!category) throw new ApiError(404, 'Статья расходов не найдена');
  const direction = asText(item.direction);
  const transportType = asText(item.transportType);
  const cost = { categoryId: category.id, direction, transportType, amount, comment };
  return ({ manual }) => {
    if (amount === 0) manual.delete(costKey(cost));
    else manual.set(costKey(cost), cost);
  };
}

/** Touches the costs alone: the request stays as it is. What it says itself it goes on saying. */
function changeOfRequest(item: WireRecord, pnl: PnlStore, requests: Sample['expenses']): Change {
  const id = asText(item.requestId);
  // Comes before `readCost`, which would refuse an item without an amount.
  if (item.deleteRequest === true) return ({ requestChanges }) => void requestChanges.set(id, { dropped: true });
  const { amount, category, comment } = readCost(item, pnl);
  const request = requests.find(id);
  return ({ requestChanges }) => {
    // An item without a known category keeps the one chosen earlier. The rest of the old entry,
    // `dropped` included, is replaced. For a request of 52000 corrected to 50000, sending 52000
    // again stores no amount, and the cost follows the request once more.
    const categoryId = category?.id ?? requestChanges.get(id)?.categoryId;
    requestChanges.set(id, {
      ...(amount !== request?.amount && { amount }),
      ...(comment !== request?.comment && { comment }),
      ...(categoryId && { categoryId }),
    });
  };
}
