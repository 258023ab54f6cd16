import DOMPurify from 'dompurify';
import type html2pdf from 'html2pdf.js';
import converterUrl from 'html2pdf.js/dist/html2pdf.bundle.min.js?url';

declare global {
  interface Window {
    /** Set by the converter's script in the frame that it is loaded into. */
    html2pdf?: typeof html2pdf;
  }
}

const FAILURE_TEXT = 'Не удалось преобразовать документ в PDF';

// Millimetres
const A4 = { width: 210, height: 297 };
const MARGIN = 8;
/** Phones draw nothing at all on a canvas with more dots than this. */
const CANVAS_DOTS = 16_000_000;

/**
 * Renders an HTML document as a PDF. The document is drawn in a frame of its own outside the visible page: its style rules
 * for "body" and "td" must not reach the portal, nor the portal's reach the document.
 */
export async function renderHtmlAsPdf(html: string): Promise<Blob> {
  const frame = document.createElement('iframe');
  // Without a document type the converter measures the page by other rules than it draws it by.
  frame.srcdoc = `<!doctype html>${DOMPurify.sanitize(html, { WHOLE_DOCUMENT: true })}`;
  frame.tabIndex = -1;
  frame.ariaHidden = 'true';
  frame.style.cssText = 'position: fixed; left: -9999px; top: 0; width: 733px; height: 1000px; border: 0';
  try {
    await settled(frame, () => document.body.append(frame));
    const page = frame.contentDocument;
    if (!page) throw new Error(FAILURE_TEXT);
    const script = page.createElement('script');
    script.src = converterUrl;
    await settled(script, () => page.head.append(script));
    const convert = frame.contentWindow?.html2pdf;
    if (!convert) throw new Error(FAILURE_TEXT);
    const { scrollWidth, scrollHeight } = page.documentElement;
    // A table wider than A4 gets a larger page of the same shape: drawn on A4 it would lose its last columns.
    const pageWidth = Math.max(A4.width, (scrollWidth * 25.4) / 96 + 2 * MARGIN);
    return await convert()
      .set({
        margin: MARGIN,
        image: { type: 'jpeg', quality: 0.95 },
        jsPDF: { unit: 'mm', format: [pageWidth, (pageWidth * A4.height) / A4.width] },
        // Print needs about two dots for each of the screen's.
        html2canvas: { scale: Math.min(2, Math.sqrt(CANVAS_DOTS / (scrollWidth * scrollHeight))), logging: false },
      })
      .from(page.body)
      .outputPdf('blob');
  } finally {
    frame.remove();
  }
}

function settled(element: HTMLElement, attach: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    element.addEventListener('load', () => resolve(), { once: true });
    element.addEventListener('error', () => reject(new Error(FAILURE_TEXT)), { once: true });
    attach();
  });
}
