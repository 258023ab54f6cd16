import type { GeoPoint } from '@/lib/calculator/records';
import { MAP_API_KEY, MAP_ORIGIN } from '@/lib/settings';

function mapQuery({ lat, lon }: GeoPoint, zoom: number, extra: Record<string, string> = {}): URLSearchParams {
  const place = `${lon},${lat}`;
  const query = new URLSearchParams({ ll: place, z: String(zoom), pt: `${place},pm2rdm`, ...extra });
  if (MAP_API_KEY) query.set('apikey', MAP_API_KEY);
  return query;
}

/** The map that a page can hold in a frame, with a marker on the point. */
export function buildWarehouseMapEmbedUrl({ zoom = 16, ...point }: GeoPoint & { zoom?: number }): string {
  return `${MAP_ORIGIN}/map-widget/v1/?${mapQuery(point, zoom)}`;
}

/** A position that was measured: the map for a frame, and its own page. The style is that of the marker. */
export function buildPositionMapLinks({ lat, lon }: GeoPoint, markerStyle: string) {
  const query = mapQuery({ lat, lon }, 14, { pt: `${lon},${lat},${markerStyle}` });
  return { embed: `${MAP_ORIGIN}/map-widget/v1/?${query}`, page: `${MAP_ORIGIN}/maps/?${query}` };
}

/** The map's own page, where a route can be planned. */
export function buildWarehouseMapLink(point: GeoPoint): string {
  return `${MAP_ORIGIN}/maps/?${mapQuery(point, 16, { l: 'map' })}`;
}
