import { readQuery } from '@/lib/browser/address';
import { writeStored } from '@/lib/browser/storage';

/** A link into the documents names their section and a text to search for; the section is left where they look for it. */
export function initialSearchText(): string {
  if (readQuery('tab') !== 'docs') return '';
  const section = readQuery('section')?.trim() || (readQuery('newOrder') === '1' ? 'Заявки' : '');
  if (section) writeStored('quarn.docs.section', section);
  return readQuery('search')?.trim() ?? '';
}
