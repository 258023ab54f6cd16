const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/** Turns article text into HTML. Markup in the text itself arrives as text: all is escaped before anything is read. */
export function renderSafeMarkdown(text: string | null | undefined): string {
  const output: string[] = [];
  let paragraph: string[] = [];
  let inList = false;
  let inCode = false;

  const endParagraph = () => {
    const joined = paragraph.join(' ').trim();
    if (joined) output.push(`<p>${formatInline(joined)}</p>`);
    paragraph = [];
  };
  const endList = () => {
    if (inList) output.push('</ul>');
    inList = false;
  };
  const endBlocks = () => {
    endParagraph();
    endList();
  };

  for (const rawLine of escapeHtml(text ?? '').split(/\r?\n/)) {
    const line = rawLine.trimEnd();
    const heading = /^(#{1,3})\s+(.+)$/.exec(line);
    const item = /^[-*]\s+(.+)$/.exec(line);

    if (line.startsWith('```')) {
      endBlocks();
      output.push(inCode ? '</code></pre>' : '<pre><code>');
      inCode = !inCode;
    } else if (inCode) {
      output.push(line);
    } else if (!line) {
      endBlocks();
    } else if (heading) {
      endBlocks();
      const tag = heading[1] === '###' ? 'h3' : 'h2';
      output.push(`<${tag}>${formatInline(heading[2] ?? '')}</${tag}>`);
    } else if (item) {
      endParagraph();
      if (!inList) output.push('<ul>');
      inList = true;
      output.push(`<li>${formatInline(item[1] ?? '')}</li>`);
    } else {
      endList();
      paragraph.push(line.trim());
    }
  }
  endBlocks();
  if (inCode) output.push('</code></pre>');
  return output.join('\n');
}

function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => ESCAPES[character] ?? character);
}

/** Links, bold and code of one line. Takes escaped text. */
function formatInline(text: string): string {
  // An address may hold asterisks and backticks. It waits outside while the other marks are read; its place holder
  // begins with "<", which escaped text cannot contain.
  const addresses: string[] = [];
  return text
    .replace(/\[([^[\]]+)\]\((https?:\/\/[^\s)]+)\)/g, (_link, label: string, address: string) => {
      addresses.push(address);
      return `<a href="<${addresses.length - 1}>" target="_blank" rel="noopener noreferrer">${label}</a>`;
    })
    .replace(/\*\*([^*]+)\*\*/g, '<strong>$1</strong>')
    .replace(/`([^`]+)`/g, '<code>$1</code>')
    .replace(/<(\d+)>/g, (_place, position: string) => addresses[Number(position)] ?? '');
}
