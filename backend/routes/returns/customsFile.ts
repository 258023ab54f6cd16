/*
 * Builds the customs papers as spreadsheets from the prepared data and the texts of the draft. The
 * kind decides which rows go in: sheetsOf chooses them, table lays them out, and writeWorkbook
 * turns them into bytes. The archive runs through the same steps for each kind in TITLES and packs
 * the results into one zip. A kind that yields no sheets gives null when asked for alone and is
 * left out of the archive.
 */
import type { TdPrepared, WriteoffSheet } from '@/lib/returns/types';
import { type WrittenSheet, writeWorkbook } from '@/lib/spreadsheets/writeWorkbook';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';

interface CustomsFile {
  name: string;
  bytes: Uint8Array<ArrayBuffer>;
}

/**
 * The keys name the fields read from each row and the values are the headings; their order is the
 * order of the columns.
 */
const GOODS = {
  num: '№',
  ul: 'УЛ',
  parcel: 'Посылка',
  name: 'Наименование',
  qty: 'Кол-во',
  weight: 'Вес',
  cost: 'Стоимость',
};
const LIST_GOODS = {
  num: '№',
  rowNum: 'Строка',
  parcel: 'Посылка',
  name: 'Наименование',
  qty: 'Кол-во',
  weight: 'Вес',
};

/** A plain version of the papers; "all" is an archive of them. Null for an unknown one. */
export async function customsFile(
  kind: string,
  prepared: TdPrepared,
  draft: WireRecord,
  ulNumber: string,
): Promise<CustomsFile | null> {
  if (kind === 'all') return archive(prepared, draft);
  const sheets = sheetsOf(kind, prepared, draft, ulNumber);
  if (!sheets?.length) return null;
  // The title may come from the draft, so characters that file names cannot hold become hyphens:
  // "A/B: 1" turns into "A-B- 1".
  return { name: `${titleOf(kind, draft).replace(/[\\/:*?"<>|]/g, '-')}.xlsx`, bytes: await writeWorkbook(sheets) };
}

const TITLES: Record<string, string> = {
  specification: 'Спецификация',
  proforma: 'Счет-проформа',
  writeoff: 'Листы списания',
  poruchenie: 'Поручение',
};

/**
 * An empty title in the draft counts as none; then the fixed title is used, and for a kind without
 * one the kind itself.
 */
function titleOf(kind: string, draft: WireRecord): string {
  const texts = draft[kind];
  return (isRecord(texts) && asText(texts.title)) || TITLES[kind] || kind;
}

function sheetsOf(kind: string, prepared: TdPrepared, draft: WireRecord, ulNumber: string): WrittenSheet[] | null {
  const title = titleOf(kind, draft);
  // An empty number selects all lists, which is how the archive asks for them.
  const lists = prepared.writeoffs.filter((list) => !ulNumber || list.ulNumber === ulNumber);
  if (kind === 'specification' || kind === 'proforma')
    return [table(TITLES[kind] ?? kind, title, GOODS, prepared.fixRows)];
  const listTable = ({ ulNumber, rows }: WriteoffSheet, head: string) =>
    table(`УЛ ${ulNumber}`, head, LIST_GOODS, rows);
  if (kind === 'writeoff') return lists.map((list) => listTable(list, `${title}, УЛ ${list.ulNumber}`));
  if (kind !== 'poruchenie') return null;
  // A list without a title adds nothing, so the result may be empty, and the callers treat that
  // like null.
  return lists.flatMap((list) => {
    const head = instructionTitle(draft, list.ulNumber);
    return head ? listTable(list, head) : [];
  });
}

/** Null for a packing list that the company carries itself. */
function instructionTitle({ poruchenie }: WireRecord, ulNumber: string): string | null {
  const head = isRecord(poruchenie) ? poruchenie[ulNumber] : null;
  if (!isRecord(head)) return null;
  const { number, date, contractNumber, contractDate } = head;
  return `Поручение № ${number} от ${date} к агентскому договору № ${contractNumber} от ${contractDate}`;
}

/**
 * Headings and cells follow the same keys, so they stay aligned even if a row has its fields in
 * another order or has extra ones.
 */
function table(name: string, title: string, columns: Record<string, string>, rows: readonly object[]): WrittenSheet {
  const keys = Object.keys(columns);
  return {
    name,
    rows: [
      { values: [title], isBold: true },
      { values: Object.values(columns), isBold: true },
      ...rows.map((row) => ({ values: keys.map((key) => (row as WireRecord)[key]) })),
    ],
  };
}

async function archive(prepared: TdPrepared, draft: WireRecord): Promise<CustomsFile> {
  const { CFB } = await import('@e965/xlsx');
  const zip = CFB.utils.cfb_new();
  for (const kind of Object.keys(TITLES)) {
    const sheets = sheetsOf(kind, prepared, draft, '');
    if (sheets?.length) CFB.utils.cfb_add(zip, `${kind}.xlsx`, await writeWorkbook(sheets));
  }
  const bytes = new Uint8Array(CFB.write(zip, { type: 'array', fileType: 'zip' }));
  return { name: 'Документы ТД.zip', bytes };
}
