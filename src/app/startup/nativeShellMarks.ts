import { isNativeShell } from '@/lib/http/origins';

/** Where people write or copy, the native shell keeps text selection and the touch menu. */
const TEXT_SELECT_ALLOWED_SELECTOR =
  'input, textarea, select, [contenteditable="true"], [contenteditable=""], .allow-text-select';

/** Makes the page feel like an application inside the native shell: no text selection, no touch menu, no sideways scrolling. */
export function markNativeShell(): void {
  if (!isNativeShell()) return;
  document.documentElement.classList.add('quarn-native-shell', 'quarn-native-app');
  document.body.classList.add('quarn-native-app');
  for (const type of ['contextmenu', 'selectstart']) {
    document.addEventListener(type, keepToTextFields, { capture: true });
  }
}

function keepToTextFields(event: Event): void {
  // A selection starts in a text node, whose element tells where it is.
  const target = event.target instanceof Text ? event.target.parentElement : event.target;
  if (target instanceof Element && target.closest(TEXT_SELECT_ALLOWED_SELECTOR)) return;
  event.preventDefault();
}
