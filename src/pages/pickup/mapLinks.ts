import { MAP_ORIGIN } from '@/lib/settings';

interface Destination {
  latitude: number | null;
  longitude: number | null;
  address: string;
}

/** The way there from wherever the device is. The tilde stands for the start and must not be encoded. */
export function pickupMapRouteLink({ latitude, longitude, address }: Destination): string {
  const place = latitude !== null && longitude !== null ? `${latitude},${longitude}` : address;
  return `${MAP_ORIGIN}/maps/?rtext=~${encodeURIComponent(place)}&rtt=auto`;
}
