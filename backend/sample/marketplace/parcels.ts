import { longCargoNumber, normalizeMarketplaceCargoNumber } from '@/lib/cargo/cargoNumber';
import type { WireRecord } from '@/lib/wire/record';
import { russianDay, shiftDay, timeText } from '../calendar';
import { serialOf } from '../cargoRow';
import { COMPANIES } from '../companies';
import { type Shipment, stageTime } from '../shipments';
import { SPECIAL_CARGO } from '../specialShipments';
import type { Inventory, Parcel } from './records';

/** What the partner notes of a parcel, so many days after the carrier received it, and where the summary shows it. */
const ROAD = [
  { days: 0, title: 'Получена информация', column: 'lvDataInfo' },
  { days: 1, title: 'Упаковано', column: 'lvDataUpakovano' },
  { days: 2, title: 'Консолидировано', column: 'lvDataKonsolidirovano' },
  { days: 5, title: 'Отправлена', column: 'lvDataUletelo' },
  { days: 9, title: 'К вручению', column: 'lvDataKVrucheniyu' },
  { days: 11, title: 'Доставлена', column: 'lvDataDostavleno' },
] as const;
/** Each warehouse of the partner has its own words. */
const CONSOLIDATIONS = ['Консолидировано', 'Консолидация в Подольске', 'Ожидает консолидации'];

/** Boxes of one inventory leave with so many shipments, of which others lie between. */
const SHIPMENTS_OF_INVENTORY = 15;
const SHIPMENT_STEP = 2;

/** The parcels by the barcodes of their boxes. Those of the last days wait for a shipment and have none. */
export function buildParcels(inventories: readonly Inventory[], shipments: readonly Shipment[]): Map<string, Parcel> {
  const own = shipments.filter(({ customer }) => customer === COMPANIES.yantar);
  const received = own.flatMap((shipment) => {
    const at = stageTime(shipment, 'received');
    return at ? { shipment, at } : [];
  });
  const announced = own.find(({ number }) => number === SPECIAL_CARGO.announced);
  const parcels = new Map<string, Parcel>();
  for (const { createdAt, lines } of inventories) {
    const first = received.findIndex(({ at }) => at >= createdAt);
    const boxes = [...new Set(lines.map((line) => line.boxShk))];
    for (const [index, box] of boxes.entries()) {
      const next = first < 0 ? undefined : received[first + (index % SHIPMENTS_OF_INVENTORY) * SHIPMENT_STEP];
      // The first box of all is still to be fetched: its shipment has no acceptance act.
      const shipment = parcels.size === 0 ? announced : next?.shipment;
      if (shipment) parcels.set(box, { shipment, isHandedOver: index % 7 !== 5 });
    }
  }
  return parcels;
}

/** The carrier's shipment as the partner writes it. */
export function partnerNumber({ number }: Shipment): string {
  return Number(number) % 5 === 0 ? longCargoNumber(number) : number;
}

/** What the partner knows at that moment, the earliest first. */
export function partnerSteps(shipment: Shipment, now: Date): { title: string; date: string }[] {
  return stepsUntil(shipment, now).map(({ title, at }) => ({ title, date: timeText(at) }));
}

function stepsUntil(shipment: Shipment, now: Date) {
  const received = stageTime(shipment, 'received');
  if (!received) return [];
  const serial = serialOf(shipment);
  return ROAD.map(({ days, title, column }) => ({
    column,
    title: column === 'lvDataKonsolidirovano' ? (CONSOLIDATIONS[serial % CONSOLIDATIONS.length] ?? title) : title,
    at: days === 0 ? received : shiftDay(received, days, 8 + (serial % 10), serial % 60),
  })).filter(({ at }) => at <= now);
}

/** The columns that the workbook of the logistics fills. Clerks leave the zeros of a number out. */
export function logisticsColumns({ shipment, isHandedOver }: Parcel, now: Date): WireRecord {
  if (!isHandedOver) return {};
  const steps = stepsUntil(shipment, now);
  const serial = serialOf(shipment);
  return {
    lvPerevozkaNasha: serial % 2 ? String(serial) : normalizeMarketplaceCargoNumber(serial),
    lvOtpavkaAp: `АП-${serial % 1000}`,
    lvOtchetDostavki: steps.length === ROAD.length ? 'Вручено' : '',
    ...Object.fromEntries(steps.map(({ column, at }) => [column, russianDay(at)])),
  };
}
