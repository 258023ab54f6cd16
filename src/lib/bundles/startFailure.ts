import { writeStaticScreen } from '@/lib/browser/staticScreen';

/** Says that the application is not coming. Where the page was drawn by the build, the reader gets that page instead. */
export function showStartFailure(heading: string, line: string): void {
  // It waits unseen for people with an account.
  document.documentElement.removeAttribute('data-signed-in');
  writeStaticScreen(heading, line);
}

export function showMountFailure(): void {
  showStartFailure('Не удалось загрузить приложение', 'Обновите страницу или очистите кэш браузера.');
}
