import type { AuthRecord } from '@/lib/accounts/types';
import { rowInnDigits } from '@/lib/cargo/parties';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { requestJson } from '@/lib/http/request';
import { asText, firstText, rowsOf } from '@/lib/wire/record';
import type { PickupPhoto } from '@/ui/pickup/PickupPhotoList';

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
  return rowsOf(answer, ['photos'])
    .map((photo) => ({ contentType: asText(photo.content_type), base64: asText(photo.base64) }))
    .filter(({ contentType }) => SHOWN_TYPES.includes(contentType));
}
