import { asText, rowsOf } from '@/lib/wire/record';

/** A photo that the driver took where the cargo was collected. */
export interface PickupPhoto {
  contentType: string;
  base64: string;
}

export function readPickupPhotos(answer: unknown): PickupPhoto[] {
  return rowsOf(answer, ['photos']).map((photo) => ({
    contentType: asText(photo.content_type),
    base64: asText(photo.base64),
  }));
}
