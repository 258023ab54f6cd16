/**
 * Makes the buttons of a row one stop of the Tab key: arrow keys, Home and End move between them. Listens on the row
 * itself, because React would also report the keys of menus and dialogs that are opened from it. Gives the means to stop.
 */
export function oneTabStop(row: HTMLElement): () => void {
  let used: Element | null = null;
  const buttons = () => [...row.querySelectorAll<HTMLElement>('button:not(:disabled)')];

  const settle = () => {
    const all = buttons();
    const current = all.find((button) => button === used) ?? all.find((button) => button.ariaCurrent) ?? all[0];
    for (const button of all) button.tabIndex = button === current ? 0 : -1;
  };
  const follow = ({ target }: FocusEvent) => {
    used = target instanceof Element ? target : null;
    settle();
  };
  const move = (event: KeyboardEvent) => moveFocus(event, buttons());

  settle();
  const changes = new MutationObserver(settle);
  changes.observe(row, { childList: true, subtree: true, attributeFilter: ['disabled'] });
  row.addEventListener('focusin', follow);
  row.addEventListener('keydown', move);
  return () => {
    changes.disconnect();
    row.removeEventListener('focusin', follow);
    row.removeEventListener('keydown', move);
  };
}

type PressedKey = Pick<KeyboardEvent, 'key' | 'altKey' | 'ctrlKey' | 'metaKey' | 'preventDefault'>;

/** Arrow keys lead to the neighbours of the focused button, round the ends of the row; Home and End lead to its ends. */
export function moveFocus(event: PressedKey, buttons: readonly HTMLElement[]): void {
  const at = buttons.findIndex((button) => button.matches(':focus'));
  if (at < 0 || event.altKey || event.ctrlKey || event.metaKey) return;
  const next: Record<string, number> = {
    ArrowRight: (at + 1) % buttons.length,
    ArrowLeft: (at || buttons.length) - 1,
    Home: 0,
    End: buttons.length - 1,
  };
  const button = buttons[next[event.key] ?? -1];
  if (!button) return;
  event.preventDefault();
  button.focus();
}
