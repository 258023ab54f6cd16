/*
 * Turns the parcels of a sending into the lines of its summaries, by shipment or by party. The
 * parcels are split into groups, each group is measured, and names and dates are looked up by
 * cargo number, with the sending as the fallback. A party line keeps its cargo numbers, and these
 * lead back to the parcels when the line is opened. Sorting is a separate last step for both kinds
 * of line.
 */
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import { type CargoNumberMap, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { parseCommaNumber } from '@/lib/documents/documentNumbers';
import { type SortOptions, sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { parcelsCost } from '@/lib/sendings/sendingModel';
import { earliest } from '@/lib/transit/transitTime';
import type { WireRecord } from '@/lib/wire/record';
import type { CargoMaps } from '../cargoMaps';
import { parcelCargoNumber } from '../parcels';
import { cargoPartyName, type PartyGroup, parcelPartyName } from '../parties';
import { density } from '../sendingFigures';

/** What the details of one sending are made of. */
export interface DetailSource {
  sending: WireRecord;
  /**
   * Not necessarily the whole load: buildPartyCargoRows passes on a copy of the source with just
   * the parcels of some shipments.
   */
  parcels: readonly WireRecord[];
  maps: CargoMaps;
  cargoStateByNumber: CargoNumberMap<string>;
  cargoSumByNumber: CargoNumberMap<number>;
  /** Of the sending itself, for shipments without a date of their own. */
  plannedArrivalDate: Date | null;
}

export interface Measures {
  /** Parcels. */
  count: number;
  volume: number;
  weight: number;
  paidWeight: number;
  /** Roubles. */
  cost: number;
}

export interface DetailRow extends Measures {
  /** Place in the order of the parcels, from 1. */
  index: number;
  /** The customer, or the receiver; "—" when nobody knows. */
  party: string;
  /**
   * The line's own date or else that of the sending; null when neither is known.
   */
  plannedArrival: Date | null;
}

export interface SendingCargoRow extends DetailRow {
  /** "—" for parcels without a shipment. */
  cargo: string;
  /** "-" when unknown. */
  status: string;
}

export interface PartyRow extends DetailRow {
  /** Tells the parties of all sendings apart. */
  key: string;
  /**
   * Distinct texts without the empty one, so the list is empty for a party whose parcels have no
   * number.
   */
  cargoNumbers: string[];
}

/**
 * The fields hold texts with a decimal comma: "1 100,5" counts as 1100.5.
 */
const total = (parcels: readonly WireRecord[], field: string): number =>
  parcels.reduce((sum, parcel) => sum + parseCommaNumber(parcel[field]), 0);

/**
 * The cost is worked out for the group as a whole, because the sum belongs to the shipment and not
 * to a parcel: two parcels of a shipment of 1000 cost 1000 together.
 */
function measure(parcels: readonly WireRecord[], cargoSumByNumber: CargoNumberMap<number>): Measures {
  return {
    count: parcels.length,
    volume: total(parcels, 'ОбъемДляОтчета'),
    weight: total(parcels, 'ВесДляОтчета'),
    paidWeight: total(parcels, 'ПлатныйВес'),
    cost: parcelsCost(parcels, cargoSumByNumber),
  };
}

/** In the order in which each group first comes up. */
function groupParcels(parcels: readonly WireRecord[], keyOf: (parcel: WireRecord) => string) {
  // A Map hands back its keys in the order of insertion, and the index of the lines rests on that.
  const groups = new Map<string, WireRecord[]>();
  for (const parcel of parcels) {
    // For a new group keyOf runs twice, so it has to give the same key for the same parcel.
    const group = groups.get(keyOf(parcel));
    if (group) group.push(parcel);
    else groups.set(keyOf(parcel), [parcel]);
  }
  return [...groups];
}

/** One line for each shipment. */
export function buildSendingCargoRows(source: DetailSource, group: PartyGroup = 'customer'): SendingCargoRow[] {
  const { sending, maps, cargoStateByNumber, cargoSumByNumber, plannedArrivalDate } = source;
  return groupParcels(source.parcels, (parcel) => parcelCargoNumber(parcel) || '—').map(([cargo, parcels], place) => {
    // The dash is only the name of the group; it becomes an empty number again so that it is not
    // looked up as if it were one.
    const number = cargo === '—' ? '' : cargo;
    return {
      index: place + 1,
      cargo,
      status: cargoStatusDisplay(lookupByCargoNumber(cargoStateByNumber, number)),
      ...measure(parcels, cargoSumByNumber),
      party: cargoPartyName(number, sending, group, maps) || '—',
      plannedArrival: lookupByCargoNumber(maps.planDates, number) ?? plannedArrivalDate,
    };
  });
}

/** One line for each customer or receiver. */
export function groupParcelsByParty(source: DetailSource, rowKey: string, group: PartyGroup): PartyRow[] {
  const { sending, maps, cargoSumByNumber, plannedArrivalDate } = source;
  const partyOf = (parcel: WireRecord) => parcelPartyName(parcel, sending, group, maps);
  // The same shipment can add to several parties, since the grouping goes by the name found for
  // each parcel.
  return groupParcels(source.parcels, partyOf).map(([party, parcels], place) => {
    const cargoNumbers = [...new Set(parcels.map(parcelCargoNumber).filter(Boolean))];
    // The earliest date among the party's shipments wins, and the sending's date is used only if
    // none of them has one. With 10 May for one shipment and nothing for the other, the line shows
    // 10 May even if the sending is planned for the 20th.
    const planned = cargoNumbers.map((number) => lookupByCargoNumber(maps.planDates, number));
    return {
      index: place + 1,
      key: `${rowKey}::${party}`,
      party,
      cargoNumbers,
      ...measure(parcels, cargoSumByNumber),
      plannedArrival: earliest(planned) ?? plannedArrivalDate,
    };
  });
}

/** The shipments of one party, with all their parcels: also those of others. */
export function buildPartyCargoRows(source: DetailSource, { cargoNumbers }: PartyRow, group: PartyGroup) {
  // Both sides are compared by normalised key, so different spellings of one cargo number match.
  const keys = new Set(cargoNumbers.map(cargoNumberKey));
  const parcels = source.parcels.filter((parcel) => {
    const number = parcelCargoNumber(parcel);
    // Parcels without a number belong to no shipment and stay out.
    return number !== '' && keys.has(cargoNumberKey(number));
  });
  // Only the parcels are swapped, so places, sums and costs are counted within this selection,
  // while names and dates come from the same maps as before.
  return buildSendingCargoRows({ ...source, parcels }, group);
}

/**
 * Adds up what the lines show. For parties that counts a shared shipment once for each of them, so
 * it is no total of the cost there; an empty list gives zeros.
 */
export function sumGroupTotals(rows: readonly Measures[]): Measures {
  const sum = (field: keyof Measures) => rows.reduce((all, row) => all + row[field], 0);
  return {
    count: sum('count'),
    volume: sum('volume'),
    weight: sum('weight'),
    paidWeight: sum('paidWeight'),
    cost: sum('cost'),
  };
}

// ---------- Order ----------

export type DetailColumn = 'index' | 'cargo' | 'status' | keyof Measures | 'density' | 'customer';

/**
 * An unknown density sorts below all known ones: first when ascending, last when descending.
 */
const densityOf = ({ weight, volume }: Measures): number => density(weight, volume) ?? Number.NEGATIVE_INFINITY;

/** Both summaries share the chosen column: a party without the column of the shipments keeps its order by name. */
export function sortDetailRows<Row extends DetailRow & { cargo?: string; status?: string }>(
  rows: readonly Row[],
  column: DetailColumn,
  order: SortOrder,
): Row[] {
  // Digits inside a cargo number are compared as numbers, so 99 comes before 100; the other
  // columns do without it.
  const options: SortOptions = { numericRuns: column === 'cargo' };
  const keyOf = (row: Row): string | number => {
    switch (column) {
      case 'cargo':
        return row.cargo ?? row.party;
      case 'status':
        // Lines of parties have no status, so they all get the same key.
        return row.status ?? '';
      case 'density':
        return densityOf(row);
      case 'customer':
        return row.party;
      default:
        // What is left is the index and the measures, which are number fields of the row under the
        // same name. A new column that is no such field needs its own case above.
        return row[column];
    }
  };
  return sortBy(rows, keyOf, order, options);
}
