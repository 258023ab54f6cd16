import { readQuery } from '@/lib/browser/address';

declare global {
  interface Window {
    /** Writes to the on-screen log; there only while the log is on. */
    __debugLog?: (label: string, value?: unknown) => void;
  }
}

/** The log is asked for by the parameter alone; its value says nothing. */
export function isDebugEnabled(): boolean {
  return readQuery('debug') !== null;
}

/** A log on the screen, for phones and messengers that have no console. */
export function installDebugOverlay(): void {
  if (!isDebugEnabled()) return;

  const log = document.createElement('div');
  log.id = 'debug-overlay';
  // Styles stand here: the style sheet may be what is being looked for.
  log.style.cssText =
    'position:fixed;inset:0;z-index:99999;overflow:auto;padding:16px;color:#fff;font:12px/1.4 monospace;white-space:pre-wrap;overflow-wrap:anywhere;user-select:text;transition:opacity 120ms';
  const button = document.createElement('button');
  button.type = 'button';
  button.textContent = 'Debug';
  button.style.cssText = 'position:fixed;top:12px;right:12px;z-index:100000;padding:8px;background:#fff;color:#000';

  let shown = false;
  const show = (next: boolean) => {
    shown = next;
    log.style.opacity = next ? '1' : '0';
    log.style.pointerEvents = next ? 'auto' : 'none';
    log.style.background = next ? 'rgb(0 0 0 / 92%)' : 'none';
  };
  show(false);
  button.onclick = () => show(!shown);
  document.body.append(log, button);

  const write = (label: string, value?: unknown) => {
    log.append(`\n[${new Date().toISOString()}] ${label}\n${textOf(value)}\n`);
    show(true);
  };
  window.__debugLog = write;
  write('debug enabled');
  window.addEventListener('error', (event) => write('window.error', event.error ?? event.message));
  window.addEventListener('unhandledrejection', (event) => write('unhandledrejection', event.reason));
}

function textOf(value: unknown): string {
  if (value instanceof Error) return `${value.message}\n${value.stack ?? ''}`;
  if (value === undefined || value === null) return '';
  if (typeof value === 'string') return value;
  try {
    return JSON.stringify(value, null, 2) ?? String(value);
  } catch {
    return String(value);
  }
}
