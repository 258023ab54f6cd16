/*
 * Checks the files picked for a claim against the limits on size and number, and turns them into
 * the base64 records that are sent. The fault functions give a text to show or null, while the
 * readers load the files of a list together, keep their order and reject as a whole if one file
 * fails.
 */
import {
  CLAIM_MAX_FILE_BYTES,
  CLAIM_MAX_PHOTOS,
  type ClaimDocument,
  type ClaimPhoto,
  type ClaimVideoLink,
} from '@/lib/claims/claimModel';
import { readFileAsBase64 } from '@/lib/files/readFile';

/**
 * A file of exactly the limit still passes.
 */
export const isTooLarge = (file: File): boolean => file.size > CLAIM_MAX_FILE_BYTES;

// Each says what is wrong with the chosen files, or null.

export function photoCountFault(photos: readonly File[]): string | null {
  return photos.length > CLAIM_MAX_PHOTOS ? 'Можно прикрепить не более 10 фото' : null;
}

export function photoSizeFault(photos: readonly File[]): string | null {
  return photos.some(isTooLarge) ? 'Размер одного фото не должен превышать 5MB' : null;
}

export function pdfSizeFault(documents: readonly File[]): string | null {
  return documents.some(isTooLarge) ? 'Размер одного PDF не должен превышать 5MB' : null;
}

/**
 * A file without a type counts as JPEG, and an empty caption leaves the key out altogether.
 */
export function readPhotos(files: readonly File[], caption?: string): Promise<ClaimPhoto[]> {
  return Promise.all(
    files.map(async (file) => ({
      fileName: file.name,
      mimeType: file.type || 'image/jpeg',
      ...(caption && { caption }),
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
  // A link of spaces only counts as none.
  const url = link.trim();
  return url ? [{ url, title }] : [];
}
