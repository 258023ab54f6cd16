import { isRecord, type WireRecord } from '@/lib/wire/record';

/** The capacity in which a company sees a shipment. */
export type CargoRole = 'Customer' | 'Sender' | 'Receiver';

/**
 * One shipment under the field names of the accounting system. Every field may be missing, amounts may come as texts
 * from a single-cargo answer, and fields not named here stay in the record.
 */
export interface Perevozka extends WireRecord {
  Number?: string;
  /** Received from the sender. */
  DatePrih?: string;
  /** Delivered or handed over. */
  DateVr?: string;
  /** Planned arrival at the destination terminal; dates up to 1901 are placeholders. */
  DateArrival?: string;
  DateDoc?: string;
  State?: string;
  /** Payment status of the shipment's invoice. */
  StateBill?: string;
  /** Number of packages. */
  Mest?: number | string;
  /** Chargeable weight, kg. */
  PW?: number | string;
  /** Actual weight, kg. */
  W?: number | string;
  /** Volume, m³. */
  Value?: number | string;
  /** Cost, roubles. */
  Sum?: number | string;
  Customer?: string;
  Sender?: string;
  Receiver?: string;
  INN?: string;
  SenderINN?: string;
  ReceiverINN?: string;
  CitySender?: string;
  CityReceiver?: string;
  /** Goes by ferry; read it with `hasFerryFlag`. */
  AK?: unknown;
  AutoReg?: string;
  AutoType?: string;
  /** The strongest role under which the row was loaded. */
  _role?: CargoRole;
  /** Every role under which the same shipment was loaded. */
  _roles?: CargoRole[];
}

/** Under one of these the back end may wrap the record of a single shipment. */
export const CONTAINER_KEYS = ['Response', 'Data', 'Result', 'result', 'data'];

const TELLING_FIELDS =
  `Number number Номер Mest mest Sender sender Customer customer Receiver receiver DatePrih datePrih
  State state CitySender CityReceiver W PW Sum sum`.split(/\s+/);

/** True when the value says at least one thing about a shipment. */
export function isCargoRow(value: unknown): value is Perevozka {
  return isRecord(value) && TELLING_FIELDS.some((field) => String(value[field] ?? '').trim() !== '');
}
