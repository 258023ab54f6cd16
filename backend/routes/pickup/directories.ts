/*
 * Answers lookups for the pickup form and keeps the directory of drivers and vehicles. Senders
 * have no records of their own here: their contacts and defaults are gathered from earlier jobs,
 * read newest first so that the latest details win when duplicates are dropped. Changes to a
 * driver or vehicle pass the check of kind and, for an existing record, of version before the
 * store is touched, and each one leaves an event in the pickup journal.
 */
import { loginKey } from '@/lib/accounts/loginKey';
import { assertPickupInput, clipText } from '@/lib/pickup/inputRules';
import type { PickupContact, PickupJobData } from '@/lib/pickup/records';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { comparableText } from '@/lib/wire/searchText';
import { noteEvent } from '../../sample/pickup/changes';
import type { StoredResource } from '../../sample/pickup/records';
import { DONE, noteOf, type PickupAction, type PickupCommand, requireVersion } from './command';
import { readCity } from './reads';

const MOST_FOUND = 20;

/** What stays the same from one pickup at a sender's to the next. */
const SENDER_FIELDS = [
  'address',
  'latitude',
  'longitude',
  'directionsUrl',
  'instructions',
  'contacts',
  'warehouseHours',
  'windowFrom',
  'windowTo',
  'serviceMinutes',
] as const satisfies readonly (keyof PickupJobData)[];

/**
 * Each word of the query has to occur somewhere in the joined fields, in whatever order and also
 * inside a longer word. One word may hit the name and another the phone. An empty query has no
 * words, so it matches everything and a lookup without text lists the first entries.
 */
function matches(text: string, ...fields: readonly string[]): boolean {
  const words = comparableText(text).split(' ').filter(Boolean);
  const all = comparableText(fields.join(' '));
  return words.every((word) => all.includes(word));
}

/** Of all jobs of a sender, the newest first. */
function jobsOfSender({ pickup }: PickupCommand, inn: unknown): PickupJobData[] {
  // Without an INN the answer is empty. Otherwise jobs whose sender has no INN would count as one
  // sender's.
  const wanted = asText(inn);
  return pickup.jobs.newestFirst().flatMap(({ data }) => (wanted && data.senderInn === wanted ? [data] : []));
}

/** One for each key, the first one. */
function distinct<Entry>(entries: readonly Entry[], keyOf: (entry: Entry) => string): Entry[] {
  // A Map keeps the order of insertion, so entries with the keys A, B, A come out as the first A
  // and then B. Callers pass newest first and thereby keep the most recent one.
  const byKey = new Map<string, Entry>();
  for (const entry of entries) if (!byKey.has(keyOf(entry))) byKey.set(keyOf(entry), entry);
  return [...byKey.values()];
}

/**
 * Contacts without a phone are dropped, and the same phone with another extension counts as
 * another contact. The id is just the place in this answer, numbered from 1 after filtering, so it
 * can differ for another q and must not be stored as a reference.
 */
function senderContacts(command: PickupCommand): (PickupContact & { id: string })[] {
  const { sender_inn, q } = command.fields;
  const contacts = jobsOfSender(command, sender_inn).flatMap((data) => data.contacts);
  return distinct(
    contacts.filter(({ name, phone }) => phone && matches(asText(q), name, phone)),
    ({ phone, extension }) => `${phone} ${extension}`,
  ).map((contact, index) => ({ id: String(index + 1), ...contact }));
}

/** What a record of the directory says about itself, without anything else that came along. */
function readResourceData(value: unknown, isDriver: boolean): Record<string, string> {
  assertPickupInput(isRecord(value), 'Заполните карточку');
  // Values are turned into clipped text. The defaults stand before the spread, so what was sent
  // replaces them; the driver's login stands after it, so the form made by loginKey replaces the
  // typed one.
  const data = Object.fromEntries(Object.entries(value).map(([field, text]) => [field, clipText(text)]));
  if (!isDriver) return { type: 'own', lift: 'Нет', ...data };
  const login = loginKey(data.login ?? '');
  assertPickupInput(login, 'Укажите логин водителя');
  return { type: 'own', ...data, login };
}

/** The depots are the carrier's own terminals: nobody edits them here. */
function readKind({ kind }: WireRecord): 'driver' | 'vehicle' {
  assertPickupInput(kind === 'driver' || kind === 'vehicle', 'В справочнике меняются водители и автомобили');
  return kind;
}

function noteResource(command: PickupCommand, resource: StoredResource): void {
  const { city, name } = resource;
  // A directory record belongs to no day, so the event gets the current one from the sample's
  // clock, as the UTC date that toISOString writes.
  const date = command.sample.clock().toISOString().slice(0, 10);
  noteEvent(command.pickup, { city, date, route_id: null }, noteOf(command, { note: name }));
}

function seenResource({ pickup, fields }: PickupCommand): StoredResource {
  const resource = pickup.resources.find(fields.id);
  // An id that belongs to the other kind is reported as not found, so a vehicle can't be changed
  // or deleted as if it were a driver. The version is compared after that.
  assertPickupInput(resource && resource.kind === readKind(fields), 'Запись справочника не найдена');
  requireVersion(resource, fields.version);
  return resource;
}

export const DIRECTORY_ACTIONS: Record<string, PickupAction> = {
  directory(command) {
    const { sample, fields } = command;
    if (fields.kind === 'sender_contact') return { items: senderContacts(command).slice(0, MOST_FOUND) };
    const customers = sample.customers.map(({ inn, customer_name }) => ({ id: inn, name: customer_name }));
    // Cargo is fetched from customers as well as from those that the carrier pays.
    const suppliers = sample.suppliers.map(({ inn, supplier_name }) => ({ id: inn, name: supplier_name }));
    // A search for suppliers covers both lists, customers first. The cut to MOST_FOUND comes after
    // matching, so it limits the hits and not the companies searched.
    const companies = fields.kind === 'supplier' ? [...customers, ...suppliers] : customers;
    const found = companies.filter(({ id, name }) => matches(asText(fields.q), name, id));
    return { items: found.slice(0, MOST_FOUND) };
  },

  sender_defaults(command) {
    const city = readCity(command.fields.city);
    const { pickup, fields } = command;
    // Jobs without an address are left out, since the address is the key: each address is offered
    // once, with the details of its newest job in this city.
    const earlier = pickup.jobs
      .newestFirst()
      .filter((job) => job.city === city && job.data.address && job.data.senderInn === asText(fields.senderInn))
      .map(({ data }) => Object.fromEntries(SENDER_FIELDS.map((field) => [field, data[field]])));
    return { items: distinct(earlier, ({ address }) => asText(address)) };
  },

  save_resource(command) {
    const { pickup, fields } = command;
    const kind = readKind(fields);
    // With an id this is a change: id and city stay those of the stored record, whatever was sent,
    // and the version goes up by one, from 3 to 4 for example. Without an id a new record starts
    // at version 1. It is active unless the field is exactly false.
    const old = fields.id ? seenResource(command) : null;
    const name = clipText(fields.name, 200);
    assertPickupInput(name, kind === 'driver' ? 'Укажите ФИО водителя' : 'Укажите название автомобиля');
    const resource = {
      id: old?.id ?? String(pickup.resources.nextId()),
      kind,
      city: old?.city ?? readCity(fields.city),
      name,
      active: fields.active !== false,
      version: (old?.version ?? 0) + 1,
      data: readResourceData(fields.data, kind === 'driver'),
    };
    noteResource(command, pickup.resources.save(resource as StoredResource));
    return { id: resource.id };
  },

  delete_resource(command) {
    // The record is held from before the removal, because the event still needs its city and name.
    const resource = seenResource(command);
    command.pickup.resources.remove(resource.id);
    noteResource(command, resource);
    return DONE;
  },
};
