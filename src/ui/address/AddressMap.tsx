import type { Map as LeafletMap } from 'leaflet';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { GeoPoint } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { failureText } from '@/lib/http/errorTexts';
import { createStreetMap, loadMapLibrary, MAP_CITY_VIEWS, type MapLibrary, markerIcon } from '@/lib/maps/mapLibrary';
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
  const [opened, setOpened] = useState<{ library: MapLibrary; map: LeafletMap } | null>(null);
  const [loading, setLoading] = useState(true);
  const point = useEffectEvent(({ lat, lng }: { lat: number; lng: number }) => onPoint({ lat, lon: lng }));
  const startView = useEffectEvent(() => (center ? { center, zoom: STREET_ZOOM } : MAP_CITY_VIEWS[city]));
  const fail = useEffectEvent((failure: unknown) => onFailure(failureText(failure, 'Карта недоступна')));

  useEffect(() => {
    let map: LeafletMap | undefined;
    let closed = false;
    const open = async () => {
      setLoading(true);
      try {
        const library = await loadMapLibrary();
        if (closed || !area.current) return;
        const view = startView();
        map = createStreetMap(library, area.current).setView([view.center.lat, view.center.lon], view.zoom);
        map.on('click', (event) => point(event.latlng));
        setOpened({ library, map });
        requestAnimationFrame(() => map?.invalidateSize());
      } catch (failure) {
        if (!closed) fail(failure);
      }
      if (!closed) setLoading(false);
    };
    void open();
    return () => {
      closed = true;
      setOpened(null);
      map?.remove();
    };
  }, []);

  useEffect(() => {
    if (opened && center) opened.map.setView([center.lat, center.lon], STREET_ZOOM);
  }, [opened, center]);

  useEffect(() => {
    if (!opened || !marker) return;
    const placed = opened.library.marker([marker.lat, marker.lon], {
      draggable: true,
      icon: markerIcon(opened.library),
    });
    placed.on('dragend', () => point(placed.getLatLng()));
    placed.addTo(opened.map);
    return () => {
      placed.remove();
    };
  }, [opened, marker]);

  return (
    <div className={styles.map}>
      <div ref={area} className={styles.mapArea} />
      {loading && <Spinner height="small" label="Загрузка карты…" />}
    </div>
  );
}
