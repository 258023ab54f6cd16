/*
 * Builds file names for customs documents from the draft's texts. Each kind picks its title,
 * number or date with a fallback for what is missing, and the result passes through
 * `safeDocumentFileName`, which makes it Latin and adds the ending.
 */
import { transliterateRuToLatin } from '@/lib/download/saveFile';
import type { TdDraft, TdPrepared } from '@/lib/returns/types';
import { fieldDate, INSTRUCTION_SHARED_KEY } from './customsTexts';
import { todayRu } from './ruDates';

export type CustomsDocument = 'specification' | 'proforma' | 'writeoff' | 'poruchenie';

/** The name of a downloaded document for which the server gives none; of "all", that of the archive. */
export function defaultCustomsFileName(
  kind: CustomsDocument | 'all',
  draft: TdDraft,
  prepared?: TdPrepared | null,
): string {
  const { specification, proforma, poruchenie } = draft;
  switch (kind) {
    case 'specification':
      // `||` after the trim lets a title of mere spaces fall back as well.
      return safeDocumentFileName(specification?.title?.trim() || 'Spetsifikatsiya', '.xlsx');
    case 'proforma':
      return safeDocumentFileName(proforma?.title?.trim() || 'Schet-proforma', '.xlsx');
    case 'writeoff': {
      const { number, date } = parseSpecificationTitle(specification?.title ?? '');
      return safeDocumentFileName(`Листы списания к спецификации №${number} от ${date}`, '.xlsx');
    }
    case 'poruchenie': {
      const shared = poruchenie?.[INSTRUCTION_SHARED_KEY];
      // The date of the shared entry comes first, then the one in the specification's `fts`, then
      // today.
      const date = shared?.date || fieldDate('fts', specification?.fts) || todayRu();
      return safeDocumentFileName(`Поручение №${shared?.number || '1'} от ${date}`, '.xlsx');
    }
    case 'all': {
      // `??` makes a header that was cleared to "" count as a choice: the name is then "TD
      // dokumenty", and the prepared header is not brought back.
      const headerTd = (specification?.headerTd ?? prepared?.draft.specification?.headerTd ?? '').trim();
      return safeDocumentFileName(headerTd ? `ТД к ${headerTd}` : 'TD dokumenty', '.zip');
    }
  }
}

/** In Latin letters, without what file systems refuse. */
export function safeDocumentFileName(name: string, ending: string): string {
  // The second trim is needed because dropping final dots can bare a space: "a/b .." becomes "a-b
  // .." and then "a-b ". A name of dots alone ends up empty and becomes "document".
  const latin = transliterateRuToLatin(name)
    .replaceAll('№', 'No')
    .replace(/[\\/:*?"<>|]/g, '-')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\.+$/, '')
    .trim();
  return (latin || 'document') + ending;
}

export function parseSpecificationTitle(title: string): { number: string; date: string } {
  // A number right after the word for specification goes before any other: "Проформа № 3 к
  // спецификации № 7" gives 7. Without that word the first number after "№" counts, and without
  // any it is 1.
  const number = /спецификаци[яи]\s*№\s*(\d+)/i.exec(title)?.[1] ?? /№\s*(\d+)/.exec(title)?.[1] ?? '1';
  return { number, date: fieldDate('title', title) ?? todayRu() };
}
