import { replaceAddress } from '@/lib/browser/address';
import { writeStored } from '@/lib/browser/storage';

/** Remembers what the profile shows, the view behind it and a calculator draft to open, for the next look and for a reload. */
export function persistProfileView(view: string, backView: string, draftId?: string | number | null): void {
  writeStored('quarn.profile.view', view);
  writeStored('quarn.profile.quarnBackView', backView);
  writeStored('quarn.profile.calcDraftId', draftId ? String(draftId) : null);
  replaceAddress((url) => {
    if (view === 'main') url.searchParams.delete('profileView');
    else url.searchParams.set('profileView', view);
  });
}
