import { isNativeShell, parseUrl } from '@/lib/http/origins';
import { saveBlobFile } from './saveFile';

/** An attachment that somebody else has put into the system. */
export interface StoredFile {
  bytes: BlobPart;
  mimeType: string;
  name: string;
}

/** How long the other tab may take to load the file. */
const OBJECT_URL_LIFETIME_MS = 120_000;

/**
 * What a browser only shows. Other types, SVG and HTML among them, could run scripts with the rights of the portal's
 * own pages. The right column is the type that the browser is told.
 */
const SHOWN_TYPES = new Map([
  ['image/jpeg', 'image/jpeg'],
  ['image/jpg', 'image/jpeg'],
  ['image/png', 'image/png'],
  ['image/gif', 'image/gif'],
  ['image/webp', 'image/webp'],
  ['image/bmp', 'image/bmp'],
  ['application/pdf', 'application/pdf'],
  ['text/plain', 'text/plain;charset=utf-8'],
]);

/** The type under which a browser may open the file; null for one that is only to be saved. */
export function shownType(mimeType: string): string | null {
  return SHOWN_TYPES.get(mimeType.split(';', 1)[0]?.trim().toLowerCase() ?? '') ?? null;
}

/** Shows an image, a PDF or a plain text in a new tab; saves everything else. */
export async function openStoredFile(file: StoredFile): Promise<void> {
  const type = shownType(file.mimeType);
  if (!type || isNativeShell()) {
    await saveStoredFile(file);
    return;
  }
  const address = URL.createObjectURL(new Blob([file.bytes], { type }));
  window.open(address, '_blank', 'noopener');
  setTimeout(() => URL.revokeObjectURL(address), OBJECT_URL_LIFETIME_MS);
}

export async function saveStoredFile({ bytes, name }: StoredFile): Promise<void> {
  await saveBlobFile(new Blob([bytes]), name);
}

/** The address if a press on it can only lead to a web page, without sending a name and a password along; else null. */
export function safeExternalUrl(text: string): string | null {
  const url = parseUrl(text.trim());
  if (!url || !['http:', 'https:'].includes(url.protocol) || url.username || url.password) return null;
  return url.href;
}
