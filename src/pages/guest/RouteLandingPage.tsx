/*
 * Draws the landing page of one transport direction from a RouteLanding record: the offer with its
 * picture, texts and buttons, then content sections picked by the route's path, then the footer.
 * It holds no state and reports moves to its caller through callbacks. The two large buttons each
 * get an address as well as a callback, so they are described both as links and as in-app
 * navigation.
 */
import { IconArrowLeft, IconArrowRight } from '@tabler/icons-react';
import type { Direction } from '@/lib/calculator/transportModes';
import { calculatorUrlForDirection } from '@/lib/guest/guestRoutes';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import './guest.css';
import { CorridorPicture } from './CorridorPicture';
import { GuestChips } from './GuestChips';
import { GuestContentSections } from './GuestContentSections';
import { GuestFooter } from './GuestFooter';
import { GuestNavLink } from './GuestNavLink';
import button from './guestButton.module.css';
import type { GuestFooterNavigation } from './guestTables';
import styles from './RouteLandingPage.module.css';
import type { RouteLanding } from './routeLandings';
import { tie } from './typography';

interface RouteLandingPageProps {
  route: RouteLanding;
  footerNavigation: GuestFooterNavigation;
  onBack: () => void;
  /**
   * Gets route.direction, the value the calculator address is built from, so link and callback
   * agree on the direction.
   */
  onCalculator: (direction: Direction) => void;
  /**
   * Gets otherRoutePath back, the same string the link has as its address, so one handler can
   * serve different routes.
   */
  onOtherRoute: (path: string) => void;
  /**
   * Label and path arrive separately, and nothing here checks them against each other; the caller
   * must pass a pair that belongs to one route.
   */
  otherRouteLabel: string;
  otherRoutePath: string;
}

export function RouteLandingPage({
  route,
  footerNavigation,
  onBack,
  onCalculator,
  onOtherRoute,
  otherRouteLabel,
  otherRoutePath,
}: RouteLandingPageProps) {
  // Shared by the large button and the link in the closing sentence. That last link is a plain
  // anchor without a callback, so the browser itself loads the address. The non-breaking space
  // before it keeps the one-letter preposition on the same line as the link.
  const calculatorUrl = calculatorUrlForDirection(route.direction);
  return (
    <div className="guest-shell">
      <header className={`${frame.frame} ${styles.header}`}>
        <IconButton title="Назад" className={styles.back} onClick={onBack}>
          <IconArrowLeft size={20} stroke={1.75} aria-hidden="true" />
        </IconButton>
        <b>QUARN</b>
      </header>
      <main className={frame.frame}>
        <div className={styles.offer}>
          <CorridorPicture landing={route} />
          <div className={styles.text}>
            <p className={styles.eyebrow}>{route.corridorLabel}</p>
            <h1>{tie(route.h1)}</h1>
            <p className={styles.summary}>{tie(route.summary)}</p>
            <p className={styles.focus}>{tie(route.focus)}</p>
            <div className={styles.modes}>
              <GuestChips label="Режимы перевозки" items={route.modes} accent />
            </div>
            <div className={styles.buttons}>
              <GuestNavLink
                href={calculatorUrl}
                onNavigate={() => onCalculator(route.direction)}
                className={button.button}
                data-look="primary"
                data-size="large"
              >
                Рассчитать перевозку
                <IconArrowRight size={20} stroke={1.75} aria-hidden="true" data-move />
              </GuestNavLink>
              <GuestNavLink
                href={otherRoutePath}
                onNavigate={() => onOtherRoute(otherRoutePath)}
                className={button.button}
                data-size="large"
              >
                {otherRouteLabel}
              </GuestNavLink>
            </div>
          </div>
        </div>
        <GuestContentSections path={route.path} />
        <p className={styles.closing}>
          {tie('Предварительный расчёт с адресами забора и доставки — в')}
          {'\u00a0'}
          <a href={calculatorUrl}>калькуляторе QUARN</a>.
        </p>
      </main>
      <GuestFooter {...footerNavigation} />
    </div>
  );
}
