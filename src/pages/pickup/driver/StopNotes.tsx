/*
 * Shows the dispatcher's instructions, a link with directions and, for cargo that goes elsewhere,
 * a map link to the place of unloading. The instructions and the place disappear when there is
 * nothing to show.
 */
import type { PickupJobData } from '@/lib/pickup/records';
import { siteInstructionsDisplayText } from '@/lib/pickup/siteInstructions';
import { DirectionsLink } from '../job/PickupJobCard';
import { pickupMapRouteLink } from '../mapLinks';
import styles from './StopNotes.module.css';

/** What the dispatcher has written for the driver of a stop. */
export function StopNotes({ data }: { data: PickupJobData }) {
  const instructions = siteInstructionsDisplayText(data.instructions);
  return (
    <div className={styles.notes}>
      {instructions && <p className={styles.instructions}>{instructions}</p>}
      <DirectionsLink directionsUrl={data.directionsUrl} />
      <UnloadPlace data={data} />
    </div>
  );
}

/** Where the cargo goes in place of the warehouse. */
export function UnloadPlace({ data, label = 'Место выгрузки' }: { data: PickupJobData; label?: string }) {
  const { defaultPlaceMode, defaultPlaceAddress: address } = data;
  // Both parts count: an address under another mode is not shown, and the mode 'courier' without
  // an address has nothing to link to.
  if (defaultPlaceMode !== 'courier' || !address) return null;
  // The coordinates go along with the address, so the map link can draw on either.
  const place = { address, latitude: data.defaultPlaceLatitude, longitude: data.defaultPlaceLongitude };
  return (
    <p className="q-warning">
      {label}:{' '}
      <a href={pickupMapRouteLink(place)} target="_blank" rel="noreferrer">
        {address}
      </a>
    </p>
  );
}
