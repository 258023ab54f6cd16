import { base64ToBytes } from '@/lib/download/saveFile';
import type { StoredFile } from '@/lib/download/storedFile';
import { readFileAsBase64 } from '@/lib/files/readFile';
import { CLAIM_MAX_FILE_BYTES, type ClaimDocument, type ClaimPhoto, type ClaimVideoLink } from './claimModel';

export const isTooLarge = (file: File): boolean => file.size > CLAIM_MAX_FILE_BYTES;

export function readPhotos(files: readonly File[], caption?: string): Promise<ClaimPhoto[]> {
  return Promise.all(
    files.map(async (file) => ({
      fileName: file.name,
      mimeType: file.type || 'image/jpeg',
      ...(caption !== undefined && { caption }),
      base64: await readFileAsBase64(file),
    })),
  );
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
