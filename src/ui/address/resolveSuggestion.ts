import type { AddressSuggestion, GeocodeAnswer, GeocodeRequest, PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';

/** Finds addresses that begin like the text. The widgets ask anew when they are given another function. */
export type FetchSuggestions = (text: string, city: CityKey) => Promise<AddressSuggestion[]>;
export type GeocodeAddress = (request: GeocodeRequest) => Promise<GeocodeAnswer>;

const DISTRICT = /городской округ|муниципальный округ/i;
/** Abbreviations of streets and houses; also the end of a word such as "город ", which names a place more closely too. */
const CLOSER_THAN_DISTRICT = /(?:ул|пер|пр|ш|д)\.?\s/i;

/** The chosen suggestion with its coordinates, which some suggestions lack at first. */
export async function selectAddressSuggestion(
  suggestion: AddressSuggestion,
  city: CityKey,
  geocode: GeocodeAddress,
): Promise<PickedAddress> {
  const { id, uri, label, fullAddress, point } = suggestion;
  if (point) return { label: label || fullAddress, fullAddress, point, city, sourceId: id || uri };

  const found = await geocode({ address: fullAddress, uri: uri || id, city });
  // For some streets the geocoder knows the point but names only the district around it.
  const onlyDistrict = DISTRICT.test(found.fullAddress) && !CLOSER_THAN_DISTRICT.test(found.fullAddress);
  return {
    label: label || found.label,
    fullAddress: onlyDistrict ? fullAddress : found.fullAddress,
    point: found.point,
    city,
    sourceId: uri || id,
  };
}
