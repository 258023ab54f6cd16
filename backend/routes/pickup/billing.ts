/*
 * Handles the price of a pickup: saving it, matching it to transports or an existing invoice,
 * sending it, and listing candidates for a match. The functions in `BILLING_ACTIONS` read a job,
 * check its state and write through `changeBilling`, which stamps the time of the change.
 * `sendDuePrices` relies on that stamp: when the journal is opened, it sends prices that have
 * rested long enough through the same `sendPrice` that people use.
 */
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { isoDate } from '@/lib/dates/calendar';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { assertPickupInput } from '@/lib/pickup/inputRules';
import { isPickupJobForBilling } from '@/lib/pickup/statuses';
import { asText, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { comparableText } from '@/lib/wire/searchText';
import { midnightText } from '../../sample/calendar';
import { orderNumber } from '../../sample/cargoRow';
import { ALL_COMPANIES } from '../../sample/companies';
import type { InvoiceRow } from '../../sample/documents';
import { billingAttempt } from '../../sample/pickup/billingAttempt';
import { changeJob } from '../../sample/pickup/changes';
import { pickupPrice, transportNumbers, transportsOf, withBillSum } from '../../sample/pickup/price';
import type { JobBilling, StoredJob } from '../../sample/pickup/records';
import { receivedDay, type Shipment } from '../../sample/shipments';
import { billingJournal } from './billingJournal';
import { DONE, jobOf, noteOf, type PickupAction, type PickupCommand, requireVersion, seenJob } from './command';

const QUEUE_MS = 5 * 60_000;
const MOST_TRANSPORTS = 30;
const MOST_INVOICES = 200;

/** Nothing of this is the driver's business. */
function changeBilling(command: PickupCommand, job: StoredJob, change: Partial<JobBilling>): StoredJob {
  // The new time also starts the wait in `sendDuePrices` anew, so each correction gives a price
  // another five minutes.
  const billing = { ...job.billing, ...change, updatedAt: command.sample.clock().toISOString() };
  // Any action other than sending goes into the history as a change of billing, whatever its own
  // name.
  const action = command.action === 'billing_send' ? command.action : 'set_job_billing';
  return changeJob(command.pickup, job, { billing }, noteOf(command, { action, confirmed: true }));
}

function requireUnbilled({ billing }: StoredJob): void {
  // Uncertain and manual count as handed over too, so after a failed sending the price is fixed
  // and only a retry gets further.
  assertPickupInput(billing.status === 'not_issued', 'Стоимость уже передавалась в 1С');
}

/** Why the accounting system writes no invoice for the pickup; "" when it does. */
function refusal({ sample }: PickupCommand, job: StoredJob): string {
  // Only the latest attempt counts. If it says that an invoice exists already, a retry gets the
  // same text again; the pattern takes both "е" and "ё".
  const last = job.billing.attempts.at(-1)?.error ?? '';
  if (/сч[её]т уже выставлен/i.test(last)) return last;
  if (!ALL_COMPANIES.some(({ inn }) => inn === job.data.customerInn)) return 'Договор заказчика не найден';
  return transportsOf(sample, job).length > 0 ? '' : 'Перевозка не найдена';
}

function writeInvoice({ sample }: PickupCommand, job: StoredJob, amount: number): InvoiceRow {
  const now = sample.clock();
  const customer = ALL_COMPANIES.find(({ inn }) => inn === job.data.customerInn);
  // `refusal` has already ruled this out for `sendPrice`; the check also tells the type checker
  // that the customer exists.
  if (!customer) throw new Error(`No contract with ${job.data.customerName}`);
  // Derived from the job's id, so no counter is needed: id 12 gives 900 012 and the number
  // "0000-900012".
  const number = `0000-${String(900_000 + (Number(job.id) % 100_000))}`;
  const line = { Operation: `Забор груза ${job.job_number}`, Quantity: 1, Price: amount, Sum: amount };
  const row = {
    Number: number,
    DateDoc: midnightText(now),
    Customer: customer.name,
    INN: customer.inn,
    SumDoc: amount,
    StateBill: 'Не оплачен',
    List: [line],
  };
  const invoice: InvoiceRow = { number, state: 'Не оплачен', paidShare: 0, day: isoDate(now), customer, row };
  sample.invoices.push(invoice);
  return invoice;
}

/** Asks the accounting system for the invoice of the whole pickup. */
function sendPrice(command: PickupCommand): WireRecord {
  const job = seenJob(command);
  const { billing } = job;
  const { amount } = billing;
  assertPickupInput(command.fields.confirmed === true, 'Подтвердите передачу стоимости');
  assertPickupInput(isPickupJobForBilling(job), 'Счёт выставляется после сдачи груза на склад');
  assertPickupInput(amount !== null && amount > 0, 'Введите сумму');
  assertPickupInput(!billing.invoice, 'Счёт по этому забору уже есть');
  // A retry lifts only this check. The amount, the handed-in cargo and the absence of an invoice
  // are required either way.
  if (command.fields.retry !== true) requireUnbilled(job);

  const at = command.sample.clock().toISOString();
  const number = transportNumbers(job)[0] ?? '';
  // Each outcome ends here, successful or not: it adds an attempt to those the job had at the
  // start and saves the status with it. An empty error means success. It builds on the job as
  // first read, so it may run only once per command.
  const finish = (status: JobBilling['status'], error: string, httpStatus?: number, more?: Partial<JobBilling>) => {
    const attempt = billingAttempt({ number, amount, at, error, httpStatus });
    changeBilling(command, job, { status, attempts: [...billing.attempts, attempt], ...more });
    return { ok: !error, status, error, uncertain: status === 'uncertain' };
  };
  // Has to come before the invoice is written: without an answer nobody knows whether there is
  // one, so none is added and the status stays uncertain, on a retry as well.
  if (billing.unanswered) return finish('uncertain', 'Нет ответа за 30 секунд');
  const error = refusal(command, job);
  if (error) return finish('manual', error, 400);
  const { day, customer, ...invoice } = writeInvoice(command, job, amount);
  // Kept with the billing, this makes every later attempt to send fail at the check for an
  // existing invoice.
  const written = { number: invoice.number, date: day, customer: customer.name };
  return { ...finish('issued', '', 200, { invoice: written }), invoiceNumber: invoice.number };
}

/** Automatic prices wait five minutes for a correction, and those of several transports for a person. */
function sendDuePrices(command: PickupCommand): void {
  const { sample, pickup } = command;
  // Both times are ISO texts in UTC, so comparing them as text compares the moments. A price
  // changed at 12:00 is due once it is later than 12:05.
  const dueBefore = new Date(sample.clock().getTime() - QUEUE_MS).toISOString();
  for (const job of pickup.jobs.newestFirst()) {
    const { status, updatedAt, amount } = job.billing;
    // What the sample began with stays as it is.
    const isDue = status === 'not_issued' && amount && updatedAt > sample.now.toISOString() && updatedAt < dueBefore;
    if (!isDue || !isPickupJobForBilling(job) || job.data.customerBillMode !== 'auto') continue;
    // No transport means that there is nothing to bill, and with several a person has to decide.
    if (transportsOf(sample, job).length !== 1) continue;
    // Stands in for a person who confirms: the job's current version passes the check, and the
    // history is written under the account that opened the journal.
    sendPrice({ ...command, action: 'billing_send', fields: { id: job.id, version: job.version, confirmed: true } });
  }
}

function transportCandidates(command: PickupCommand): WireRecord {
  const { sample, fields } = command;
  const { data, version } = jobOf(command);
  const wanted = comparableText(asText(fields.search));
  const row = (shipment: Shipment) => ({
    number: shipment.number,
    date: receivedDay(shipment),
    sender: shipment.sender.name,
    receiver: shipment.receiver.name,
    orderNumber: orderNumber(shipment),
    places: shipment.places,
    weight: shipment.weightKg,
    volume: shipment.volumeM3,
  });
  const transports = sample.shipments
    .filter(({ customer }) => customer.inn === data.customerInn)
    .map(row)
    .filter(({ number, orderNumber, sender, receiver }) => {
      // The four texts are joined with spaces and searched as one, so the search may hit any of
      // them, in the spelling that `comparableText` evens out.
      return comparableText([number, orderNumber, sender, receiver].join(' ')).includes(wanted);
    })
    .sort((one, other) => other.date.localeCompare(one.date));
  // Cut only after sorting, so the newest 30 remain.
  return { version, transports: transports.slice(0, MOST_TRANSPORTS) };
}

function invoiceCandidates(command: PickupCommand): WireRecord {
  const { data } = jobOf(command);
  const { shipments, invoices } = command.sample;
  // `filter` has made a new array, so `reverse` leaves the sample's own list in order. New
  // invoices are added at its end and therefore come first here.
  const own = invoices.filter(({ customer }) => customer.inn === data.customerInn).reverse();
  const transports = shipments.filter(({ customer }) => customer.inn === data.customerInn);
  return {
    invoices: own.slice(0, MOST_INVOICES).map(({ number, day, customer, row }) => ({
      number,
      date: day,
      inn: customer.inn,
      customer: customer.name,
      amount: invoiceSum(row),
      transportNumbers: transports.flatMap((transport) => (transport.bill?.number === number ? transport.number : [])),
      description: rowsOf(row, ['List'])
        .map(({ Operation }) => asText(Operation))
        .join('; '),
    })),
  };
}

export const BILLING_ACTIONS: Record<string, PickupAction> = {
  billing_journal(command) {
    // No timer sends the prices; opening the journal does. It has to happen before the rows are
    // built, so that they already show the new invoices.
    sendDuePrices(command);
    return billingJournal(command);
  },
  billing_send: sendPrice,
  billing_transport_candidates: transportCandidates,
  billing_invoice_candidates: invoiceCandidates,

  billing_quote(command) {
    return { ...pickupPrice(command.sample, seenJob(command)) };
  },

  billing_save(command) {
    const job = seenJob(command);
    const { amount } = command.fields;
    requireUnbilled(job);
    // A number sent as text, such as "1500", is refused too, and so are zero and negative sums.
    assertPickupInput(typeof amount === 'number' && amount > 0, 'Введите сумму');
    // A sum that people agree on stands in the pickup's card, too.
    const data = job.data.customerBillMode === 'auto' ? job.data : { ...job.data, priceRub: amount };
    // The card and the amount are saved in one change. The version returned is the new one, which
    // a `billing_send` right after it needs.
    return { ok: true, version: changeBilling(command, { ...job, data }, { amount }).version };
  },

  billing_match_transport(command) {
    const { fields, sample } = command;
    const job = jobOf(command);
    // The version arrives as `jobVersion` here, so it is checked by hand instead of through
    // `seenJob`.
    requireVersion(job, fields.jobVersion);
    requireUnbilled(job);
    // A single number takes precedence over a list when both are sent.
    const chosen = fields.transportNumber ? [asText(fields.transportNumber)] : textsOf(fields.transportNumbers);
    assertPickupInput(chosen.length > 0, 'Выберите перевозку');
    const own = sample.shipments.filter(({ customer }) => customer.inn === job.data.customerInn);
    const known = new Set(own.map(({ number }) => cargoNumberKey(number)));
    // One transport of another customer is enough to refuse the whole choice. Numbers are compared
    // by their key, so different spellings of the same one still match.
    const stranger = chosen.find((number) => !known.has(cargoNumberKey(number)));
    assertPickupInput(!stranger, `Перевозка № ${stranger} не этого заказчика`);
    // The price is worked out on a copy that already has the new transports, and then choice and
    // amount are saved together. An amount that was agreed by hand stays, as the price follows the
    // transports only in automatic mode.
    const matched = { ...job, billing: { ...job.billing, matchedTransports: chosen } };
    changeBilling(command, job, withBillSum(sample, matched).billing);
    return DONE;
  },

  billing_match_invoice(command) {
    const job = seenJob(command);
    const { invoiceNumber, invoiceDate, invoiceInn } = command.fields;
    // Number, day and tax number all have to fit, and the invoice must belong to the customer of
    // the pickup as well.
    const found = command.sample.invoices.find(({ number, day, customer }) => {
      return number === invoiceNumber && day === invoiceDate && customer.inn === invoiceInn;
    });
    assertPickupInput(found && found.customer.inn === job.data.customerInn, 'Счёт этого заказчика не найден');
    const invoice = { number: found.number, date: found.day, customer: found.customer.name };
    // Links an invoice that exists already: none is written, no attempt is recorded, and the
    // amount of the pickup stays as it was.
    changeBilling(command, job, { status: 'issued', invoice });
    return DONE;
  },

  // Copied first because `reverse` works in place and would turn the stored attempts round; the
  // latest comes first.
  billing_diagnostics: (command) => ({ attempts: [...jobOf(command).billing.attempts].reverse() }),
};
