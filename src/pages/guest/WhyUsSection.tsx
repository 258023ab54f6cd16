/*
 * Presents the reasons to choose the company as a set of tabs with one detail panel. A single
 * piece of state, the selected id, drives everything: the position on the rail, the highlighted
 * tab, the icon and the panel's text. The rail's dots and the tabs both set that id, so they
 * cannot show different choices.
 */
import {
  IconArrowRight,
  IconCertificate,
  IconEye,
  IconFileCheck,
  IconPackage,
  IconRoute,
  IconShieldCheck,
  IconTruck,
} from '@tabler/icons-react';
import { type CSSProperties, useId, useState } from 'react';
import { GuestNavLink } from './GuestNavLink';
import { GuestSectionHeading } from './GuestSectionHeading';
import button from './guestButton.module.css';
import { WHY_US_ITEMS } from './guestWhyChooseContent';
import { chooseTabByKey } from './tabKeys';
import { tie } from './typography';
import styles from './WhyUsSection.module.css';

/**
 * Matched to WHY_US_ITEMS by position, not by id, so reordering the items calls for the same
 * reordering here.
 */
const ICONS = [IconEye, IconPackage, IconRoute, IconShieldCheck, IconCertificate, IconFileCheck];

/**
 * Without onCalculator the panel ends after its texts, with no calculator link.
 */
export function WhyUsSection({ onCalculator }: { onCalculator?: () => void }) {
  const [selectedId, setSelectedId] = useState(WHY_US_ITEMS[0]?.id);
  const panelId = useId();
  // findIndex gives -1 for an unknown id, and Math.max turns that into 0, the first item. With the
  // third item selected the position is 2: the rail gets --step 2, the dots numbered 1 and 2 count
  // as passed, and the tab reads "03".
  const position = Math.max(
    0,
    WHY_US_ITEMS.findIndex(({ id }) => id === selectedId),
  );
  const selected = WHY_US_ITEMS[position];
  // An item beyond the end of the icon list gets the package icon.
  const Icon = ICONS[position] ?? IconPackage;
  // Reached with nothing selected only when the list is empty. Further down, the panel has the
  // selected id as its key, so React builds a new element for each choice instead of updating the
  // old one, and a CSS entry animation would start again. The dots' data attributes use "||
  // undefined" so that they vanish when false, since React would otherwise write out "false".
  if (!selected) return null;
  return (
    <section className={styles.section} aria-label="Почему стоит выбрать QUARN">
      <GuestSectionHeading
        eyebrow="Почему QUARN"
        title="Логистика без лишней суеты"
        lead="Прозрачные статусы, аккуратные документы и маршрут, в котором груз не теряется между складами и перепиской."
      />
      <div className={`q-card ${styles.board}`}>
        {/* A second way to the same choice, for the pointer only: the tabs below serve the keyboard. */}
        <div className={styles.rail} aria-hidden="true" style={{ '--step': position } as CSSProperties}>
          {WHY_US_ITEMS.map(({ id, title }, index) => (
            <button
              key={id}
              type="button"
              tabIndex={-1}
              aria-label={title}
              className={styles.dot}
              data-active={id === selected.id || undefined}
              data-passed={index < position || undefined}
              onClick={() => setSelectedId(id)}
            >
              {index + 1}
            </button>
          ))}
          <span className={styles.marker}>
            <IconTruck size={20} stroke={1.75} />
          </span>
        </div>
        <div
          className={styles.tabs}
          role="tablist"
          aria-label="Преимущества QUARN"
          aria-orientation="vertical"
          onKeyDown={chooseTabByKey}
        >
          {WHY_US_ITEMS.map(({ id, title, accent }, index) => (
            <button
              key={id}
              type="button"
              role="tab"
              id={`${panelId}-${id}`}
              aria-selected={id === selected.id}
              aria-controls={panelId}
              tabIndex={id === selected.id ? 0 : -1}
              className={styles.tab}
              onClick={() => setSelectedId(id)}
            >
              <b>{String(index + 1).padStart(2, '0')}</b>
              <span>{title}</span>
              <small>{accent}</small>
            </button>
          ))}
        </div>
        <div
          key={selected.id}
          className={styles.panel}
          role="tabpanel"
          id={panelId}
          aria-labelledby={`${panelId}-${selected.id}`}
        >
          <Icon size={40} stroke={1.5} aria-hidden="true" />
          <p className={styles.accent}>{selected.accent}</p>
          <h3>{selected.title}</h3>
          <p className={styles.detail}>{tie(selected.detail)}</p>
          <p className={styles.closing}>{tie(selected.text)}</p>
          {onCalculator && (
            <GuestNavLink href="/kalkulyator" onNavigate={onCalculator} className={button.button} data-look="primary">
              Рассчитать перевозку
              <IconArrowRight size={16} aria-hidden="true" data-move />
            </GuestNavLink>
          )}
        </div>
      </div>
    </section>
  );
}
