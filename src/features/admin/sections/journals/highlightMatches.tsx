/*
 * Splits a text at its matches for the cells of the journals.
 */
import type { ReactNode } from 'react';
import styles from './journals.module.css';

/** The text with everything that was searched for marked, whatever its letter case. */
export function highlightMatches(text: string, term: string, keyPrefix: string): ReactNode {
  // Escaped, so "a.b" does not find "aXb".
  const literal = term.trim().replace(/[\\^$.*+?()[\]{}|]/g, String.raw`\$&`);
  // An empty pattern would match everywhere. An empty text comes back as is, so callers can
  // replace it.
  if (!literal || !text) return text;
  const pieces: ReactNode[] = [];
  let end = 0;
  for (const { 0: match, index } of text.matchAll(new RegExp(literal, 'gi'))) {
    pieces.push(
      text.slice(end, index),
      <mark key={`${keyPrefix}-${index}`} className={styles.match}>
        {match}
      </mark>,
    );
    end = index + match.length;
  }
  return [...pieces, text.slice(end)];
}
