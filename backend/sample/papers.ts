import { isoDate } from '@/lib/dates/calendar';
import { getCalendarQuarter, getQuarterRange } from '@/lib/dates/periods';
import type { WireRecord } from '@/lib/wire/record';
import { midnightText, shiftDay, timeText } from './calendar';
import { ALL_COMPANIES, COMPANIES, type Company } from './companies';
import { STANDARD_TARIFF } from './tariff';

/** A row with the customer whom it is for. */
export interface PaperRow {
  customer: Company;
  row: WireRecord;
}

/** What the accounting system keeps for each customer, the newest first. */
export interface Papers {
  tariffs: readonly PaperRow[];
  /** Reconciliation acts. */
  sverki: readonly PaperRow[];
  /** Contracts. */
  dogovors: readonly PaperRow[];
}

export function buildPapers(now: Date): Papers {
  return {
    tariffs: papersOf(now, tariffRows),
    sverki: papersOf(now, sverkaRows),
    dogovors: papersOf(now, dogovorRows),
  };
}

/** `docDate` is empty for a paper that has no date yet. */
type DatedRow = WireRecord & { docDate: string };

function papersOf(now: Date, rowsOf: (now: Date, place: number) => DatedRow[]): PaperRow[] {
  const rows = ALL_COMPANIES.flatMap((customer, place) => rowsOf(now, place).map((row) => ({ customer, row })));
  return rows
    .sort((one, other) => Number(one.row.docDate < other.row.docDate) - Number(one.row.docDate > other.row.docDate))
    .map(({ customer, row }, index) => ({
      customer,
      row: { id: rows.length - index, customerName: customer.name, ...row },
    }));
}

const dayBefore = (now: Date, days: number) => midnightText(shiftDay(now, -days));

/** How many days ago, for what, from where, whereto, and the roubles for a kilogram. */
const TARIFFS: readonly [number, string, string, string, number | string | null, WireRecord?][] = [
  [20, 'Авто', 'Москва', 'Калининград', STANDARD_TARIFF.mainline_mow_kgd_auto.price_per_kg],
  [20, 'Авто', 'Калининград', 'Москва', STANDARD_TARIFF.mainline_kgd_mow_auto.price_per_kg],
  [20, 'Паром', 'MSK', 'KGD', STANDARD_TARIFF.mainline_mow_kgd_ferry.price_per_kg],
  [20, 'Паром', 'KGD', 'MSK', STANDARD_TARIFF.mainline_kgd_mow_ferry.price_per_kg],
  [20, 'Авиа', 'Москва', 'Калининград', STANDARD_TARIFF.mainline_mow_kgd_air.price_per_kg],
  [12, 'Паром', 'MSK', 'KGD', '38,00', { isDangerous: true }],
  [9, 'Авто', 'Москва', 'Калининград', null, { isDangerous: true }],
  [7, 'Рефрижератор', 'Москва', 'Калининград', 61, { isVet: true }],
  [5, 'Авто', 'Москва', 'Санкт-Петербург', 14],
  // Of last year's prices one has stayed and the other has risen.
  [385, 'Авто', 'Москва', 'Калининград', STANDARD_TARIFF.mainline_mow_kgd_auto.price_per_kg],
  [385, 'Паром', 'MSK', 'KGD', '24,00'],
];

function tariffRows(now: Date, place: number): DatedRow[] {
  return TARIFFS.map(([daysAgo, transportType, cityFrom, cityTo, tariff, kind], index) => ({
    docDate: dayBefore(now, daysAgo + place),
    docNumber: `Т-${100 + place * 20 + index}`,
    transportType,
    cityFrom,
    cityTo,
    isDangerous: false,
    isVet: false,
    tariff,
    ...kind,
  }));
}

/** As the exchange operator writes them; the last one is new to the portal, and some papers have none. */
const EDO_STATUSES = [
  'RecipientResponseStatusSigned',
  'WaitingForRecipientSignature',
  'With recipient signature',
  undefined,
  'RecipientSignatureRequestRejected',
  'RevocationPending',
];
const edoStatus = (serial: number) => EDO_STATUSES[serial % EDO_STATUSES.length];

/** The last full quarters, a newer act that somebody has asked for, and one that is still being written. */
function sverkaRows(now: Date, place: number): DatedRow[] {
  const number = (index: number) => `АС-${500 + place * 10 + index}`;
  const quarters = [1, 2, 3, 4].map((ago, index) => {
    const { dateFrom, dateTo } = getQuarterRange(now.getFullYear(), getCalendarQuarter(now) - ago);
    const docDate = midnightText(shiftDay(new Date(`${dateTo}T00:00:00`), 6));
    return {
      docNumber: number(index),
      docDate,
      periodFrom: dateFrom,
      periodTo: dateTo,
      edoStatus: edoStatus(place + index),
    };
  });
  const asked = {
    docNumber: number(4),
    docDate: dayBefore(now, 1 + (place % 5)),
    periodFrom: isoDate(shiftDay(now, -33)),
    periodTo: isoDate(shiftDay(now, -3)),
    edoStatus: edoStatus(place + 1),
  };
  const unfinished = { docNumber: '', docDate: '', periodFrom: isoDate(shiftDay(now, -90)), periodTo: isoDate(now) };
  return [
    asked,
    ...quarters.filter(({ docDate }) => docDate <= timeText(now)),
    ...(place % 4 === 0 ? [unfinished] : []),
  ];
}

function dogovorRows(now: Date, place: number): DatedRow[] {
  const { inn } = ALL_COMPANIES[place] ?? COMPANIES.yantar;
  const docNumber = `ДТЭ-${210 + place}`;
  const title = 'Договор транспортной экспедиции';
  const main = {
    docNumber,
    title,
    docDate: dayBefore(now, 640 + place * 30),
    customerInn: inn,
    edoStatus: edoStatus(place),
  };
  if (place % 3 !== 0) return [main];
  return [
    main,
    // Concluded anew under its old number.
    { ...main, docDate: dayBefore(now, 80 + place), edoStatus: edoStatus(place + 1) },
    {
      docNumber: `ДХ-${30 + place}`,
      title: 'Договор складского хранения',
      docDate: dayBefore(now, 200),
      customerInn: inn,
    },
    // The accounting system doesn't say whose agreement this is.
    { docNumber: `ДС-${place + 1}`, title: 'Дополнительное соглашение о тарифах', docDate: dayBefore(now, 20 + place) },
    {
      docNumber: '',
      title: 'Соглашение об электронном документообороте',
      docDate: dayBefore(now, 500),
      customerInn: inn,
    },
  ];
}

/** A customer's order of a reconciliation act. */
export interface StoredSverkaRequest {
  id: number;
  login: string;
  customerInn: string;
  /** Number and title, as the customer chose them. */
  contract: string;
  periodFrom: string;
  periodTo: string;
  createdAt: string;
  status: 'pending' | 'edo_sent';
}

/** The oldest first. */
export function buildSverkaRequests(now: Date): StoredSverkaRequest[] {
  const order = (quartersAgo: number) => {
    const period = getQuarterRange(now.getFullYear(), getCalendarQuarter(now) - quartersAgo);
    return {
      login: 'two@client.example',
      customerInn: COMPANIES.yantar.inn,
      contract: 'ДТЭ-210 - Договор транспортной экспедиции',
      periodFrom: period.dateFrom,
      periodTo: period.dateTo,
    };
  };
  return [
    { ...order(2), id: 1, createdAt: shiftDay(now, -33, 11, 20).toISOString(), status: 'edo_sent' },
    { ...order(1), id: 2, createdAt: shiftDay(now, -2, 16, 5).toISOString(), status: 'pending' },
    {
      ...order(1),
      id: 3,
      login: 'parcels@client.example',
      customerInn: COMPANIES.parcels.inn,
      contract: '',
      createdAt: shiftDay(now, -1, 10, 40).toISOString(),
      status: 'pending',
    },
    {
      ...order(0),
      id: 4,
      login: 'code@client.example',
      customerInn: COMPANIES.svet.inn,
      createdAt: shiftDay(now, -1, 12, 15).toISOString(),
      status: 'edo_sent',
    },
  ];
}

/** Customers who sign their papers at the exchange operator. */
export const EDO_PARTNERS: readonly Company[] = ALL_COMPANIES.filter((_, place) => place % 3 !== 1);
