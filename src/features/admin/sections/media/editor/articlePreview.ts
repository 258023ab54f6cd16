/*
 * Joins the plan's title, description and body into one Markdown text and returns it rendered
 * inside a complete HTML document.
 */
import { renderSafeMarkdown } from '@/lib/markdown/renderSafeMarkdown';
import { articleText, type ContentPlan } from './contentEditorApi';

/** A page of its own that shows the article and can load nothing. */
export function articlePreview(plan: ContentPlan): string {
  // Only an empty article title falls back: `articleText` keeps blanks, so a title of spaces
  // counts as written.
  const title = articleText(plan, 'article_title') || plan.title;
  const article = [`# ${title}`, articleText(plan, 'meta_description'), articleText(plan, 'body_markdown')];
  return `<!doctype html>
<html lang="ru">
<head>
<meta charset="utf-8">
<meta name="robots" content="noindex">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'">
<style>body { margin: 0; padding: 20px; font: 16px/1.7 Arial, sans-serif; overflow-wrap: anywhere; }</style>
</head>
<body>${renderSafeMarkdown(article.join('\n\n'))}</body>
</html>`;
}
