/*
 * Shows the ways to install the app: two cards for Android, one for the APK and one for the store,
 * and a numbered list for iPhone and iPad. Both cards go through InstallCard, which fixes the
 * layout, while the page passes in the texts, the icon and the finished link. Addresses come from
 * the settings and the iOS steps from a shared table, so the page itself holds only wording and
 * arrangement.
 */
import {
  IconBuildingStore,
  IconDeviceMobile,
  IconDownload,
  IconExternalLink,
  IconShare2,
  IconShieldCheck,
} from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { APP_ORIGIN, LATEST_APK_URL, SITE_ORIGIN, STORE_PAGE_URL } from '@/lib/settings';
import styles from './GuestAppPage.module.css';
import { GuestSectionHeading } from './GuestSectionHeading';
import { GuestSubpageFrame, GuestSubpageHero } from './GuestSubpageFrame';
import button from './guestButton.module.css';
import { GUEST_IMAGES, IOS_INSTALL_STEPS } from './guestTables';
import { tie } from './typography';

/**
 * SITE_ORIGIN must be a full address with its scheme: the URL constructor throws on a bare host
 * name, and the page would then not render. Only the host is shown as the link's text. A step gets
 * the share icon when its text contains «Поделиться» with these very quotation marks, so rewording
 * it in the table drops the icon without an error. The store opens in a new tab, the APK link in
 * the same one.
 */
export function GuestAppPage({ onBack }: { onBack: () => void }) {
  return (
    <GuestSubpageFrame
      title="Приложение QUARN"
      onBack={onBack}
      hero={
        <GuestSubpageHero
          title="Управляйте логистикой прямо со смартфона"
          lead="Рассчитывайте доставку, оформляйте заявки, следите за грузом и получайте документы — где бы вы ни находились."
          imageSrc={GUEST_IMAGES.appVisual}
          imageAlt="Приложение QUARN на смартфоне"
        />
      }
    >
      <section>
        <GuestSectionHeading eyebrow="Выберите способ установки" title="QUARN на вашем устройстве" />
        <div className={styles.cards}>
          <InstallCard
            icon={<IconDownload size={32} stroke={1.5} aria-hidden="true" />}
            title="Android · APK"
            text="Официальная версия QUARN для Android. Скачайте APK напрямую из нашего защищённого репозитория."
            proof="Официальная сборка"
            source={APP_ORIGIN}
          >
            <a className={button.button} data-look="primary" data-size="large" href={LATEST_APK_URL}>
              <IconDownload size={20} stroke={1.75} aria-hidden="true" />
              Скачать APK
            </a>
          </InstallCard>
          <InstallCard
            icon={<IconBuildingStore size={32} stroke={1.5} aria-hidden="true" />}
            title="RuStore"
            text="Установка и автоматические обновления через российский магазин приложений."
            proof="Опубликовано в RuStore"
            source={STORE_PAGE_URL}
          >
            <a
              className={button.button}
              data-size="large"
              href={STORE_PAGE_URL}
              target="_blank"
              rel="noopener noreferrer"
            >
              Установить из RuStore
              <IconExternalLink size={20} stroke={1.75} aria-hidden="true" />
            </a>
          </InstallCard>
        </div>
      </section>
      <section className={styles.apple}>
        <div>
          <IconDeviceMobile size={40} stroke={1.5} aria-hidden="true" />
          <GuestSectionHeading eyebrow="iPhone и iPad" title="Добавьте QUARN на экран «Домой»" />
          <p>
            Откройте <a href={SITE_ORIGIN}>{new URL(SITE_ORIGIN).host}</a>{' '}
            {tie('в Safari — приложение будет запускаться с рабочего стола как обычное мобильное приложение.')}
          </p>
        </div>
        <ol>
          {IOS_INSTALL_STEPS.map((step) => (
            <li key={step}>
              {tie(step)}
              {step.includes('«Поделиться»') && <IconShare2 size={24} stroke={1.75} aria-hidden="true" />}
            </li>
          ))}
        </ol>
      </section>
    </GuestSubpageFrame>
  );
}

interface InstallCardProps {
  /**
   * A finished element, so the caller chooses its size and hides it from screen readers.
   */
  icon: ReactNode;
  title: string;
  text: string;
  /**
   * Short claim in bold beside the shield, such as "Официальная сборка".
   */
  proof: string;
  /**
   * Shown as plain text under the claim and not as a link. It may differ from where the button
   * leads: the APK card shows APP_ORIGIN but links to LATEST_APK_URL.
   */
  source: string;
  /** The button. */
  children: ReactNode;
}

/**
 * The badge "Доступно" is part of the layout and appears on every card, so a way of installing
 * that is not yet open would need a prop for it. Only the text goes through tie; title, proof and
 * source are shown as they come.
 */
function InstallCard({ icon, title, text, proof, source, children }: InstallCardProps) {
  return (
    <article className={`q-card ${styles.card}`}>
      <div className={styles.head}>
        {icon}
        <span className={styles.badge}>Доступно</span>
      </div>
      <h3>{title}</h3>
      <p>{tie(text)}</p>
      <div className={styles.proof}>
        <IconShieldCheck size={20} stroke={1.75} aria-hidden="true" />
        <b>{proof}</b>
        <span>{source}</span>
      </div>
      {children}
    </article>
  );
}
