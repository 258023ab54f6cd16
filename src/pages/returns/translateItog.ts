/*
 * Gets translations for the `itog` descriptions that contain Latin letters, and lays them over a
 * workbook in a separate step. The first function sends the items batch by batch and collects
 * acceptable answers by row key, without touching the workbook. The second takes that map and
 * whichever workbook is current once the answers are in.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { dataRows } from '@/lib/returns/sheets';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { requestItogTranslation } from './returnsClient';
import {
  applyItogTranslations,
  collectTranslationItems,
  fillCyrillicTranslations,
  isAcceptableTranslation,
} from './translation';

const TRANSLATE_BATCH_SIZE = 40;

/** What the service has made of the descriptions, by row key. It leaves brand names as they are. */
export async function translateItogDescriptions(
  auth: AuthRecord,
  workbook: ReturnsWorkbook,
  onProgress: (done: number, total: number) => void,
): Promise<ReadonlyMap<string, string>> {
  const items = collectTranslationItems(dataRows(workbook, 'itog'));
  const translations = new Map<string, string>();
  let isAnswered = false;
  // One request at a time; a rejected one ends the run without a result.
  for (let start = 0; start < items.length; start += TRANSLATE_BATCH_SIZE) {
    const batch = items.slice(start, start + TRANSLATE_BATCH_SIZE);
    const answers = await requestItogTranslation(auth, batch);
    // Only chooses between the two error messages below.
    isAnswered ||= answers.length > 0;
    const texts = new Map(answers.map(({ rowKey, translation }) => [rowKey, translation.trim()]));
    for (const { rowKey, text } of batch) {
      // An item without an answer becomes empty text, which `isAcceptableTranslation` refuses.
      const translation = texts.get(rowKey) ?? '';
      if (isAcceptableTranslation(text, translation)) translations.set(rowKey, translation);
    }
    // The last batch may be short: 90 items report 40, 80 and 90.
    onProgress(Math.min(start + TRANSLATE_BATCH_SIZE, items.length), items.length);
  }
  if (translations.size > 0) return translations;
  throw new Error(
    isAnswered
      ? 'Yandex Translate не вернул русский перевод (проверьте «Данные УЛ» и ключ API)'
      : 'Сервер не ответил на запрос перевода — проверьте YANDEX_TRANSLATE_API_KEY на Vercel',
  );
}

/** Lays the translations over the workbook as it is by then. */
export function withTranslations(
  workbook: ReturnsWorkbook,
  translations: ReadonlyMap<string, string>,
): ReturnsWorkbook {
  return fillCyrillicTranslations(applyItogTranslations(workbook, translations)).workbook;
}
