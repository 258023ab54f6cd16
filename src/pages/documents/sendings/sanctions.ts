import { parcelsOf } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { parcelGoods, parcelNomenclature, parcelRawTnved } from './parcels';
import { SANCTIONS_RULES, TNVED_KEYWORD_DICTIONARY } from './sanctionsTable';

export interface SanctionResult {
  verdict: 'sanctioned' | 'review' | 'clear';
  /** Digits; "" when nobody knows it. */
  tnvedCode: string;
  reason: string;
  /** By the customs code, by a word of the name, by the dictionary of codes, or by nothing. */
  matchedBy: 'tnved' | 'keyword' | 'dictionary' | 'none';
}

const NOTHING_FOUND = 'совпадений с текущим санкционным справочником не найдено';

function tnvedFromDictionary(nomenclature: string): SanctionResult {
  const known = TNVED_KEYWORD_DICTIONARY.find(({ pattern }) => pattern.test(nomenclature));
  if (known) return { verdict: 'review', tnvedCode: known.code, reason: known.reason, matchedBy: 'dictionary' };
  const reason = nomenclature
    ? 'ТН ВЭД не найден по справочнику номенклатуры'
    : 'нет номенклатуры для определения ТН ВЭД';
  return { verdict: 'review', tnvedCode: '', reason, matchedBy: 'none' };
}

/** By the code that came with the goods, else by the one that their name suggests, else by the name itself. */
export function screenParcelSanctions(nomenclature: string, rawCode: unknown): SanctionResult {
  const given = String(rawCode ?? '').replace(/\D/g, '');
  const guess = given ? null : tnvedFromDictionary(nomenclature);
  const tnvedCode = given || (guess?.tnvedCode ?? '');
  const byCode = SANCTIONS_RULES.find(
    ({ value }) => typeof value === 'string' && tnvedCode !== '' && tnvedCode.startsWith(value),
  );
  const rule = byCode ?? SANCTIONS_RULES.find(({ value }) => typeof value !== 'string' && value.test(nomenclature));
  if (rule) {
    return { verdict: rule.verdict, tnvedCode, reason: rule.reason, matchedBy: byCode ? 'tnved' : 'keyword' };
  }
  if (guess && !tnvedCode) return guess;
  return { verdict: 'clear', tnvedCode, reason: NOTHING_FOUND, matchedBy: 'tnved' };
}

/** Of each of its goods. */
export const parcelSanctionResults = (parcel: WireRecord): SanctionResult[] =>
  parcelGoods(parcel).map((goods) =>
    screenParcelSanctions(parcelNomenclature(parcel, goods), parcelRawTnved(parcel, goods)),
  );

/** The gravest verdict of all goods in all parcels. */
export const screenSendingSanctions = rememberObjects((sending: WireRecord): SanctionResult => {
  const results = parcelsOf(sending).flatMap(parcelSanctionResults);
  if (results.length === 0) {
    const reason = 'нет данных по посылкам для проверки';
    return { verdict: 'review', tnvedCode: '', reason, matchedBy: 'none' };
  }
  return (
    results.find(({ verdict }) => verdict === 'sanctioned') ??
    results.find(({ verdict }) => verdict === 'review') ?? {
      verdict: 'clear',
      tnvedCode: '',
      reason: NOTHING_FOUND,
      matchedBy: 'none',
    }
  );
});
