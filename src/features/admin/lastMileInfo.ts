import { asText, firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';

/** Who brings a shipment to its receiver; texts, empty where the record tells nothing. */
export interface LastMileInfo {
  /** Without the region. */
  autoReg: string;
  autoType: string;
  driver: string;
  driverTel: string;
}

const keys = (list: string): readonly string[] => list.split(/\s+/);

/** Under these a shipment keeps further records of its own. */
const NESTED_KEYS = keys(
  'Response Data Result result data items Items LastMile lastMile Lastmile LM Expedition Expeditor Экспедиция',
);
const PERSON_KEYS = keys('Driver Expeditor Экспедитор Водитель');
const VEHICLE_PLATE_KEYS = keys('LMAutoReg lmAutoReg LMAUTOReg AutoReg autoReg AutoREG');
const VEHICLE_TYPE_KEYS = keys(
  'LMAutoType lmAutoType AutoType autoType ТипТС Марка АвтомобильCMRНаименование Автомобиль',
);
const DRIVER_NAME_KEYS = keys(
  `LMDriver lmDriver Driver driver DriverFio DriverName DriverFIO ExpeditorFio Экспедитор Водитель ВодительФИО
  ВодительCMR ВодительCMRНаименование`,
);
const DRIVER_PHONE_KEYS = keys(
  `LMDriverTel lmDriverTel DriverTel driverTel DriverPhone driverPhone ExpeditorTel ExpeditorPhone ТелефонВодителя
  ТелефонЭкспедитора ТелефонВодителяCMR`,
);

const NON_PLATE_WORDS = new Set(['авто', 'auto', '—', '-', 'нет', 'n/a', 'жд', 'море']);

/** What stands before the region: "А123ВС/39" is "А123ВС". */
export function stripPlateRegion(text: string): string {
  return (text.split('/')[0] ?? '').trim();
}

export function isVehiclePlate(text: string): boolean {
  const plate = stripPlateRegion(text);
  return (
    plate.length >= 4 &&
    plate.length <= 15 &&
    /\d/.test(plate) &&
    /[a-zа-я]/i.test(plate) &&
    !NON_PLATE_WORDS.has(plate.toLowerCase())
  );
}

/** Reads vehicle and driver of a shipment; its own fields win over those of the records inside it. */
export function extractLastMileInfo(shipment: unknown): LastMileInfo {
  const records = searchedRecords(shipment);
  const plate = findText(records, VEHICLE_PLATE_KEYS);
  return {
    autoReg: isVehiclePlate(plate) ? stripPlateRegion(plate) : '',
    autoType: findText(records, VEHICLE_TYPE_KEYS),
    driver: findText(records, DRIVER_NAME_KEYS),
    driverTel: findText(records, DRIVER_PHONE_KEYS),
  };
}

/** Somebody is to bring the shipment to its receiver. */
export function hasLastMileAssignment(shipment: unknown): boolean {
  const { driver, autoReg } = extractLastMileInfo(shipment);
  return driver !== '' || autoReg !== '';
}

function searchedRecords(shipment: unknown): WireRecord[] {
  if (!isRecord(shipment)) return [];
  const records = [shipment];
  for (const key of [...NESTED_KEYS, ...PERSON_KEYS]) {
    const nested = shipment[key];
    if (Array.isArray(nested)) {
      records.push(...nested.filter((entry) => isRecord(entry) && !isStatusEntry(entry) && !isGoodsLine(entry)));
    } else if (isRecord(nested)) {
      records.push(nested);
    }
  }
  return records;
}

function findText(records: readonly WireRecord[], names: readonly string[]): string {
  for (const record of records) {
    for (const name of names) {
      const text = asText(record[name]);
      if (text) return text;
    }
  }
  return '';
}

/** A step of the status history has a stage and a date, and nobody who drives. */
function isStatusEntry(entry: WireRecord): boolean {
  return (
    asText(firstPresent(entry, ['Stage', 'stage', 'Status', 'status'])) !== '' &&
    asText(firstPresent(entry, ['Date', 'date'])) !== '' &&
    !['LMDriver', 'LMAutoReg', 'Driver', 'AutoReg'].some((name) => asText(entry[name]))
  );
}

function isGoodsLine(entry: WireRecord): boolean {
  return Boolean(firstPresent(entry, ['SKU', 'sku', 'Package', 'package', 'Quantity', 'Номенклатура', 'Штрихкод']));
}
