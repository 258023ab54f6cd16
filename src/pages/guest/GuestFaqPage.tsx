/*
 * Builds the questions and answers page from two sources: the content entry for its path fills the
 * hero and the sections, and a separate list of items fills the cards. The entry's own questions
 * are switched off so that the page has one set of them. The bar at the top and the closing link
 * at the bottom both lead back through the same handler.
 */
import {
  IconBuilding,
  IconCalculator,
  IconChevronDown,
  IconMessageCircle,
  IconPackageImport,
  IconRoute,
} from '@tabler/icons-react';
import { contentMaterialByPath } from './contentMaterials';
import { GuestContentSections } from './GuestContentSections';
import styles from './GuestFaqPage.module.css';
import { GuestNavLink } from './GuestNavLink';
import { GuestSectionHeading } from './GuestSectionHeading';
import { GuestSubpageFrame, GuestSubpageHero } from './GuestSubpageFrame';
import button from './guestButton.module.css';
import { GUEST_FAQ_ITEMS } from './guestFaqContent';
import { GUEST_IMAGES } from './guestTables';
import { tie } from './typography';

/** By position; the cards after the fourth are about the parcel again. */
const ICONS = [IconPackageImport, IconRoute, IconBuilding, IconCalculator];

/**
 * `onBack` is called on a plain click; both ways back also carry the address of the start page, so
 * they can be opened in a new tab.
 */
export function GuestFaqPage({ onBack }: { onBack: () => void }) {
  // Without an entry the hero keeps its image but has an empty title and lead, and the sections
  // below it render nothing; the question cards do not depend on it.
  const material = contentMaterialByPath('/faq');
  return (
    <GuestSubpageFrame
      title="Вопросы и ответы"
      onBack={onBack}
      hero={
        <GuestSubpageHero
          title={material?.title ?? ''}
          lead={material?.answer ?? ''}
          imageSrc={GUEST_IMAGES.faqVisual}
          imageAlt="Поддержка и ответы QUARN"
        />
      }
    >
      <GuestContentSections path="/faq" questions={false} />
      <section className={styles.questions}>
        <GuestSectionHeading eyebrow="Частые вопросы" title="Ответы без лишних слов" />
        <div className={`q-card ${styles.cards}`}>
          {GUEST_FAQ_ITEMS.map(({ q, a }, index) => {
            // Index 3 takes the calculator icon; index 4 is past the end of the list, yields
            // undefined and falls back to the first icon. Reordering the questions therefore means
            // reordering the icons too. The capital letter makes JSX treat it as a component.
            const Icon = ICONS[index] ?? IconPackageImport;
            // Just the first card starts open. The value for a card does not change between
            // renders, so React leaves alone what the reader has opened or closed since.
            return (
              <details key={q} className={styles.card} open={index === 0}>
                <summary>
                  <Icon size={24} stroke={1.75} aria-hidden="true" />
                  <span>{tie(q)}</span>
                  <IconChevronDown size={20} stroke={1.75} aria-hidden="true" className={styles.chevron} />
                </summary>
                <p>{tie(a)}</p>
              </details>
            );
          })}
        </div>
      </section>
      <aside className={`q-card ${styles.closing}`}>
        <IconMessageCircle size={32} stroke={1.5} aria-hidden="true" />
        <div>
          <b>Не нашли свой вопрос?</b>
          <p>{tie('Ничего страшного — логистика любит индивидуальный подход. Напишите в чате поддержки.')}</p>
        </div>
        <GuestNavLink href="/" onNavigate={onBack} className={button.button} data-look="primary">
          Вернуться на главную
        </GuestNavLink>
      </aside>
    </GuestSubpageFrame>
  );
}
