/*
 * Draws the choice between two directions of carriage as a row of tabs. The chosen direction
 * belongs to the parent: a click or an arrow key reports the wanted one through the callback, and
 * the marks move when the parent passes it back as a prop.
 */
import type { KeyboardEvent, Ref } from 'react';
import type { Direction } from '@/lib/calculator/transportModes';
import { Card } from '../Card';
import styles from './CalcRouteCard.module.css';

const ROUTES: { direction: Direction; label: string }[] = [
  { direction: 'mow_kgd', label: 'МСК → КГД' },
  { direction: 'kgd_mow', label: 'КГД → МСК' },
];

interface CalcRouteCardProps {
  direction: Direction;
  onDirectionChange: (direction: Direction) => void;
  cardRef?: Ref<HTMLElement>;
}

export function CalcRouteCard({ direction, onDirectionChange, cardRef }: CalcRouteCardProps) {
  // Only the chosen tab is in the tab order; the arrow keys go to the other one.
  const switchByArrow = (event: KeyboardEvent<HTMLDivElement>) => {
    if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return;
    // Alt and left is the browser's way back.
    if (event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    // With two routes, the first one that is not chosen is the other one, so both arrows do the
    // same: with `mow_kgd` chosen this gives 1. A third route would need the key to decide.
    const other = ROUTES.findIndex((route) => route.direction !== direction);
    // The buttons are the tablist's only children and stand in the order of ROUTES, so one index
    // serves both. Another element among them would shift the focus.
    const tab = event.currentTarget.children[other];
    if (tab instanceof HTMLElement) tab.focus();
    onDirectionChange(ROUTES[other]?.direction ?? direction);
  };
  return (
    <Card title="Маршрут" cardRef={cardRef}>
      <div className={styles.routes} role="tablist" aria-label="Маршрут перевозки" onKeyDown={switchByArrow}>
        {ROUTES.map((route) => (
          <button
            key={route.direction}
            type="button"
            role="tab"
            className={styles.route}
            aria-selected={route.direction === direction}
            tabIndex={route.direction === direction ? 0 : -1}
            onClick={() => onDirectionChange(route.direction)}
          >
            {route.label}
          </button>
        ))}
      </div>
    </Card>
  );
}
