/*
 * Serves invoices, acts and orders as the rows the accounting system would send, and builds the
 * payment code of an invoice. The lists share one path: the body gives a company scope and a
 * period, the stored documents are filtered by both, and their row goes out unchanged. The payment
 * code instead looks for one invoice in the scope of the login and turns its open sum into a text
 * for the bank.
 */
import { Hono } from 'hono';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { companyScope, inPeriod, inScope, loginScope, readPeriod, signedIn, signedInToAccounting } from '../access';
import { ApiError, readBody } from '../request';
import type { InvoiceRow } from '../sample/documents';
import type { Sample } from '../sample/sample';

export default function documentRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/invoices', async (c, next) => {
    // Has to be read before the choice below, since the action that decides it stands in the body.
    const body = await readBody(c);
    // The summaries by e-mail are steered through this address, too.
    if (body.action) return next();
    const period = readPeriod(body);
    // An empty number stays an empty text and switches the number filter off; otherwise both sides
    // are compared by their key, not as written.
    const number = asText(body.invoiceNumber) && cargoNumberKey(body.invoiceNumber);
    const account = signedInToAccounting(sample, body);
    // Whoever plans pickups bills them, too, and looks at the invoices one by one.
    const scope = number && account.permissions?.dispatcher ? 'all' : companyScope(sample, body, account);
    // The period holds for a search by number, too. Partly paid invoices count as unpaid.
    const rows = sample.invoices
      .filter((invoice) => inScope(scope, invoice.customer) && inPeriod(invoice.day, period))
      .filter((invoice) => !number || cargoNumberKey(invoice.number) === number)
      .filter(({ state }) => body.unpaidOnly !== true || state === 'Не оплачен' || state === 'Оплачен частично');
    return c.json({ Invoices: rows.map((invoice) => invoice.row) });
  });

  routes.post('/acts', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    const rows = sample.acts.filter((act) => inScope(scope, act.customer) && inPeriod(act.day, period));
    return c.json({ Acts: rows.map((act) => act.row) });
  });

  routes.post('/orders', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    const items = sample.orders
      .filter(({ customer, sender, day }) => inScope(scope, customer, sender) && inPeriod(day, period))
      .map((order) => order.row);
    // Callers get a bare array unless they ask for metadata with exactly true.
    return c.json(body.withMetadata === true ? { items, metadata: { total: items.length } } : items);
  });

  routes.post('/invoice-payment-qr', async (c) => {
    const body = await readBody(c);
    const scope = loginScope(signedIn(sample, body));
    const asked = isRecord(body.invoice) ? body.invoice : {};
    // Number and date must both equal the stored row as text, so the caller has to send them back
    // as received. An invoice out of scope answers like one that does not exist.
    const invoice = sample.invoices.find(
      ({ customer, row }) => row.Number === asked.Number && row.DateDoc === asked.DateDoc && inScope(scope, customer),
    );
    if (!invoice) throw new ApiError(404, 'Счёт не найден');
    return c.json(invoicePayment(invoice));
  });

  return routes;
}

/** What the customer's bank reads from the code, and the same for people. */
function invoicePayment({ paidShare, row: invoice }: InvoiceRow): WireRecord {
  if (paidShare === null)
    throw new ApiError(422, 'Для счёта за хранение QR не формируется. Оплатите его по реквизитам.');
  const docSumRub = invoiceSum(invoice);
  const paidRub = Math.round(docSumRub * paidShare);
  // Subtracted instead of rounded separately, so that paid and open parts add up to the invoice:
  // 10 000 with a share of 0.25 gives 2 500 and 7 500, and Sum=750000 in the payload, which counts
  // in kopecks.
  const balanceRub = docSumRub - paidRub;
  if (balanceRub <= 0) throw new ApiError(409, 'Счёт уже оплачен');
  const payeeName = 'ООО «КВАРН»';
  const purpose = `Оплата по счёту № ${cargoNumberKey(invoice.Number)} за перевозку груза, в том числе НДС`;
  const payload = `ST00012|Name=${payeeName}|PersonalAcc=40702810000000000001|BankName=Учебный банк|BIC=044525000|CorrespAcc=0|Sum=${balanceRub * 100}|Purpose=${purpose}`;
  return { payload, docSumRub, paidRub, balanceRub, payeeName, purpose };
}
