/*
 * Lists the shipments delivered in a chosen month that have no АПП status, with totals above the
 * table. The month gives two date ranges, one for shipments by delivery date and a wider one for
 * invoices, and both lists are fetched together. buildDeliveredWithoutAppReport joins them, and
 * Report turns the result into tiles and rows. A spinner or an error with a retry stands in for
 * the report until there is something to show.
 */
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { currentMonth, getMonthRange, getTodayDate, getYearsAround } from '@/lib/dates/periods';
import { formatWhole } from '@/lib/format/numbers';
import { hasCredentials } from '@/lib/lists/listRequest';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PageBody, PageHead } from '@/ui/PageHead';
import { Spinner } from '@/ui/Spinner';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { fetchAnalyticsInvoices, fetchAnalyticsPerevozki } from '../analyticsApi';
import {
  buildDeliveredWithoutAppReport,
  type DeliveredWithoutAppReport,
  type DeliveredWithoutAppRow,
} from './deliveredWithoutApp';
import styles from './QuarnDeliveredWithoutAppPage.module.css';

interface QuarnDeliveredWithoutAppPageProps {
  /**
   * Its login, password and inn are among the values the load depends on, and hasCredentials
   * decides from it whether a load takes place at all.
   */
  auth: AuthRecord;
  /** The shipments of all customers. */
  useServiceRequest: boolean;
  onBack: () => void;
}

/** An invoice may be that much older than the delivery, or as young as today. */
const INVOICE_LOOKBACK_DAYS = 120;

/**
 * Takes a YYYY-MM-DD date, since the time is appended to it as text. Noon matters because the day
 * is counted in local time but read back in UTC: from midnight, a zone east of Greenwich would
 * yield the day before, while noon leaves nearly twelve hours of room either way. setDate rolls
 * over months and years by itself, so 2025-05-01 less 120 days gives 2025-01-01.
 */
function daysBeforeDate(date: string, days: number): string {
  const day = new Date(`${date}T12:00:00`);
  day.setDate(day.getDate() - days);
  return day.toISOString().slice(0, 10);
}

/** The deliveries of a month whose receivers have not signed for them in electronic exchange. */
export function QuarnDeliveredWithoutAppPage(props: QuarnDeliveredWithoutAppPageProps) {
  const { auth, useServiceRequest, onBack } = props;
  // currentMonth is passed uncalled, so React runs it for the first render and not again on later
  // ones.
  const [chosen, setChosen] = useState(currentMonth);
  const delivered = getMonthRange(chosen.year, chosen.month);
  // The range starts from the first day of the chosen month, not from today, so an old month still
  // finds its invoices. It ends today because an invoice may be written long after the delivery.
  const invoiced = { dateFrom: daysBeforeDate(delivered.dateFrom, INVOICE_LOOKBACK_DAYS), dateTo: getTodayDate() };
  // Without credentials the loader is null and nothing is requested. The list after it holds the
  // plain values from which both requests are built; a new input to the requests has to be added
  // there too, or a change of it would not lead to a new load.
  const { data, loading, error, reload } = useLatestLoad(
    hasCredentials(auth)
      ? async () => {
          // Neither request needs the other's result, so they run side by side. If one fails, the
          // whole load fails: shipments without their invoices would wrongly count as lacking the
          // act.
          const [cargo, invoices] = await Promise.all([
            fetchAnalyticsPerevozki(auth, delivered, useServiceRequest, { dateField: 'vr' }),
            fetchAnalyticsInvoices(auth, invoiced, useServiceRequest),
          ]);
          return buildDeliveredWithoutAppReport(cargo, invoices);
        }
      : null,
    [auth.login, auth.password, auth.inn, useServiceRequest, chosen.year, chosen.month],
  );
  // When the load is neither running nor failed and has left no data, the report is built from two
  // empty lists, so the tiles show zeros and the text for an empty month appears.
  return (
    <>
      <PageHead title="Без АПП" onBack={onBack}>
        <div className={styles.period}>
          <MonthYearSelect {...chosen} years={getYearsAround(chosen.year)} onChange={setChosen} />
        </div>
      </PageHead>
      <PageBody>
        <div className={styles.report}>
          <p className={styles.note}>
            Перевозки со статусом «Доставлено» за период по дате выдачи (<code>DateVr</code>), у которых нет АПП в ЭДО
            (пустое поле <code>DDRecipientResponseStatus_APP</code> на связанном счёте или перевозке).
          </p>
          <p className={styles.note}>
            {`Выдача: ${delivered.dateFrom} — ${delivered.dateTo}. Счета для связи: ${invoiced.dateFrom} — ${invoiced.dateTo}.`}
          </p>
          {loading ? (
            <Spinner height="small" label="Загрузка перевозок и счетов…" />
          ) : error ? (
            <InlineErrorAlert message={error} onRetry={reload} />
          ) : (
            <Report report={data ?? buildDeliveredWithoutAppReport([], [])} />
          )}
        </div>
      </PageBody>
    </>
  );
}

/**
 * An empty date string becomes a dash, so DateWithWeekday gets nothing but non-empty values.
 */
const dateOrDash = (date: string) => (date ? <DateWithWeekday value={date} /> : '—');
const keyOf = ({ key }: DeliveredWithoutAppRow) => key;

/**
 * Defined outside the component, so the table receives the same array on each render. The cells
 * rely on the report for their fallbacks, except for dates and the invoice number, which arrive as
 * "" and get their dash here.
 */
const COLUMNS: Column<DeliveredWithoutAppRow>[] = [
  { key: 'number', title: '№ перевозки', width: 7.5, cell: ({ cargoNumber }) => <strong>{cargoNumber}</strong> },
  { key: 'customer', title: 'Заказчик', width: 11, cell: ({ customer }) => customer },
  { key: 'datePrih', title: 'Приход', width: 7.5, cell: ({ datePrih }) => dateOrDash(datePrih) },
  { key: 'dateVr', title: 'Выдача', width: 7.5, cell: ({ dateVr }) => dateOrDash(dateVr) },
  { key: 'route', title: 'Маршрут', width: 6.5, cell: ({ route }) => route },
  { key: 'invoice', title: 'Счёт', width: 7, cell: ({ invoiceNumber }) => invoiceNumber || '—' },
  { key: 'app', title: 'Статус АПП', width: 7, cell: ({ appStatusLabel }) => appStatusLabel },
];

/**
 * The second and third tiles add up to the first. The fourth counts a part of the rows without the
 * act, not a further group, and is left out at zero.
 */
function Report({ report }: { report: DeliveredWithoutAppReport }) {
  const { rows, noLinkedInvoice } = report;
  return (
    <>
      <div className={styles.tiles}>
        <StatTile label="Доставлено" value={formatWhole(report.deliveredTotal)} />
        <StatTile label="Без АПП" value={formatWhole(report.withoutApp)} accent="danger" />
        <StatTile label="С АПП" value={formatWhole(report.withApp)} accent="success" />
        {noLinkedInvoice > 0 && <StatTile label="Без счёта" value={formatWhole(noLinkedInvoice)} />}
      </div>
      {rows.length === 0 ? (
        <p>За выбранный период нет доставленных перевозок без АПП.</p>
      ) : (
        <DataTable label="Доставлено без АПП" columns={COLUMNS} rows={rows} keyOf={keyOf} />
      )}
    </>
  );
}
