import type { AuthRecord } from '@/lib/accounts/types';
import { createListeners } from '@/lib/async/listeners';
import { normalizeMarketplaceCargoNumber } from '@/lib/cargo/cargoNumber';
import { parseJson } from '@/lib/wire/json';
import { asText, type WireRecord } from '@/lib/wire/record';
import { fetchWbParcelStatus } from '../wbClient';
import { NO_PARCEL_STATUS, type ParcelTrackingStatus, readWbSteps, type WbStep, wbStatusText } from '../wbRecords';

/** Stands in a row that brings several parcels together, where each has a value of its own. */
export const WB_MIXED = '—';

/** The code under which the partner knows the parcel of a summary row; "" for none. */
export function wbParcelCode(row: WireRecord): string {
  const code = [row.inboundBoxShk, row.shk].map(asText).find((text) => text && text !== WB_MIXED);
  return code ?? /GA[\w-]+/i.exec(asText(row.appCargoNumber))?.[0] ?? '';
}

/** Our own shipment; a parcel with one was handed over to the carrier. */
export function wbOwnShipmentNumber(row: WireRecord): string {
  return normalizeMarketplaceCargoNumber(asText(row.lvPerevozkaNasha));
}

export function parseWbParcelSteps(row: WireRecord): WbStep[] {
  const steps = row.trimoPosilkaSteps;
  return readWbSteps(typeof steps === 'string' ? parseJson(steps) : steps);
}

/** The row brings the partner's status along: nothing has to be asked for. */
export function hasWbTrimoStatusData(row: WireRecord): boolean {
  return Boolean(wbStatusText(row.trimoLastStatus) || asText(row.trimoPerevozka)) || parseWbParcelSteps(row).length > 0;
}

interface KnownParcel {
  /** Undefined while it is being asked for. */
  status?: ParcelTrackingStatus;
  /** Asked for by hand: newer than what the row brought along. */
  forced: boolean;
}

/** For as long as the application runs: one question for each parcel of a login, however many rows show it. */
const parcels = new Map<string, KnownParcel>();
const listeners = createListeners();

const keyOf = ({ login }: AuthRecord, code: string): string => `${login}\u001f${code}`;

function remember(key: string, parcel: KnownParcel): void {
  parcels.set(key, parcel);
  listeners.tell();
}

export const listenToParcels = listeners.subscribe;

export function knownParcel(auth: AuthRecord, code: string): KnownParcel | undefined {
  return parcels.get(keyOf(auth, code));
}

async function ask(auth: AuthRecord, code: string, refresh: boolean): Promise<ParcelTrackingStatus> {
  const status = await fetchWbParcelStatus(auth, code, refresh);
  return { ...status, perevozka: normalizeMarketplaceCargoNumber(status.perevozka) };
}

/** Asks unless somebody has. A failure counts as "nothing known" until the status is asked for by hand. */
export async function loadWbParcelStatusCached(auth: AuthRecord, code: string): Promise<void> {
  const key = keyOf(auth, code);
  if (!code || parcels.has(key)) return;
  remember(key, { forced: false });
  const status = await ask(auth, code, false).catch(() => NO_PARCEL_STATUS);
  if (!parcels.get(key)?.forced) remember(key, { status, forced: false });
}

/** Makes the back end ask the partner anew. */
export async function refreshWbParcelStatus(auth: AuthRecord, code: string): Promise<void> {
  remember(keyOf(auth, code), { status: await ask(auth, code, true), forced: true });
}
