const FORMULA_START = /^[=+\-@\t\r\n]/;
/** They begin like a formula, too, and have to stay numbers. */
const NUMBER_OR_PHONE = /^[+-]\(?\d[\d\s().,-]*$/;

/** A text for a file of values: spreadsheet programs run what looks like a formula, whoever wrote it. */
export function csvText(text: string): string {
  return FORMULA_START.test(text) && !NUMBER_OR_PHONE.test(text) ? `'${text}` : text;
}
