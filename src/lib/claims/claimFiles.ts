import { base64ToBytes } from '@/lib/download/saveFile';
import type { StoredFile } from '@/lib/download/storedFile';
import { compressPhotoToDataUrl } from '@/lib/files/compressPhoto';
import { readFileAsBase64 } from '@/lib/files/readFile';
import { failureText } from '@/lib/http/errorTexts';
import {
  bareBase64,
  CLAIM_MAX_FILE_BYTES,
  type ClaimDocument,
  type ClaimPhoto,
  type ClaimVideoLink,
} from './claimModel';

/** Photos never are: they are made smaller on their way. */
export const isTooLarge = (file: File): boolean => file.size > CLAIM_MAX_FILE_BYTES && !file.type.startsWith('image/');

export async function readPhotos(files: readonly File[], caption?: string): Promise<ClaimPhoto[]> {
  const photos: ClaimPhoto[] = [];
  // One after the other: a phone has no room for several large pictures at once.
  for (const file of files) photos.push({ ...(await readPhoto(file)), ...(caption !== undefined && { caption }) });
  return photos;
}

async function readPhoto(file: File): Promise<ClaimPhoto> {
  const { name, type, size } = file;
  if (size <= CLAIM_MAX_FILE_BYTES) {
    return { fileName: name, mimeType: type || 'image/jpeg', base64: await readFileAsBase64(file) };
  }
  try {
    const base64 = bareBase64(await compressPhotoToDataUrl(file));
    return { fileName: name.replace(/\.\w+$/, '.jpg'), mimeType: 'image/jpeg', base64 };
  } catch (failure) {
    throw new Error(`${name}: ${failureText(failure)}`);
  }
}

export function readDocuments(files: readonly File[]): Promise<ClaimDocument[]> {
  return Promise.all(
    files.map(async (file) => ({
      fileName: file.name,
      mimeType: file.type || 'application/pdf',
      docType: 'other',
      base64: await readFileAsBase64(file),
    })),
  );
}

/** The typed link as a list, which is empty without one. */
export function videoLinkOf(link: string, title: string): ClaimVideoLink[] {
  const url = link.trim();
  return url ? [{ url, title }] : [];
}

/** Under which name a photo is saved. */
export const photoName = ({ id, fileName, caption }: ClaimPhoto): string =>
  fileName || caption || `photo-${id ?? 'file'}.jpg`;

/** A claim's file, ready to be opened or saved; throws with a text for the user when it cannot be read. */
export function storedClaimFile({ base64, mimeType }: ClaimPhoto | ClaimDocument, name: string): StoredFile {
  try {
    return { bytes: base64ToBytes(base64), mimeType, name };
  } catch {
    throw new Error('Не удалось открыть файл');
  }
}
