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

/** What the form on the screen was opened with, and what it has held at each press since. */
let ownStates: readonly unknown[] = [];

/** Before a form is saved: what it sends itself is no colleague's change later on. `editsToSave` does it. */
export function rememberPress<Value>(opened: Value, held: Value): void {
  ownStates = [...ownStatesOf(opened), held];
}

const ownStatesOf = (opened: unknown): readonly unknown[] => (isSame(ownStates[0], opened) ? ownStates : [opened]);

/**
 * What was typed on top of what a colleague has saved since `opened` was loaded. Each field counts by itself, and so does
 * each entry of a list. Where both have changed the same, mine stays and the clash is named.
 */
export function mergeEdits<Value>(
  opened: Value,
  mine: Value,
  theirs: Value,
): { merged: Value; clashes: readonly Clash[] } {
  const clashes: Clash[] = [];
  const merge = (path: Clash['path'], mine: unknown, theirs: unknown, own: readonly unknown[]): unknown => {
    if (own.some((state) => isSame(state, theirs))) return mine;
    const parts = partsOf(mine, theirs, own);
    if (!parts) {
      if (isSame(mine, theirs) || own.every((state) => isSame(state, mine))) return theirs;
      clashes.push({ path, mine, theirs });
      return mine;
    }
    const merged = [...new Set(parts.flatMap((part) => [...part.keys()]))].flatMap((key) => {
      const [their, my, ...before] = parts.map((part) => part.get(key));
      const part = merge([...path, labelOf(my ?? their) || key], my, their, before);
      return part === undefined ? [] : [[key, part] as const];
    });
    return Array.isArray(mine) ? merged.map(([, entry]) => entry) : Object.fromEntries(merged);
  };
  // Made of parts of the three, it is of their kind.
  return { merged: merge([], mine, theirs, ownStatesOf(opened)) as Value, clashes };
}

const isSame = (one: unknown, other: unknown): boolean => contentOf(one) === contentOf(other);
/** The back end trims texts. */
const contentOf = (value: unknown) =>
  JSON.stringify(value, (_key, part) => (typeof part === 'string' ? part.trim() : part));
const labelOf = (part: unknown): string => (isRecord(part) ? asText(part.label) : '');
const idOf = (entry: unknown): string => (isRecord(entry) ? asText(entry.code ?? entry.eventId ?? entry.inn) : '');

type Parts = ReadonlyMap<string | number, unknown>;

/** The fields or entries of theirs, mine and my own, to go through one by one; null where only the whole can be compared. */
function partsOf(mine: unknown, theirs: unknown, own: readonly unknown[]): readonly Parts[] | null {
  const all = [theirs, mine, ...own];
  if (isRecord(mine) && isRecord(theirs)) return all.map((one) => new Map(isRecord(one) ? Object.entries(one) : []));
  if (!Array.isArray(mine) || !Array.isArray(theirs)) return null;
  const lists = all.map((one): readonly unknown[] => (Array.isArray(one) ? one : []));
  const haveIds = lists.every((list) => new Set(list.map(idOf).filter(Boolean)).size === list.length);
  // Another number of steps makes another grid: a place in it says nothing then.
  if (!haveIds && lists.some(({ length }) => length !== mine.length)) return null;
  return lists.map((list) => new Map(list.map((entry, place) => [haveIds ? idOf(entry) : place, entry])));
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
  rememberPress(opened, mine);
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
