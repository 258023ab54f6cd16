import { useCallback, useEffect, useSyncExternalStore } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { normalizeMarketplaceCargoNumber } from '@/lib/cargo/cargoNumber';
import { asText, type WireRecord } from '@/lib/wire/record';
import { NO_PARCEL_STATUS, wbStatusText } from '../wbRecords';
import {
  hasWbTrimoStatusData,
  knownParcel,
  listenToParcels,
  loadWbParcelStatusCached,
  parseWbParcelSteps,
  wbOwnShipmentNumber,
  wbParcelCode,
} from './parcelStatus';

/** Nobody reads the rows that rush by while a long page is scrolled: they are not asked for. */
const SEEN_AFTER_MS = 250;

/** What is known of the parcel of a summary row: asked for by hand, else brought by the row, else looked up. */
export function useWbParcelStatus(row: WireRecord, auth: AuthRecord) {
  const code = wbParcelCode(row);
  const isKnown = hasWbTrimoStatusData(row);
  const known = useSyncExternalStore(
    listenToParcels,
    useCallback(() => knownParcel(auth, code), [auth, code]),
  );
  useEffect(() => {
    if (isKnown) return;
    const asking = setTimeout(() => void loadWbParcelStatusCached(auth, code), SEEN_AFTER_MS);
    return () => clearTimeout(asking);
  }, [auth, code, isKnown]);

  // A row with a status of its own doesn't change with what other rows have looked up.
  const looked = (!isKnown || known?.forced ? known?.status : null) ?? NO_PARCEL_STATUS;
  const forced = known?.forced ? looked : NO_PARCEL_STATUS;
  const rowSteps = parseWbParcelSteps(row);
  const steps = [forced.posilkaSteps, rowSteps].find(({ length }) => length > 0) ?? looked.posilkaSteps;
  const own = wbOwnShipmentNumber(row);
  const partner = forced.perevozka || asText(row.trimoPerevozka) || looked.perevozka;
  return {
    code,
    status: wbStatusText(forced.lastStatus) || wbStatusText(row.trimoLastStatus) || wbStatusText(looked.lastStatus),
    loading: !isKnown && code !== '' && known?.status === undefined,
    steps,
    isHandedOver: own !== '',
    isInInventory: row.hasInbound === true || asText(row.inventoryNumber) !== '',
    /** Our own shipment, else the partner's. */
    shipment: own || normalizeMarketplaceCargoNumber(partner),
  };
}
