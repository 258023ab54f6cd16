import { isNativeShell } from '@/lib/http/origins';
import { documentBlob, saveBlobFile } from './saveFile';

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
  const html = isHtml || HTML_EXTENSION.test(name);
  const file = documentBlob(data, html);
  if (html && convertHtmlToPdf) {
    const { renderHtmlAsPdf } = await import('./htmlToPdf');
    const pdf = await renderHtmlAsPdf(await file.text());
    await saveBlobFile(pdf, `${name.replace(HTML_EXTENSION, '')}.pdf`);
  } else {
    await saveBlobFile(file, name);
  }
}
