import { useState } from 'react';
import { readQuery, replaceAddress } from '@/lib/browser/address';
import { useWindowEvent } from '@/lib/browser/events';
import { readStored, writeStored } from '@/lib/browser/storage';

export const MEDIA_SUBSECTIONS = [
  { id: 'program', label: 'SEO / AEO / GEO' },
  { id: 'checklist', label: 'SEO чек-лист' },
  { id: 'mediaplan', label: 'Медиаплан' },
  { id: 'ads', label: 'Реклама и интеграции' },
] as const;

export type MediaSubsection = (typeof MEDIA_SUBSECTIONS)[number]['id'];

const STORAGE_KEY = 'quarn.admin.media.section';
const ADDRESS_KEY = 'media_section';
/** They belong to the panel of the growth programme, and a link into it needs nothing else. */
const PROGRAM_KEYS = ['media_view', 'program_task'];

const findSubsection = (name: string | null): MediaSubsection | undefined =>
  MEDIA_SUBSECTIONS.find(({ id }) => id === name)?.id;

/** The part that the address names, else the one that was open last. */
export function readMediaSubsection(): MediaSubsection {
  const named = findSubsection(readQuery(ADDRESS_KEY));
  if (named) return named;
  if (PROGRAM_KEYS.some((key) => readQuery(key) !== null)) return 'program';
  return findSubsection(readStored(STORAGE_KEY)) ?? 'program';
}

/** Which part of the media section is open. Changing it adds nothing to the browser's history. */
export function useMediaSubsection() {
  const [subsection, showSubsection] = useState(readMediaSubsection);
  useWindowEvent('popstate', () => showSubsection(readMediaSubsection()));

  const setSubsection = (next: MediaSubsection) => {
    showSubsection(next);
    writeStored(STORAGE_KEY, next);
    replaceAddress(({ searchParams }) => {
      searchParams.set(ADDRESS_KEY, next);
      if (next !== 'program') for (const key of PROGRAM_KEYS) searchParams.delete(key);
    });
  };
  return { subsection, setSubsection };
}
