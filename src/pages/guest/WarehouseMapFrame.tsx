import { buildWarehouseMapEmbedUrl } from '@/lib/maps/yandexMapLinks';
import type { GuestWarehouse } from './guestWarehouseContent';
import styles from './WarehouseMapFrame.module.css';

/** The street map; it is fetched when it comes into view. */
export function WarehouseMapFrame({ city, lat, lon }: Pick<GuestWarehouse, 'city' | 'lat' | 'lon'>) {
  return (
    <iframe
      className={styles.map}
      title={`Карта склада QUARN — ${city}`}
      src={buildWarehouseMapEmbedUrl({ lat, lon })}
      loading="lazy"
      allowFullScreen
    />
  );
}
