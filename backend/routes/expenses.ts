/*
 * Keeps expense requests: offers articles and suppliers for the form, lists the caller's own
 * requests and saves changes. A save goes one of two ways: a super administrator from the console
 * may write any status, while a requester is held to OWN_MOVES. Both end in withStoredFiles, which
 * splits file contents from the record; the list then leaves the contents out.
 */
import { type Context, Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { type ExpenseRequest, type ExpenseStatus, readExpenseRequest } from '@/lib/expenses/expenseRequest';
import { requirePermission, signedInByHeaders } from '../access';
import { askedByConsole, checkSuperAdmin } from '../consoleToken';
import { ApiError, readBody } from '../request';
import { CLOSED_DEPARTMENT, EXPENSE_CATEGORIES, type StoredExpense } from '../sample/expenses';
import type { Sample } from '../sample/sample';

/** What requesters may do with their own request: keep a draft, send it, take it back. */
const OWN_MOVES: Partial<Record<string, readonly ExpenseStatus[]>> = {
  new: ['draft'],
  draft: ['draft', 'pending_approval'],
  pending_approval: ['draft'],
};

/** Files come inside the record and are kept apart from it. */
function withStoredFiles(request: ExpenseRequest, known: StoredExpense | undefined): StoredExpense {
  const files: Record<string, string> = {};
  const attachments = request.attachments.flatMap((file) => {
    const isKept = 'id' in file;
    const id = isKept ? file.id : crypto.randomUUID();
    // A kept file is looked up among the files of the same stored request, so an id from elsewhere
    // finds nothing and its attachment is dropped.
    const content = isKept ? known?.files[id] : file.dataUrl;
    if (!content) return [];
    files[id] = content;
    return [isKept ? file : { id, fileName: file.name }];
  });
  // The files are collected anew, so one that the request no longer names is gone after saving.
  return { ...request, attachments, files };
}

export default function expenseRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { expenses } = sample;

  const requester = (c: Context): string => {
    const account = signedInByHeaders(sample, c);
    requirePermission(account, 'supervisor');
    requirePermission(account, 'quarn');
    return account.login;
  };

  routes.get('/expense-request-categories', (c) => {
    const { department, transportType } = c.req.query();
    if (department === CLOSED_DEPARTMENT) return c.json([]);
    // An article without a transport fits any, and a query without one gets all: for ferry, an
    // article of another transport falls out and a general one stays.
    const fitting = EXPENSE_CATEGORIES.filter(
      ({ transport }) => !transport || !transportType || transport === transportType,
    );
    return c.json(fitting.map(({ id, name }) => ({ id, name })));
  });

  routes.post('/expense-request-suppliers', (c) => {
    signedInByHeaders(sample, c);
    return c.json({ suppliers: sample.suppliers });
  });

  routes.get('/expense-requests-webhook', (c) => {
    const login = requester(c);
    // Compared exactly, which works because a requester's save stores the login as the account
    // spells it.
    const own = expenses.newestFirst().filter((request) => request.login === login);
    return c.json({ items: own.map(({ files: _kept, ...request }) => request) });
  });

  routes.post('/expense-requests-webhook', async (c) => {
    let request = readExpenseRequest(await readBody(c));
    if (!request.id) throw new ApiError(400, 'У заявки нет номера');
    const known = expenses.find(request.id);
    const administrator = askedByConsole(sample, c);
    if (administrator) {
      checkSuperAdmin(administrator);
    } else {
      const login = requester(c);
      // For a known request the stored owner decides, not the login in the record; a new one must
      // name the caller, in any spelling that loginKey treats as equal.
      const isOwn = known ? known.login === login : loginKey(request.login) === loginKey(login);
      // A status without an entry in OWN_MOVES, such as approved, allows no move at all.
      if (!isOwn || !OWN_MOVES[known?.status ?? 'new']?.includes(request.status)) {
        throw new ApiError(409, 'Заявку уже нельзя изменить: её статус сменился');
      }
      // Written as a negation so that NaN is refused along with zero and negative amounts.
      if (!(request.amount > 0) || !request.categoryId) throw new ApiError(400, 'Укажите статью и сумму');
      request = { ...request, login };
    }
    expenses.save(withStoredFiles(request, known));
    return c.json({ ok: true });
  });

  return routes;
}
