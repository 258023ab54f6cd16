import { useEffect, useEffectEvent, useState } from 'react';
import type { Account } from '@/lib/accounts/types';
import { readQuery } from '@/lib/browser/address';
import { readStored } from '@/lib/browser/storage';
import { persistProfileView } from '@/lib/profileView';
import { useAppShell } from '@/lib/shell/useAppShell';
import { PROFILE_VIEWS } from './profileViews';
import { PROFILE_VIEW_KEYS, type ProfileViewKey, type ViewSubject } from './viewTypes';

/** Names as they were asked for: which view that is depends on the account, whose rights may change meanwhile. */
interface Place {
  view: string;
  /** Where the person came from; the view's parent when unknown. */
  back?: string | null;
  subject?: ViewSubject;
}

/**
 * The shell's requests seen so far. They are counted there for as long as the page lives, and the first may come before
 * the profile has been opened at all: kept in the component, it would be missed, or answered again on every visit.
 */
const seen = { root: 0, view: 0 };

/** Which view is open, and the ways to another one. */
export function useProfilePlace(account: Account, vesselMmsi: string | null, onVesselTaken: () => void) {
  const { profileRootRequest, profileViewRequest, requestedProfileView } = useAppShell();

  const requestedPlace = (): Place | null => {
    if (vesselMmsi) return { view: 'ais', subject: { mmsi: vesselMmsi } };
    const isViewAsked = profileViewRequest !== 0 && profileViewRequest !== seen.view;
    if (isViewAsked && requestedProfileView) return { view: requestedProfileView };
    const isRootAsked = profileRootRequest !== 0 && profileRootRequest !== seen.root;
    return isRootAsked ? { view: 'main' } : null;
  };
  const [place, setPlace] = useState(() => requestedPlace() ?? lastPlace());

  const followRequest = useEffectEvent(() => {
    const requested = requestedPlace();
    seen.root = profileRootRequest;
    seen.view = profileViewRequest;
    if (requested) setPlace(requested);
    if (vesselMmsi) onVesselTaken();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them is a request
  useEffect(() => followRequest(), [profileRootRequest, profileViewRequest, vesselMmsi]);

  const view = viewOpenTo(account, place.view);
  const back = view === 'main' ? 'main' : viewOpenTo(account, place.back ?? PROFILE_VIEWS[view].parent);
  const draftId = place.subject?.draftId;
  useEffect(() => persistProfileView(view, back, draftId), [view, back, draftId]);

  return {
    view,
    subject: place.subject,
    openView: (next: ProfileViewKey, subject?: ViewSubject) => setPlace({ view: next, back: view, subject }),
    goBack: () => setPlace({ view: back }),
    dropSubject: () => setPlace((old) => ({ ...old, subject: undefined })),
  };
}

/** Where the person was before a reload or a look at another section. */
function lastPlace(): Place {
  const stored = readStored('quarn.profile.view');
  const view = readQuery('profileView') || stored || 'main';
  if (view !== stored) return { view };
  const draftId = readStored('quarn.profile.calcDraftId') ?? undefined;
  return { view, back: readStored('quarn.profile.quarnBackView'), subject: { draftId } };
}

/** The view of that name, or the nearest above it that this account may see. */
function viewOpenTo(account: Account, name: string | undefined): ProfileViewKey | 'main' {
  const view = PROFILE_VIEW_KEYS.find((key) => key === name);
  if (!view) return 'main';
  const { isOpenTo, parent } = PROFILE_VIEWS[view];
  return isOpenTo?.(account) === false ? viewOpenTo(account, parent) : view;
}
