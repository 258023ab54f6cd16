/*
 * Draws a landing's two cities, each as a code followed by a name, with a truck, a ship and a
 * plane on the line between them. Screen readers skip the whole board, so whatever it shows must
 * also be said elsewhere on the page.
 */
import { IconShip, IconTruck } from '@tabler/icons-react';
import { PlaneIcon } from '@/ui/PlaneIcon';
import styles from './CorridorPicture.module.css';
import type { RouteLanding } from './routeLandings';

/** The corridor as a painted board: origin, the three ways to travel, destination. Decorative. */
export function CorridorPicture({ landing }: { landing: RouteLanding }) {
  const { direction, from, to, fromCode, toCode } = landing;
  return (
    <div className={styles.corridor} data-direction={direction} aria-hidden="true">
      <span className={styles.city}>
        <b>{fromCode}</b>
        {from}
      </span>
      <span className={styles.line}>
        <i />
        <IconTruck stroke={1.75} />
        <IconShip stroke={1.75} />
        <PlaneIcon />
      </span>
      <span className={styles.city}>
        <b>{toCode}</b>
        {to}
      </span>
    </div>
  );
}
