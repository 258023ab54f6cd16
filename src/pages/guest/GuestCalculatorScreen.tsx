/*
 * Puts the calculator into a page for visitors who are not signed in. The intro and the content
 * sections are imported directly and stand outside the error boundary, so they stay readable while
 * the calculator's own bundle loads or if it fails.
 */
import { Suspense } from 'react';
import { reloadPage } from '@/lib/browser/reload';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { Direction } from '@/lib/calculator/transportModes';
import { isPageInReach } from '@/lib/http/pageInReach';
import { ListContextProvider, type ListContextValue } from '@/lib/shell/listContext';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import frame from '@/ui/frame.module.css';
import { Spinner } from '@/ui/Spinner';
import './guest.css';
import { GuestCalculatorIntro } from './GuestCalculatorIntro';
import styles from './GuestCalculatorScreen.module.css';
import { GuestContentSections } from './GuestContentSections';
import button from './guestButton.module.css';

/**
 * Created once at module level: made inside the component, it would be a new type on each render,
 * and React would remount the calculator and lose what was typed in. The import is unwrapped to
 * the named export, since the module is not used through a default one.
 */
const QuarnCalculatorPage = lazyWithChunkReload(
  async () => (await import('../QuarnCalculatorPage')).QuarnCalculatorPage,
);

/**
 * A constant outside the component keeps the same identity, so a new render of the screen does not
 * by itself update the consumers of this context.
 */
const GUEST_LIST_CONTEXT: ListContextValue = {
  useServiceRequest: false,
  searchText: '',
  activeInn: '',
  activeCustomerName: '',
  showCustomerColumn: false,
};

interface GuestCalculatorScreenProps {
  onBack: () => void;
  onLogin: () => void;
  /**
   * Left out or undefined, it reaches the calculator as null.
   */
  initialDirection?: Direction | null;
}

/**
 * The boundary has to enclose the Suspense: a pending import shows the spinner, whereas a rejected
 * one is thrown during rendering and lands in the fallback.
 */
export function GuestCalculatorScreen({ onBack, onLogin, initialDirection = null }: GuestCalculatorScreenProps) {
  return (
    <main className="guest-shell">
      <GuestCalculatorIntro />
      <ListContextProvider value={GUEST_LIST_CONTEXT}>
        <ErrorBoundary fallback={(_, retry) => <GuestCalculatorErrorFallback onRetry={retry} />}>
          <Suspense fallback={<Spinner height="full" label="Загрузка калькулятора…" />}>
            <QuarnCalculatorPage
              auth={null}
              guestMode
              initialDirection={initialDirection}
              onBack={onBack}
              onRequireAuth={onLogin}
            />
          </Suspense>
        </ErrorBoundary>
      </ListContextProvider>
      <div className={`${frame.frame} ${styles.sections}`}>
        <GuestContentSections path="/kalkulyator" />
      </div>
    </main>
  );
}

/**
 * The button first asks whether the page can be reached. If so the whole page is reloaded,
 * otherwise `onRetry` has the boundary try again in place.
 */
function GuestCalculatorErrorFallback({ onRetry }: { onRetry: () => void }) {
  return (
    <div className={styles.failure} role="alert">
      <b>Не удалось открыть калькулятор</b>
      <p>Обновите страницу. Если ошибка повторяется — очистите кэш браузера.</p>
      <button
        type="button"
        className={button.button}
        data-look="primary"
        // Out of reach, a reload would cost the page as well.
        onClick={async () => ((await isPageInReach()) ? reloadPage() : onRetry())}
      >
        Обновить
      </button>
    </div>
  );
}
