const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** Whether the text has the form of an e-mail address; only a letter can tell whether it exists. */
export function isEmail(text: string): boolean {
  return EMAIL.test(text.trim());
}
