/*
 * Draws one warehouse as a card: its map, the city and hours, a row of icon links, and the address
 * with phone and e-mail. The icon row is built from one array, so all its links share the same
 * markup. The same coordinates feed the map frame and the route link, so both point at one place.
 */
import { IconMail, IconPhone, IconRoute, IconWorld } from '@tabler/icons-react';
import { buildWarehouseMapLink } from '@/lib/maps/yandexMapLinks';
import styles from './GuestWarehousePanel.module.css';
import { normalizePhoneForTel } from './guestTables';
import type { GuestWarehouse } from './guestWarehouseContent';
import { WarehouseMapFrame } from './WarehouseMapFrame';

interface GuestWarehousePanelProps extends GuestWarehouse {
  emailLabel?: string;
  websiteUrl?: string;
}

/**
 * Links that open a new tab spread these attributes; noopener keeps the opened page from reaching
 * back through window.opener. The tel: and mailto: links spread the empty object instead.
 */
const IN_NEW_TAB = { target: '_blank', rel: 'noopener noreferrer' } as const;
const IN_PLACE = {};

export function GuestWarehousePanel({
  city,
  hours,
  address,
  phone,
  email,
  lat,
  lon,
  emailLabel,
  websiteUrl,
}: GuestWarehousePanelProps) {
  const call = `tel:${normalizePhoneForTel(phone)}`;
  // The label doubles as the React key, so labels must differ within the row. Without a websiteUrl
  // an empty array is spread and three links remain.
  const actions = [
    { icon: IconPhone, label: 'Позвонить', href: call, where: IN_PLACE },
    { icon: IconMail, label: 'Написать', href: `mailto:${email}`, where: IN_PLACE },
    { icon: IconRoute, label: 'Маршрут', href: buildWarehouseMapLink({ lat, lon }), where: IN_NEW_TAB },
    ...(websiteUrl ? [{ icon: IconWorld, label: 'Сайт QUARN', href: websiteUrl, where: IN_NEW_TAB }] : []),
  ];
  return (
    <article className={`q-card ${styles.panel}`}>
      <WarehouseMapFrame city={city} lat={lat} lon={lon} />
      <div className={styles.text}>
        <div>
          <h3>{city}</h3>
          <p>{hours}</p>
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for form fields */}
        <div className={styles.actions} role="group" aria-label={`Контакты склада ${city}`}>
          {actions.map(({ icon: Icon, label, href, where }) => (
            <a key={label} href={href} {...where} aria-label={`${label} — ${city}`} title={`${label} — ${city}`}>
              <Icon size={20} stroke={1.75} aria-hidden="true" />
            </a>
          ))}
        </div>
        <address>
          {address}
          <a href={call}>{phone}</a>
          <a href={`mailto:${email}`}>{emailLabel ?? email}</a>
        </address>
      </div>
    </article>
  );
}
