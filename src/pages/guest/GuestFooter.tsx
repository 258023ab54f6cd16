import { useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { COMPANY_REQUISITES, FOOTER_DISCLOSURES } from '@/lib/companyDetails';
import { DEFAULT_CONSENT_TEXT, DEFAULT_OFFER_TEXT } from '@/lib/legal/defaultLegalTexts';
import { fetchLegalPublic } from '@/lib/legal/legalClient';
import { COMPANY_EMAIL_LABEL, CONTACT_EMAIL } from '@/lib/settings';
import frame from '@/ui/frame.module.css';
import { LegalDocModal } from '@/ui/legal/LegalDocModal';
import styles from './GuestFooter.module.css';
import { GuestNavLink } from './GuestNavLink';
import { GUEST_FOOTER_LINKS, type GuestFooterNavigation } from './guestTables';
import { tie } from './typography';

/** Served outside the application, so these are loaded as pages. */
const SERVICE_PAGES = [
  { label: 'Сборные грузы', path: '/uslugi/sbornye-gruzy' },
  { label: 'Перевозка грузов паромом в Калининград', path: '/uslugi/paromnye-perevozki' },
  { label: 'Авиаперевозка грузов Москва — Калининград', path: '/uslugi/aviaperevozki' },
  { label: 'Перевозка с полной загрузкой Москва — Калининград', path: '/uslugi/polnaya-zagruzka' },
];

const FOOTER_PATHS: Record<keyof GuestFooterNavigation, string> = {
  onAbout: '/o-kompanii',
  onWarehouses: '/sklady',
  onFaq: '/faq',
  onApp: '/app',
  onCalculator: '/kalkulyator',
  onLogin: '/login',
};

const LEGAL_TITLES = {
  offer: 'Публичная оферта',
  consent: 'Согласие на обработку персональных данных',
} as const;

type LegalKey = keyof typeof LEGAL_TITLES;

export function GuestFooter(navigation: GuestFooterNavigation) {
  const { name, inn, ogrn, address, offices } = COMPANY_REQUISITES;
  return (
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: outside the main part a footer is a landmark and takes a name
    <footer className={styles.footer} aria-label="Подвал сайта">
      <div className={frame.frame}>
        <div className={styles.intro}>
          <b>QUARN</b>
          <h2>{tie('Логистика Москва ↔ Калининград')}</h2>
          <p>
            {tie(
              'B2B-логистика между Москвой и Калининградом: перевозки, документы, отслеживание и калькулятор в личном кабинете.',
            )}
          </p>
        </div>
        <div className={styles.columns}>
          <section>
            <h3>Разделы</h3>
            <ul className={styles.pages}>
              {SERVICE_PAGES.map(({ label, path }) => (
                <li key={path}>
                  <a href={path}>{tie(label)}</a>
                </li>
              ))}
              {GUEST_FOOTER_LINKS.map(({ label, onClick }) => (
                <li key={onClick}>
                  <GuestNavLink href={FOOTER_PATHS[onClick]} onNavigate={navigation[onClick]}>
                    {tie(label)}
                  </GuestNavLink>
                </li>
              ))}
            </ul>
          </section>
          <section>
            <h3>Связаться с нами</h3>
            <ul>
              <li>
                <a href={`mailto:${CONTACT_EMAIL}`}>{COMPANY_EMAIL_LABEL}</a>
              </li>
              {offices.map(({ city, phone }) => (
                <li key={city}>
                  {`${city}: `}
                  <a className={styles.phone} href={`tel:${phone.replace(/[^\d+]/g, '')}`}>
                    {phone}
                  </a>
                </li>
              ))}
            </ul>
          </section>
          <LegalLinks />
          <section>
            <h3>Реквизиты</h3>
            <p>
              {name}
              <br />
              {`ИНН ${inn} · ОГРН ${ogrn}`}
            </p>
            <p>{address}</p>
          </section>
        </div>
        <FooterDisclosures />
        {/* A pre-rendered copy may be a year old when the application takes it over. */}
        <p className={styles.closing} suppressHydrationWarning>{`© ${new Date().getFullYear()} QUARN`}</p>
      </div>
    </footer>
  );
}

function LegalLinks() {
  const [openText, setOpenText] = useState<LegalKey | null>(null);
  const [texts, setTexts] = useState({ offer: DEFAULT_OFFER_TEXT, consent: DEFAULT_CONSENT_TEXT });

  useAsyncEffect(async (isCurrent) => {
    // Without an answer the built-in texts stay: they say the same.
    const published = await fetchLegalPublic().catch(() => null);
    if (!published || !isCurrent()) return;
    setTexts((builtIn) => ({
      offer: published.offer?.body_text || builtIn.offer,
      consent: published.consent?.body_text || builtIn.consent,
    }));
  }, []);

  const keys: LegalKey[] = ['offer', 'consent'];
  return (
    <section>
      <h3>Правовая информация</h3>
      <ul>
        {keys.map((key) => (
          <li key={key}>
            <button type="button" onClick={() => setOpenText(key)}>
              {tie(LEGAL_TITLES[key])}
            </button>
          </li>
        ))}
      </ul>
      {keys.map((key) => (
        <LegalDocModal key={key} title={LEGAL_TITLES[key]} isOpen={openText === key} onClose={() => setOpenText(null)}>
          {texts[key]}
        </LegalDocModal>
      ))}
    </section>
  );
}

export function FooterDisclosures() {
  return (
    <section className={styles.disclosures} aria-label="Реквизиты ЭДО и ГосЛог">
      {FOOTER_DISCLOSURES.map(({ title, rows }) => (
        <div key={title}>
          <h3>{title}</h3>
          <dl>
            {rows.map(({ label, value }) => (
              <div key={label}>
                <dt>{label}</dt>
                <dd>{value}</dd>
              </div>
            ))}
          </dl>
        </div>
      ))}
    </section>
  );
}
