/** Lets the browser ask whether the page may be left. */
export function askBeforeLeaving(event: BeforeUnloadEvent): void {
  event.preventDefault();
  // Older web views ask only when this is set.
  event.returnValue = '';
}

/** For whatever holds something unsaved: tells the browser when to ask. What others hold has guards of its own. */
export function createPageGuard(): (hasUnsaved: boolean) => void {
  const ask = (event: BeforeUnloadEvent) => askBeforeLeaving(event);
  return (hasUnsaved) => {
    // Adding the same listener again changes nothing.
    globalThis.window?.[hasUnsaved ? 'addEventListener' : 'removeEventListener']('beforeunload', ask);
  };
}
