import type { Context } from 'hono';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import { ApiError, readBody } from '../../../request';
import { dayIn, monthText } from '../../../sample/pnl/months';
import { costKey, samePlace } from '../../../sample/pnl/records';
import type { Sample } from '../../../sample/sample';
import { type AddPnlRoute, readChoice, readMonth, refuseMarked } from './request';

/** Its name decides on the upload: nobody reads the file. */
async function readUpload(c: Context): Promise<FormData> {
  const form = await c.req.formData().catch(() => new FormData());
  const file = form.get('file');
  if (!(file instanceof File)) throw new ApiError(400, 'Выберите файл выписки');
  if (!/\.(xlsx?|csv)$/i.test(file.name)) throw new ApiError(415, 'Нужен файл XLS, XLSX или CSV');
  refuseMarked(file.name);
  return form;
}

export function addStatementRoutes(add: AddPnlRoute, { pnl, now }: Sample): void {
  let uploads = 0;

  add('POST', 'upload-bank', async (c) => {
    await readUpload(c);
    const month = monthText(now);
    uploads += 1;
    const lines = pnl.statementLines(month);
    const operations = lines.map(({ counterparty, totalAmount }, place) => ({
      id: `upload-${uploads}-${place + 1}`,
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
    pnl.book(month).bank.push(...operations);
    return c.json({ created: operations.length });
  });

  add('POST', 'upload-statement', async (c) => {
    const form = await readUpload(c);
    const month = readMonth({ month: form.get('month'), year: form.get('year') });
    const book = pnl.book(month);
    book.statement = pnl.statementLines(month).map((line) => ({ ...line, accounted: false }));
    return c.json({ byCounterparty: book.statement });
  });

  add('GET', 'statement', (c) => c.json({ byCounterparty: pnl.book(readMonth(c.req.query())).statement }));

  const mark = (month: string, counterparty: string, accounted: boolean) => {
    const book = pnl.book(month);
    if (!book.statement.some((line) => line.counterparty === counterparty)) {
      throw new ApiError(404, 'В выписке нет такого контрагента');
    }
    book.statement = book.statement.map((line) => (line.counterparty === counterparty ? { ...line, accounted } : line));
  };
  add('PATCH', 'statement', async (c) => {
    const body = await readBody(c);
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
    const period = readMonth({ month, year });
    const amount = readNumber(body.amount) ?? 0;
    if (body.saveExpense === true && !(amount > 0)) throw new ApiError(400, 'Укажите сумму больше нуля');
    mark(readMonth(body), asText(body.counterparty), true);

    const { department, logisticsStage } = subdivision;
    const known = pnl.categories.newestFirst().find((row) => row.name === name && samePlace(row, subdivision));
    const category = pnl.categories.save({
      ...(known ?? { id: pnl.categories.nextId(), name, department, logisticsStage, expenseCategoryId: null }),
      type,
    });
    if (body.saveExpense === true) {
      const { manual } = pnl.book(period);
      const cost = { categoryId: category.id, direction: '', transportType: '' };
      // A second statement of the month comes on top of the first.
      const before = manual.get(costKey(cost))?.amount ?? 0;
      manual.set(costKey(cost), { ...cost, amount: before + amount, comment: asText(body.comment) });
    }
    return c.json({ ok: true });
  });
}
