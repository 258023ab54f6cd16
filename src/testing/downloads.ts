import { onTestFinished } from 'vitest';

/** From now on until the test ends files are not saved; their names are added to the list given here. */
export function catchDownloads(): string[] {
  const saved: string[] = [];
  const catchDownload = (event: MouseEvent) => {
    if (!(event.target instanceof HTMLAnchorElement) || !event.target.download) return;
    event.preventDefault();
    saved.push(event.target.download);
  };
  document.addEventListener('click', catchDownload, true);
  onTestFinished(() => document.removeEventListener('click', catchDownload, true));
  return saved;
}
