/*
 * Checks the draft of the pickup job form by feeding it small stored jobs and comparing the data
 * and place states that come out. Drafts begin in startJobDraft, from a blank job, a stored job or
 * a copy, and then pass through the functions that answer a change of address, customer, sender or
 * city. Each of those returns a draft, so the tests chain them and look at data and addressState
 * together, because an edit of one has to reach the other without losing stored values.
 */
import { expect, test } from 'vitest';
import { getCalcWarehouse } from '@/lib/calculator/warehouses';
import { BLANK_PICKUP_PLACE, EMPTY_PICKUP_JOB_DATA } from '@/lib/pickup/jobData';
import type { PickupJob, PickupJobData } from '@/lib/pickup/records';
import type { WireRecord } from '@/lib/wire/record';
import { pickupJob } from '@/testing/pickupJob';
import {
  draftInCity,
  type JobFormStart,
  type PickupJobDraft,
  startJobDraft,
  withAddressChange,
  withCustomer,
  withSenderDefaults,
  withUnloadChange,
} from './jobDraft';
import { emptyPickupAddressState, withPickedContact } from './placeStates';

const START: JobFormStart = { city: 'moscow', date: '2026-03-18' };
const CONTACT = { name: 'Пётр', phone: '+7 (900) 111-11-11', extension: '', purpose: 'Звонки' };

/**
 * Opens a stored job, so the draft has no takenOver and its times are later compared with those of
 * a blank job.
 */
const editing = (data: Partial<PickupJobData>) => startJobDraft({ ...START, job: pickupJob({}, data) });
/** What people do in the address block. */
const type = (draft: PickupJobDraft, fields: object) =>
  withAddressChange(draft, (old) => ({ ...old, addressKind: 'custom', ...fields }));

test('a blank job goes to the warehouse of the city; a copy takes over all but the day', () => {
  const { point, fullAddress } = getCalcWarehouse('moscow');
  expect(startJobDraft(START).data).toMatchObject({
    defaultPlaceAddress: fullAddress,
    defaultPlaceLatitude: point.lat,
    defaultPlaceMode: 'point',
    serviceMinutes: 20,
    contacts: [{ name: '', phone: '', purpose: 'Звонки' }],
  });
  // The day comes from START and not from the copied job. The order number survives here because
  // the job's status does not say that the cargo was fetched.
  const copy = startJobDraft({ ...START, copyFrom: pickupJob({}, { address: 'Лесная, 5', zayavkaNumber: '12' }) });
  expect(copy).toMatchObject({ day: '2026-03-18', data: { address: 'Лесная, 5', zayavkaNumber: '12' } });
});

// Papers are dropped only when the status is picked_up or deposited and no places are left. With
// five planned places, actual_places 5 leaves none, while 3 leaves two that still belong to the
// old order. The last row keeps its papers through its status alone.
test.each<[string, Partial<PickupJob>, boolean]>([
  ['all was taken', { status: 'picked_up', actual_places: 5 }, false],
  ['all is in the warehouse', { status: 'deposited', actual_places: 5 }, false],
  ['two places were left', { status: 'partial', actual_places: 3 }, true],
  ['two were left, the others are in the warehouse', { status: 'deposited', actual_places: 3 }, true],
  ['nothing was taken', { status: 'problem' }, true],
])('a copy is billed for an order of its own, or for cargo that was left: %s', (_, fields, isForRest) => {
  const papers = { zayavkaNumber: '12', cargoNumber: '34', documents: [{ number: 'СЧ-1', date: '' }] };
  const agreed = { issueCustomerBill: true, customerBillMode: 'manual', priceRub: 3500.5 } as const;
  const copyFrom = pickupJob(fields, { places: [{ ...BLANK_PICKUP_PLACE, count: 5 }], ...papers, ...agreed });
  const none = { zayavkaNumber: '', cargoNumber: '', documents: [] };
  // The billing terms are expected in both cases: only the order number, cargo number and
  // documents depend on what was left.
  expect(startJobDraft({ ...START, copyFrom }).data).toMatchObject({ ...agreed, ...(isForRest ? papers : none) });
});

test.each<[string, Partial<PickupJobData>]>([
  ['an address with typed coordinates', { address: 'Лесная, 5', latitude: 55.1, longitude: 37.1 }],
  ['coordinates without an address', { latitude: 55.1, longitude: 37.1 }],
  ['a pickup at a warehouse', { address: 'Склад, 1', deliveryMode: 'point', pvzRef: 'a' }],
  ['a place to unload at that no map knows', { defaultPlaceAddress: 'Ангар 3', defaultPlaceMode: 'point' }],
])('opening a job changes nothing of it: %s', (_, data) => {
  const unload = { defaultPlaceAddress: 'Ангар 1', defaultPlaceLatitude: 55, defaultPlaceLongitude: 37 };
  // A job without an address to unload at is given the warehouse on opening, which would change
  // its data. The first three rows therefore get an unloading place, and the last brings its own.
  const stored = { ...(data.defaultPlaceAddress ? {} : unload), ...data };
  expect(editing(stored).data).toEqual({ ...EMPTY_PICKUP_JOB_DATA, ...stored });
});

test('loading minutes that somebody has emptied stay empty', () => {
  // Taking serviceMinutes out leaves data without that key, as in a job whose field was emptied.
  // An opened job is used as stored, whereas a copy goes through normalizePickupJobData, which
  // puts the default back.
  const { serviceMinutes, ...data } = EMPTY_PICKUP_JOB_DATA;
  const job = pickupJob({ data });
  expect(startJobDraft({ ...START, job }).data.serviceMinutes).toBeUndefined();
  expect(startJobDraft({ ...START, copyFrom: job }).data.serviceMinutes).toBe(serviceMinutes);
});

test('the form shows an address without a pickup point as a typed one, also that of a pickup at a warehouse', () => {
  expect(editing({ address: 'Лесная, 5' }).addressState).toMatchObject({ addressKind: 'custom', query: 'Лесная, 5' });
  expect(editing({ address: 'Лесная, 5', pvzRef: 'a' }).addressState).toMatchObject({ addressKind: 'pvz' });
  const draft = editing({ address: 'Склад, 1', latitude: 55, longitude: 37, deliveryMode: 'point' });
  expect(draft.addressState).toMatchObject({ deliveryMode: 'courier', addressKind: 'custom', query: 'Склад, 1' });
  // Typing a phone rewrites all address fields from the state, so the warehouse address and its
  // latitude must survive the way through addr and back.
  expect(type(draft, { phone: '+7 (900)' }).data).toMatchObject({ address: 'Склад, 1', latitude: 55 });
});

test('a changed address replaces the coordinates, and names the first contact', () => {
  let draft = editing({ address: 'Лесная, 5', latitude: 55.1, longitude: 37.1, contacts: [] });
  // With addr null the address comes from the trimmed query and the coordinates become null. The
  // job has no contacts, so a blank one is filled in, which brings the purpose.
  draft = type(draft, { query: ' Полевая, 2 ', addr: null, phone: CONTACT.phone, contactName: 'Пётр' });
  expect(draft.data).toMatchObject({ address: 'Полевая, 2', latitude: null, contacts: [CONTACT] });

  // An emptied field takes nothing away, and a number corrected in the contact's own row stays.
  draft = type(draft, { contactName: '' });
  const [contact] = draft.data.contacts;
  expect(contact?.name).toBe('Пётр');
  // Changes only the contact row and leaves the phone in addressState as it was. The next address
  // edit finds that phone the same as before and the row's phone not empty, so 222 is not
  // overwritten.
  draft = { ...draft, data: { ...draft.data, contacts: [{ ...CONTACT, phone: '222' }] } };
  expect(type(draft, { query: 'Полевая, 4' }).data.contacts).toEqual([{ ...CONTACT, phone: '222' }]);
});

test('another customer has other pickup points, and a typed address stays', () => {
  const other = { customerInn: '2', customerName: 'Другой' };
  const point = { address: 'Лесная, 5', latitude: 55, longitude: 37, pvzRef: 'a' };
  const unload = { defaultPlaceAddress: 'Полевая, 2', defaultPlaceMode: 'courier', defaultPlacePvzRef: 'b' } as const;
  const draft = editing({ customerInn: '1', ...point, ...unload });
  // The same INN with another name only renames the customer; both pickup points stay.
  expect(withCustomer(draft, { customerInn: '1', customerName: 'Тот же' }).data).toMatchObject({ ...point, ...unload });
  expect(withCustomer(draft, other)).toMatchObject({
    data: { ...other, address: '', latitude: null, pvzRef: '', defaultPlaceMode: 'point', defaultPlacePvzRef: '' },
    addressState: { pvzRef: '', query: '' },
  });
  const typed = editing({ customerInn: '1', address: 'Лесная, 5', defaultPlaceAddress: 'Ангар 3' });
  expect(withCustomer(typed, other).data).toMatchObject({ address: 'Лесная, 5', defaultPlaceAddress: 'Ангар 3' });
  // Another place than the warehouse was asked for, and its point can be chosen only now.
  const unchosen = withUnloadChange(startJobDraft(START), emptyPickupAddressState('moscow'));
  // An empty courier place has neither pvzRef nor query, so it does not count as a point of the
  // old customer. Otherwise the change of customer would send the unloading place back to the
  // warehouse.
  expect(withCustomer(unchosen, other).defaultPlaceState).toMatchObject({ deliveryMode: 'courier', query: '' });
});

test('an earlier pickup brings its address, contacts and instructions, and leaves the place to unload at', () => {
  const draft = withUnloadChange(startJobDraft(START), (old) => ({
    ...old,
    deliveryMode: 'courier',
    addr: null,
    query: 'Ангар 3',
  }));
  const earlier = {
    address: 'Лесная, 5',
    latitude: 55.1,
    longitude: 37.1,
    deliveryMode: 'courier',
    addressKind: 'pvz',
    pvzRef: 'a',
    contacts: [CONTACT],
    instructions: 'Въезд со двора',
    defaultPlaceAddress: 'Другой склад',
  };
  // The earlier job's pvzRef is cleared and its address becomes a typed one, while addr is rebuilt
  // from the coordinates. Fields that begin with defaultPlace are skipped, so the unloading place
  // typed before stays.
  expect(withSenderDefaults(draft, earlier, 'moscow')).toMatchObject({
    day: '2026-03-18',
    data: {
      address: 'Лесная, 5',
      addressKind: 'custom',
      pvzRef: '',
      contacts: [CONTACT],
      defaultPlaceAddress: 'Ангар 3',
    },
    addressState: { addr: { fullAddress: 'Лесная, 5' }, addressKind: 'custom', phone: CONTACT.phone },
    siteInstructions: { note: 'Въезд со двора' },
  });
});

test('an earlier pickup leaves the times that somebody has typed', () => {
  const first = { windowFrom: '09:00', windowTo: '12:00', serviceMinutes: 40 };
  const second = { windowFrom: '15:00', windowTo: '18:00', serviceMinutes: 10 };
  // Applies the earlier pickups one after another, as when the sender is chosen more than once;
  // each step compares the times with what the previous one took over.
  const take = (draft: PickupJobDraft, ...earlier: WireRecord[]) =>
    earlier.reduce((old: PickupJobDraft, fields) => withSenderDefaults(old, fields, 'moscow'), draft).data;
  const typed = (fields: Partial<PickupJobData>): PickupJobDraft => {
    const draft = startJobDraft(START);
    return { ...draft, data: { ...draft.data, ...fields } };
  };
  expect(take(typed({}), first)).toMatchObject(first);
  // The first pickup's times are remembered in takenOver, so they do not count as typed and the
  // second may replace them.
  expect(take(typed({}), first, second)).toMatchObject(second);
  // A typed end keeps the whole window: taking 15:00 from the second pickup beside 13:00 would end
  // the window before it begins. The minutes are judged separately and become 10.
  expect(take(typed({ windowTo: '13:00' }), first, second)).toMatchObject({
    windowFrom: '10:00',
    windowTo: '13:00',
    serviceMinutes: 10,
  });
  expect(take(typed({ serviceMinutes: 90 }), first)).toMatchObject({ ...first, serviceMinutes: 90 });
  // A job's own times were agreed on, those of a copy for another day.
  expect(take(editing(first), second)).toMatchObject(first);
  expect(take(startJobDraft({ ...START, copyFrom: pickupJob({}, first) }), second)).toMatchObject(second);
});

test('a contact of the directory takes the first empty row, or a new one', () => {
  // A name of spaces and a phone without a digit still make an empty row, so a lone plus sign does
  // not block it.
  const empty = { ...CONTACT, name: ' ', phone: '+' };
  expect(withPickedContact([{ ...CONTACT, name: 'Анна' }, empty], CONTACT)).toEqual([
    { ...CONTACT, name: 'Анна' },
    CONTACT,
  ]);
  // Contacts are not compared with those already there, so picking the same one twice gives two
  // rows.
  expect(withPickedContact([CONTACT], CONTACT)).toEqual([CONTACT, CONTACT]);
});

test('in another city the places are looked for there, and keep the job as it is', () => {
  // The coordinates have no address, so the address block is empty while the data hold 55.1.
  // Moving to another city must not write that empty block back. The unloading place has a query,
  // which keeps it from being swapped for the new city's warehouse.
  const draft = editing({ latitude: 55.1, longitude: 37.1, defaultPlaceAddress: 'Ангар 3' });
  const moved = draftInCity(draft, 'kaliningrad');
  expect(moved).toMatchObject({
    data: { latitude: 55.1, defaultPlaceAddress: 'Ангар 3' },
    addressState: { city: 'kaliningrad' },
    defaultPlaceState: { city: 'kaliningrad', query: 'Ангар 3' },
  });
  // When both places are already in the city, the very same object comes back, not an equal copy.
  expect(draftInCity(moved, 'kaliningrad')).toBe(moved);
});
