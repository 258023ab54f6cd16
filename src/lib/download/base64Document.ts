import { isNativeShell } from '@/lib/http/origins';
import { base64ToBytes, saveBlobFile } from './saveFile';

const HTML_EXTENSION = /\.html?$/i;

export interface Base64Document {
  data: string;
  name?: string;
  isHtml?: boolean;
  /** By default browsers save an HTML document as PDF, the native shell shares it as it is. */
  convertHtmlToPdf?: boolean;
}

/** Saves a document that came as Base64 text. */
export async function downloadBase64Document({
  data,
  name = 'document',
  isHtml = false,
  convertHtmlToPdf = !isNativeShell(),
}: Base64Document): Promise<void> {
  const bytes = decode(data);
  const html = isHtml || HTML_EXTENSION.test(name);
  if (html && convertHtmlToPdf) {
    const { renderHtmlAsPdf } = await import('./htmlToPdf');
    const pdf = await renderHtmlAsPdf(new TextDecoder().decode(bytes));
    await saveBlobFile(pdf, `${name.replace(HTML_EXTENSION, '')}.pdf`);
    return;
  }
  await saveBlobFile(new Blob([bytes], { type: html ? 'text/html;charset=utf-8' : 'application/pdf' }), name);
}

function decode(data: string): Uint8Array<ArrayBuffer> {
  try {
    return base64ToBytes(data);
  } catch {
    throw new Error('Не удалось расшифровать документ');
  }
}
