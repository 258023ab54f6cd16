import { downloadBlobInBrowser } from '@/lib/download/saveFile';
import GROWTH_CONTEXT_DOCUMENT from '/docs/SEO_AEO_GEO.md?raw';
import GROWTH_PLAN_DOCUMENT from '/docs/seo-aeo-geo-content-factory-2026-09-30.md?raw';

/** Where the context document lies in the repository. */
export const GROWTH_CONTEXT_PATH = 'docs/SEO_AEO_GEO.md';

export function downloadMarkdownFile(text: string, name: string): void {
  downloadBlobInBrowser(new Blob([text]), name, { type: 'text/markdown;charset=utf-8', lifetimeMs: 1000 });
}

/** The context document links the plan by this name, so the link works when both lie in one folder. */
export function downloadProgramDocument(fullPlan: boolean): void {
  if (fullPlan) downloadMarkdownFile(GROWTH_PLAN_DOCUMENT, 'seo-aeo-geo-content-factory-2026-09-30.md');
  else downloadMarkdownFile(GROWTH_CONTEXT_DOCUMENT, 'SEO_AEO_GEO.md');
}
