/*
 * Compares the HTML for short article texts exactly, line breaks between blocks included.
 */
import { expect, it } from 'vitest';
import { renderSafeMarkdown } from './renderSafeMarkdown';

/**
 * The address goes in as given, so a case must pass it already escaped, with `&amp;` for `&`.
 */
const link = (address: string, label: string) =>
  `<a href="${address}" target="_blank" rel="noopener noreferrer">${label}</a>`;

// Each case holds a name, the source and the HTML. In the first, four marks or a leading space
// make no heading, so both lines join into one paragraph; `#` and `##` both give `h2`.
it.each([
  ['headings', '# A\n## B\r\n### C\n#### D\n #E', '<h2>A</h2>\n<h2>B</h2>\n<h3>C</h3>\n<p>#### D #E</p>'],
  ['a paragraph beside a list', 'a  \n b\n- c\n* d\ne', '<p>a b</p>\n<ul>\n<li>c</li>\n<li>d</li>\n</ul>\n<p>e</p>'],
  [
    'code as it stands, closed at the end',
    '```js\n  **a** <b>\n\n- c',
    '<pre><code>\n  **a** &lt;b&gt;\n\n- c\n</code></pre>',
  ],
  ['bold and code', '**a** `b`', '<p><strong>a</strong> <code>b</code></p>'],
  ['markup in the text', `<img src="x" onerror='y'>`, '<p>&lt;img src=&quot;x&quot; onerror=&#39;y&#39;&gt;</p>'],
  ['a link', '[a](https://q.example/?a=1&b=2)', `<p>${link('https://q.example/?a=1&amp;b=2', 'a')}</p>`],
  ['marks inside an address', '[a](http://q.example/**b**/`c`)', `<p>${link('http://q.example/**b**/`c`', 'a')}</p>`],
  ['another scheme', '**a** [b](javascript:alert`1`)', '<p><strong>a</strong> [b](javascript:alert<code>1</code>)</p>'],
  [
    'a quote that would leave the address',
    '[a](https://q.example/"onclick="x)',
    `<p>${link('https://q.example/&quot;onclick=&quot;x', 'a')}</p>`,
  ],
  ['nothing', undefined, ''],
])('%s', (_name, text, html) => {
  expect(renderSafeMarkdown(text)).toBe(html);
});
