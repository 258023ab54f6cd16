/*
 * Composes the start page for guests: header, hero, quick actions, partner logos, benefits, route
 * switcher, footer and the side menu. Navigation is left to the parent: its handlers come in as
 * props and are passed down, and most links pair one with an address, so that a plain click stays
 * in the application and other clicks go to the browser. The page itself holds nothing but whether
 * the menu is open. The two route handlers are split off from the rest, since just the route
 * switcher needs them.
 */
import { IconArrowRight, IconChevronRight, IconMenu2 } from '@tabler/icons-react';
import { useState } from 'react';
import type { Direction } from '@/lib/calculator/transportModes';
import { isNativeAndroid } from '@/lib/version/releaseManifest';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import './guest.css';
import { GuestFooter } from './GuestFooter';
import styles from './GuestHomePage.module.css';
import { GuestMobileMenu } from './GuestMobileMenu';
import { GuestNavLink } from './GuestNavLink';
import { GuestSectionHeading } from './GuestSectionHeading';
import button from './guestButton.module.css';
import { PARTNER_LOGOS } from './guestPartnersContent';
import {
  GUEST_BENEFITS,
  GUEST_IMAGES,
  GUEST_QUICK_ACTIONS,
  type GuestFooterNavigation,
  type QuickAction,
  type QuickActionKey,
  SCENE_SIZE,
} from './guestTables';
import { RouteSwitcherSection } from './RouteSwitcherSection';
import { tie } from './typography';
import { WhyUsSection } from './WhyUsSection';

interface GuestHomePageProps extends GuestFooterNavigation {
  /**
   * Differs from the inherited `onCalculator` in that it also passes on the direction chosen.
   */
  onRouteCalculator: (direction: Direction) => void;
  onRouteLanding: (path: string) => void;
}

/**
 * Kept apart from the shared table because it is added to the quick actions conditionally.
 */
const APP_ACTION: QuickAction = {
  id: 'app',
  label: 'Приложение',
  hint: 'Android и iPhone',
  image: GUEST_IMAGES.iconApp,
  action: 'app',
};

/** Whoever read the pre-rendered copy has seen the entrance: the live page takes its place without another one. */
const hasEntrance = typeof document === 'undefined' || !document.documentElement.hasAttribute('data-public-prerender');

/**
 * The rest object `navigation` holds the handlers that the quick actions, footer and menu share.
 * `onRouteCalculator` and `onRouteLanding` are taken out by name, so they do not travel along with
 * it.
 */
export function GuestHomePage({ onRouteCalculator, onRouteLanding, ...navigation }: GuestHomePageProps) {
  // The header button sets it to true; the menu sets it back through `onClose`, also when an entry
  // is chosen.
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const { onLogin, onCalculator } = navigation;
  return (
    <div className="guest-shell">
      <header className={`${frame.frame} ${styles.header}`}>
        <b aria-hidden="true">QUARN</b>
        <GuestNavLink href="/login" onNavigate={onLogin} className={button.button} data-look="line">
          Войти
        </GuestNavLink>
        <IconButton title="Меню" className={styles.menuButton} onClick={() => setIsMenuOpen(true)}>
          <IconMenu2 size={24} stroke={1.75} aria-hidden="true" />
        </IconButton>
      </header>
      <main>
        <Hero onLogin={onLogin} onCalculator={onCalculator} />
        <div className={frame.frame}>
          <QuickActions {...navigation} />
          <WhyUsSection onCalculator={onCalculator} />
          <Partners />
          <Benefits />
          <RouteSwitcherSection onCalculator={onRouteCalculator} onRouteLanding={onRouteLanding} />
        </div>
      </main>
      <GuestFooter {...navigation} />
      <GuestMobileMenu open={isMenuOpen} onClose={() => setIsMenuOpen(false)} {...navigation} />
    </div>
  );
}

/**
 * `hasEntrance` is worked out once, when the module loads, so a later change to the document's
 * attribute has no effect here. False is turned into undefined because React would write a data
 * attribute as "false", and a selector for the attribute's mere presence would still match. The
 * background image is fetched with high priority as it is in view at once.
 */
function Hero({ onLogin, onCalculator }: Pick<GuestHomePageProps, 'onLogin' | 'onCalculator'>) {
  return (
    <section className={styles.hero} aria-label="QUARN" data-entrance={hasEntrance || undefined}>
      <img className={styles.ribs} src={GUEST_IMAGES.hero} alt="" width={2880} height={1200} fetchPriority="high" />
      <div className={styles.veil} />
      <div className={frame.frame}>
        <div className={styles.wall}>
          <span className={styles.brand}>QUARN</span>
        </div>
        <div className={styles.heroText}>
          <h1>{tie('Отправить груз между Москвой и Калининградом')}</h1>
          <div className={styles.heroLead}>
            <p>{tie('B2B-логистика с расчётом, статусами и документами онлайн.')}</p>
            <div className={styles.heroButtons}>
              <GuestNavLink
                href="/login"
                onNavigate={onLogin}
                className={button.button}
                data-look="white"
                data-size="large"
              >
                Войти и оформить
                <IconArrowRight size={20} stroke={1.75} aria-hidden="true" data-move />
              </GuestNavLink>
              <GuestNavLink
                href="/kalkulyator"
                onNavigate={onCalculator}
                className={button.button}
                data-look="line"
                data-size="large"
              >
                Рассчитать доставку
              </GuestNavLink>
            </div>
          </div>
        </div>
      </div>
    </section>
  );
}

/**
 * Turns the action key of a card into an address and, where there is one, a handler. The Record
 * type makes a new key fail to compile until it has a target. A card without `onNavigate`, such as
 * the blog, acts as an ordinary link.
 */
function QuickActions(navigation: GuestFooterNavigation) {
  // The blog is always loaded from the server, so its card has nothing to do in place.
  const targets: Record<QuickActionKey, { path: string; onNavigate?: () => void }> = {
    calculator: { path: '/kalkulyator', onNavigate: navigation.onCalculator },
    blog: { path: '/blog' },
    faq: { path: '/faq', onNavigate: navigation.onFaq },
    about: { path: '/o-kompanii', onNavigate: navigation.onAbout },
    warehouses: { path: '/sklady', onNavigate: navigation.onWarehouses },
    app: { path: '/app', onNavigate: navigation.onApp },
  };
  // Inside the native Android app the card that offers the app is left out; elsewhere it comes
  // last. Spreading into a new array leaves the shared table untouched: pushing onto it would add
  // another card on each render.
  const actions = isNativeAndroid() ? GUEST_QUICK_ACTIONS : [...GUEST_QUICK_ACTIONS, APP_ACTION];
  return (
    <section className={styles.actions} aria-label="Быстрые действия">
      {actions.map(({ id, label, hint, image, action }) => {
        // Several cards may share an action, since the React key is the card's id and not its
        // target.
        const { path, onNavigate } = targets[action];
        return (
          <GuestNavLink key={id} href={path} onNavigate={onNavigate} className={styles.action}>
            <img src={image} alt="" width={40} height={40} loading="lazy" />
            <b>{label}</b>
            <small>{tie(hint)}</small>
            <IconChevronRight size={16} aria-hidden="true" />
          </GuestNavLink>
        );
      })}
    </section>
  );
}

/**
 * The logo is all a partner's entry shows, so the name goes into the alt text; without it the list
 * items would be empty for a screen reader.
 */
function Partners() {
  return (
    <section className={styles.partners} aria-label="Наши партнеры">
      <h2>Наши партнеры</h2>
      <ul>
        {PARTNER_LOGOS.map(({ id, name, logo }) => (
          <li key={id}>
            <img src={logo} alt={name} width={180} height={48} loading="lazy" />
          </li>
        ))}
      </ul>
    </section>
  );
}

/**
 * `icon` is renamed to `Icon` because JSX takes a lower-case tag for an HTML element. Titles are
 * the React keys, so two benefits must not share one.
 */
function Benefits() {
  return (
    <section className={styles.benefits} aria-label="Для партнеров доступно">
      <img src={GUEST_IMAGES.atmosphere} alt="" {...SCENE_SIZE} loading="lazy" />
      <div className={styles.benefitsVeil} />
      <div className={styles.benefitsText}>
        <GuestSectionHeading
          eyebrow="Для партнеров доступно"
          title="Цифровая логистика QUARN"
          lead="Кабинет собирает перевозки, документы и уведомления в одном спокойном рабочем пространстве."
        />
        <ul>
          {GUEST_BENEFITS.map(({ icon: Icon, title, text }) => (
            <li key={title}>
              <Icon size={24} stroke={1.75} aria-hidden="true" />
              <h3>{title}</h3>
              <p>{tie(text)}</p>
            </li>
          ))}
        </ul>
      </div>
    </section>
  );
}
