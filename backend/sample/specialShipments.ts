import { dayNumber, midnightText, shiftDay } from './calendar';
import { COMPANIES } from './companies';
import { goodsPackages } from './packages';
import { type Bill, invoiceNumber, type Shipment } from './shipments';
import { STAGE_KEYS, type StageKey } from './stages';
import { chargedWeight, directionOf, mainlinePrice, STANDARD_TARIFF } from './tariff';
import { truck, vehicleOf } from './vehicles';

/** Shipments with an oddity each, under numbers that a test or a person can look up. Unless said otherwise they belong
 * to «Янтарный берег». */
export const SPECIAL_CARGO = {
  /** The company pays and receives: visible in two roles. As receiver it gets a later date, a longer address, no sum. */
  twoRoles: '000117001',
  /** Announced only: lists hide it. */
  announced: '000117002',
  /** From Kaliningrad by ferry. */
  fromKaliningrad: '000117003',
  /** Of the parcel-locker partner. */
  partner: '000117004',
  /** The driver took photos at the sender's. */
  pickupPhotos: '000117005',
  /** "Консолидация", which no status filter holds. */
  consolidated: '000117006',
  withoutReceiptDate: '000117007',
  /** Amounts as texts ("72,5", "3 610,00"), like every seventh number. */
  textAmounts: '000117019',
  /** Two on one truck, the first one received long before, the other one planned to be there by now. */
  sharedTruckEarly: '000117009',
  sharedTruckLate: '000117010',
  /** The customer's own request gets one step of the history, the carrier's all. */
  shortHistory: '000117011',
  /** Its list row holds the packages already. */
  packagesInList: '000117012',
  /** Written "0000-117013" by the accounting system. */
  longNumber: '000117013',
  /** Received 40 days ago by road, delivered after 12 days. */
  late: '000117014',
  cancelledBill: '000117015',
  /** Two on one invoice, which is paid. Only they know it. */
  oneBillFirst: '000117023',
  oneBillSecond: '000117024',
  /** A year old, with an unpaid invoice of the same number: numbers start anew each year. */
  sameBillNumber: '000117025',
} as const;

interface Special extends Partial<Shipment> {
  number: string;
  /** How many days ago each stage was. */
  steps: Partial<Record<StageKey, number>>;
}

const SHARED_TRUCK = truck(7);
const PAID_BILL: Bill = { number: invoiceNumber(-62), state: 'Оплачен', paidShare: 1 };

function specialCases(now: Date): Special[] {
  const { yantar, mebel, sklad, svet, parcels, apteka } = COMPANIES;
  return [
    {
      number: SPECIAL_CARGO.twoRoles,
      steps: { received: 4, measured: 4, consolidated: 3, loaded: 2, sent: 2 },
      receiverRow: {
        DatePrih: midnightText(shiftDay(now, -3)),
        CityReceiver: 'Калининград, Портовая улица, 24, склад 3',
      },
    },
    { number: SPECIAL_CARGO.announced, steps: { announced: 0 } },
    {
      number: SPECIAL_CARGO.fromKaliningrad,
      steps: { received: 3, measured: 3, consolidated: 2, loaded: 1, sent: 1 },
      transport: 'ferry',
      from: 'kaliningrad',
      sender: yantar,
      receiver: svet,
    },
    {
      number: SPECIAL_CARGO.partner,
      steps: { received: 2, measured: 2 },
      customer: parcels,
      sender: parcels,
      receiver: apteka,
    },
    {
      number: SPECIAL_CARGO.pickupPhotos,
      steps: { announced: 2, received: 1, measured: 1 },
      collected: true,
    },
    { number: SPECIAL_CARGO.consolidated, steps: { received: 2, measured: 2, consolidated: 1 } },
    { number: SPECIAL_CARGO.withoutReceiptDate, steps: { received: 1 }, row: { DatePrih: undefined } },
    {
      number: SPECIAL_CARGO.textAmounts,
      steps: { received: 6, measured: 6, consolidated: 5, loaded: 5, sent: 5, arrived: 0 },
      bill: { number: invoiceNumber(-61), state: 'Оплачен частично', paidShare: 0.4 },
    },
    {
      number: SPECIAL_CARGO.sharedTruckEarly,
      steps: { received: 48, measured: 47, consolidated: 2, loaded: 1, sent: 1 },
      vehicle: SHARED_TRUCK,
      customer: mebel,
      receiver: mebel,
    },
    {
      number: SPECIAL_CARGO.sharedTruckLate,
      steps: { received: 3, measured: 3, consolidated: 2, loaded: 1, sent: 1 },
      vehicle: SHARED_TRUCK,
      plannedArrival: shiftDay(now, -1),
    },
    {
      number: SPECIAL_CARGO.shortHistory,
      steps: { announced: 7, received: 6, measured: 6, consolidated: 5, loaded: 5, sent: 5, arrived: 1 },
      historyForStaffOnly: true,
    },
    {
      number: SPECIAL_CARGO.packagesInList,
      steps: { received: 2, measured: 2 },
      row: { Packages: goodsPackages(sklad, 117012, 2) },
    },
    {
      number: SPECIAL_CARGO.longNumber,
      steps: { received: 6, measured: 6, consolidated: 5, loaded: 5, sent: 5, arrived: 1, delivering: 0 },
      row: { Number: '0000-117013' },
    },
    {
      number: SPECIAL_CARGO.late,
      steps: { received: 40, measured: 40, consolidated: 38, loaded: 38, sent: 38, arrived: 30, delivered: 28 },
      selfPickup: true,
    },
    {
      number: SPECIAL_CARGO.cancelledBill,
      steps: { received: 9, measured: 9, consolidated: 8, loaded: 8, sent: 8, arrived: 3, delivering: 2, delivered: 2 },
      bill: { number: invoiceNumber(-60), state: 'Отменен', paidShare: 0 },
    },
    {
      number: SPECIAL_CARGO.oneBillFirst,
      steps: { received: 8, measured: 8, consolidated: 7, loaded: 7, sent: 7, arrived: 2, delivering: 1, delivered: 1 },
      bill: PAID_BILL,
    },
    {
      number: SPECIAL_CARGO.oneBillSecond,
      steps: { received: 8, measured: 8, consolidated: 5, loaded: 5, sent: 5, arrived: 0 },
      bill: PAID_BILL,
    },
    {
      number: SPECIAL_CARGO.sameBillNumber,
      steps: { received: 370, measured: 370, consolidated: 369, loaded: 369, sent: 369, arrived: 364, delivered: 363 },
      selfPickup: true,
      row: { DateArrival: undefined },
      bill: { ...PAID_BILL, state: 'Не оплачен', paidShare: 0 },
    },
  ];
}

export function specialShipments(now: Date): Shipment[] {
  return specialCases(now).map(({ steps, ...special }, index) => {
    const stages = STAGE_KEYS.flatMap((key, step) => {
      const daysAgo = steps[key];
      if (daysAgo === undefined) return [];
      const at = shiftDay(now, -daysAgo, 9 + step, 15);
      return [{ key, at: at < now ? at : now }];
    });
    const weightKg = 20 + index * 7.5;
    const volumeM3 = 0.1 + index * 0.04;
    const chargedKg = chargedWeight(STANDARD_TARIFF, weightKg, volumeM3);
    const transport = special.transport ?? 'auto';
    const from = special.from ?? 'moscow';
    const loaded = stages.find((stage) => stage.key === 'loaded')?.at;
    return {
      customer: COMPANIES.yantar,
      sender: COMPANIES.sklad,
      receiver: COMPANIES.yantar,
      from,
      transport,
      stages,
      plannedArrival: shiftDay(now, 4),
      places: 1 + (index % 4),
      weightKg,
      volumeM3,
      chargedKg,
      sum: mainlinePrice(STANDARD_TARIFF, transport, directionOf(from), chargedKg),
      bill:
        steps.measured === undefined ? null : { number: invoiceNumber(index - 50), state: 'Не оплачен', paidShare: 0 },
      vehicle: loaded ? vehicleOf(transport, directionOf(from), dayNumber(loaded), 0) : null,
      collected: false,
      selfPickup: false,
      ...special,
    };
  });
}
