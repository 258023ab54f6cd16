import { asText } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

const OOO = /\s*(?<!\p{L})ооо\s*«?\s*/giu;
const BRACKETED_IP = /\s*\(\s*ип\s*\)\s*/giu;
const IP = /(?<!\p{L})ип(?!\p{L})/giu;

/**
 * A company name without "ООО" and "ИП", for lists. To compare two names pass both through here: the quote that opens
 * after "ООО" goes, and so does its partner.
 */
export function stripCompanyForm(name: unknown): string {
  return name === undefined || name === null ? '' : readBareName(String(name));
}

const readBareName = rememberTexts((name) => {
  const bare = name.replace(OOO, ' ').replace(BRACKETED_IP, ' ').replace(IP, '');
  return withoutLoneClosingQuotes(bare).replace(/\s+/g, ' ').trim() || name;
});

function withoutLoneClosingQuotes(text: string): string {
  if (!text.includes('»')) return text;
  let open = 0;
  return text.replace(/[«»]/g, (quote) => {
    if (quote === '«') open += 1;
    else if (open === 0) return '';
    else open -= 1;
    return quote;
  });
}

export function upperFirst(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** For words that go on in the middle of a line; "-" for none. */
export function lowerFirst(value: unknown): string {
  const text = asText(value);
  return text ? text.charAt(0).toLocaleLowerCase('ru') + text.slice(1) : '-';
}
