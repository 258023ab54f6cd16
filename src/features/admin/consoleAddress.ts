import { leavePage } from '@/lib/browser/reload';
import { isConsolePath } from '@/lib/shell/paths';

/** Back to the application, which opens anew. */
export function leaveConsole(): void {
  const address = new URL(window.location.href);
  address.searchParams.delete('tab');
  void leavePage(() => {
    if (isConsolePath(address.pathname)) window.location.assign('/');
    else window.location.replace(address);
  });
}

/** Where the application helps with a forgotten password. */
export function recoveryAddress(path: string): string {
  return `${isConsolePath(path) ? '/' : path}?forgot=1`;
}
