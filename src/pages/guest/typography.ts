const NO_BREAK = '\u00a0';
const SHORT_WORD = /^[«(]?[а-яё]{1,2}$/i;

/** Keeps short words with the word they belong to and dashes off the start of a line, as Russian typesetting wants. */
export function tie(text: string): string {
  const words = text.split(' ');
  return words.reduce((line, word, index) => {
    const keep = word === '—' || word === '↔' || word === '→' || SHORT_WORD.test(words[index - 1] ?? '');
    return line + (keep ? NO_BREAK : ' ') + word;
  });
}
