// What a packing list is called: in its file's name, and above its headings.

const withoutEnding = (fileName: string): string => fileName.replace(/\.(?:xlsx?|csv)$/i, '');

/** Four digits may be a year. */
const longNumbers = (fileName: string): string[] => withoutEnding(fileName).match(/\d{5,}/g) ?? [];

export const ulNumberFromFileName = (fileName: string): string | null => longNumbers(fileName)[0] ?? null;

/** "118/1" is another list than "118/2". */
const ulNumberFromHeader = (title: string): string | null => /№\s*(\d+(?:[/-]\d+)*)/.exec(title)?.[1] ?? null;

/** The date after "от", else the last one. */
export function ulDateFromHeader(title: string): string | null {
  const dated = /(?<![\p{L}\d_])от\s+(\d{2}\.\d{2}\.\d{4})\b/iu.exec(title);
  return dated?.[1] ?? title.match(/\b\d{2}\.\d{2}\.\d{4}\b/g)?.at(-1) ?? null;
}

/** "20270102", "02012027", "270102" and "020127", but not the number 500123. */
const DATE_DIGITS = /^(?:(?:20)?[23]\d(?:0\d|1[0-2])[0-3]\d|[0-3]\d(?:0\d|1[0-2])(?:20)?[23]\d)$/;

/** "УЛ 118 20270102" and "УЛ-118", but neither "УЛ 12.03.2026" nor "УЛ 2026". */
const SHORT_NUMBER = /(?<![а-я])(?:лист|ул)[\s_№.-]*(?!20\d\d)(\d{1,4})(?!\d|[.-]\d)/i;

export function readUlNumber(fileName: string, titles: readonly string[]): string | null {
  return (
    longNumbers(fileName).find((digits) => !DATE_DIGITS.test(digits)) ??
    firstFound(ownTitles(titles), ulNumberFromHeader) ??
    SHORT_NUMBER.exec(withoutEnding(fileName))?.[1] ??
    // It may be that of a contract or an order.
    firstFound(titles, ulNumberFromHeader) ??
    ulNumberFromFileName(fileName)
  );
}

export const readUlDate = (titles: readonly string[]): string | null =>
  firstFound([...ownTitles(titles), ...titles], ulDateFromHeader);

/** What the server calls the list, and what older sessions call it. */
export const formerUlNumber = (fileName: string, titles: readonly string[]): string | null =>
  ulNumberFromFileName(fileName) ?? firstFound(titles, (title) => /№\s*(\d+)/.exec(title)?.[1] ?? null);

/** What follows the words "лист" or "УЛ". */
const ownTitles = (titles: readonly string[]): string[] =>
  titles.flatMap((title) => /(?:лист[а-я]*|(?<![а-я])ул)\s*№\s*\d.*/is.exec(title)?.[0] ?? []);

function firstFound(texts: readonly string[], find: (text: string) => string | null): string | null {
  for (const text of texts) {
    const found = find(text);
    if (found) return found;
  }
  return null;
}
