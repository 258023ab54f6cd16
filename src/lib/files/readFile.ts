import { blobToBase64 } from '@/lib/download/saveFile';

/** The content as Base64, without the head of a data address. */
export async function readFileAsBase64(file: File): Promise<string> {
  try {
    return await blobToBase64(file);
  } catch {
    // Photos of a phone's cloud album, for one, may be gone by the time they are read.
    throw new Error(`Не удалось прочитать файл: ${file.name}`);
  }
}
