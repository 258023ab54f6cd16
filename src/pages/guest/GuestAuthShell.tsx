import { type ReactNode, Suspense, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { forgetConsoleToken } from '@/lib/accounts/consoleToken';
import { stopPublicAnalytics, trackPublicPage } from '@/lib/analytics/publicAnalytics';
import { replaceAddress } from '@/lib/browser/address';
import { useWindowEvent } from '@/lib/browser/events';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { Direction } from '@/lib/calculator/transportModes';
import { navigateGuest } from '@/lib/guest/guestRoutes';
import { COMPANY_EMAIL_LABEL } from '@/lib/settings';
import { Spinner } from '@/ui/Spinner';
import './guest.css';
import { GuestAboutPage } from './GuestAboutPage';
import { GuestAppPage } from './GuestAppPage';
import { GuestBlogArticle } from './GuestBlogArticle';
import { GuestBlogList } from './GuestBlogList';
import { GuestCalculatorScreen } from './GuestCalculatorScreen';
import { GuestFaqPage } from './GuestFaqPage';
import { GuestHomePage } from './GuestHomePage';
import { GuestWarehousesPage } from './GuestWarehousesPage';
import { type GuestRoute, type GuestScreen, guestPathForScreen, readGuestRouteFromLocation } from './guestRoute';
import { buildRouteLandingJsonLd, GUEST_HOME_SEO, GUEST_SCREEN_SEO, type GuestScreenSeo } from './guestSeo';
import type { GuestFooterNavigation } from './guestTables';
import { RouteLandingPage } from './RouteLandingPage';
import { ROUTE_LANDINGS, type RouteLanding, routeLandingByDirection, routeLandingByPath } from './routeLandings';
import { useGuestSeoHead } from './useGuestSeoHead';

// Their fields and codes are wanted by few of those who read the site.
const SignInForm = lazyWithChunkReload(async () => (await import('./signIn/SignInForm')).SignInForm);
const ForgotPasswordPage = lazyWithChunkReload(
  async () => (await import('./signIn/ForgotPasswordPage')).ForgotPasswordPage,
);

const ORDER_LOGIN_HINT = 'Войдите, чтобы оформить заявку или сохранить черновик';

/** The public site: what everybody sees who has not signed in. */
export function GuestAuthShell() {
  const { route, goToScreen, goToPath, goToLogin } = useGuestNavigation();
  const landing = activeLanding(route);
  const seo = useMemo(() => seoOfRoute(route, landing), [route, landing]);
  useGuestSeoHead(seo);
  useGuestDocumentMarks();
  usePageHits(route, seo);
  useFocusOnNewPage(route);
  // Whoever reads "Войти" is signed in nowhere, also after "Back" from the console: the browser then draws nothing anew.
  useEffect(forgetConsoleToken, []);
  useWindowEvent('pageshow', forgetConsoleToken);

  const onBack = () => goToScreen('home');
  const onCalculator = () => goToScreen('calculator');
  const onRouteCalculator = (direction: Direction) => goToScreen('calculator', direction);
  const navigation: GuestFooterNavigation = {
    onAbout: () => goToScreen('about'),
    onWarehouses: () => goToScreen('warehouses'),
    onFaq: () => goToScreen('faq'),
    onApp: () => goToScreen('app'),
    onCalculator,
    onLogin: () => goToLogin(),
  };

  switch (route.screen) {
    case 'login':
      return (
        <SignInPlace>
          <SignInForm
            variant="sheet"
            hint={route.loginHint ?? undefined}
            onBack={onBack}
            onOpenForgot={() => goToPath('/forgot')}
          />
        </SignInPlace>
      );
    case 'forgot':
      return (
        <SignInPlace>
          <div className="guest-login-screen">
            <ForgotPasswordPage onBackToLogin={() => goToPath('/login')} />
          </div>
        </SignInPlace>
      );
    case 'about':
      return (
        <main>
          <GuestAboutPage onBack={onBack} emailLabel={COMPANY_EMAIL_LABEL} showWarehouses={false} />
        </main>
      );
    case 'warehouses':
      return (
        <main>
          <GuestWarehousesPage onBack={onBack} />
        </main>
      );
    case 'faq':
      return (
        <main>
          <GuestFaqPage onBack={onBack} />
        </main>
      );
    case 'blog':
      return (
        <main>
          <GuestBlogList onBack={onBack} onCalculator={onCalculator} />
        </main>
      );
    case 'blog-article':
      return (
        <GuestBlogArticle
          key={route.blogSlug}
          slug={route.blogSlug ?? ''}
          onBack={() => goToPath('/blog')}
          onCalculator={onCalculator}
        />
      );
    case 'app':
      return (
        <main>
          <GuestAppPage onBack={onBack} />
        </main>
      );
    case 'calculator':
      return (
        <GuestCalculatorScreen
          initialDirection={route.direction}
          onBack={onBack}
          onLogin={() => goToLogin(ORDER_LOGIN_HINT)}
        />
      );
  }
  if (landing) {
    const other = ROUTE_LANDINGS.find(({ id }) => id !== landing.id);
    return (
      <RouteLandingPage
        route={landing}
        footerNavigation={navigation}
        onBack={onBack}
        onCalculator={onRouteCalculator}
        onOtherRoute={goToPath}
        otherRouteLabel={other ? `${other.from} → ${other.to}` : 'Другое направление'}
        otherRoutePath={other?.path ?? '/'}
      />
    );
  }
  return <GuestHomePage {...navigation} onRouteCalculator={onRouteCalculator} onRouteLanding={goToPath} />;
}

function SignInPlace({ children }: { children: ReactNode }) {
  return (
    <main className="guest-shell">
      <Suspense fallback={<Spinner height="full" />}>{children}</Suspense>
    </main>
  );
}

/** The route follows the address: `navigateGuest` announces its change by the event of the browser's Back button. */
function useGuestNavigation() {
  const [route, setRoute] = useState(startRoute);
  useWindowEvent('popstate', () => setRoute(readGuestRouteFromLocation()));
  // Whoever has signed in takes the address along; the next sign-in needs no reason from this one.
  useEffect(() => () => replaceAddress((url) => url.searchParams.delete('hint')), []);

  const goToPath = (path: string) => {
    navigateGuest(path);
    window.scrollTo(0, 0);
  };
  return {
    route,
    goToPath,
    goToScreen: (screen: GuestScreen, direction: Direction | null = route.direction) =>
      goToPath(guestPathForScreen(screen, direction)),
    goToLogin: (hint = '') => goToPath(hint ? `/login?hint=${encodeURIComponent(hint)}` : '/login'),
  };
}

/** The console's "Забыли пароль?" leads to the start page with a mark in the query. */
function startRoute(): GuestRoute {
  if (typeof window !== 'undefined' && new URLSearchParams(window.location.search).get('forgot') === '1') {
    replaceAddress((url) => {
      url.pathname = '/forgot';
      url.search = '';
    });
  }
  return readGuestRouteFromLocation();
}

function activeLanding({ screen, direction }: GuestRoute): RouteLanding | undefined {
  if (screen !== 'route-landing' || !direction) return undefined;
  return routeLandingByDirection(direction) ?? routeLandingByPath(window.location.pathname);
}

function seoOfRoute({ screen, blogSlug }: GuestRoute, landing: RouteLanding | undefined): GuestScreenSeo {
  if (landing) {
    return {
      title: landing.seoTitle,
      description: landing.seoDescription,
      path: landing.path,
      jsonLd: buildRouteLandingJsonLd(landing),
    };
  }
  switch (screen) {
    case 'home':
      return GUEST_HOME_SEO;
    case 'blog-article':
      return {
        title: 'Статья QUARN',
        description: 'Материал блога QUARN о перевозках Москва — Калининград.',
        path: blogSlug ? `/blog/${blogSlug}` : '/blog',
      };
    case 'login':
    case 'forgot':
    case 'route-landing':
      return { ...GUEST_HOME_SEO, noindex: true };
    default:
      return GUEST_SCREEN_SEO[screen];
  }
}

/** A page shown in place is announced, and the keyboard goes on, from its heading: no browser does this by itself. */
function useFocusOnNewPage(route: GuestRoute): void {
  const shownBefore = useRef(route);
  useEffect(() => {
    if (shownBefore.current === route) return;
    shownBefore.current = route;
    // A form may have taken the focus to its first field.
    if (document.activeElement instanceof HTMLInputElement) return;
    const start = document.querySelector<HTMLElement>('.guest-shell h1') ?? document.querySelector('main');
    start?.setAttribute('tabindex', '-1');
    start?.focus({ preventScroll: true });
  }, [route]);
}

/** The public site is always light. The signed-in portal puts the user's own marks back. */
function useGuestDocumentMarks(): void {
  useLayoutEffect(() => {
    const marked = [document.documentElement, document.body];
    for (const { classList } of marked) {
      classList.add('guest-mode', 'light-mode');
      classList.remove('dark-mode');
    }
    return () => {
      for (const { classList } of marked) classList.remove('guest-mode', 'light-mode');
    };
  }, []);
}

function usePageHits(route: GuestRoute, seo: GuestScreenSeo): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: each route is a page of its own, even under the same title
  useEffect(() => {
    const address = new URL(window.location.href);
    // The portal's own mark. The console's stays, so that the counter refuses the address.
    if (address.searchParams.get('tab') !== 'cms') address.searchParams.delete('tab');
    trackPublicPage(address.href, seo.title || 'QUARN');
  }, [route, seo]);
  useEffect(() => stopPublicAnalytics, []);
}
