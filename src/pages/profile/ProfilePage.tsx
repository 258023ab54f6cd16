/*
 * Shows one profile view at a time for the active account: the main menu, or one screen looked up
 * in PROFILE_VIEWS. The place hook holds which view is open and hands out the functions that open
 * it, leave it and drop its subject; these are passed down to the screens. Screens render inside
 * Suspense and an error boundary keyed by the view's name, so a failure caught in one view is not
 * carried into the next. A change of view also moves scroll and focus.
 */
import { Button } from '@mantine/core';
import { Suspense, useEffect, useRef } from 'react';
import type { Account } from '@/lib/accounts/types';
import { reloadPage } from '@/lib/browser/reload';
import { isStaleChunkError } from '@/lib/bundles/staleChunks';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BundleFailure } from '@/ui/LazyPart';
import { useBackGesture } from '@/ui/layers/useBackGesture';
import { Spinner } from '@/ui/Spinner';
import { MainView } from './MainView';
import styles from './profile.module.css';
import { PROFILE_VIEWS } from './profileViews';
import { useProfilePlace } from './useProfilePlace';
import { ViewFrame } from './ViewFrame';
import type { ProfilePageProps } from './viewTypes';

export function ProfilePage(props: ProfilePageProps) {
  // The lookup runs on each render, so an id that matches no account leaves the page blank instead
  // of failing. The hooks sit in Profile, which can therefore count on having an account.
  const account = props.accounts.find(({ id }) => id === props.activeAccountId);
  return account ? <Profile {...props} account={account} /> : null;
}

function Profile(props: ProfilePageProps & { account: Account }) {
  const { account, aisOpenWithMmsi, setAisOpenWithMmsi } = props;
  const place = useProfilePlace(account, aisOpenWithMmsi, () => setAisOpenWithMmsi(null));
  const region = useFocusInView(place.view);
  // The main view has nothing behind it inside the profile, so it passes null in place of a name.
  useBackGesture(place.view === 'main' ? null : place.view, place.goBack);
  // Null selects the main branch below and the general section label; a screen brings its own
  // title.
  const view = place.view === 'main' ? null : PROFILE_VIEWS[place.view];
  return (
    <section ref={region} tabIndex={-1} aria-label={view?.title ?? 'Профиль'} className={styles.view}>
      {view ? (
        <ErrorBoundary
          key={place.view}
          fallback={(error, retry) => (
            // The view comes back after a reload: without a way out, a broken one would keep people from their whole profile.
            <ViewFrame title={view.title} onBack={place.goBack}>
              {isStaleChunkError(error) ? <BundleFailure error={error} onRetry={retry} /> : <ViewFailure />}
            </ViewFrame>
          )}
        >
          <Suspense fallback={<Spinner label="Загрузка…" />}>
            <view.Screen
              {...props}
              {...place.subject}
              title={view.title}
              onBack={place.goBack}
              onOpenView={place.openView}
              onSubjectTaken={place.dropSubject}
            />
          </Suspense>
        </ErrorBoundary>
      ) : (
        <MainView {...props} onOpenView={place.openView} />
      )}
    </section>
  );
}

function ViewFailure() {
  return (
    <>
      <InlineErrorAlert message="Не удалось показать раздел. Попробуйте обновить страницу." />
      <Button mt="md" onClick={reloadPage}>
        Обновить страницу
      </Button>
    </>
  );
}

/** A pressed control goes with its view: the focus follows into the new one, and on the way back to the row that had opened it. */
function useFocusInView(view: string) {
  const region = useRef<HTMLElement>(null);
  // Holds the view of the previous run in a ref, since writing it must not cause another render.
  const shown = useRef(view);
  useEffect(() => {
    const previous = shown.current;
    shown.current = view;
    // On mount both names are equal, so opening the profile neither scrolls nor takes the focus.
    if (previous === view || !region.current) return;
    region.current.scrollIntoView({ block: 'start' });
    // Whoever pressed something outside, the tab bar for one, stays there.
    if (document.activeElement !== document.body) return;
    // Going from 'main' to a view looks for an opener of 'main', and without one the section
    // itself gets the focus, which its tabIndex of -1 permits. Coming back, the previous name is
    // that view's, and the element carrying it in data-opens is focused.
    const opener = region.current.querySelector<HTMLElement>(`[data-opens="${previous}"]`);
    (opener ?? region.current).focus();
  }, [view]);
  return region;
}
