import { asText } from './record';

/**
 * Every text, number and yes-or-no inside a value in one text, for searching: depth first, down to `depth` levels below
 * the value, each record once.
 */
export function deepText(value: unknown, depth: number): string {
  if (typeof value !== 'object' || value === null) return asText(value);
  const parts: (string | number | boolean)[] = [];
  collectParts(value, depth, parts);
  return parts.join(' ');
}

// Most rows are flat and need no set of seen records; 20,000 sets would cost a third of the time.
function collectParts(record: object, depth: number, parts: (string | number | boolean)[], seen?: Set<object>): void {
  for (const part of Object.values(record)) {
    if (typeof part === 'string') {
      const text = part.trim();
      if (text) parts.push(text);
    } else if (typeof part === 'number' || typeof part === 'boolean') {
      parts.push(part);
    } else if (part && depth > 1) {
      const known = (seen ?? new Set()).add(record);
      if (!known.has(part)) collectParts(part, depth - 1, parts, known);
    }
  }
}

/** For both sides of a comparison: in small letters, with "е" for "ё" and one kind of blank. */
export function comparableText(text: string): string {
  // Of the blanks only the others: texts of megabytes have a usual one at every word.
  return text
    .toLowerCase()
    .replaceAll('ё', 'е')
    .replace(/[^\S ]/g, ' ');
}

/** Finds a typed text as `comparableText` does. Converting 20,000 rows first would take far longer. */
export function searchPattern(text: string): RegExp {
  const literal = text.trim().replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  return new RegExp(literal.replace(/[её]/gi, '[её]').replace(/\s/g, '\\s'), 'i');
}
