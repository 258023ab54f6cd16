import type * as Leaflet from 'leaflet';
import iconUrl from 'leaflet/dist/images/marker-icon.png?no-inline';
import sharpIconUrl from 'leaflet/dist/images/marker-icon-2x.png?no-inline';
import shadowUrl from 'leaflet/dist/images/marker-shadow.png?no-inline';
import type { GeoPoint } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { MAP_TILES_URL } from '@/lib/settings';

export type MapLibrary = typeof Leaflet;

/** Where a map opens while no point is known. */
export const MAP_CITY_VIEWS: Record<CityKey, { center: GeoPoint; zoom: number }> = {
  moscow: { center: { lat: 55.7558, lon: 37.6173 }, zoom: 10 },
  kaliningrad: { center: { lat: 54.7104, lon: 20.5103 }, zoom: 11 },
};

/** Loads the map library with its styles, on first use. */
export async function loadMapLibrary(): Promise<MapLibrary> {
  try {
    const [library] = await Promise.all([import('leaflet'), import('leaflet/dist/leaflet.css')]);
    return library;
  } catch {
    throw new Error('Не удалось загрузить карту. Найдите адрес через поиск.');
  }
}

/** An empty map with the street tiles. */
export function createStreetMap(library: MapLibrary, area: HTMLElement): Leaflet.Map {
  const map = library.map(area);
  map.attributionControl.setPrefix(outsideLink('https://leafletjs.com', 'Leaflet'));
  return map.addLayer(streetTiles(library));
}

function streetTiles(library: MapLibrary): Leaflet.TileLayer {
  return library.tileLayer(MAP_TILES_URL, {
    maxZoom: 19,
    attribution: `© ${outsideLink('https://www.openstreetmap.org/copyright', 'OpenStreetMap')}`,
  });
}

/** A new tab: the page behind the map may hold a half-filled form. */
const outsideLink = (url: string, name: string) => `<a href="${url}" target="_blank" rel="noopener">${name}</a>`;

/** The library looks for its pictures beside its style sheet, where the build does not leave them. */
export function markerIcon(library: MapLibrary): Leaflet.Icon {
  return library.icon({
    iconUrl,
    iconRetinaUrl: sharpIconUrl,
    shadowUrl,
    iconSize: [25, 41],
    iconAnchor: [12, 41],
    popupAnchor: [1, -34],
    shadowSize: [41, 41],
  });
}
