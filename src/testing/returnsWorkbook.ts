import { buildReturnsWorkbook, type ReturnsSources } from '@/lib/returns/build';
import { normalizeReturnsWorkbook } from '@/lib/returns/normalize';
import { dataRows } from '@/lib/returns/sheets';
import type { PackingListRow, ParsedPackingList, ReturnsWorkbook, ShipmentPair } from '@/lib/returns/types';

/** A packing list whose rows are given by parcel and description. */
export function packingList(ulNumber: string, rows: readonly (Partial<PackingListRow> & { parcel: string })[]) {
  const full = rows.map((row, index) => ({
    rowNum: String(index + 1),
    cargoPlace: `${ulNumber}-M${index + 1}`,
    airport: 'KGD',
    weight: 1,
    volume: 0.1,
    category: '',
    name: 'кабель',
    qty: 1,
    cost: 100,
    ...row,
  }));
  const list: ParsedPackingList = {
    fileName: `${ulNumber}.xlsx`,
    ulNumber,
    ulDate: '05.03.2026',
    sheet: { ulNumber, rows: full },
  };
  return list;
}

/** Parcels with a seal each, "S1", "S2" … */
export const shipment = (...parcels: string[]): ShipmentPair[] =>
  parcels.map((parcel, index) => ({ parcel, cargoPlace: `S${index + 1}` }));

export const workbookOf = (sources: Partial<ReturnsSources>): ReturnsWorkbook =>
  normalizeReturnsWorkbook(buildReturnsWorkbook({ otpravka: [], ulPrio1: [], ulPrio2: [], ...sources }));

/** A column of a sheet, without its summary row. */
export const column = (workbook: ReturnsWorkbook, sheetId: string, key: string): unknown[] =>
  dataRows(workbook, sheetId).map((row) => row[key]);
