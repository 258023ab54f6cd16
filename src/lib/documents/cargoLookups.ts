/*
 * Turns shipment rows into maps from which papers read a state, route, vehicle or sum by cargo
 * number. The builders differ in the reader they hand to `mapByCargoNumber`; writing and reading
 * both go through `cargoNumberKey`, or the keys would not meet.
 */
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { placesLabel } from '@/lib/cargo/places';
import { cargoStatusText } from '@/lib/cargo/statusChain';
import { asText, firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { parseCommaNumber, rowCargoNumber } from './documentNumbers';

/** What is known of shipments, by `cargoNumberKey`. Read it with `lookupByCargoNumber`, which takes any form of a number. */
export type CargoNumberMap<T> = ReadonlyMap<string, T>;

export function lookupByCargoNumber<T>(map: CargoNumberMap<T> | null | undefined, number: unknown): T | undefined {
  // An empty number is turned away before it becomes a key.
  return map && asText(number) ? map.get(cargoNumberKey(number)) : undefined;
}

/** Later rows win; rows without a number or a value (undefined) are left out. */
export function mapByCargoNumber<T>(
  rows: readonly WireRecord[],
  readValue: (row: WireRecord) => T | undefined,
  readCargoNumber: (row: WireRecord) => string = (row) => firstText(row, ['Number', 'number']),
): Map<string, T> {
  const map = new Map<string, T>();
  for (const row of rows) {
    const number = readCargoNumber(row);
    const value = number ? readValue(row) : undefined;
    // A row without a value does not erase an earlier one: of "A", undefined and "B" under one
    // number "B" stays, of "A" and undefined "A".
    if (value !== undefined) map.set(cargoNumberKey(number), value);
  }
  return map;
}

export function buildStateByCargoNumber(rows: readonly WireRecord[]): Map<string, string> {
  return mapByCargoNumber(rows, (row) => cargoStatusText(row.State) || undefined);
}

export function buildRouteByCargoNumber(rows: readonly WireRecord[]): Map<string, string> {
  return mapByCargoNumber(rows, (row) => placesLabel(row) || undefined);
}

export function buildTransportByCargoNumber(rows: readonly WireRecord[]): Map<string, string> {
  return mapByCargoNumber(rows, (row) => firstText(row, ['AutoReg', 'autoReg', 'Transport', 'transport']) || undefined);
}

export function buildSumByCargoNumber(rows: readonly WireRecord[]): Map<string, number> {
  const positiveSum = (row: WireRecord) => {
    const sum = parseCommaNumber(firstPresent(row, ['Sum', 'sum', 'Сумма', 'Amount', 'amount']));
    // Zero, negative sums and NaN all fail this test and count as unknown.
    return sum > 0 ? sum : undefined;
  };
  // The number comes from `rowCargoNumber` here, not from the default `Number` fields.
  return mapByCargoNumber(rows, positiveSum, rowCargoNumber);
}
