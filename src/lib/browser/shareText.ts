/** Puts the text on the clipboard; false when no way worked. */
export async function copyTextToClipboard(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return copyThroughField(text);
  }
}

/** The old way: pages on plain http and some hosts have no clipboard interface. */
function copyThroughField(text: string): boolean {
  const focused = document.activeElement;
  const field = document.createElement('textarea');
  field.value = text;
  field.readOnly = true;
  field.style.cssText = 'position: fixed; left: -9999px';
  // Beside the focused button, because outside an open modal dialog nothing can be selected.
  if (focused && focused !== document.body) focused.after(field);
  else document.body.append(field);
  try {
    field.select();
    return document.execCommand('copy');
  } catch {
    return false;
  } finally {
    field.remove();
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  }
}

export type ShareOutcome = 'shared' | 'dismissed' | 'failed' | 'copied' | 'none';

interface SharedText {
  title: string;
  text: string;
  /** Copy also when the person closes the share sheet or it fails. */
  copyIfDismissed?: boolean;
}

/** Offers the text through the system's share sheet, else copies it. The caller words the outcome. */
export async function shareText({ title, text, copyIfDismissed = false }: SharedText): Promise<ShareOutcome> {
  if ('share' in navigator) {
    try {
      await navigator.share({ title, text });
      return 'shared';
    } catch (failure) {
      console.error('Share error:', failure);
      if (!copyIfDismissed) return isClosedSheet(failure) ? 'dismissed' : 'failed';
    }
  }
  return (await copyTextToClipboard(text)) ? 'copied' : 'none';
}

/** The browser reports a share sheet that was closed as a failure. */
function isClosedSheet(failure: unknown): boolean {
  return failure instanceof Error && failure.name === 'AbortError';
}
