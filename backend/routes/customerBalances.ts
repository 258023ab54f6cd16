/*
 * Adds up the unpaid invoices of customers, for one with the list of debts or for many with a
 * common total. Both routes sign the caller in, narrow the INNs to the caller's scope and leave
 * the sum to balanceOf, which takes the open part of an invoice from openSum.
 */
import { Hono } from 'hono';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { asText, isRecord, textsOf } from '@/lib/wire/record';
import { inScope, loginScope, signedInToAccounting } from '../access';
import { ApiError, readBody } from '../request';
import type { InvoiceRow } from '../sample/documents';
import type { Sample } from '../sample/sample';

/** What customers owe, as the accounting system adds it up. */
export default function customerBalanceRoutes(sample: Sample): Hono {
  const routes = new Hono();

  // The name on file wins over the one passed in, which serves for an INN without a customer row.
  const balanceOf = (inn: string, name = '') => {
    const customer = sample.customers.find((row) => row.inn === inn);
    const debts = sample.invoices
      .filter((invoice) => invoice.customer.inn === inn)
      .map((invoice) => ({ number: invoice.number, date: invoice.day, sum: openSum(invoice) }))
      .filter(({ sum }) => sum > 0);
    const balance = debts.reduce((total, { sum }) => total + sum, 0);
    return { inn, name: customer?.customer_name ?? name, balance, debtsCount: debts.length, debts };
  };

  routes.post('/getcustomer', async (c) => {
    const body = await readBody(c);
    const scope = loginScope(signedInToAccounting(sample, body));
    const inn = asText(body.inn);
    // An INN has 10 digits for a company or 12 for a person.
    if (!/^\d{10}(\d\d)?$/.test(inn)) throw new ApiError(400, 'Укажите ИНН заказчика');
    if (!inScope(scope, { inn, name: '' })) throw new ApiError(403, 'Нет доступа к этой компании');
    return c.json({ customer: balanceOf(inn) });
  });

  routes.post('/customer-balances', async (c) => {
    const body = await readBody(c);
    const scope = loginScope(signedInToAccounting(sample, body));
    const names = isRecord(body.namesByInn) ? body.namesByInn : {};
    // INNs out of scope are left out without an error, unlike in the route for one customer, so
    // the answer can be shorter than the question and the total covers what is returned.
    const balances = textsOf(body.inns)
      .filter((inn) => inScope(scope, { inn, name: '' }))
      .map((inn) => {
        const { debts: _, ...balance } = balanceOf(inn, asText(names[inn]));
        return balance;
      });
    return c.json({ balances, totalBalance: balances.reduce((total, { balance }) => total + balance, 0) });
  });

  return routes;
}

/** What is left to pay. */
export function openSum({ state, paidShare, row }: InvoiceRow): number {
  if (state === 'Не оплачен') return invoiceSum(row);
  if (state !== 'Оплачен частично') return 0;
  // An invoice of 10 000 with a paidShare of 0.25 leaves 7 500. Without a known share the whole
  // sum counts as open.
  return Math.round(invoiceSum(row) * (1 - (paidShare ?? 0)));
}
