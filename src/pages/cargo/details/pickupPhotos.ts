/*
 * Requests the pickup photos of one shipment from the server, with the account's login and
 * password in the body, and keeps only pictures of the listed types.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { rowInnDigits } from '@/lib/cargo/parties';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { requestJson } from '@/lib/http/request';
import { type PickupPhoto, readPickupPhotos } from '@/lib/pickup/photos';
import { firstText } from '@/lib/wire/record';

/**
 * A photo of another type, such as image/heic, is dropped without a message, so fewer photos may
 * appear than the server sent.
 */
const SHOWN_TYPES = ['image/jpeg', 'image/png', 'image/webp'];

export async function fetchPickupPhotos(
  item: Perevozka,
  auth: AuthRecord,
  signal: AbortSignal,
): Promise<PickupPhoto[]> {
  const answer = await requestJson('/api/cargo-pickup-photos', {
    json: {
      login: auth.login,
      password: auth.password,
      number: firstText(item, ['rawNumber', 'Number']),
      customerInn: rowInnDigits(item),
    },
    signal,
    failure: 'Не удалось загрузить фотографии',
  });
  return readPickupPhotos(answer).filter(({ contentType }) => SHOWN_TYPES.includes(contentType));
}
