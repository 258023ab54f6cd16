/*
 * Loads the map library, opens a Leaflet map in a div and keeps it in step with `center` and
 * `marker`. The opened map is held in state, so the effects that move it and place the marker wait
 * for it. Presses and drags go out through `onPoint`, and load or start failures through
 * `onFailure`; the component stores no chosen spot itself.
 */
import type { Map as LeafletMap } from 'leaflet';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import type { GeoPoint } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { failureText } from '@/lib/http/errorTexts';
import { createStreetMap, loadMapLibrary, MAP_CITY_VIEWS, markerIcon } from '@/lib/maps/mapLibrary';
import { Spinner } from '../Spinner';
import styles from './address.module.css';

const STREET_ZOOM = 16;

interface AddressMapProps {
  /** Where the map opens without a center. Another city needs a new map: make it the key. */
  city: CityKey;
  /** The map moves here whenever it changes. */
  center: GeoPoint | null;
  marker: GeoPoint | null;
  onPoint: (point: GeoPoint) => void;
  onFailure: (text: string) => void;
}

/** A map on which a press, or the drag of its marker, points at a spot. */
export function AddressMap({ city, center, marker, onPoint, onFailure }: AddressMapProps) {
  const area = useRef<HTMLDivElement>(null);
  const { data: library, loading, error } = useLatestLoad(loadMapLibrary, []);
  const [map, setMap] = useState<LeafletMap | null>(null);
  // An effect event calls the newest `onPoint` without being a dependency, so a new callback does
  // not rebuild the map. It also renames Leaflet's `lng` to `lon`.
  const point = useEffectEvent(({ lat, lng }: { lat: number; lng: number }) => onPoint({ lat, lon: lng }));
  // Read once, as the map opens: a known center gets street zoom, otherwise the view of the city
  // is used.
  const startView = useEffectEvent(() => (center ? { center, zoom: STREET_ZOOM } : MAP_CITY_VIEWS[city]));
  const fail = useEffectEvent(onFailure);

  useEffect(() => {
    if (error) fail(error);
  }, [error]);

  useEffect(() => {
    if (!library || !area.current) return;
    const view = startView();
    let opened: LeafletMap;
    try {
      opened = createStreetMap(library, area.current).setView([view.center.lat, view.center.lon], view.zoom);
    } catch (failure) {
      fail(failureText(failure, 'Карта недоступна'));
      return;
    }
    opened.on('click', (event) => point(event.latlng));
    setMap(opened);
    // Leaflet measures its container at creation; by the next frame the layout may have given it
    // another size.
    const frame = requestAnimationFrame(() => opened.invalidateSize());
    // The state is emptied along with the removal, so that no later effect works on a removed map.
    return () => {
      cancelAnimationFrame(frame);
      setMap(null);
      opened.remove();
    };
  }, [library]);

  useEffect(() => {
    if (map && center) map.setView([center.lat, center.lon], STREET_ZOOM);
  }, [map, center]);

  // Each new `marker` object replaces the placed marker. After a drag the parent gets the new spot
  // and decides what `marker` becomes.
  useEffect(() => {
    if (!library || !map || !marker) return;
    const placed = library.marker([marker.lat, marker.lon], { draggable: true, icon: markerIcon(library) });
    placed.on('dragend', () => point(placed.getLatLng()));
    placed.addTo(map);
    return () => {
      placed.remove();
    };
  }, [library, map, marker]);

  return (
    <div className={styles.map}>
      <div ref={area} className={styles.mapArea} />
      {loading && <Spinner height="small" label="Загрузка карты…" />}
    </div>
  );
}
