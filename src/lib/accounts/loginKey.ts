/** The form in which a login names its owner's data: trimmed and lower-cased. */
export function loginKey(login: string): string {
  return login.trim().toLowerCase();
}
