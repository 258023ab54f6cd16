/**
 * Asks the user to reload, without React and without any style sheet: either may be what failed to load.
 * A page that already shows something is left alone.
 */
export function writeStaticScreen(heading: string, line: string): void {
  const root = document.getElementById('root');
  if (!root || root.childElementCount > 0) return;

  const screen = element('div', '', {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: '12px',
    position: 'fixed',
    inset: '0',
    padding: '24px',
    background: '#f1f3f8',
    color: '#12182d',
    font: '14px/1.45 system-ui, sans-serif',
    textAlign: 'center',
  });
  const button = element('button', 'Обновить', {
    marginTop: '8px',
    padding: '12px 24px',
    border: '0',
    borderRadius: '8px',
    background: '#3655ff',
    color: '#fff',
    font: 'inherit',
    fontWeight: '600',
    cursor: 'pointer',
  });
  button.onclick = () => window.location.reload();
  screen.append(
    element('h1', heading, { margin: '0', fontSize: '18px', fontWeight: '700' }),
    element('p', line, { margin: '0', fontSize: '14px', color: '#616a87' }),
    button,
  );
  root.replaceChildren(screen);
}

function element(tag: string, text: string, style: Partial<CSSStyleDeclaration>): HTMLElement {
  const made = document.createElement(tag);
  made.textContent = text;
  Object.assign(made.style, style);
  return made;
}
