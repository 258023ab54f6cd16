/*
 * Lists expense requests for super administrators and lets them decide on, correct, delete and
 * open the attachments of each. Changes of status go through PATCH and the rules of canBecome,
 * while PUT rewrites the details and leaves the status alone. Every route but the list looks its
 * request up through the same find, which answers 404 before anything is touched.
 */
import { Hono } from 'hono';
import { base64ToBytes } from '@/lib/download/saveFile';
import { isExpenseStatus } from '@/lib/expenses/expenseRequest';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { EXPENSE_CATEGORIES, type StoredExpense } from '../../sample/expenses';
import type { Sample } from '../../sample/sample';
import { refuseMarked } from './pnl/request';

const PATH = '/admin-expense-requests';

/** What an approval, a refusal or a payment can no longer follow. */
const ENDED = ['approved', 'rejected', 'paid'];

/**
 * An approved request can go on to sent or paid but can no longer be rejected. Rejected and paid
 * lead nowhere except to themselves.
 */
function canBecome(status: string, next: string): boolean {
  // The console files a request that was missing with its new status, and then sets this status again.
  if (status === next) return true;
  if (next === 'sent') return status === 'approved';
  if (next === 'paid') return status === 'approved' || status === 'sent';
  return (next === 'approved' || next === 'rejected') && !ENDED.includes(status);
}

/**
 * These names serve both as keys of the body and as fields of the stored request, so a new text
 * field needs the same name in both.
 */
const TEXTS = [
  'docNumber',
  'docDate',
  'period',
  'department',
  'vatRate',
  'comment',
  'vehicleOrEmployee',
  'employeeName',
  'supplierName',
  'supplierInn',
] as const;

/** Where the expenses of all staff are decided on and paid. */
export default function expensesDeskRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { expenses } = sample;

  const find = (uid: unknown): StoredExpense => {
    const request = expenses.find(uid);
    // An unregistered request counts as missing, so it can be neither changed nor deleted here,
    // nor its files read.
    if (!request || request.unregistered) throw new ApiError(404, 'Заявка не найдена');
    return request;
  };

  routes.get(PATH, (c) => {
    requireSuperAdmin(c);
    // The list goes out without file contents, which are fetched one by one from the attachment
    // route.
    const items = expenses.newestFirst().map(({ files: _kept, unregistered: _known, ...request }) => request);
    return c.json({ items });
  });

  routes.patch(PATH, async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const request = find(body.uid);
    const status = asText(body.status);
    const reason = asText(body.rejection_reason);
    if (!isExpenseStatus(status) || !canBecome(request.status, status)) {
      return c.json({ error: 'Статус заявки уже сменился', details: 'обновите список' }, 409);
    }
    if (status === 'rejected' && !reason) throw new ApiError(400, 'Укажите причину отказа');
    refuseMarked(reason);
    // An empty reason adds no field, so a reason stored earlier survives.
    expenses.save({ ...request, status, ...(reason && { rejectionReason: reason }) });
    return c.json({ ok: true });
  });

  routes.put(PATH, async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const request = find(body.uid);
    const category = EXPENSE_CATEGORIES.find(({ id }) => id === body.categoryId);
    if (!category) return c.json({ error: 'Заявка не сохранена', details: 'такой статьи расхода нет' }, 400);
    const texts = Object.fromEntries(TEXTS.map((field) => [field, asText(body[field])]));
    refuseMarked(...Object.values(texts));
    // An amount that cannot be read keeps the former one, while 0 is taken as given. Any transport
    // other than ferry is stored as auto.
    expenses.save({
      ...request,
      ...texts,
      categoryId: category.id,
      categoryName: category.name,
      amount: readNumber(body.amount) ?? request.amount,
      transportType: body.transportType === 'ferry' ? 'ferry' : 'auto',
    });
    return c.json({ ok: true });
  });

  routes.delete(PATH, (c) => {
    requireSuperAdmin(c);
    expenses.remove(find(c.req.query('uid')).id);
    return c.json({ ok: true });
  });

  routes.get('/admin-expense-attachment', (c) => {
    requireSuperAdmin(c);
    const { requestUid, attachmentId = '' } = c.req.query();
    // Splits a data URL at its first comma: data:image/png;base64,AAAA gives the type image/png
    // and the content AAAA. An unknown attachment becomes an empty string that does not match, so
    // content stays undefined and leads to the 404, whereas an empty file still matches.
    const [, type = '', content] = /^data:([^;,]*).*?,(.*)$/s.exec(find(requestUid).files[attachmentId] ?? '') ?? [];
    if (content === undefined) throw new ApiError(404, 'Файл не найден в хранилище');
    return c.body(base64ToBytes(content), 200, { 'Content-Type': type || 'application/octet-stream' });
  });

  return routes;
}
