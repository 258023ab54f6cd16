import type { CityKey } from '@/lib/calculator/transportModes';
import type { CargoRole } from '@/lib/cargo/perevozka';
import type { WireRecord } from '@/lib/wire/record';
import { midnightText, timeText } from './calendar';
import { goodsPackages } from './packages';
import { currentStage, type Shipment, stageTime } from './shipments';
import { historyText, stateText } from './stages';

/** The accounting system spells one place in many ways. */
const PLACES: Record<CityKey, readonly string[]> = {
  moscow: ['Москва', 'WH_MSK', 'Московская область, Подольск', 'Москва', 'г. Химки'],
  kaliningrad: ['Калининград', 'WH_KGD', 'Калининградская область, Советск', 'Калининград', 'г. Гурьевск'],
};

const TERMINALS: Record<CityKey, { name: string; id: string }> = {
  moscow: { name: 'Терминал Москва', id: '6f2c1a70-39d4-4e0b-9a51-77a0c0de0077' },
  kaliningrad: { name: 'Терминал Калининград', id: '8b90e4d2-77c1-4f3e-8c26-39a0c0de0039' },
};

/**
 * Who brings cargo to the receivers of a city. The accounting system has their names as clerks wrote them: whole, with
 * initials, of two employees at once, of nobody on the staff, or not at all.
 */
const COURIERS: Record<CityKey, readonly WireRecord[]> = {
  kaliningrad: [
    { LMAutoReg: 'Е421КА39/39', LMAutoType: 'ГАЗель Next', LMDriver: 'Ершов Павел', LMDriverTel: '+7 (000) 000-21-39' },
    { LMAutoReg: 'О107ММ39/39', LMAutoType: 'Ford Transit', LMDriver: 'Белов К.О.', LMDriverTel: '+7 (000) 000-22-39' },
    { LMAutoReg: 'Н563ОР39/39', LMAutoType: 'Hyundai HD78', LMDriver: 'Кузнецов А.' },
    // He changes to the smaller one for the old town.
    { LMAutoReg: 'Р318УТ39/39', LMAutoType: 'Lada Largus', LMDriver: 'Ершов Павел', LMDriverTel: '+7 (000) 000-21-39' },
  ],
  moscow: [
    { LMAutoReg: 'Т640СВ77/77', LMAutoType: 'ГАЗель Next', LMDriver: 'Рыбин Глеб', LMDriverTel: '+7 (000) 000-23-77' },
    { LMAutoReg: 'С092ЕХ77/77', LMDriverTel: '+7 (000) 000-24-77' },
  ],
};

export function serialOf(shipment: Shipment): number {
  return Number(shipment.number);
}

export function placeName(shipment: Shipment, side: 'from' | 'to'): string {
  const names = PLACES[side === 'from' ? shipment.from : otherCity(shipment.from)];
  return names[(serialOf(shipment) + (side === 'from' ? 0 : 2)) % names.length] ?? '';
}

export function otherCity(city: CityKey): CityKey {
  return city === 'moscow' ? 'kaliningrad' : 'moscow';
}

/** "1 234,50" with a no-break blank, as the accounting system writes amounts for people. */
export function amountText(value: number, fraction = 2): string {
  const [whole = '', rest] = value.toFixed(fraction).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, '\u00a0');
  return rest ? `${grouped},${rest}` : grouped;
}

function amount(value: number, asText: boolean, fraction: number): number | string {
  return asText ? amountText(value, fraction) : value;
}

function moneyFields(shipment: Shipment, asText: boolean): WireRecord {
  const { bill, sum } = shipment;
  // What is weighed has its price, billed or not.
  if (!bill) return { Sum: stageTime(shipment, 'measured') ? amount(sum, asText, 2) : 0 };
  const paid = Math.round(sum * bill.paidShare);
  return {
    Sum: amount(sum, asText, 2),
    ...(paid > 0 && { Sum_paid: amount(paid, asText, 2) }),
    StateBill: bill.state,
    BillNum: bill.number,
    ...(stageTime(shipment, 'sent') && { UPD: updNumber(shipment) }),
  };
}

export function updNumber(shipment: Shipment): string {
  return `0000-${String(serialOf(shipment) - 87_000).padStart(6, '0')}`;
}

export function orderNumber(shipment: Shipment): string {
  return String(serialOf(shipment) - 96_000).padStart(9, '0');
}

/** Some drivers take photos where they fetch the cargo. */
export function hasPickupPhotos(shipment: Shipment): boolean {
  return shipment.collected && stageTime(shipment, 'received') !== null && serialOf(shipment) % 4 === 1;
}

function courierOf(shipment: Shipment): WireRecord | undefined {
  if (shipment.selfPickup || !stageTime(shipment, 'delivering')) return undefined;
  const couriers = COURIERS[otherCity(shipment.from)];
  // The first one brings most of it.
  const place = Math.max(0, (serialOf(shipment) % 9) - 5);
  return couriers[place % couriers.length];
}

function statusHistory(transport: Shipment['transport'], stages: Shipment['stages']): WireRecord[] {
  return stages.map(({ key, at }) => ({ Stage: historyText(key, transport), Date: timeText(at) }));
}

/** The row for the console, which also sees how those went that a courier brings. */
export function consoleCargoRow(shipment: Shipment, role: CargoRole): WireRecord {
  const row = cargoRow(shipment, role);
  return courierOf(shipment) ? { ...row, Statuses: statusHistory(shipment.transport, shipment.stages) } : row;
}

/** The row of a shipment. Who only sends or receives it sees no money. */
export function cargoRow(shipment: Shipment, role: CargoRole): WireRecord {
  const serial = serialOf(shipment);
  // Some rows have their amounts as texts.
  const asText = serial % 7 === 0;
  const { customer, sender, receiver, from, transport, collected, selfPickup, vehicle } = shipment;
  const received = stageTime(shipment, 'received');
  const delivered = stageTime(shipment, 'delivered');
  const terminal = TERMINALS[otherCity(from)];
  return {
    Number: shipment.number,
    ...(received && { DatePrih: midnightText(received) }),
    ...(delivered && { DateVr: midnightText(delivered) }),
    DateArrival:
      shipment.plannedArrival && stageTime(shipment, 'sent')
        ? midnightText(shipment.plannedArrival)
        : '0001-01-01T00:00:00',
    State: stateText(currentStage(shipment), transport),
    Mest: shipment.places,
    PW: amount(shipment.chargedKg, asText, 1),
    W: amount(shipment.weightKg, asText, 1),
    Value: amount(shipment.volumeM3, asText, 2),
    Customer: customer.name,
    Sender: sender.name,
    Receiver: receiver.name,
    INN: customer.inn,
    SenderINN: sender.inn,
    ReceiverINN: receiver.inn,
    CitySender: placeName(shipment, 'from'),
    CityReceiver: placeName(shipment, 'to'),
    AK: transport === 'ferry',
    PZV_Sender: collected ? `Адрес отправителя, ${placeName(shipment, 'from')}` : TERMINALS[from].name,
    PZV_Receiver: selfPickup ? terminal.name : `Адрес получателя, ${placeName(shipment, 'to')}`,
    ...(selfPickup && { PZV_Receiver_Id: terminal.id }),
    ZayavkaNumber: orderNumber(shipment),
    ...(serial % 3 === 0 && { Order: `ЗК-${serial % 1000}` }),
    ...(vehicle && { AutoReg: vehicle.plate }),
    ...courierOf(shipment),
    ...(collected && { PickupNumber: `ZB-${serial % 100_000}` }),
    ...(hasPickupPhotos(shipment) && { pickupHasDriverPhotos: true }),
    ...(role === 'Customer' && moneyFields(shipment, asText)),
    ...(role === 'Customer' && collected && { PickupCost: 900 + (serial % 8) * 150 }),
    ...shipment.row,
    ...(role === 'Receiver' && shipment.receiverRow),
  };
}

/** The row with what only the request for one shipment answers: history, packages, vehicle and driver. */
export function cargoDetail(shipment: Shipment, role: CargoRole): WireRecord {
  const { historyForStaffOnly, stages, transport, vehicle } = shipment;
  return {
    ...cargoTracking(shipment),
    ...cargoRow(shipment, role),
    ...(historyForStaffOnly && { Statuses: statusHistory(transport, stages.slice(0, 1)) }),
    ...(vehicle?.driver && { Driver: vehicle.driver, DriverTel: vehicle.phone }),
  };
}

/** What everybody may learn who knows the number: nothing of customers, money and people. */
export function cargoTracking(shipment: Shipment): WireRecord {
  const { number, places, sender, stages, transport, vehicle } = shipment;
  return {
    Number: number,
    State: stateText(currentStage(shipment), transport),
    Statuses: statusHistory(transport, stages),
    ...(stageTime(shipment, 'received') && { Packages: goodsPackages(sender, serialOf(shipment), places) }),
    ...(vehicle && { AutoReg: vehicle.plate, AutoType: vehicle.type }),
  };
}
