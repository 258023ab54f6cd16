/*
 * Turns loosely typed job data into a complete PickupJobData in two ways. normalizePickupJobData
 * builds every field anew from whatever it is given: texts are clipped, unusable values give way
 * to defaults, and unknown fields are left behind. withEveryField checks nothing; it lays the
 * given fields over defaults and keeps blank what the stored job does not state. Both meet in
 * EMPTY_PICKUP_JOB_DATA, which is the normalized form of an empty object and the lowest layer of
 * withEveryField.
 */
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { clipText } from './inputRules';
import type { PickupContact, PickupJobData, PickupPlace } from './records';
import { fitSiteInstructions } from './siteInstructions';

export const BLANK_PICKUP_CONTACT: PickupContact = { name: '', phone: '', extension: '', purpose: 'Звонки' };
export const BLANK_PICKUP_PLACE: PickupPlace = { kind: '', count: 1, lengthCm: null, widthCm: null, heightCm: null };

const MAX_CONTACTS = 10;
/**
 * Goes to fitSiteInstructions, not to clipText: the checklist stands at the end of the text, where
 * a plain cut would destroy it.
 */
const MAX_INSTRUCTIONS = 3000;

/** Any stored job's data as a form can edit it: every field there, nothing longer than the back end takes. */
export function normalizePickupJobData(source: object): PickupJobData {
  const data: WireRecord = { ...source };
  // A max left out arrives in clipText as undefined and so triggers its default of 1000
  // characters, as for address.
  const text = (field: keyof PickupJobData, max?: number) => clipText(data[field], max);
  // Blank texts fall back through ||, so a windowFrom of blanks becomes "10:00". Times and dates
  // are only cut to length here; their format is not checked.
  return {
    customerInn: text('customerInn', 20),
    customerName: text('customerName', 300),
    senderInn: text('senderInn', 20),
    senderName: text('senderName', 300),
    address: text('address'),
    latitude: numberOrNull(data.latitude),
    longitude: numberOrNull(data.longitude),
    directionsUrl: text('directionsUrl', 2000),
    instructions: fitSiteInstructions(
      typeof data.instructions === 'string' ? data.instructions.trim() : '',
      MAX_INSTRUCTIONS,
    ),
    deliveryMode: data.deliveryMode === 'point' ? 'point' : 'courier',
    addressKind: data.addressKind === 'custom' ? 'custom' : 'pvz',
    pvzRef: text('pvzRef', 80),
    defaultPlaceAddress: text('defaultPlaceAddress'),
    defaultPlaceLatitude: numberOrNull(data.defaultPlaceLatitude),
    defaultPlaceLongitude: numberOrNull(data.defaultPlaceLongitude),
    defaultPlaceMode: data.defaultPlaceMode === 'courier' ? 'courier' : 'point',
    defaultPlaceKind: data.defaultPlaceKind === 'custom' ? 'custom' : 'pvz',
    defaultPlacePvzRef: text('defaultPlacePvzRef', 80),
    contacts: listOf(data.contacts, readContact, BLANK_PICKUP_CONTACT).slice(0, MAX_CONTACTS),
    documents: records(data.documents).map(({ number, date }) => ({
      number: clipText(number, 150),
      date: clipText(date, 10),
    })),
    places: listOf(data.places, readPlace, BLANK_PICKUP_PLACE),
    weightKg: numberOrNull(data.weightKg),
    volumeM3: numberOrNull(data.volumeM3),
    windowFrom: text('windowFrom', 5) || '10:00',
    windowTo: text('windowTo', 5) || '17:00',
    warehouseHours: text('warehouseHours'),
    serviceMinutes: positive(data.serviceMinutes) ?? 20,
    zayavkaNumber: text('zayavkaNumber', 100),
    cargoNumber: text('cargoNumber', 100),
    priceRub: numberOrNull(data.priceRub),
    payment: text('payment', 100) || 'Не указано',
    mkadKm: numberOrNull(data.mkadKm),
    issueCustomerBill: data.issueCustomerBill === true,
    customerBillMode: oneOf(data.customerBillMode, ['auto', 'manual']),
    requirements: text('requirements'),
    note: text('note', 3000),
    scheduleMode: oneOf(data.scheduleMode, ['once', 'periodic']),
    schedulePattern: oneOf(data.schedulePattern, ['weekdays', 'dates']),
    scheduleGroupId: text('scheduleGroupId', 80),
    scheduleWeekdays: text('scheduleWeekdays'),
    scheduleUntil: text('scheduleUntil', 10),
    scheduleDates: text('scheduleDates'),
  };
}

/**
 * Anything but an array counts as no rows, and entries that are no records are dropped, so
 * readContact and readPlace can take a row apart without checking it.
 */
const records = (value: unknown): WireRecord[] => (Array.isArray(value) ? value.filter(isRecord) : []);

/** Never empty: a form has at least one line to fill in. */
function listOf<Entry>(value: unknown, read: (row: WireRecord) => Entry, blank: Entry): Entry[] {
  const entries = records(value).map(read);
  // The blank is copied, because handing out the shared constant would let an edit of one form's
  // line show up in every later blank.
  return entries.length > 0 ? entries : [{ ...blank }];
}

function readContact({ name, phone, extension, purpose }: WireRecord): PickupContact {
  return {
    name: clipText(name, 150),
    phone: clipText(phone, 60),
    extension: clipText(extension, 30),
    purpose: clipText(purpose, 100) || BLANK_PICKUP_CONTACT.purpose,
  };
}

/**
 * A count of 0 becomes 1, while a length of 0 stays 0: only the count has to be positive.
 */
function readPlace({ kind, count, lengthCm, widthCm, heightCm }: WireRecord): PickupPlace {
  return {
    kind: clipText(kind, 100),
    count: positive(count) ?? 1,
    lengthCm: numberOrNull(lengthCm),
    widthCm: numberOrNull(widthCm),
    heightCm: numberOrNull(heightCm),
  };
}

/**
 * Numbers typed as text are not parsed: "12" gives null. This helper and the other const ones must
 * stay above EMPTY_PICKUP_JOB_DATA, which runs the normalizer while the module loads.
 */
const numberOrNull = (value: unknown): number | null => (typeof value === 'number' ? value : null);
/**
 * Zero, negative numbers and NaN give null, so that ?? in the callers can put the default: -5
 * service minutes become 20.
 */
const positive = (value: unknown): number | null => (typeof value === 'number' && value > 0 ? value : null);

/**
 * Gives back the entry of the list, not the input, which makes the type right without a cast;
 * "later" is in no list and becomes "".
 */
function oneOf<Value extends string>(value: unknown, allowed: readonly Value[]): Value | '' {
  return allowed.find((known) => known === value) ?? '';
}

/** The start of a blank job. */
export const EMPTY_PICKUP_JOB_DATA: PickupJobData = normalizePickupJobData({});

/** Of a stored job nobody knows more than it says: what a blank one begins with would go back as if it had been agreed. */
const NOTHING_SAID = {
  contacts: [],
  places: [],
  windowFrom: '',
  windowTo: '',
  serviceMinutes: undefined,
  payment: '',
} satisfies Partial<PickupJobData>;

/** Older jobs lack the younger fields. */
export function withEveryField(data: Partial<PickupJobData>): PickupJobData {
  // Later spreads win, so the order matters: windowFrom is "10:00" in the first, "" after the
  // second, and the job's own value if it has one. In the same way the explicit undefined of
  // serviceMinutes wipes out the 20.
  return { ...EMPTY_PICKUP_JOB_DATA, ...NOTHING_SAID, ...data };
}
