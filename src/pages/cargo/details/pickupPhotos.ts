import type { AuthRecord } from '@/lib/accounts/types';
import { rowInnDigits } from '@/lib/cargo/parties';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { errorTextFromBody, toNetworkError } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { parseJson } from '@/lib/wire/json';
import { asText, firstText, rowsOf } from '@/lib/wire/record';

const PHOTOS_PATH = '/api/cargo-pickup-photos';
const FAILURE_TEXT = 'Не удалось загрузить фотографии';

/** A photo that the driver took where the cargo was collected. */
export interface PickupPhoto {
  id: string;
  contentType: string;
  base64: string;
}

export async function fetchPickupPhotos(
  item: Perevozka,
  auth: AuthRecord,
  signal: AbortSignal,
): Promise<PickupPhoto[]> {
  const body = {
    login: auth.login,
    password: auth.password,
    number: firstText(item, ['rawNumber', 'Number']),
    customerInn: rowInnDigits(item),
  };
  const response = await fetch(PHOTOS_PATH, { ...jsonPost(body), signal }).catch((failure) => {
    throw toNetworkError(failure);
  });
  const answer = parseJson(await response.text());
  if (!response.ok || answer === undefined) throw new Error(errorTextFromBody(answer, FAILURE_TEXT));
  return rowsOf(answer, ['photos']).map((photo) => ({
    id: asText(photo.id),
    contentType: asText(photo.content_type),
    base64: asText(photo.base64),
  }));
}
