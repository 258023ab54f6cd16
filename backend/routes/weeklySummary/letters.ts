/*
 * Composes the subject and HTML of a letter from the fields of a request. writeLetter chooses by
 * emailType: the weekly summary has its own function, the daily one lists recent shipments, and
 * other types are looked up in EVENTS. Each path ends in letter, which lays out titled lists in
 * one template. An unknown type or a bad period throws a 400, while a company without records
 * still gets a letter.
 */
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { formatRub } from '@/lib/format/money';
import { ruNumber } from '@/lib/format/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { DAY, inPeriod } from '../../access';
import { ApiError } from '../../request';
import { russianDay } from '../../sample/calendar';
import type { InvoiceRow } from '../../sample/documents';
import { findLogin } from '../../sample/logins';
import type { Sample } from '../../sample/sample';
import { deliveredDay, receivedDay, type Shipment } from '../../sample/shipments';
import type { StageKey } from '../../sample/stages';
import { openSum } from '../customerBalances';

interface LetterContent {
  subject: string;
  html: string;
}

/** What the letters about one shipment tell, and how far it has come by then. */
const EVENTS: Record<string, [title: string, stage: StageKey]> = {
  accepted: ['Перевозка принята', 'received'],
  in_transit: ['Перевозка в пути', 'sent'],
  delivered: ['Перевозка доставлена', 'delivered'],
  bill_created: ['Создан счёт', 'measured'],
  bill_paid: ['Счёт оплачен', 'delivered'],
};

/** The letter that a customer would get. */
export function writeLetter(sample: Sample, request: WireRecord): LetterContent {
  const inn = asText(request.inn);
  const company = asText(request.companyName) || inn;
  const type = asText(request.emailType);
  if (type === 'weekly_summary') return weeklySummary(sample, company, inn, request);
  const shipments = sample.shipments.filter(({ customer }) => customer.inn === inn);
  if (type === 'daily_summary') {
    // The last five in the order of the sample, whatever their dates.
    const lines = shipments.slice(-5).map((shipment) => shipmentLine(shipment));
    return letter('QUARN: ежедневная сводка', company, [['Перевозки', lines]]);
  }
  // An unknown type yields an empty pair, so the title is undefined and the check below refuses
  // it.
  const [title, stage] = EVENTS[type] ?? [];
  if (!title) throw new ApiError(400, 'Неизвестный тип уведомления');
  // Takes the last listed shipment that has the stage among its stages, even if it has moved on
  // since. The bill letters are matched by shipment stage too, not by invoices.
  const found = shipments.findLast(({ stages }) => stages.some(({ key }) => key === stage));
  const line = found ? shipmentLine(found) : 'Перевозка 000000000 (пример: записей по этой компании нет)';
  return letter(`QUARN: ${title.toLowerCase()}`, company, [[title, [line]]]);
}

function weeklySummary(sample: Sample, company: string, inn: string, request: WireRecord): LetterContent {
  const period = { from: asText(request.dateFrom), to: asText(request.dateTo) };
  // The format is checked before the order, because the days are compared as strings, which works
  // for year-first days: "2025-03-09" is greater than "2025-03-03". Equal days pass and make a
  // period of one day.
  if (!DAY.test(period.from) || !DAY.test(period.to)) throw new ApiError(400, 'Укажите период сводки');
  if (period.from > period.to) throw new ApiError(400, 'Начало периода позже его конца');
  const own = sample.shipments.filter(({ customer }) => customer.inn === inn);
  // An invoice counts by its own day, so an older one that is still open stays out of the letter.
  const unpaid = sample.invoices.filter(
    (invoice) => invoice.customer.inn === inn && openSum(invoice) > 0 && inPeriod(invoice.day, period),
  );
  // An unknown login leaves the reader undefined, and the section on payments stays in; it is
  // dropped for an explicit financialAccess of false.
  const reader = findLogin(sample.logins, asText(request.targetLogin));
  // With a time but no zone the string is read as local midnight. A bare day would be read as UTC
  // midnight, which west of Greenwich is still the day before.
  const days = [period.from, period.to].map((day) => russianDay(new Date(`${day}T00:00`))).join(' – ');
  return letter(`QUARN: сводка за ${days}`, company, [
    ['Принято', own.filter((shipment) => inPeriod(receivedDay(shipment), period)).map(shipmentLine)],
    ['Доставлено', own.filter((shipment) => inPeriod(deliveredDay(shipment), period)).map(shipmentLine)],
    ...(reader?.financialAccess === false ? [] : [['Ждут оплаты', unpaid.map(invoiceLine)] as const]),
  ]);
}

function shipmentLine({ number, places, weightKg }: Shipment): string {
  return `Перевозка ${number}: мест ${places}, ${ruNumber(weightKg, 1)} кг`;
}

function invoiceLine(invoice: InvoiceRow): string {
  return `Счёт ${formatCargoNumber(invoice.number)}: ${formatRub(openSum(invoice), true)}`;
}

function letter(
  subject: string,
  company: string,
  parts: readonly (readonly [string, readonly string[]])[],
): LetterContent {
  // A part without lines says "Нет", so its heading never stands alone.
  const list = (lines: readonly string[]) =>
    lines.length > 0 ? `<ul>${lines.map((line) => `<li>${escapeHtml(line)}</li>`).join('')}</ul>` : '<p>Нет</p>';
  // Subject, company and lines are escaped, but the titles of the parts go in as they are, so they
  // must stay fixed texts and never come from a request.
  const html = `<!doctype html><html lang="ru"><body style="margin:0;background:#f1f3f8;font:15px/1.5 Arial,sans-serif">
<table role="presentation" align="center" width="600" style="max-width:100%;margin:24px auto;background:#fff">
<tr><td style="padding:20px 24px;background:#3655ff;color:#fff;font-size:20px"><b>QUARN</b></td></tr>
<tr><td style="padding:20px 24px"><h1 style="font-size:18px">${escapeHtml(subject)}</h1><p>${escapeHtml(company)}</p>
${parts.map(([title, lines]) => `<h2 style="font-size:15px">${title}</h2>${list(lines)}`).join('')}
</td></tr></table></body></html>`;
  return { subject, html };
}

/**
 * The ampersand has to be first: done last, it would turn "&lt;" into "&amp;lt;". Quotes are left
 * alone, so the result fits between tags but not inside an attribute.
 */
function escapeHtml(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
}
