/*
 * Groups shipments that left together into numbered departures, and writes a departure out as the
 * record the accounting system would send. buildSendings comes first, since sendingRow needs its
 * number and vehicle. The caller then passes the shipments to show, and the first of them supplies
 * the city, transport, times and status for the whole row. The number also decides which optional
 * fields a row has, so the same departure keeps the same gaps on each call.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { isoDate } from '@/lib/dates/calendar';
import type { WireRecord } from '@/lib/wire/record';
import { midnightText, timeText } from './calendar';
import { amountText, otherCity, serialOf } from './cargoRow';
import type { Company } from './companies';
import { parcelsOf } from './parcels';
import { currentStage, type Shipment, stageTime } from './shipments';
import { stateText } from './stages';
import type { Vehicle } from './vehicles';

/** One departure of a vehicle with what it carried. */
export interface Sending {
  number: string;
  /**
   * Day of loading as YYYY-MM-DD, cut from the front of the grouping key.
   */
  day: string;
  vehicle: Vehicle | null;
  shipments: readonly Shipment[];
}

const AIRPORTS: Record<CityKey, string> = { moscow: 'Москва', kaliningrad: 'Калининград' };

const CUSTOMS_CODES: Record<Company['trade'], string> = {
  souvenirs: '7116209000',
  furniture: '9403601000',
  textile: '6302210000',
  fish: '1604131100',
  parcels: '',
  electronics: '9405119000',
  porcelain: '6911100000',
  pharmacy: '3005903100',
  books: '4901990000',
};

/**
 * Has no g flag on purpose of reuse: with one, test() would remember its last position between
 * items and miss matches.
 */
const WOODEN = /деревянн|столешница/i;

export function buildSendings(shipments: readonly Shipment[]): Sending[] {
  const departures = new Map<string, Shipment[]>();
  for (const shipment of shipments) {
    const loaded = stageTime(shipment, 'loaded');
    if (!loaded) continue;
    // The day stands first because the sort below compares whole keys as text, and the first ten
    // characters are read back as the day.
    const key = [isoDate(loaded), shipment.from, shipment.transport, shipment.vehicle?.plate].join('|');
    departures.set(key, [...(departures.get(key) ?? []), shipment]);
  }
  // Numbers follow the sorted order, so the first departure is 000041000 and the next 000041001.
  // An added earlier departure moves all later numbers, and with them the optional fields of their
  // rows.
  return [...departures]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([key, carried], index) => ({
      number: String(41_000 + index).padStart(9, '0'),
      day: key.slice(0, 10),
      vehicle: carried[0]?.vehicle ?? null,
      shipments: carried,
    }));
}

/** The row of a departure, holding the parcels of the given shipments only. */
export function sendingRow({ number, vehicle }: Sending, shipments: readonly Shipment[]): WireRecord | null {
  // An empty list, or a first shipment that isn't loaded yet, gives null instead of a row.
  const [first] = shipments;
  const loaded = first && stageTime(first, 'loaded');
  if (!loaded) return null;
  // The remainders below work on this number: 000041007 becomes 41007, which leaves 7 when divided
  // by 41, so that row has ИДОтправления but no Номер.
  const serial = Number(number);
  const { from, transport, plannedArrival } = first;
  const sent = stageTime(first, 'sent');
  const arrived = stageTime(first, 'arrived');
  return {
    // The accounting system numbers a sending when its papers are ready.
    ...(serial % 41 !== 7 && { Номер: number }),
    ИДОтправления: `ОТ-${serial}`,
    Дата: timeText(loaded),
    ...(vehicle && { АвтомобильCMRНаименование: vehicle.fullName, ПломбаCMR: `QR${serial}7` }),
    AK: transport === 'ferry',
    ПунктОтправленияГородАэропорт: AIRPORTS[from],
    ПунктНазначенияГородАэропорт: AIRPORTS[otherCity(from)],
    Статус: stateText(currentStage(first), transport),
    ...(sent && { DateOtpr: timeText(sent) }),
    ...transitMetrics(serial, sent, arrived),
    ...(plannedArrival && { ДатаПрибытияПлан: midnightText(plannedArrival) }),
    ...(serial % 6 === 0 && { Комментарий: 'Догруз в Смоленске' }),
    Посылки: shipments.flatMap(parcelRows),
  };
}

/** The figures of the way, of which some sendings have only a part. */
function transitMetrics(serial: number, sent: Date | null, arrived: Date | null): WireRecord {
  if (!sent) return {};
  const start = { send_start_at_metric: timeText(sent) };
  // On the way but not arrived: 41001 leaves 1 when divided by 4 and gets no figures, while 41000
  // gets its start.
  if (!arrived) return serial % 4 === 1 ? {} : start;
  const ready = timeText(arrived);
  if (serial % 10 === 3) {
    // Hours take the place of the start time here: 216,000,000 ms between the two stages gives 60.
    return { in_transit_hours: (arrived.getTime() - sent.getTime()) / 3_600_000, first_ready_at_metric: ready };
  }
  if (serial % 10 === 5) return { ...start, first_ready_at_metric: '' };
  return serial % 10 === 7 ? { ...start, first_ready_at: ready } : { ...start, first_ready_at_metric: ready };
}

/** Weights come as texts with a comma. Only some parcels have an amount of their own. */
function parcelRows(shipment: Shipment): WireRecord[] {
  const { customer, sender, receiver } = shipment;
  // A parcel's weight, volume and price are the shipment's totals times its share, so 100 kg at a
  // share of 0.25 is written as 25 kg.
  return parcelsOf(shipment).map(({ id, name, consignment, share, goods }) => ({
    Посылка: id,
    ПосылкаНаименование: name,
    Перевозка: shipment.number,
    ЗаказчикНаименование: customer.name,
    ПолучательНаименование: receiver.name,
    ВесДляОтчета: amountText(shipment.weightKg * share),
    ОбъемДляОтчета: amountText(shipment.volumeM3 * share, 3),
    ПлатныйВес: amountText(shipment.chargedKg * share),
    ...(serialOf(shipment) % 4 === 0 && { Стоимость: Math.round(shipment.sum * share) }),
    Товары: goods.map((item) => ({
      ТМЦ: item.name,
      ИДОтправления: consignment,
      Количество: item.quantity,
      ТНВЭД: WOODEN.test(item.name) ? '4420909900' : CUSTOMS_CODES[sender.trade],
      ОбъявленнаяСтоимостьТовара: String(item.quantity * item.price),
    })),
  }));
}
