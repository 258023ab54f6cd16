/*
 * Draws the warehouses page from one list, GUEST_WAREHOUSES, walked twice: first as contact cards
 * with phone, e-mail and a map link, then as figures with an embedded map. The title and the hero
 * go to the subpage frame as props, and the two sections are its children. No state is held here,
 * and onBack is simply handed on to the frame.
 */
import { IconMail, IconMapPin, IconPhone } from '@tabler/icons-react';
import { buildWarehouseMapLink } from '@/lib/maps/yandexMapLinks';
import { COMPANY_EMAIL_LABEL } from '@/lib/settings';
import { GuestSectionHeading } from './GuestSectionHeading';
import { GuestSubpageFrame, GuestSubpageHero } from './GuestSubpageFrame';
import styles from './GuestWarehousesPage.module.css';
import button from './guestButton.module.css';
import { GUEST_IMAGES, normalizePhoneForTel } from './guestTables';
import { GUEST_WAREHOUSES } from './guestWarehouseContent';
import { tie } from './typography';
import { WarehouseMapFrame } from './WarehouseMapFrame';

/**
 * Both walks use the city as the React key, so each warehouse needs a city name of its own. The
 * phone is shown as it is written in the list, while its tel: link gets the normalized form. The
 * e-mail link takes its address from the warehouse but shows the shared company label.
 */
export function GuestWarehousesPage({ onBack }: { onBack: () => void }) {
  // The lead above the cards spells out cities and hours as fixed text, while the cards read
  // theirs from the list, so a change to the list has to be carried over to the lead by hand.
  return (
    <GuestSubpageFrame
      title="Склады QUARN"
      onBack={onBack}
      hero={
        <GuestSubpageHero
          title="Склады рядом с вашим грузом"
          lead="Адреса, режим работы и контакты — всё в одном месте. Позвоните, напишите или постройте маршрут на карте."
          imageSrc={GUEST_IMAGES.warehousesVisual}
          imageAlt="Склад QUARN"
        />
      }
    >
      <section>
        <GuestSectionHeading
          eyebrow="Контакты складов"
          title="Где забрать и куда привезти"
          lead="Москва и Калининград · ежедневно 09:00–18:00"
        />
        <div className={styles.cards}>
          {GUEST_WAREHOUSES.map(({ city, hours, address, phone, email, lat, lon }) => (
            <article key={city} className={`q-card ${styles.card}`}>
              <div className={styles.head}>
                <IconMapPin size={32} stroke={1.5} aria-hidden="true" />
                <span>{hours}</span>
              </div>
              <h3>{city}</h3>
              <p>{address}</p>
              <div className={styles.contacts}>
                <a href={`tel:${normalizePhoneForTel(phone)}`}>
                  <IconPhone size={16} aria-hidden="true" />
                  {phone}
                </a>
                <a href={`mailto:${email}`}>
                  <IconMail size={16} aria-hidden="true" />
                  {COMPANY_EMAIL_LABEL}
                </a>
              </div>
              <a
                className={button.button}
                data-look="primary"
                data-size="large"
                href={buildWarehouseMapLink({ lat, lon })}
                target="_blank"
                rel="noopener noreferrer"
              >
                <IconMapPin size={20} stroke={1.75} aria-hidden="true" />
                Открыть на карте
              </a>
            </article>
          ))}
        </div>
      </section>
      <section className={styles.maps}>
        <GuestSectionHeading eyebrow="На карте" title="Как добраться до склада" />
        <div className={styles.cards}>
          {GUEST_WAREHOUSES.map(({ city, address, lat, lon }) => (
            <figure key={city} className={`q-card ${styles.map}`}>
              <figcaption>
                <b>{city}</b>
                <span>{tie(address)}</span>
              </figcaption>
              <WarehouseMapFrame city={city} lat={lat} lon={lon} />
            </figure>
          ))}
        </div>
      </section>
    </GuestSubpageFrame>
  );
}
