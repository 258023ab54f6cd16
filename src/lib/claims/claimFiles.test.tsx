/*
 * Puts real files through the photo reader: one above the size limit that can be decoded, one
 * below it, and one above it that is no picture. Size alone decides which of them is compressed.
 */
import { expect, test } from 'vitest';
import { base64ToBytes } from '@/lib/download/saveFile';
import { readPhotos } from './claimFiles';

/** As large as those that a phone takes. */
async function largePhoto(): Promise<File> {
  const canvas = new OffscreenCanvas(4000, 3000);
  canvas.getContext('2d');
  const picture = await canvas.convertToBlob({ type: 'image/png' });
  // The blank picture compresses well, so seven million zero bytes lift the file over the limit of
  // 5,242,880.
  return new File([picture, new Uint8Array(7_000_000)], 'Фото 1.png', { type: picture.type });
}

test('a photo that is too large is made smaller, the others go as they are, and a broken one is named', async () => {
  const small = new File([new Uint8Array(3)], 'mark.png', { type: 'image/png' });
  const [large, ...others] = await readPhotos([await largePhoto(), small], '');
  expect(large).toMatchObject({ fileName: 'Фото 1.jpg', mimeType: 'image/jpeg', caption: '' });
  const bytes = base64ToBytes(large?.base64 ?? '');
  const { width, height } = await createImageBitmap(new Blob([bytes]));
  // 4000 by 3000 times 0.375, so the proportions stay.
  expect([width, height]).toEqual([1500, 1125]);
  expect(bytes.length).toBeLessThan(1_000_000);
  // Three zero bytes are 24 bits, four Base64 letters "A".
  expect(others).toEqual([{ fileName: 'mark.png', mimeType: 'image/png', caption: '', base64: 'AAAA' }]);

  const broken = new File([new Uint8Array(7_000_000)], 'IMG_2.jpg', { type: 'image/jpeg' });
  await expect(readPhotos([broken])).rejects.toThrow('IMG_2.jpg: Не удалось обработать фото');
});
