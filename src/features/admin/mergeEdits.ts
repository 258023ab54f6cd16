import { askUser } from '@/lib/browser/ask';
import { ruNumber } from '@/lib/format/numbers';
import { failureText } from '@/lib/http/errorTexts';
import { isLostAnswer } from '@/lib/http/lostAnswer';
import { asText, isRecord } from '@/lib/wire/record';

// Others may have saved a record since the page loaded it. Whoever saves an edit of it reads it anew with `readPresent`, and
// sends what `editsToSave` makes of both.

/** Something that two people have changed in different ways. */
export interface Clash {
  /** From the outside in: fields by their keys, entries of a list by their labels or, without any, by their places from 0. */
  path: readonly (string | number)[];
  /** Undefined: deleted. */
  mine: unknown;
  theirs: unknown;
}

interface Merged<Value> {
  merged: Value;
  clashes: readonly Clash[];
}

/**
 * What was typed on top of what a colleague has saved since `opened` was loaded. Each field counts by itself, and so does
 * each entry of a list. Where both have changed the same, mine stays and the clash is named.
 */
export function mergeEdits<Value>(opened: Value, mine: Value, theirs: Value): Merged<Value> {
  const { merged, clashes } = mergeParts(beginningOf(opened, theirs), mine, theirs);
  // Made of parts of the three, it is of their kind.
  return { merged: merged as Value, clashes };
}

/** What its form held and was opened with, and what it was compared with by then. */
let lastPress: Record<'held' | 'opened' | 'beginning', unknown> | null = null;

/** For a press that saves without `editsToSave`. */
export function rememberPress<Value>(opened: Value, held: Value, present: Value): void {
  lastPress = { held, opened, beginning: beginningOf(opened, present) };
}

/** What a form has sent itself is no colleague's change: as far as it is stored, the next press is compared with it. */
function beginningOf(opened: unknown, present: unknown): unknown {
  if (!lastPress || !isSame(lastPress.opened, opened)) return opened;
  const { held, beginning } = lastPress;
  // The store as it would be without that press. What it lacks, the press has brought.
  const withoutPress = mergeParts(held, present, beginning).merged;
  return mergeParts(withoutPress, present, beginning).merged;
}

function mergeParts(before: unknown, mine: unknown, theirs: unknown): Merged<unknown> {
  const clashes: Clash[] = [];
  const merge = (path: Clash['path'], before: unknown, mine: unknown, theirs: unknown): unknown => {
    if (isSame(mine, before) || isSame(mine, theirs)) return theirs;
    if (isSame(theirs, before)) return mine;
    const parts = partsOf(before, mine, theirs);
    if (!parts) {
      clashes.push({ path, mine, theirs });
      return mine;
    }
    const merged = [...new Set([...parts.theirs.keys(), ...parts.mine.keys()])].flatMap((key) => {
      const [old, my, their] = [parts.before.get(key), parts.mine.get(key), parts.theirs.get(key)];
      const part = merge([...path, labelOf(my ?? their) || key], old, my, their);
      return part === undefined ? [] : [[key, part] as const];
    });
    return Array.isArray(mine) ? merged.map(([, entry]) => entry) : Object.fromEntries(merged);
  };
  return { merged: merge([], before, mine, theirs), clashes };
}

const isSame = (one: unknown, other: unknown): boolean => contentOf(one) === contentOf(other);
/** The back end trims texts. */
const contentOf = (value: unknown) =>
  JSON.stringify(value, (_key, part) => (typeof part === 'string' ? part.trim() : part));
const labelOf = (part: unknown): string => (isRecord(part) ? asText(part.label) : '');
const idOf = (entry: unknown): string => (isRecord(entry) ? asText(entry.code ?? entry.eventId ?? entry.inn) : '');

type Parts = ReadonlyMap<string | number, unknown>;

/** The fields or entries to go through one by one; null where only the whole can be compared. */
function partsOf(before: unknown, mine: unknown, theirs: unknown): Record<'before' | 'mine' | 'theirs', Parts> | null {
  if (isRecord(mine) && isRecord(theirs)) {
    const fieldsOf = (value: unknown): Parts => new Map(isRecord(value) ? Object.entries(value) : []);
    return { before: fieldsOf(before), mine: fieldsOf(mine), theirs: fieldsOf(theirs) };
  }
  if (!Array.isArray(mine) || !Array.isArray(theirs)) return null;
  const lists: readonly unknown[][] = [mine, theirs, Array.isArray(before) ? before : []];
  const haveIds = lists.every((list) => new Set(list.map(idOf).filter(Boolean)).size === list.length);
  // Another number of steps makes another grid: a place in it says nothing then.
  if (!haveIds && lists.some(({ length }) => length !== mine.length)) return null;
  const entriesOf = (list: readonly unknown[] = []): Parts =>
    new Map(list.map((entry, place) => [haveIds ? idOf(entry) : place, entry]));
  return { before: entriesOf(lists[2]), mine: entriesOf(mine), theirs: entriesOf(theirs) };
}

/** Reads what is about to be changed. Nothing has been sent yet: a failure here is no answer that got lost. */
export async function readPresent<Value>(read: () => Promise<Value>): Promise<Value> {
  try {
    return await read();
  } catch (failure) {
    throw isLostAnswer(failure) ? new Error(failureText(failure)) : failure;
  }
}

interface Edit<Value> {
  /** The record as the form began with it. */
  opened: Value;
  mine: Value;
  /** As it is stored right now; undefined when it has been deleted. */
  present: Value | undefined;
  /** Names of the fields, and of values that are codes. */
  wordings: Readonly<Record<string, string>>;
}

/**
 * What to save of an edited record: what was typed, on top of what others have changed meanwhile. Null when both have changed
 * the same and the others' values shall stay. Throws when the record is gone: saving would bring it back.
 */
export function editsToSave<Value>({ opened, mine, present, wordings }: Edit<Value>): Value | null {
  if (present === undefined) throw new Error('Запись удалили, пока вы правили. Изменения не сохранены.');
  rememberPress(opened, mine, present);
  const { merged, clashes } = mergeEdits(opened, mine, present);
  const wordingOf = (part: string | number) =>
    typeof part === 'number' ? `ступень ${part + 1}` : (wordings[part] ?? part);
  return mayReplace(clashes, wordingOf) ? merged : null;
}

const MOST_NAMED = 10;

/**
 * Asks before values are replaced that a colleague has saved meanwhile; true when there are none. `wordingOf` puts parts of
 * the path and codes into words; the empty text leaves a part out.
 */
function mayReplace(clashes: readonly Clash[], wordingOf: (part: string | number) => string): boolean {
  if (clashes.length === 0) return true;
  const lines = clashes.slice(0, MOST_NAMED).map(({ path, mine, theirs }) => {
    const name = path.map(wordingOf).filter(Boolean).join(', ');
    return `${name}: ${valueText(theirs, wordingOf)}, у вас ${valueText(mine, wordingOf)}`;
  });
  if (clashes.length > MOST_NAMED) lines.push(`и ещё ${clashes.length - MOST_NAMED}`);
  return askUser(
    `Пока вы правили, другой администратор изменил то же самое:\n${lines.join('\n')}\n\nСохранить ваши значения?`,
  );
}

function valueText(value: unknown, wordingOf: (part: string) => string): string {
  if (value === undefined || value === null) return 'удалено';
  if (typeof value === 'number') return ruNumber(value, 2);
  if (typeof value === 'boolean') return value ? 'вкл' : 'выкл';
  return typeof value === 'object' ? 'изменено' : `«${wordingOf(asText(value))}»`;
}
