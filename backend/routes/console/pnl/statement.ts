/*
 * Handles uploads of bank payments and statements, marks statement lines as accounted for, and
 * turns such lines into cost articles. The lines come from the finance store by month, not out of
 * the uploaded file. An upload puts them into the month's book, and `mark` changes them there, so
 * a counterparty has to be in the book's statement before it can be marked or made into an
 * article.
 */
import type { Context } from 'hono';
import { toHundredths } from '@/lib/format/rounding';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import { ApiError, readBody } from '../../../request';
import { dayIn, monthText } from '../../../sample/pnl/months';
import { costKey, type StatementLine, samePlace } from '../../../sample/pnl/records';
import type { Sample } from '../../../sample/sample';
import { type AddPnlRoute, readChoice, readMonth, refuseMarked } from './request';

/** Its name decides on the upload: nobody reads the file. */
async function readUpload(c: Context): Promise<FormData> {
  // A body that is not a form becomes an empty one and ends in the same 400 as a form without a
  // file.
  const form = await c.req.formData().catch(() => new FormData());
  const file = form.get('file');
  if (!(file instanceof File)) throw new ApiError(400, 'Выберите файл выписки');
  if (!/\.(xlsx?|csv)$/i.test(file.name)) throw new ApiError(415, 'Нужен файл XLS, XLSX или CSV');
  refuseMarked(file.name);
  return form;
}

export function addStatementRoutes(add: AddPnlRoute, { pnl, now }: Sample): void {
  add('POST', 'upload-bank', async (c) => {
    await readUpload(c);
    // Bank payments go to the current month; the form is not asked for one.
    const month = monthText(now);
    const { bank } = pnl.book(month);
    // The id is built from month and position, such as `upload-2026-05-1`, so a repeated upload
    // can recognise its payments. The amount is a rounded twentieth of the line's total: 10010
    // gives 501.
    const payments = pnl.statementLines(month).map(({ counterparty, totalAmount }, place) => ({
      id: `upload-${month}-${place + 1}`,
      date: dayIn(month, 28, now),
      counterparty,
      purpose: 'Из банковской выписки',
      category: 'Из банковской выписки',
      amount: Math.round(totalAmount / 20),
      operationType: 'OPEX' as const,
      department: 'GENERAL',
      logisticsStage: null,
      direction: null,
      transportType: null,
    }));
    // A fuller statement begins with what an earlier one has brought.
    const created = payments.filter(({ id }) => !bank.some((known) => known.id === id));
    bank.push(...created);
    return c.json({ created: created.length });
  });

  add('POST', 'upload-statement', async (c) => {
    const form = await readUpload(c);
    const month = readMonth({ month: form.get('month'), year: form.get('year') });
    const book = pnl.book(month);
    // Looks at the statement still in the book, which is replaced only after every new line has
    // been compared. A mark survives if counterparty and total are both the same; with another
    // total the line comes back unmarked.
    const isAccounted = ({ counterparty, totalAmount }: StatementLine) =>
      book.statement.some(
        (line) => line.accounted && line.counterparty === counterparty && line.totalAmount === totalAmount,
      );
    book.statement = pnl.statementLines(month).map((line) => ({ ...line, accounted: isAccounted(line) }));
    return c.json({ byCounterparty: book.statement });
  });

  add('GET', 'statement', (c) => c.json({ byCounterparty: pnl.book(readMonth(c.req.query())).statement }));

  // Sets the mark on every line of the counterparty. The check comes first, so an unknown one
  // changes nothing.
  const mark = (month: string, counterparty: string, accounted: boolean) => {
    const book = pnl.book(month);
    if (!book.statement.some((line) => line.counterparty === counterparty)) {
      throw new ApiError(404, 'В выписке нет такого контрагента');
    }
    book.statement = book.statement.map((line) => (line.counterparty === counterparty ? { ...line, accounted } : line));
  };
  add('PATCH', 'statement', async (c) => {
    const body = await readBody(c);
    // Only a literal `true` marks; any other value takes the mark away.
    mark(readMonth(body), asText(body.counterparty), body.accounted === true);
    return c.json({ ok: true });
  });

  add('POST', 'expense-categories-from-statement', async (c) => {
    const body = await readBody(c);
    const name = asText(body.name) || asText(body.counterparty);
    refuseMarked(name, body.comment);
    const subdivision = pnl.subdivisions.find(body.subdivisionId);
    if (!subdivision) throw new ApiError(400, 'Выберите подразделение');
    const type = readChoice(body.type, ['COGS', 'OPEX', 'CAPEX'], 'Неизвестный тип расхода');
    const [, year, month] = /^(\d{4})-(\d{2})$/.exec(asText(body.expensePeriod)) ?? [];
    // Read even if no cost is to be saved, so a valid period is needed in either case.
    const period = readMonth({ month, year });
    const amount = readNumber(body.amount) ?? 0;
    if (body.saveExpense === true && !(amount > 0)) throw new ApiError(400, 'Укажите сумму больше нуля');
    // The last step that can refuse, with 404, so it comes before the saves: a failure leaves
    // neither a new article nor a cost.
    mark(readMonth(body), asText(body.counterparty), true);

    const { department, logisticsStage } = subdivision;
    // An article with this name at this place is used as it is and keeps its own type, even if the
    // body names another.
    const known = pnl.categories.newestFirst().find((row) => row.name === name && samePlace(row, subdivision));
    const category =
      known ??
      pnl.categories.save({
        id: pnl.categories.nextId(),
        name,
        department,
        logisticsStage,
        type,
        expenseCategoryId: null,
      });
    if (body.saveExpense === true) {
      const { manual } = pnl.book(period);
      // Empty direction and transport give the key of a manual entry made without them, so both
      // add up in one cost.
      const cost = { categoryId: category.id, direction: '', transportType: '' };
      // A second statement of the month comes on top of the first.
      const before = manual.get(costKey(cost));
      // Empty comments fall out and an identical one is not repeated: "Коробки" and then "Плёнка"
      // give "Коробки; Плёнка", while "Плёнка" twice stays single.
      const comments = new Set([before?.comment, asText(body.comment)].filter(Boolean));
      manual.set(costKey(cost), {
        ...cost,
        amount: toHundredths((before?.amount ?? 0) + amount),
        comment: [...comments].join('; '),
      });
    }
    return c.json({ ok: true });
  });
}
