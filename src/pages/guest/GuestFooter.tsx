/*
 * Draws the footer of the guest pages: links to sections, contacts, legal texts and company
 * details. Section links come in two kinds: service pages are plain anchors, while the others
 * carry an address and also a handler from the props, which a plain click uses instead of a page
 * load. The one piece of state is the legal text chosen, passed to the modal that stands beside
 * the footer. Company data, link tables and disclosures come from imported constants, so changing
 * them needs no change here.
 */
import { useState } from 'react';
import { COMPANY_REQUISITES, FOOTER_DISCLOSURES } from '@/lib/companyDetails';
import { COMPANY_EMAIL_LABEL, CONTACT_EMAIL } from '@/lib/settings';
import { CallLink } from '@/ui/CallLink';
import frame from '@/ui/frame.module.css';
import { type LegalText, LegalTextModal } from '@/ui/legal/LegalTextModal';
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

/**
 * Addresses for the links whose plain click is handled in place; the browser uses them for a new
 * tab or for a copied link. The Record type demands a path for every key of the navigation, so a
 * new handler there does not compile until it has one here.
 */
const FOOTER_PATHS: Record<keyof GuestFooterNavigation, string> = {
  onAbout: '/o-kompanii',
  onWarehouses: '/sklady',
  onFaq: '/faq',
  onApp: '/app',
  onCalculator: '/kalkulyator',
  onLogin: '/login',
};

/**
 * `text` is the value the modal receives as well as the React key, so each text can be listed
 * once.
 */
const LEGAL_TEXTS: { text: LegalText; label: string }[] = [
  { text: 'offer', label: 'Публичная оферта' },
  { text: 'consent', label: 'Согласие на обработку персональных данных' },
];

/**
 * The component takes the handlers themselves as its props. In the link table `onClick` is not a
 * function but the name of a handler: an entry with 'onFaq' gets the address '/faq' from the path
 * table and calls `navigation.onFaq`. The name also serves as the React key, so two entries must
 * not share a handler.
 */
export function GuestFooter(navigation: GuestFooterNavigation) {
  const { name, inn, ogrn, address, offices } = COMPANY_REQUISITES;
  // Null means that no text is chosen. A legal button sets its text, and closing the modal sets
  // null again, so the same button can open it once more.
  const [openText, setOpenText] = useState<LegalText | null>(null);
  return (
    <>
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: outside the main part a footer is a landmark and takes a name */}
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
                    <CallLink className={styles.phone} phone={phone} />
                  </li>
                ))}
              </ul>
            </section>
            <section>
              <h3>Правовая информация</h3>
              <ul>
                {LEGAL_TEXTS.map(({ text, label }) => (
                  <li key={text}>
                    <button type="button" onClick={() => setOpenText(text)}>
                      {tie(label)}
                    </button>
                  </li>
                ))}
              </ul>
            </section>
            <section>
              <h3>Реквизиты</h3>
              <p>
                {name}
                <br />
                {`ИНН\u00a0${inn} · ОГРН\u00a0${ogrn}`}
              </p>
              <p>{address}</p>
            </section>
          </div>
          <FooterDisclosures />
          <p className={styles.closing}>{`© ${new Date().getFullYear()} QUARN`}</p>
        </div>
      </footer>
      {/* Beside the footer, whose white text it would take over. */}
      <LegalTextModal text={openText} onClose={() => setOpenText(null)} />
    </>
  );
}

/**
 * Exported on its own, as it needs neither props nor the navigation. Block titles, and the row
 * labels within a block, are React keys and have to be unique there. The div around each term and
 * its value is a grouping HTML permits inside a dl.
 */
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
