/*
 * Builds one setter per field, each passing a one-field part to `change`, which decides how it is
 * merged.
 */
import { upperFirst } from '@/lib/format/names';

/** `setChartType` for `chartType`, and so on for every field. */
export type Setters<State> = {
  [Field in keyof State & string as `set${Capitalize<Field>}`]: (value: State[Field]) => void;
};

export function settersOf<State extends object>(fields: State, change: (part: Partial<State>) => void): Setters<State> {
  // Only the field names are read here, never the values.
  const setters = Object.keys(fields).map((field) => [
    `set${upperFirst(field)}`,
    (value: unknown) => change({ [field]: value } as Partial<State>),
  ]);
  return Object.fromEntries(setters);
}
