/*
 * Checks the pure calculations behind two analyses with small hand-made records and no page or
 * back end. One test puts the same five sendings through the per-type statistics and the
 * drilldown, so that counts and lists must agree. The other joins shipments to invoices by number
 * and checks the totals, the remaining rows and their order.
 */
import { expect, test } from 'vitest';
import { buildTransitTypeStats } from '@/lib/transit/transitStats';
import { buildSendingsDrilldown, isSendingOnRoute, SENDINGS_MEASURE } from './sendings/sendingsTransit';
import { buildDeliveredWithoutAppReport } from './withoutApp/deliveredWithoutApp';

const START = { send_start_at_metric: '2026-03-01T00:00:00' };

test('a sending is measured until its cargo is ready', () => {
  const truck = { AutoReg: 'А123ВС 39', ...START };
  // Three sendings have a vehicle, one has just the ferry flag and ready hours, and the last has
  // neither vehicle nor flag, so it has no type.
  const sendings = [
    { ...truck, first_ready_at_metric: '2026-03-04T09:42:00' },
    // Whichever field says so.
    { ...truck, first_ready_at_metric: '', first_ready_at: '2026-03-02T00:00:00' },
    { ...truck, first_ready_at: '2026-03-02T00:00:00' },
    { AK: true, in_transit_hours: 30, first_ready_at_metric: '2026-03-04' },
    { ...START, first_ready_at_metric: '2026-03-04' },
  ];
  const { byType, skippedIncomplete } = buildTransitTypeStats(sendings, SENDINGS_MEASURE);
  // From 1 March 00:00 to 4 March 09:42 is 81.7 hours, or 3.4 days; 30 hours is 1.25 days, which
  // rounds up to 1.3.
  expect(byType.map(({ count, maxDays }) => [count, maxDays])).toEqual([
    [3, 3.4],
    [1, 1.3],
    [0, null],
  ]);
  expect(skippedIncomplete).toBe(1);
  expect(buildSendingsDrilldown(sendings, 'auto')).toMatchObject([
    { days: 3.4, daysHint: '81.7 ч', who: 'А123ВС 39', route: '—' },
    { days: 1 },
    { days: 1 },
  ]);
  expect(isSendingOnRoute({ ПунктОтправленияГородАэропорт: 'Москва', CityReceiver: 'Калининград' }, 'MSK-KGD')).toBe(
    true,
  );
});

test('what was delivered without a signed act, the latest first', () => {
  // The row argument is spread last, so it can add a status or override a default.
  const delivered = (number: string, DateVr: string, row = {}) => ({
    Number: number,
    DateVr,
    State: 'Доставлена',
    ...row,
  });
  const signed = { DDRecipientResponseStatus_APP: 'Подписан' };
  const report = buildDeliveredWithoutAppReport(
    [
      delivered('118001', '2026-03-01'),
      delivered('118002', '2026-03-02'),
      delivered('118003', '2026-03-03', signed),
      delivered('118004', '2026-03-04'),
      delivered('118006', '2026-03-02'),
      { Number: '118005', State: 'В пути' },
    ],
    [
      { Number: 'С-1', List: [{ Operation: 'Перевозка 0000-118001' }] },
      { Number: 'С-2', List: [{ Operation: 'Перевозка 118002' }], ...signed },
      // A second invoice for the same shipment.
      { Number: 'С-3', List: [{ Operation: 'Перевозка 118001' }], ...signed },
      { Number: 'С-4', List: [{ Operation: 'Перевозка 118006' }] },
    ],
  );
  // 118001 counts as signed through its second invoice, 118002 through its invoice and 118003 by
  // its own status. 118005 is still on its way and is not counted as delivered.
  expect(report).toMatchObject({ deliveredTotal: 5, withApp: 3, withoutApp: 2, noLinkedInvoice: 1 });
  // 118004 was delivered on 4 March and so comes before 118006 of 2 March; it has no invoice,
  // hence the empty number.
  expect(report.rows.map((row) => [row.cargoNumber, row.invoiceNumber, row.appStatusLabel])).toEqual([
    ['118004', '', 'Нет статуса'],
    ['118006', 'С-4', 'Нет статуса'],
  ]);
});
