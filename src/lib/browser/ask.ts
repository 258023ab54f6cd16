/** The platform's own question and notice, in one place so that a host may replace them. */
export function askUser(text: string): boolean {
  return window.confirm(text);
}

export function tellUser(text: string): void {
  window.alert(text);
}
