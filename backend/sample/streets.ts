/*
 * Fixed street data for the two cities, each entry a name with its coordinates. The record type
 * makes the compiler demand a list for each city, and the tuple type at least one street in it, so
 * the first entry can be used without a check for undefined.
 */
import type { CityKey } from '@/lib/calculator/transportModes';

/**
 * A name alone does not identify a street: "Садовая улица" and "Заводская улица" stand under both
 * cities, so city and town belong to the key.
 */
export interface Street {
  name: string;
  /** A town of the region; the city itself when left out. */
  town?: string;
  /**
   * Decimal degrees, north and east. Swapped values would still be valid coordinates, so a mix-up
   * raises no error.
   */
  lat: number;
  lon: number;
}

/** Streets that exist in every Russian town, on made-up spots. They complete what somebody begins to write. */
export const STREETS: Record<CityKey, readonly [Street, ...Street[]]> = {
  moscow: [
    { name: 'Садовая улица', lat: 55.7712, lon: 37.6031 },
    { name: 'Лесная улица', lat: 55.7809, lon: 37.5893 },
    { name: 'Складочный проезд', lat: 55.8021, lon: 37.5924 },
    { name: 'Заводская улица', lat: 55.7066, lon: 37.7128 },
    { name: 'Промышленный проезд', lat: 55.6841, lon: 37.4907 },
    { name: 'Набережная улица', lat: 55.7382, lon: 37.5519 },
    { name: 'Вокзальная улица', lat: 55.6594, lon: 37.4782 },
    { name: 'Новая улица', lat: 55.8643, lon: 37.4301 },
    { name: 'Складской проезд', town: 'Подольск', lat: 55.4312, lon: 37.5458 },
    { name: 'Железнодорожная улица', town: 'Подольск', lat: 55.4296, lon: 37.5651 },
    { name: 'Центральная улица', town: 'Химки', lat: 55.8894, lon: 37.4449 },
    { name: 'Полевая улица', town: 'Коломна', lat: 55.0937, lon: 38.7688 },
  ],
  kaliningrad: [
    { name: 'Портовая улица', lat: 54.6944, lon: 20.4731 },
    { name: 'Причальная улица', lat: 54.6893, lon: 20.4361 },
    { name: 'Янтарная улица', lat: 54.7241, lon: 20.5297 },
    { name: 'Парковая улица', lat: 54.7315, lon: 20.4808 },
    { name: 'Озёрная улица', lat: 54.7287, lon: 20.5073 },
    { name: 'Садовая улица', lat: 54.7019, lon: 20.5412 },
    { name: 'Заводская улица', lat: 54.6731, lon: 20.5026 },
    { name: 'Морская улица', town: 'Светлогорск', lat: 54.9421, lon: 20.1563 },
    { name: 'Лесная улица', town: 'Гурьевск', lat: 54.7702, lon: 20.6034 },
    { name: 'Победная улица', town: 'Советск', lat: 55.0801, lon: 21.8857 },
  ],
};
