import type { CityKey } from '@/lib/calculator/transportModes';
import { getCalcWarehouse } from '@/lib/calculator/warehouses';
import styles from './WarehouseNote.module.css';

/** Where the company's warehouse of the city is, and when somebody is there. */
export function WarehouseNote({ city }: { city: CityKey }) {
  const { label, fullAddress, hours, phone } = getCalcWarehouse(city);
  return (
    <div className={styles.warehouse}>
      <b>{label}</b>
      <p>{fullAddress}</p>
      <p>
        {hours} · <span className={styles.phone}>{phone}</span>
      </p>
    </div>
  );
}
