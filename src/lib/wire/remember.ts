// A list of 20,000 rows repeats a few hundred cities and dates, and every letter typed into its search asks for the
// same texts of the same rows again. These two make a pure function answer from memory.

const TEXTS_LIMIT = 50_000;

/** For a function of a text. Its memory starts anew when too many different texts have come by. */
export function rememberTexts<T>(read: (text: string) => T): (text: string) => T {
  const known = new Map<string, { answer: T }>();
  return (text) => {
    let entry = known.get(text);
    if (!entry) {
      entry = { answer: read(text) };
      if (known.size >= TEXTS_LIMIT) known.clear();
      known.set(text, entry);
    }
    return entry.answer;
  };
}

/** For a function of a row, a list or a map that is replaced when it changes, as everything from the request cache is. */
export function rememberObjects<K extends object, T>(read: (object: K) => T): (object: K) => T {
  const known = new WeakMap<K, { answer: T }>();
  return (object) => {
    let entry = known.get(object);
    if (!entry) {
      entry = { answer: read(object) };
      known.set(object, entry);
    }
    return entry.answer;
  };
}
