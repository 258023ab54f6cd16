import { upperFirst } from '@/lib/format/names';
import { isNativeShell } from '@/lib/http/origins';
import { openShareSheet, writeCacheFile } from '@/lib/native/bridge';

/** How long a browser may take to start a download before the file's temporary address goes. */
const OBJECT_URL_LIFETIME_MS = 120_000;
/** Spreading a whole file into one call would overflow the stack. */
const BASE64_SLICE_BYTES = 32_768;

/** Hands a file to the user: the share sheet in the native shell, a download in a browser. */
export async function saveBlobFile(bytes: Blob, name: string): Promise<void> {
  const fileName = sanitizeDownloadFileName(name);
  if (!isNativeShell()) {
    downloadBlobInBrowser(bytes, fileName);
    return;
  }
  // The time keeps repeated downloads of one document apart.
  const fileUri = await writeCacheFile(`downloads/${Date.now()}_${fileName}`, await blobToBase64(bytes));
  await openShareSheet({ title: fileName, dialogTitle: 'Сохранить документ', fileUri });
}

interface BrowserDownload {
  /** With their own type a browser may open the bytes in place of saving them. */
  type?: string;
  /** How long the file's temporary address lasts; 0 ends it at once. */
  lifetimeMs?: number;
}

export function downloadBlobInBrowser(
  bytes: Blob,
  name: string,
  { type = 'application/octet-stream', lifetimeMs = OBJECT_URL_LIFETIME_MS }: BrowserDownload = {},
): void {
  if (typeof document === 'undefined' || !document.body) return;
  const address = URL.createObjectURL(new Blob([bytes], { type }));
  const link = document.createElement('a');
  link.href = address;
  link.download = name.trim() || 'download.bin';
  link.rel = 'noopener';
  link.style.cssText = 'position: fixed; left: -9999px; pointer-events: none';
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(address), lifetimeMs);
}

export function sanitizeDownloadFileName(name: string): string {
  return (name.trim() || 'document.pdf').replace(/[/\\?%*:|"<>]/g, '_');
}

// Keyed by position in the alphabet from "а" to "я"; "ё" stands outside of it.
const LATIN = 'a b v g d e zh z i y k l m n o p r s t u f kh ts ch sh shch - y - e yu ya'.split(' ');
const ALPHABET_START = 'а'.charCodeAt(0);

export function transliterateRuToLatin(text: string): string {
  return text.replace(/[а-яё]/gi, (letter) => {
    const small = letter.toLowerCase();
    const latin = small === 'ё' ? 'e' : (LATIN[small.charCodeAt(0) - ALPHABET_START] ?? '').replace('-', '');
    return letter === small ? latin : upperFirst(latin);
  });
}

/** Decodes Base64 of either alphabet, with or without line breaks and padding; throws when it is none. */
export function base64ToBytes(base64: string): Uint8Array<ArrayBuffer> {
  const binary = atob(base64.replaceAll('-', '+').replaceAll('_', '/'));
  return Uint8Array.from(binary, (character) => character.charCodeAt(0));
}

/** A document that came as Base64 text; throws with a text for the user when it cannot be read. */
export function documentBlob(base64: string, isHtml: boolean): Blob {
  try {
    return new Blob([base64ToBytes(base64)], { type: isHtml ? 'text/html;charset=utf-8' : 'application/pdf' });
  } catch {
    throw new Error('Не удалось расшифровать документ');
  }
}

export async function blobToBase64(blob: Blob): Promise<string> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  let binary = '';
  for (let start = 0; start < bytes.length; start += BASE64_SLICE_BYTES) {
    binary += String.fromCharCode(...bytes.subarray(start, start + BASE64_SLICE_BYTES));
  }
  return btoa(binary);
}
