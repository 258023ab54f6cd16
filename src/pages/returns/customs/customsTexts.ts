import type { InstructionDraft, ProformaDraft, SpecificationDraft } from '@/lib/returns/types';
import { todayRu } from './ruDates';

// The variable texts of the customs papers. One date governs a paper, that of its "ФТС" mark: the export mark ends with it,
// and every date of the title equals it.

type DatedMark = 'exportPermit' | 'fts';
type DatedField = DatedMark | 'title';

interface DatedParts {
  before: string;
  date: string | null;
  after: string;
}

/** Of the entry that holds for all instructions. */
export const INSTRUCTION_SHARED_KEY = '__merged__';
/** The usual contract with a carrier. */
const AGENCY_CONTRACT = { number: '01/26', date: '01.01.2026' };

const FTS_WORDS = '02 ФТС № от ';
const BEFORE_EXPORT_DATE = ' '.repeat(6);

const DATE = String.raw`\d{2}\.\d{2}\.\d{4}`;
const ANY_DATE = new RegExp(DATE, 'g');
const DATE_AT_END = new RegExp(`^(.*)(${DATE})\\s*$`, 's');
const FTS_MARK = new RegExp(`^\\s*02\\s*ФТС\\s*№\\s+(?:от\\s*)?(${DATE})\\s*(.*)$`, 'is');
const DATE_AFTER_FROM = new RegExp(`^(.*?\\sот\\s+)(${DATE})(.*)$`, 'is');

const exportMark = (date: string) => `ВЫВОЗ РАЗРЕШЕН${BEFORE_EXPORT_DATE}${date}`;
const specificationTitle = (date: string) => `Спецификация №1 от ${date} к CMR б/н от ${date}`;
const proformaTitle = (date: string) => `Счет-проформа №1 от ${date}`;

// ---------- Dates within the texts ----------

export function splitDatedField(field: DatedField, text: string): DatedParts {
  if (field === 'exportPermit') {
    const [, before = text, date = null] = DATE_AT_END.exec(text) ?? [];
    return { before, date, after: '' };
  }
  const mark = field === 'fts' ? FTS_MARK.exec(text) : null;
  if (mark) return { before: FTS_WORDS, date: mark[1] ?? null, after: mark[2] ?? '' };
  const [, before = text, date = null, after = ''] = DATE_AFTER_FROM.exec(text) ?? [];
  return field === 'fts' ? { before: FTS_WORDS, date, after: after.trimStart() } : { before, date, after };
}

export function composeDatedField(field: DatedMark, parts: DatedParts): string {
  const date = parts.date?.match(ANY_DATE)?.[0] ?? todayRu();
  if (field === 'fts') return `${FTS_WORDS}${date}${parts.after}`.trimEnd();
  const before = parts.before.trimEnd();
  return before ? `${before}${BEFORE_EXPORT_DATE}${date}${parts.after}` : date;
}

export const fieldDate = (field: DatedField, text = ''): string | null => splitDatedField(field, text).date;

export function withFieldDate(field: DatedMark, text: string, date: string): string {
  return composeDatedField(field, { ...splitDatedField(field, text), date });
}

/** The title with the date of the "ФТС" mark in place of its own ones, or wherever one is missing. */
export function syncTitleDates(title: string, fts: string | undefined): string {
  const date = fieldDate('fts', fts) ?? todayRu();
  let text = title.trim();
  if (/к\s*CMR$/i.test(text)) text += ` б/н от ${date}`;
  if (text.search(ANY_DATE) >= 0) return text.replace(ANY_DATE, date);
  return text.replace(/\sот\s+/gi, (from) => `${from}${date} `);
}

// ---------- «Спецификация» and «Проформа» ----------

type Dated<Draft> = Draft & { exportPermit: string; fts: string; title: string };

function datedMarks({ fts, exportPermit }: ProformaDraft) {
  const date = fieldDate('fts', fts) ?? todayRu();
  const permit = withFieldDate('exportPermit', exportPermit ?? exportMark(date), date);
  return { date, marks: { fts: FTS_WORDS + date, exportPermit: permit } };
}

export function normalizeSpecificationDraft(texts: SpecificationDraft): Dated<SpecificationDraft> {
  const { date, marks } = datedMarks(texts);
  return { ...texts, ...marks, title: syncTitleDates(texts.title?.trim() || specificationTitle(date), marks.fts) };
}

export const defaultSpecificationDraft = () =>
  normalizeSpecificationDraft({ productEaeu: 'ТОВАР ЕАЭС', zpu: '01 ЗПУ №' });

/** An emptied title stays empty: `proformaView` has words for it. */
export function normalizeProformaDraft(texts: ProformaDraft): Dated<ProformaDraft> {
  const { date, marks } = datedMarks(texts);
  return { ...texts, ...marks, title: syncTitleDates(texts.title ?? proformaTitle(date), marks.fts) };
}

/** The proforma as it is shown: with the marks of «Спецификация»; only its title is its own. */
export function proformaView(specification: SpecificationDraft, proforma: ProformaDraft): Dated<ProformaDraft> {
  const { productEaeu, exportPermit, zpu, fts } = normalizeSpecificationDraft(specification);
  const title = proforma.title?.trim() || proformaTitle(fieldDate('fts', fts) ?? todayRu());
  return normalizeProformaDraft({ ...proforma, productEaeu, exportPermit, zpu, fts, title });
}

/** A new date of the export mark becomes that of the whole paper. */
function withField<Draft extends ProformaDraft>(texts: Draft, field: keyof Draft, value: string): Draft {
  const changed = { ...texts, [field]: value };
  const date = field === 'exportPermit' ? fieldDate('exportPermit', value) : null;
  return date ? { ...changed, fts: withFieldDate('fts', texts.fts ?? '', date) } : changed;
}

export function updateSpecificationField(texts: SpecificationDraft, field: keyof SpecificationDraft, value: string) {
  return normalizeSpecificationDraft(withField(texts, field, value));
}

export function updateProformaField(texts: ProformaDraft, field: keyof ProformaDraft, value: string) {
  return normalizeProformaDraft(withField(texts, field, value));
}

// ---------- Instructions for carriers ----------

export type InstructionHeader = Required<InstructionDraft>;

/** What is given, and the usual texts for the rest. */
export function resolveInstructionHeader(
  specification: SpecificationDraft,
  fallbackNumber: number,
  given: InstructionDraft,
): InstructionHeader {
  return {
    number: given.number?.trim() || String(fallbackNumber),
    date: given.date?.trim() || (fieldDate('fts', specification.fts) ?? todayRu()),
    contractNumber: given.contractNumber?.trim() || AGENCY_CONTRACT.number,
    contractDate: given.contractDate?.trim() || AGENCY_CONTRACT.date,
  };
}

export const instructionTitleLine = ({ number, date }: InstructionHeader) => `ПОРУЧЕНИЕ № ${number} от ${date}`;

export const instructionCityLine = ({ date }: InstructionHeader) => `г. Калининград · ${formatRuDateInWords(date)}`;

export const instructionContractLine = ({ contractNumber, contractDate }: InstructionHeader) =>
  `агентскому договору № ${contractNumber} от ${contractDate}`;

const RU_MONTHS_GENITIVE = 'января февраля марта апреля мая июня июля августа сентября октября ноября декабря'.split(
  ' ',
);

/** "05.03.2026" as "5 марта 2026 г."; a text that is no date as it came. */
export function formatRuDateInWords(text: string): string {
  const [day, month, year] = text.split('.');
  const name = RU_MONTHS_GENITIVE[Number(month) - 1];
  return name && year ? `${Number(day)} ${name} ${year} г.` : text;
}
